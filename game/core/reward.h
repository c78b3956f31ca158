// What is given or taken: an item and how many of it.
#pragma once
#include <cstdint>
#include <vector>

#include "game/core/itemid.h"

namespace game {

struct Reward {
  ItemId id;
  int64_t num = 1;
  friend bool operator==(const Reward&, const Reward&) = default;
};

using Rewards = std::vector<Reward>;

}  // namespace game
