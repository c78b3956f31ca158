// What stands before a soldier, or lies round the player.
#include "game/battle/skill/spawn.h"
#include "tests/battle/onfield.h"

using namespace game;

class ShieldTest : public OnField {
 protected:
  // The guard's strength is the test's to choose; everything else comes from the row.
  CharacterBase& soldier(double dunhp) {
    Enemy data = row("12016");
    data.dunhp = dunhp;
    return add(data, CAMP_ENEMY, 500);  // looks left
  }
};

TEST_F(ShieldTest, AGuardStopsTheFrontUntilItBreaks) {
  CharacterBase &a = hero(460), &b = soldier(100);
  ASSERT_TRUE(b.mDun);
  b.setRight(false);
  SkillRef skill = blow();
  skill->per = 0.3;
  skill->kind = 1;
  // At a per of 0.3 each blow costs the guard 30, so three leave 70, 40 and 10, and the fourth
  // breaks it.
  for (const double left : {70, 40, 10}) {
    load(0.5);
    b.doHurtEx(a, skill, false, true);
    EXPECT_EQ(b.mDun->getHP(), left);
  }
  EXPECT_EQ(a.stats.mLife, 10000);
  b.doHurtEx(a, skill, false, true);
  EXPECT_TRUE(b.mDun->mBroken);
  EXPECT_TRUE(b.states.is(State::hurting));
  // A broken guard is there until the stagger is over and swallows this blow too. Only then is
  // mDun empty, and he stands in his other pose and can be hurt.
  b.doHurtEx(a, skill, false, true);  // still in the way
  EXPECT_EQ(b.stats.mLife, 10000);
  run(3);
  EXPECT_FALSE(b.mDun);
  EXPECT_TRUE(b.states.is(State::idle));
  EXPECT_EQ(b.look.current(), "daiji2");
  b.doHurtEx(a, skill, false, true);
  EXPECT_LT(b.stats.mLife, 10000);
}

TEST_F(ShieldTest, AGuardGoesWhateverReplacesTheStagger) {
  // With a strength of 1 the first blow breaks it.
  CharacterBase &a = hero(460), &b = soldier(1);
  b.setRight(false);
  b.doHurtEx(a, blow(), false, true);
  ASSERT_TRUE(b.mDun);
  // Another animation cuts the stagger short, so the guard's end must not hang on the stagger
  // being played out.
  b.look.playAnimation(b.look.mAniName.HurtFly, false);
  run(0.1);
  EXPECT_FALSE(b.mDun);
}

TEST_F(ShieldTest, AGuardWhoseBearerFellStopsNothing) {
  CharacterBase &a = hero(400), &b = soldier(100), &behind = enemy(600);
  b.setRight(false);
  a.mSkill = blow();
  run(0.1);
  // He falls with his guard unbroken. The line from 400 reaches from 450 to 620, across him at 500
  // to the one at 600, who must be hit although the guard was in between.
  b.damage.subtractLife(1e9);
  SkillBook::spawn(HurtArea::line({50, 60}, {220, 60}, a, 0.2, 60));
  run(0.3);
  EXPECT_LT(behind.stats.mLife, 10000);
}

TEST_F(ShieldTest, AGuardIsNothingFromBehindOrForTheUltimate) {
  CharacterBase &a = hero(460), &b = soldier(100);
  SkillRef skill = blow();
  b.setRight(true);
  b.doHurtEx(a, skill, false, true);  // both look right: he is struck in the back
  EXPECT_LT(b.stats.mLife, 10000);
  b.setRight(false);
  // His life is filled up again so that the next check measures the ultimate alone.
  b.stats.mLife = 10000;
  skill->isqte = true;
  b.doHurtEx(a, skill, false, true);
  EXPECT_LT(b.stats.mLife, 10000);
  // The ultimate went past the guard without wearing it down.
  EXPECT_EQ(b.mDun->getHP(), 100);
}

TEST_F(ShieldTest, AStrokeThatPassesShieldsReachesWhoStandsBehind) {
  CharacterBase &a = hero(300), &b = soldier(100);
  b.setRight(false);
  a.mSkill = blow();
  // This flag lets the stroke pass. It must not be used up on the guard, which it meets first, and
  // must leave it whole.
  a.mSkill->noeffect = true;
  run(0.1);
  SkillBook::spawn(HurtArea::line({50, 60}, {220, 60}, a, 0.2, 60));  // the guard first, then the soldier
  run(0.3);
  EXPECT_LT(b.stats.mLife, 10000);
  EXPECT_EQ(b.mDun->getHP(), 100);
}

TEST_F(ShieldTest, AWardStopsAllSidesAndGivesNothingBack) {
  CharacterBase &a = enemy(200), &b = hero(300);
  b.mDun = &b.add<Shield>(b, Shield::Settings{.isHP = true, .width = 50, .height = 110, .maxHP = 150});
  load(0.5);
  b.doHurtEx(a, blow(), false, true);  // from behind
  // A plain blow takes 100 here, so 150 leaves 50, though it came from behind.
  EXPECT_EQ(b.mDun->getHP(), 50);
  b.mDun->subHP(20);  // what comes back to an attacker, his ward takes too
  EXPECT_EQ(b.mDun->getHP(), 30);
  // 30 are left against a blow of 100. The ward is gone at once, without a stagger, and the 70
  // that it couldn't take don't reach her.
  b.doHurtEx(a, blow(), false, true);
  EXPECT_FALSE(b.mDun);
  EXPECT_EQ(b.stats.mLife, 10000);
  EXPECT_EQ(a.stats.mLife, 10000);
  run(0.1);
  b.doHurtEx(a, blow(), false, true);
  EXPECT_LT(b.stats.mLife, 10000);
}
