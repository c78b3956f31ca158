/*
 * Lines wait in a queue from which a repeating timer takes one at each tick; until logLoop has
 * been called, they only gather.
 */
#include "game/core/logqueue.h"

#include <string>

#include "engine/scene/timer.h"
#include "game/core/queue.h"
#include "game/core/switches.h"

namespace game::Util {
namespace {

struct Lines {
  Queue<std::string> waiting;
  engine::Timer printing;
};

Lines& lines() {
  static Lines lines;
  return lines;
}

}  // namespace

void log(std::string_view text) { lines().waiting.push(std::string(text)); }

void logLoop() {
  lines().printing.stop();
  lines().printing = engine::schedule(engine::kForever, 0.025, [](double) {
    // With an empty queue the tick does nothing and the timer goes on.
    if (const auto line = lines().waiting.pop()) debugLog(*line);
  });
}

}  // namespace game::Util
