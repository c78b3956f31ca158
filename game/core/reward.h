// What is given or taken: an item and how many of it.
#pragma once
#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/value.h"
#include "game/core/itemid.h"

namespace game {

struct Reward {
  ItemId id;
  int64_t num = 1;
  friend bool operator==(const Reward&, const Reward&) = default;
};

using Rewards = std::vector<Reward>;

// "id*num#id*num"; the count is 1 when it is left out. The tavern's stages are joined by "_" instead.
Rewards parseItemStr(std::string_view text, char between = '*');

// Adds up equal ids; equipment and souls stay one entry each.
void combineRewards(Rewards& target, const Rewards& added);

// As a message or a screen's argument has them, and back: [{"id": "31101", "num": 5}].
engine::Value toValue(const Rewards& rewards);
Rewards toRewards(const engine::Value& list);

}  // namespace game
