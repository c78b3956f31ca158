// What the loading screen fetches, and that nothing can keep it.
#include <algorithm>

#include "engine/scene/director.h"
#include "game/core/constants.h"
#include "game/start/loadplan.h"
#include "game/start/loadscene.h"
#include "game/start/logoscene.h"
#include "tests/battle/owncontent.h"
#include "tests/player/fixture.h"

namespace game {
namespace {

using engine::director;
using engine::Value;

class Load : public PlayerTest {
 protected:
  // Takes the place of the real scene and keeps the arguments it was opened with, so that a test
  // can look at them.
  struct Target : engine::Scene {
    explicit Target(const ScreenArguments& arguments) : cfg(arguments.data) { setName("target"); }
    Value cfg;
  };
  void SetUp() override {
    PlayerTest::SetUp();
    SaveManager::upgradeData();
    addStartScenes();
    // The real mission and battle scenes aren't needed: LoadScene opens its target by name, and
    // these names now lead to Target.
    for (const int scene : {SCENE_ID_MISSION, SCENE_ID_BATTLE})
      Screens::add(LoadScene::targetOf(scene),
                   [](const ScreenArguments& a) { return engine::Node::make<Target>(a); });
  }
  void TearDown() override {
    director().clear();
    PlayerTest::TearDown();
  }
  // Seconds of the game until the target runs; below 0 when it never does.
  static double enter(const Value& cfg) {
    // Time is added up from the director's intervals. Arrival counts once the target runs and the
    // change of scenes is over; after 30 seconds of game time the loop gives up.
    director().replace(engine::Node::make<LoadScene>(cfg));
    double passed = 0;
    while (passed < 30) {
      director().frame();
      passed += director().interval();
      const engine::Scene* running = director().running();
      if (running && running->name() == "target" && !director().isChanging()) return passed;
    }
    return -1;
  }
};

// Here not a single file of the list exists.
TEST_F(Load, MissingFilesKeepNobodyWaiting) {
  const double seconds = enter(Value::Map{{"scene", SCENE_ID_MISSION}});
  EXPECT_GT(seconds, 0);
  EXPECT_LT(seconds, 3);
}

TEST_F(Load, TheTargetGetsWhatItIsOpenedWith) {
  ASSERT_GT(enter(Value::Map{{"scene", SCENE_ID_BATTLE}, {"main", 1}, {"sub", 8}}), 0);
  const auto* target = dynamic_cast<Target*>(director().running());
  ASSERT_TRUE(target);
  EXPECT_EQ(target->cfg["main"].integer(), 1);
  EXPECT_EQ(target->cfg["sub"].integer(), 8);
}

// The plan keeps a sheet that is listed twice, so its size is the number of entries and not of
// different files.
TEST_F(Load, EachSceneHasItsLists) {
  const LoadPlan hub = planLoading(SCENE_ID_MISSION, Value::Map{});
  EXPECT_EQ(hub.sheets.size(), 8u);
  EXPECT_TRUE(hub.textures.empty());
  const LoadPlan tavern = planLoading(SCENE_ID_PUB, Value::Map{{"part", 1}});
  EXPECT_EQ(std::ranges::count(tavern.sheets, "control/controlUI.plist"), 2);  // both count
}

// A row without any skill speaks for him then.
TEST(LoadPlans, WhoSpeaksOnceHeIsBeatenIsReadToFight) {
  // Made before the check, and the test is skipped where the content hasn't been built, since the
  // boss and his sheets come from the real tables.
  const OwnContent content;
  if (!OwnContent::isBuilt()) GTEST_SKIP() << "the content is not built";
  const LoadPlan plan = planLoading(SCENE_ID_BATTLE, Value::Map{{"main", 5}, {"sub", 10}});
  EXPECT_EQ(plan.bossId, "14006");
  EXPECT_GT(std::ranges::count(plan.sheets, "animateframes/bosses.plist"), 0);
}

TEST_F(Load, WhatIsNotThereYetOpensNothing) {
  // A plain scene has to be running first, which takes a frame after replace(). Otherwise there
  // would be nothing to compare with.
  director().replace(engine::Node::make<engine::Scene>());
  director().frame();
  const engine::Scene* before = director().running();
  Screens::open("app.scenes.LoadScene", {{"scene", SCENE_ID_TRAIN}});
  director().frame();
  EXPECT_EQ(director().running(), before);
}

// The film ends and the player skips it in the same moment.
TEST_F(Load, TheLogoLeavesOnce) {
  int left = 0;
  // This place counts and opens no scene, so the logo stays alive for both calls of finish(). The
  // count also covers a departure during the 60 frames before them.
  Screens::addPlace("app.scenes.UpdateScene", [&](const ScreenArguments&) { ++left; });
  auto made = engine::Node::make<LogoScene>();
  LogoScene& logo = *made;
  director().replace(std::move(made));
  for (int i = 0; i < 60; ++i) director().frame();
  logo.finish();
  logo.finish();
  EXPECT_EQ(left, 1);
}

}  // namespace
}  // namespace game
