// A game that is played by hand: its clock goes on with each frame, and a finger taps.
#pragma once
#include <cmath>

#include "engine/base/clock.h"
#include "engine/scene/director.h"

struct ByHand {
  static void step() {
    engine::clock().advance(engine::director().interval());
    engine::director().frame();
  }
  static void run(double seconds) {
    for (long left = std::lround(seconds / engine::director().interval()); left > 0; --left) step();
  }
  static void tap(engine::Vec2 at) {  // heard in the next frame
    for (const auto phase : {engine::Phase::Began, engine::Phase::Ended})
      engine::director().touch(phase, 0, at);
  }
};
