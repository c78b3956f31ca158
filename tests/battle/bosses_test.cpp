/*
 * Sets off the special attacks of several bosses and checks what they leave on the field: planted
 * spears, fire, buffs, and fighters who are dragged or called. Each test takes a monster by its id
 * and either calls an attack function by name through strike or starts a whole cast with doAttack.
 * The clock is then run on, since much of the effect comes later than the call. Several tests
 * break the attack off halfway, by forceStay, death or setActive(false), to see that nothing of it
 * goes on.
 */
#include "game/battle/fighter/enemy.h"
#include "game/battle/fighter/monsterspear.h"
#include "tests/battle/heroine.h"

namespace game {
namespace {

using namespace engine;

class BossesTest : public RoleTest {
 protected:
  // Hides the base's form with a target, so that a test names just the boss and the function and
  // the blow is aimed at role.
  void strike(CharacterBase& c, const char* function) { RoleTest::strike(c, function, role); }
};

TEST_F(BossesTest, PlantedSpearsGuardTheirOwnerUntilAllAreBroken) {
  CharacterBase& c = monster("14007010");
  strike(c, "spearBossToSpear");  // that is how he stands already
  EXPECT_EQ(held(c, "2023"), 0);
  // The second call finds him with the blade already and must not plant four more.
  for (int again = 0; again < 2; ++again) strike(c, "spearBossToBlade");
  std::vector<MonsterSpear*> spears = MonsterSpear::of(c);
  ASSERT_EQ(spears.size(), 4u);
  run(0.1);
  c.doRun(true);
  EXPECT_EQ(c.look.current(), "jian_yidong") << "with the sword from his first step";
  // While spears stand, the blow takes 1 life, whatever it would do otherwise.
  const double life = c.stats.mLife;
  c.doHurtEx(*role, blow(), false, true);
  EXPECT_EQ(c.stats.mLife, life - 1);

  // Ten blows break a spear. The guard is checked before each one falls, so it has to hold down to
  // the last, and each pointer is used just while its own spear stands.
  for (MonsterSpear* spear : spears) {
    EXPECT_TRUE(held(c, "2022"));
    for (int i = 0; i < 10; ++i) spear->struck();
    run(0.05);
  }
  EXPECT_FALSE(held(c, "2022"));
  strike(c, "spearBossToSpear");
  EXPECT_EQ(held(c, "2023"), 0);
}

TEST_F(BossesTest, SpearsTakenBackStrengthenHimAndGuardNobody) {
  CharacterBase& c = monster("14007010");
  strike(c, "spearBossToBlade");
  // i / 10 is 0 for the first ten blows and 1 for the next ten, so two of the four spears break.
  // The other two are taken back and make the 2 of buff 2023.
  for (int i = 0; i < 20; ++i) MonsterSpear::of(c)[size_t(i / 10)]->struck();
  run(0.1);
  ASSERT_EQ(MonsterSpear::of(c).size(), 2u);
  strike(c, "spearBossToSpear");
  run(0.1);
  EXPECT_TRUE(MonsterSpear::of(c).empty());
  EXPECT_EQ(held(c, "2023"), 2);
  EXPECT_FALSE(held(c, "2022"));
  EXPECT_EQ(c.look.mAniName.Run, "qiang_yidong");
}

TEST_F(BossesTest, TheChampionChangesWeaponsByHimself) {
  // She has to outlive up to 90 seconds beside him.
  role->stats.mLife = role->stats.mMaxLife = 1e9;
  CharacterBase& c = monster("14007010", 700, true);
  std::vector<std::string> stances{c.look.mAniName.Stay};
  // Looks once a second and stops at the third stance, so the time this takes depends on when he
  // changes.
  for (int second = 0; second < 90 && stances.size() < 3; ++second) {
    run(1);
    if (stances.back() != c.look.mAniName.Stay) stances.push_back(c.look.mAniName.Stay);
  }
  EXPECT_EQ(stances, (std::vector<std::string>{"qiang_daiji", "jian-daiji", "qiang_daiji"}));
}

TEST_F(BossesTest, FireBallsWaitForTheSecondGestureAndGoOutWithoutIt) {
  CharacterBase& c = monster("14004010");
  // The interrupted cast comes first; the second round then also shows that he can cast again
  // after it.
  for (const bool broken : {true, false}) {
    ASSERT_TRUE(c.states.doAttack(SkillBook::loadSkill(1400403), role));
    for (int i = 0; i < 600 && areas().size() < 4; ++i) step();
    ASSERT_EQ(areas().size(), 4u);
    const double life = role->stats.mLife;
    if (broken) c.states.forceStay();
    // Fire that is called off must be gone within 0.1 s, while the other needs time to fly, hit
    // and vanish.
    run(broken ? 0.1 : 3);
    EXPECT_TRUE(areas().empty());
    EXPECT_EQ(role->stats.mLife < life, !broken);
  }
}

TEST_F(BossesTest, AChargeTurnsAtOneEndOfTheFieldAndStopsAtTheOther) {
  place->sceneWidth = 1000;
  CharacterBase& c = monster("14005010");
  SkillRecord charge;
  charge.ani = "jineng_1";
  charge.loop = true;
  ASSERT_TRUE(c.states.doAttack(SkillBook::copyOf(charge), role));
  // From the middle to the left end, back, and to the right end of a field 1000 wide; he has to be
  // attacking still as each step begins.
  for (const float x : {500.f, 20.f, 500.f, 990.f}) {
    EXPECT_TRUE(c.states.is(State::attacking));
    c.putAt({x, 100});
    strike(c, "abuSkillAttack2");
    // The ends fix his direction: right at 20, not right at 990. At 500 either way passes.
    EXPECT_EQ(c.isRight(), x == 20 || (x == 500 && c.isRight()));
  }
  EXPECT_FALSE(c.states.is(State::attacking));
}

TEST_F(BossesTest, ASweepThroughTheLanesEndsWithItsCast) {
  CharacterBase& c = monster("14005010");
  ASSERT_TRUE(c.states.doAttack(SkillBook::loadSkill(1400503), role));
  const float lane = c.getGroundPos();
  strike(c, "klSkillAttack1");
  run(0.1);
  EXPECT_GT(c.getGroundPos(), lane);
  // The sweep moves him over time, so ending the cast must end the movement too and leave him in
  // the lane he has reached.
  c.states.forceStay();
  const float there = c.getGroundPos();
  run(0.2);
  EXPECT_EQ(c.getGroundPos(), there);
}

TEST_F(BossesTest, WhomHeDrawsInIsFreeWhenHeIsInterruptedOrFalls) {
  CharacterBase& c = monster("14005010");
  // Falling comes second, as he is of no more use afterwards.
  for (const bool falls : {false, true}) {
    ASSERT_TRUE(c.states.doAttack(SkillBook::loadSkill(1400503), role));
    strike(c, "ztSkillAttack3");
    const float x = role->getPositionX();
    run(0.3);
    EXPECT_GT(role->getPositionX(), x + 20);
    falls ? c.damage.subtractLife(1e9) : c.states.forceStay();
    // A moment for the pull to end before her place is noted; from then on she must not move.
    run(0.1);
    const float there = role->getPositionX();
    run(0.2);
    EXPECT_EQ(role->getPositionX(), there);
  }
}

TEST_F(BossesTest, WhomOneNeedleHasHeldRunsFromTheNext) {
  CharacterBase& c = monster("14010010");
  // strike starts no cast, so the skill is set by hand.
  c.mSkill = SkillBook::loadSkill(1401003);
  strike(c, "xnzSkillAttack2");
  run(0.7);
  ASSERT_TRUE(held(*role, "2069"));
  const double life = role->stats.mLife;
  press(EVENT_TOUCH_LEFT);
  run(5);
  release(EVENT_TOUCH_LEFT);
  // Running left for five seconds has to be enough to escape the later needles; life may grow, but
  // not fall.
  EXPECT_GE(role->stats.mLife, life);
}

TEST_F(BossesTest, NoMoreBladesShootOutOfTheGroundWhenTheirCallerHasFallenOrStandsStill) {
  for (const bool falls : {false, true}) {
    CharacterBase& c = monster("14010010");
    strike(c, "xnzSkillAttack2");
    run(0.9);
    falls ? c.death.doDie() : c.setActive(false);
    run(0.1);
    // Looks after every step, since an area that came and went in between would be missed by one
    // look at the end.
    for (int i = 0; i < 120; ++i) {
      step();
      ASSERT_TRUE(areas().empty());
    }
  }
}

TEST_F(BossesTest, CallsFiveWhileFewerThanSixAreLeft) {
  struct Open : Place {
    Actor* addEnemy(New<Actor> fighter, int) override { return &addChild(std::move(fighter)); }
  };
  useField(place = &scene->add<Open>());
  CharacterBase& c = monster("14005010");
  // The first five leave fewer than six, so a second call brings five more; with ten there the
  // third brings nobody.
  for (const size_t called : {5, 10, 10}) {
    strike(c, "klSkillAttack3");
    run(0.5);
    EXPECT_EQ(c.callees().size(), called);
  }
}

}  // namespace
}  // namespace game
