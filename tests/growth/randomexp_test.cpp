/*
 * Draws the hit window two thousand times from a fixed seed and checks that it stays within its
 * bounds, is 16.8 to 50.8 wide and counts both ends as hits.
 */
#include <gtest/gtest.h>

#include "engine/base/random.h"
#include "game/growth/forge/old/dlgrandomexp.h"

using Window = game::DlgRandomExp::Window;

TEST(RandomExp, TheHotPartLiesOnTheHammersWay) {
  engine::dice().reseed(3);
  for (int i = 0; i < 2000; ++i) {
    const Window window = Window::draw();
    ASSERT_GE(window.from, Window::kStart);
    ASSERT_LE(window.to, Window::kEnd + 0.01f);
    ASSERT_NEAR(window.to - window.from, 33.8, 17);
    ASSERT_TRUE(window.isHit(window.from) && window.isHit(window.to));
    ASSERT_FALSE(window.isHit(window.from - 0.1f) || window.isHit(window.to + 0.1f));
  }
}
