/*
 * Counts a battle's time down and ends it at zero. Until start() has accepted the type, update()
 * does nothing.
 */
#include "game/battle/stage/modetime.h"

#include <algorithm>
#include <cmath>

#include "game/battle/stage/basescene.h"

namespace game {

constexpr int kAgainstTime = 2;
constexpr double kTooLate = 3;  // seconds

// When the last enemy has been felled, nobody is left to be late for.
bool ModeTime::runs() const { return runs_ && !scene.waves.isLastOneEnemy(); }
bool ModeTime::isTooLate() const { return runs() && left_ < kTooLate; }

bool ModeTime::start(int type, double seconds) {
  if (type != kAgainstTime) return false;
  total_ = left_ = seconds;
  scene.ctrlLayer->addTimeCount();
  scene.ctrlLayer->refreshCount(seconds);
  return runs_ = true;
}

void ModeTime::update(double seconds) {
  if (!runs()) return;
  left_ = std::max(0.0, left_ - seconds);
  // Rounded up, so 0.2 seconds still show as 1 and zero appears when time is really over.
  scene.ctrlLayer->refreshCount(std::ceil(left_));
  if (left_ <= warnAt_ && !std::exchange(warned_, true)) scene.ctrlLayer->warnCount();
  if (left_ > 0) return;
  // Cleared before the call, so that timeOver() is told once.
  runs_ = false;
  scene.ending.timeOver();
}

}  // namespace game
