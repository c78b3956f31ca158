#include "game/core/logqueue.h"

#include <deque>
#include <string>

#include "engine/scene/timer.h"
#include "game/core/switches.h"

namespace game::Util {
namespace {

struct Lines {
  std::deque<std::string> waiting;
  engine::Timer printing;
};

Lines& lines() {
  static Lines lines;
  return lines;
}

}  // namespace

void log(std::string_view text) { lines().waiting.emplace_back(text); }

void logLoop() {
  lines().printing.stop();
  lines().printing = engine::schedule(engine::kForever, 0.025, [](double) {
    auto& waiting = lines().waiting;
    if (waiting.empty()) return;
    debugLog(waiting.front());
    waiting.pop_front();
  });
}

}  // namespace game::Util
