// What the forge does to the record, each deed in one step: strengthening, advancing, sockets, souls, gems,
// skills. Prices come from forge.h. A refusal says why and changes nothing.
#pragma once
#include "game/player/transaction.h"

namespace game::Forge {

// Units of material: the same id several times for several of a stack.
double eatenExp(const std::vector<ItemId>& units);
Reward strengthenCost(const ItemId& id, const std::vector<ItemId>& units);
struct Strengthened : Transaction::Outcome {
  double factor = 1;  // 1, 1.1 or 1.2 times the experience
};
Strengthened strengthen(const ItemId& id, const std::vector<ItemId>& units);

Reward advanceCost(const ItemId& id);
Transaction::Outcome advance(const ItemId& id);

struct Drilled : Transaction::Outcome {
  bool hit = false;  // the stone is spent either way
};
Drilled drill(const ItemId& id, int socket, const ItemId& stone);
Transaction::Outcome inlay(const ItemId& id, int socket, const ItemId& gem);
Transaction::Outcome takeGem(const ItemId& id, int socket);

Transaction::Outcome bindSoul(const ItemId& id, const ItemId& soul);
double soulWait(const ItemId& id);   // seconds until the soul in it comes off free of charge
Reward soulPrice(const ItemId& id);  // for taking it off at once: the less, the sooner it were free
Transaction::Outcome takeSoul(const ItemId& id);

Transaction::Outcome combine(const ItemId& gem);  // five make one of the next grade

Reward skillCost(std::string_view skill);  // of its next level; no id at the highest
Transaction::Outcome raiseSkill(std::string_view skill);

}  // namespace game::Forge
