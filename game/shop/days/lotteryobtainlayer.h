// What the bells gave: one prize, or two rows of five with the best one first. The next touch closes it.
#pragma once
#include "engine/scene/node.h"
#include "game/core/reward.h"

namespace game {

class LotteryObtainLayer : public engine::Layer {
 public:
  explicit LotteryObtainLayer(const Rewards& data);
};

}  // namespace game
