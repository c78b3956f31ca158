// A bare field with two sides: no scenery, no will, only bodies and blows.
#pragma once
#include "game/battle/skill/spawn.h"
#include "tests/engine/byhand.h"
#include "tests/player/fixture.h"

namespace game {

// Notes how he was hit, and is hurt by it where a test wants that.
struct Dummy : CharacterBase {
  using CharacterBase::CharacterBase;
  struct Hit {
    const Attacker* by;
    bool judgefly, flyright;
    int attack;
  };
  void doHurtEx(Attacker& attacker, const SkillRef& skill, bool judgefly, bool flyright) override {
    hits.push_back({&attacker, judgefly, flyright, attacker.attackid});
    if (suffers) CharacterBase::doHurtEx(attacker, skill, judgefly, flyright);
  }
  std::vector<Hit> hits;
  bool suffers = false;
};

struct Ring : engine::Scene {
  Ring() { setUpdates(true); }
  void update(double seconds) override { engine::world().step(seconds); }
};

class RingTest : public PlayerTest, protected ByHand {
 protected:
  void SetUp() override {
    PlayerTest::SetUp();
    ASSERT_TRUE(CfgMgr::install(
        "character.txt",
        R"({"0":{"width":80,"height":180},"1":{"width":80,"height":180},"2":{"width":80,"height":180},
                             "3":{"width":80,"height":180},"9":{"width":80,"height":180,"movetype":3}})"));
    SkillBook::addSkills();
    engine::director().setInterval(1.0 / 60);
    auto made = engine::Node::make<Ring>();
    ring = made.get();
    engine::director().replace(std::move(made));
    engine::director().frame();
  }
  void TearDown() override {
    engine::director().clear();
    EXPECT_EQ(engine::director().nodes(), 0);
    EXPECT_EQ(engine::world().bodies(), 0);
    PlayerTest::TearDown();
  }
  // Stands at (x, ground) and looks right; with a plain skill in hand.
  Dummy& fighter(Camp camp, float x, float ground = 100, const char* model = "0") {
    Enemy row;
    row.model = ItemId(model);
    row.hp = 1000;
    row.ak = 10;
    Dummy& c = ring->addChild(
        engine::Node::make<Dummy>(Placement{.pos = {x, ground}, .camp = camp}, std::move(row)));
    c.mSkill = std::make_shared<SkillRecord>();
    c.setRight(true);
    return c;
  }
  Ring* ring = nullptr;
};

}  // namespace game
