#include "engine/scene/loop.h"

#include <exception>

#include "engine/base/log.h"
#include "engine/base/trace.h"
#include "engine/scene/node.h"

namespace engine {

Loop& loop() {
  static Loop* loop = new Loop;  // outlives every node, whoever holds it
  return *loop;
}

void Loop::free() {
  while (!graveyard.empty()) {
    actions.sweep();
    timers.sweep();
    // Out of reach first: a destructor may remove further nodes.
    const auto all = std::move(graveyard);
    graveyard.clear();
  }
}

void Loop::report() {
  std::string text = "unknown error";
  try {
    throw;
  } catch (const std::exception& e) {
    text = e.what();
  } catch (...) {
  }
  text += throwTrace();
  logError(text);
  if (onError) onError(text);
}

}  // namespace engine
