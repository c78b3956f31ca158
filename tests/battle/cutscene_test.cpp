// Scenes without a fight: that each runs to its end, whatever is in the way, and is left once.
#include "game/battle/stage/cutscene.h"

#include <map>

#include "game/core/constants.h"
#include "game/core/tables/story.h"
#include "game/player/stages.h"
#include "tests/battle/onstage.h"

using namespace game;
using engine::Value;

class CutSceneTest : public OnStage {
 protected:
  // Replaces the running scene, so a test can call it more than once; what the scene before led to
  // is forgotten first. The engine scene takes over the node that made gives up, and scene_ merely
  // points to it until the next call.
  CutScene& open(int id) {
    ways_.clear();
    auto made = Screens::make("app.scenes.CutScene", {{"id", id}});
    scene_ = dynamic_cast<CutScene*>(made.get());
    EXPECT_TRUE(scene_) << id;
    engine::director().replace(engine::New<engine::Scene>((made.release(), scene_)));
    engine::director().frame();
    return *scene_;
  }
  // Seconds until it leads on; she reads quickly.
  double read(double longest = 200) {
    // One tap every quarter second until a way is recorded or the time is up. Callers tell the two
    // apart by asking for a result below longest.
    double passed = 0;
    for (; ways_.empty() && passed < longest; passed += 0.25) {
      tap({640, 60});
      run(0.25);
    }
    return passed;
  }
  static void install(const std::string& steps) {
    // Scene 1 then consists of the given steps alone, so a test has to install them before it
    // opens the scene.
    ASSERT_TRUE(CfgMgr::install("cutscene.txt", R"({"1": {"title": "t", "next": "stage 1-4", "skip": "hub",
        "gate": [1, 4], "steps": [)" + steps + "]}}"));
  }
  CutScene* scene_ = nullptr;
};

TEST_F(CutSceneTest, EachLeadsOn) {
  struct Way {
    int scene, main, sub, id;
  };
  const std::map<int, Way> ways = {
      {1, {SCENE_ID_CUT, 0, 0, 2}},    {2, {SCENE_ID_BATTLE, 1, 4, 0}}, {3, {SCENE_ID_CUT, 0, 0, 4}},
      {4, {SCENE_ID_BATTLE, 2, 1, 0}}, {5, {kTavern, 0, 0, 0}},         {6, {SCENE_ID_BATTLE, 4, 1, 0}},
      {7, {SCENE_ID_CUT, 0, 0, 8}},    {8, {SCENE_ID_BATTLE, 5, 1, 0}}, {9, {SCENE_ID_BATTLE, 6, 1, 0}}};
  for (const auto& [id, way] : ways) {
    CutScene& scene = open(id);
    for (const MapPlace& person : scene.sceneData.npc) EXPECT_TRUE(scene.people.find(person.id)) << person.id;
    EXPECT_LT(read(), 90) << id;
    run(10);  // nothing goes on behind it
    ASSERT_EQ(ways_.size(), 1u) << id;
    const Value& to = ways_[0];
    EXPECT_EQ(to["scene"].integer(), way.scene) << id;
    EXPECT_EQ(to["main"].integer(), way.main) << id;
    EXPECT_EQ(to["sub"].integer(), way.sub) << id;
    EXPECT_EQ(to["id"].integer(), way.id) << id;
  }
}

TEST_F(CutSceneTest, WhoMakesNoWayKeepsNobodyWaiting) {
  const std::string stuck[] = {R"({"who": 1002, "walk": [300]})", R"({"who": 1002, "until": "never"})",
                               R"({"who": "nobody", "walk": [300]})"};
  for (const std::string& step : stuck) {
    install(step);
    CutScene& scene = open(1);
    CharacterBase* master = scene.people.find("1002");
    ASSERT_TRUE(master);
    // Without speed the walk to 300 gets nowhere. The other two steps wait for a word that nobody
    // gives and for a person who isn't there.
    master->motion.mXSpeed = 0;
    // Well short of the 20 seconds allowed, so it is the scene that gave up and not the reading.
    EXPECT_LT(read(20), 9) << step;
    EXPECT_EQ(ways_.size(), 1u) << step;
  }
}

TEST_F(CutSceneTest, TheNextStepWaitsForTheAwaitedAlone) {
  install(R"({"who": 1041, "walk": [5000], "along": 1}, {"who": 1002, "walk": [100]}, {"wait": 1})");
  CutScene& scene = open(1);
  read(30);
  EXPECT_EQ(ways_.size(), 1u);
  EXPECT_NEAR(scene.people.find("1002")->getPositionX(), 100, 8);
  // Far from 5000 when the scene led on: a walk marked "along" holds up nobody, not even the step
  // that waits.
  EXPECT_LT(scene.people.find("1041")->getPositionX(), 4000);
}

TEST_F(CutSceneTest, WhoHasWonTheStageBehindItMaySkipItOnce) {
  open(1);
  EXPECT_FALSE(scene_->child("btn_skip"));
  GameDataMgr::record().stage.stages[StageMgr::genStageKey(1, 4)].status = 2;
  open(1);
  engine::Node* skip = scene_->child("btn_skip");
  ASSERT_TRUE(skip);
  run(7);  // somebody talks already
  for (int i = 0; i < 2; ++i) {
    tap(skip->position());
    run(0.1);
  }
  read(0.5);
  // A minute more, in which a second way would turn up if the talk went on behind the first.
  run(60);
  ASSERT_EQ(ways_.size(), 1u);
  // Read to its end, scene 1 leads to cut scene 2, as EachLeadsOn has it; skipped, it goes
  // straight to a battle.
  EXPECT_EQ(ways_[0]["scene"].integer(), SCENE_ID_BATTLE);
}
