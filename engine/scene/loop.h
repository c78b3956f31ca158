// What the nodes and the director share: the lists that each frame goes through, and the removed nodes that
// wait for the end of the frame. Nobody outside the engine needs it.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/actionlist.h"
#include "engine/scene/timerlist.h"

namespace engine {

// A time counts as reached when less than this is missing; the difference is carried over.
inline constexpr double kRounding = 0.0005;

struct Loop {
  uint32_t frame = 0;
  int nodes = 0;
  double timeScale = 1;
  ActionList actions;
  TimerList timers;
  std::vector<std::unique_ptr<Node>> graveyard;
  std::function<void(const std::string&)> onError;

  void forget(const Node& node) { actions.forget(node), timers.forget(node); }
  void free();    // the removed nodes
  void report();  // the error being handled: logged and told; the game goes on
};
Loop& loop();

// Every call into the game goes through here.
template <class F>
void safely(F f) {
  try {
    f();
  } catch (...) {
    loop().report();
  }
}

}  // namespace engine
