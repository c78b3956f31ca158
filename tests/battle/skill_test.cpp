/*
 * Plays skills on a bare field and checks where, when and how often their blows fall. Attacks are
 * looked up by name and called with a caster and, where there is one, a target; what they spawn
 * lives on as nodes of the ring and strikes while run() lets time pass. The fighters note each hit
 * and lose no life by it unless a test sets suffers. Tests that go through many cases share one
 * ring, so each case has to empty it before the next begins.
 */
#include <sstream>

#include "game/battle/skill/runtime.h"
#include "tests/battle/ring.h"
#include "tools/content/functions.h"

namespace game {
namespace {

using namespace engine;

class SkillTest : public RingTest {};

// Tables are checked against the builder's list of names: it must tell the truth.
TEST_F(SkillTest, TheBuilderKnowsEveryNameAndNoOther) {
  const auto listed = [](const char* family) {
    std::set<std::string> names;
    std::istringstream in{std::string(content::functionNames().at(family))};
    for (std::string name; in >> name;) names.insert(name);
    return names;
  };
  // As sets, order and doubles don't count, but a name that is missing on either side fails the
  // test.
  const auto set = [](const std::vector<std::string>& names) {
    return std::set<std::string>(names.begin(), names.end());
  };
  EXPECT_EQ(set(hitEffects().names()), listed("effect"));
  EXPECT_EQ(set(statusFunctions().names()), listed("status function"));
  EXPECT_EQ(set(attackFunctions().names()), listed("attack function"));
}

TEST_F(SkillTest, ARangeHitsAgainAndAgainAndThrowsWithItsLast) {
  Dummy& caster = fighter(CAMP_FRIEND, 500);
  caster.setRight(false);
  Dummy &left = fighter(CAMP_ENEMY, 360), &right = fighter(CAMP_ENEMY, 640);
  // He looks left from 500, so the range covers 460 down to 260 and holds the one at 360. Were it
  // to turn with him, it would hit the one at 640 instead.
  caster.mSkill->hxstart = 40, caster.mSkill->hxend = 240;
  caster.mSkill->htime = 3, caster.mSkill->hdelay = 0.2, caster.mSkill->hgap = 0.2;
  SkillBook::onRangeSkillAttack(caster);
  caster.setRight(true);  // the place was taken at the cast
  // The first hit is due after 0.2 seconds and the others 0.2 apart, so 0.15 is too early and one
  // second is enough for all three.
  run(0.15);
  EXPECT_TRUE(left.hits.empty());
  run(0.85);
  ASSERT_EQ(left.hits.size(), 3u);
  EXPECT_FALSE(left.hits[1].judgefly);
  EXPECT_TRUE(left.hits[2].judgefly);
  EXPECT_TRUE(right.hits.empty());
}

TEST_F(SkillTest, ACombosStepsStrikeOnTheirPaths) {
  struct {
    const char* school;
    int step;
    Vec2 middle;  // of the path, from the feet
  } cases[] = {
      {"0", 2, {200, 100}}, {"0", 1, {200, 120}}, {"1", 4, {0, 100}}, {"2", 5, {0, 0}}, {"3", 0, {0, 0}}};
  for (const bool right : {true, false})
    for (const auto& c : cases) {
      Dummy& hero = fighter(CAMP_FRIEND, 500, 100, c.school);
      hero.setRight(right);
      hero.mCurAttackIndex = c.step;
      (*attackFunctions().find("onPlayerStandJianAttack"))(hero, nullptr);
      auto* blow = dynamic_cast<HurtArea*>(ring->children().back());
      ASSERT_TRUE(blow);
      // Set one frame short of 0.06, so that the single frame below brings the blow just to the
      // point that is measured.
      blow->mLifeCount = 0.06 - 1.0 / 60;
      run(1.0 / 60);
      // Only x is mirrored: a middle of {200, 100} lies at 700 when he looks right and at 300 when
      // he looks left, both times at a height of 200.
      EXPECT_NEAR(blow->x(), 500 + hero.facing() * c.middle.x, 0.1) << c.school << " " << c.step;
      EXPECT_NEAR(blow->y(), 100 + c.middle.y, 0.1);
      EXPECT_TRUE(blow->hitback);
      ring->removeChildren();
    }
}

TEST_F(SkillTest, WhatIsThrownInACurveComesDownWhereItShall) {
  Dummy& thrower = fighter(CAMP_ENEMY, 900, 150);
  thrower.setRight(false);
  for (const Vec2 to : {Vec2{300, 150}, Vec2{700, 150}, Vec2{500, 60}}) {
    HurtArea& stone = SkillBook::lob(thrower, {120, 256}, to, 800, 45);
    // The third aim lies in another lane than the thrower, so the stone is told on which ground it
    // ends.
    stone.setGroundPos(to.y);
    Vec2 landed;
    stone.mDieCall = [&](HurtArea& a) { landed = a.position(); };
    run(3);
    EXPECT_NEAR(landed.x, to.x, 25);
  }
}

TEST_F(SkillTest, ATimerStrikesAndHealsAsOftenAsItsSkillSays) {
  Dummy &c = fighter(CAMP_FRIEND, 500), &foe = fighter(CAMP_ENEMY, 570);
  c.stats.mMaxLife = 1550;
  c.stats.mLife = 1000;
  SkillRecord skill;
  skill.per = 0.2, skill.htime = 3, skill.hgap = 1, skill.hxstart = 20, skill.hxend = 120;
  skill.addlifeper = 0.01, skill.addlifegap = 1, skill.addlifetime = 2;
  SkillRuntime timer(c, SkillBook::copyOf(skill));
  // One beat heals 1550 * 0.01, cut to 15. Two beats are due at once, but the second is paid only
  // by the next update, and there is no third because addlifetime ends at 2.
  EXPECT_TRUE(timer.update(2.5));  // one beat a frame; the rest is kept
  EXPECT_EQ(c.stats.mLife, 1015);
  EXPECT_TRUE(timer.update(0.02));
  EXPECT_EQ(c.stats.mLife, 1030);
  EXPECT_TRUE(timer.update(0.02));
  EXPECT_TRUE(timer.update(0.5));
  EXPECT_FALSE(timer.update(10));
  EXPECT_EQ(c.stats.mLife, 1030);
  run(0.1);
  EXPECT_EQ(foe.hits.size(), 3u);
}

// Whatever becomes of the caster, every attack ends and leaves nothing behind.
TEST_F(SkillTest, EveryAttackSurvivesItsCaster) {
  // A dead caster still has his body on the field, while one who goes is taken off it in the
  // middle of his attack.
  enum End { lives, dies, goes };
  for (const std::string& name : attackFunctions().names())
    for (const End end : {lives, dies, goes})
      for (const bool aimed : {true, false}) {
        SCOPED_TRACE(name);
        Dummy &caster = fighter(CAMP_ENEMY, 600), &target = fighter(CAMP_FRIEND, 500);
        target.suffers = true;
        caster.setRight(false);
        caster.mSkill->htime = 2;
        (*attackFunctions().find(name))(caster, aimed ? &target : nullptr);
        run(0.3);
        if (end == dies) caster.death.mDie = true;
        if (end == goes) caster.removeFromParent();
        // Where the caster stays, it is the target that vanishes under the attack.
        if (end != goes && aimed) target.removeFromParent();
        run(0.3);
        ring->removeChildren();
        run(0.02);
      }
}

}  // namespace
}  // namespace game
