// What is written over the field when a bounty, a treasure hunt or a trial ends. Each calls back when it has
// been seen.
#pragma once
#include <functional>
#include <vector>

#include "game/core/reward.h"

namespace game {

class BaseScene;

struct BattleResult {
  bool won = false;
  bool timeOver = false;         // which is said first
  std::vector<int> missed = {};  // conditions of a bounty, crossed out below
};
void showResultBanner(BaseScene& scene, BattleResult result, std::function<void()> then);
void showTimeOver(BaseScene& scene, std::function<void()> then);
// At once without any. Bright: the field behind is part of the picture.
void showPrizes(BaseScene& scene, const Rewards& got, std::function<void()> then, bool bright = false);

}  // namespace game
