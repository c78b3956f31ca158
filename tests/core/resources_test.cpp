/*
 * Loads a list of missing, repeated and unknown files and expects one progress call for each
 * entry, a single end, and neither before the first frame.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/scene/director.h"
#include "game/core/resourcemgr.h"

using namespace game;

TEST(ResourceMgr, AListEndsOnceWhateverItHolds) {
  int ends = 0, last = 0, calls = 0;
  const std::vector<std::string> files = {"no.png", "no.png", "no.plist", "no.mp3", "what.xyz", "without"};
  ResourceMgr::addCache(
      files, engine::kForever, [&] { ++ends; }, [&](int done, int) { last = done, ++calls; });
  EXPECT_EQ(calls, 0);  // all of it after the request has returned
  for (int i = 0; i < 200 && ends == 0; ++i) {
    engine::director().frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  // A second end would come in these extra frames.
  for (int i = 0; i < 5; ++i) engine::director().frame();
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(last, int(files.size()));
  EXPECT_EQ(calls, int(files.size()));
}
