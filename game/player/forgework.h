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
// What the units would make of a piece or a soul, before the smith's luck.
struct Growth {
  double exp = 0;                            // that they give
  int level = 1, reached = 1, top = 1;       // now, with them, and at best
  double missing = 0;                        // from now to the end of the level reached
  double percent = 0, after = 0;             // of that level's bar: now and with them
  double attack = 0, life = 0, defence = 0;  // gained
  bool isTop() const { return level >= top; }
  bool isFull() const { return reached >= top; }  // more would be wasted
};
Growth growth(const ItemId& id, const std::vector<ItemId>& units);
bool holdsTreasure(const std::vector<ItemId>& units);  // a piece that can rise above the fifth grade

// The older forge asks the price of the level, and a roulette may double the experience afterwards.
Reward levelCost(const ItemId& id);
Transaction::Outcome strengthenPlainly(const ItemId& id, const std::vector<ItemId>& units);
void doubleExp(const ItemId& id, double exp);  // adds as much once more

Reward advanceCost(const ItemId& id);
Transaction::Outcome advance(const ItemId& id, bool mindsWeight = true);

struct Drilled : Transaction::Outcome {
  bool hit = false;  // the stone is spent either way
};
Drilled drill(const ItemId& id, int socket, const ItemId& stone);
Transaction::Outcome inlay(const ItemId& id, int socket, const ItemId& gem);
Transaction::Outcome takeGem(const ItemId& id, int socket, bool mindsWeight = true);
std::string whyNotTakeGem(const ItemId& id, int socket,
                          bool mindsWeight = true);  // before money is asked for

Transaction::Outcome bindSoul(const ItemId& id, const ItemId& soul);
double soulWait(const ItemId& id);   // seconds until the soul in it comes off free of charge
Reward soulPrice(const ItemId& id);  // for taking it off at once: the less, the sooner it were free
Transaction::Outcome takeSoul(const ItemId& id);

Transaction::Outcome combine(const ItemId& gem);  // five make one of the next grade

// What would make her stronger, first what she can do at once: better things from the bag, the smith's work
// on what she wears, and then what that work lacks.
enum class Step { Wear, Advance, Strengthen, FindCopper, FindMaterial, FindStones, None };
Step nextStep();

Reward skillCost(std::string_view skill);  // of its next level; no id at the highest
Transaction::Outcome raiseSkill(std::string_view skill);

}  // namespace game::Forge
