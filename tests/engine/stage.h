// A running scene of its own for each test, played by hand; afterwards everything must be free.
#pragma once
#include <gtest/gtest.h>

#include <cmath>

#include "engine/scene/director.h"
#include "engine/sound/audio.h"

class Stage : public testing::Test {
 protected:
  void SetUp() override {
    engine::director().setInterval(1.0 / 60);
    auto made = engine::Node::make<engine::Scene>();
    scene = made.get();
    engine::director().replace(std::move(made));
    engine::director().frame();
  }
  void TearDown() override {
    engine::director().clear();
    engine::audio().stopAll();  // none ends by itself without the app's loop
    EXPECT_EQ(engine::director().nodes(), 0);
  }
  void run(double seconds) {
    for (int i = int(std::lround(seconds / engine::director().interval())); i > 0; --i)
      engine::director().frame();
  }
  void touch(engine::Phase phase, engine::Vec2 p, int finger = 0) {
    engine::director().touch(phase, finger, p);
    engine::director().frame();
  }
  void tap(engine::Vec2 p) {
    engine::director().touch(engine::Phase::Began, 0, p);
    engine::director().touch(engine::Phase::Ended, 0, p);
    engine::director().frame();
  }
  // Moves evenly, one point a frame; the finger stays down.
  void drag(engine::Vec2 from, engine::Vec2 to, int frames) {
    touch(engine::Phase::Began, from);
    for (int i = 1; i <= frames; ++i)
      touch(engine::Phase::Moved, from + (to - from) * (float(i) / float(frames)));
  }
  engine::Scene* scene = nullptr;
};
