#include "game/battle/stage/modetime.h"

#include <algorithm>
#include <cmath>

#include "game/battle/stage/basescene.h"

namespace game {

void ModeTime::start(double seconds) {
  total_ = left_ = seconds;
  runs_ = true;
  scene.ctrlLayer->addTimeCount();
  scene.ctrlLayer->refreshCount(seconds);
}

void ModeTime::update(double seconds) {
  if (!runs_ || scene.waves.isLastOneEnemy()) return;  // nobody is left to be late for
  left_ = std::max(0.0, left_ - seconds);
  scene.ctrlLayer->refreshCount(std::ceil(left_));
  if (left_ <= warnAt_ && !std::exchange(warned_, true)) scene.ctrlLayer->warnCount();
  if (left_ > 0) return;
  runs_ = false;
  scene.ending.timeOver();
}

}  // namespace game
