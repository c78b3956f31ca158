// What a hit leaves for a while: slow feet, a moment's standstill, bleeding, looks, invincibility.
#include "tests/battle/onfield.h"

using namespace game;

class AilmentTest : public OnField {};

TEST_F(AilmentTest, BleedsEachFullSecond) {
  // A part of a second gives no tick: 2.5 seconds cost 2 * 10 life, 3.0 cost 3 * 10. Both rounds
  // count from 10000, so each needs a fighter with full life.
  for (const auto& [seconds, ticks] : {std::pair{2.5, 2}, {3.0, 3}}) {
    CharacterBase& c = enemy();
    c.status.bleed(seconds, 10);
    EXPECT_TRUE(c.status.isYichang());
    run(0.9);
    EXPECT_EQ(c.stats.mLife, 10000);
    run(4);
    EXPECT_EQ(c.stats.mLife, 10000 - 10 * ticks);
    EXPECT_FALSE(c.status.isYichang());
  }
}

TEST_F(AilmentTest, AStandstillRulesOverSlowFeet) {
  CharacterBase& c = enemy();
  const double pace = c.look.mAni->timeScale();
  c.motion.moveLRTag = Way::left;
  c.doRun(false);
  run(1);
  ASSERT_EQ(c.look.current(), c.look.mAniName.Run);
  c.status.slowdown(3, 0.2);
  c.status.slowdown(1, 0.5);  // the longer time, the newer rate
  EXPECT_DOUBLE_EQ(c.look.mAni->timeScale(), pace * 0.5);
  // A rate of 0 beats the slowdown without replacing it: after 0.6 s the pace is half again, not
  // full.
  c.status.slowAct(0, 0.5);
  EXPECT_EQ(c.look.mAni->timeScale(), 0);
  run(0.6);
  EXPECT_DOUBLE_EQ(c.look.mAni->timeScale(), pace * 0.5);
  // 2.6 s after the slowdowns he is still slow, though the second asked for 1 s; at 3.1 s the
  // first one's 3 s are over.
  run(2);
  EXPECT_TRUE(c.status.isYichang());
  run(0.5);
  EXPECT_DOUBLE_EQ(c.look.mAni->timeScale(), pace);
}

TEST_F(AilmentTest, IsSeenThroughAsLongAsTheNewestSays) {
  CharacterBase& c = enemy();
  c.status.openInvincible(3, true);
  EXPECT_EQ(c.look.mAni->opacity(), 128);
  // The newer call decides the look alone. Its 0.5 s do not shorten the 3 s of the first, so he is
  // still invincible at 2.9 s.
  c.status.openInvincible(0.5, false);
  EXPECT_EQ(c.look.mAni->opacity(), 255);
  run(2.9);
  EXPECT_TRUE(c.isInvincible());
  c.status.setQianxing();
  run(0.2);
  EXPECT_FALSE(c.isInvincible());
  EXPECT_EQ(c.look.mAni->opacity(), 127);  // hides on
}

TEST_F(AilmentTest, AHitLeavesWhatItsRecordSays) {
  CharacterBase &a = hero(), &b = enemy();
  SkillRef skill = blow();
  skill->per = 0.1;
  // Rates of 1 take chance out of it: every ailment has to land with this one blow.
  skill->slowdownrate = skill->dizzyrate = skill->bleedrate = 1;
  skill->slowdown = 0.3, skill->slowdowntime = 4;
  skill->dizzy = 2;
  skill->bleed = 0.5, skill->bleedtime = 1;
  skill->stoptime = 0.1;
  b.doHurtEx(a, skill, false, true);
  EXPECT_EQ(ground->combos, 1);
  ASSERT_TRUE(b.buffs.getBuff("2050") && b.buffs.getBuff("1005"));
  EXPECT_EQ(b.buffs.getBuff("2050")->seconds(), 4);
  EXPECT_EQ(b.buffInfo()[buff::asp], -0.3);
  // He can't move from the moment of the blow, while his animation still runs at rate 1 and stops
  // a little later.
  EXPECT_FALSE(b.status.isCanMove());
  EXPECT_EQ(b.status.getActRate(), 1);
  run(0.25);  // on the ground the blow is seen first
  EXPECT_EQ(b.status.getActRate(), 0);
  const double life = b.stats.mLife;
  run(1);
  EXPECT_NEAR(life - b.stats.mLife, 50, 6);
  // 2.25 s have passed since the blow, more than the 2 s of dizzy.
  run(1);
  EXPECT_TRUE(b.status.isCanMove());
}

TEST_F(AilmentTest, ShowsEachElementUntilItsTimeIsOver) {
  CharacterBase& c = enemy();
  run(1);  // he appears
  const size_t before = c.look.at("hit").children().size();
  for (const auto look : {Status::Burn, Status::Ice, Status::Electric, Status::Frozen})
    c.status.show(look, 1);
  // A shorter Burn on top of a longer one neither adds a node nor cuts the time: Burn is still
  // there at 0.9 s.
  c.status.show(Status::Burn, 0.5);
  EXPECT_EQ(c.look.at("hit").children().size(), before + 3);
  EXPECT_EQ(c.look.mAni->effect().kind, engine::Effect::Kind::Ice);
  run(0.9);
  EXPECT_TRUE(c.status.has(Status::Burn));
  run(0.2);
  EXPECT_EQ(c.look.at("hit").children().size(), before);
  EXPECT_EQ(c.look.mAni->effect().kind, engine::Effect::Kind::None);
}
