/*
 * Throws missiles by the name of their attack function and checks where they fly, what they hit
 * and whom a batted one hits. The thrower stands at x 600 among the enemies, and the Dummies
 * around him keep the blows they take in their hits. A test casts, runs the clock to a chosen
 * moment of the flight and then looks at the HurtAreas that still hang on the ring, so the spans
 * of time belong to what is tested and can't be changed alone.
 */
#include <algorithm>

#include "game/battle/skill/families.h"
#include "tests/battle/ring.h"

namespace game {
namespace {

using namespace engine;

class MissilesTest : public RingTest {
 protected:
  void SetUp() override {
    RingTest::SetUp();
    if (IsSkipped()) return;
    thrower = &fighter(CAMP_ENEMY, 600);
    thrower->mSkill->hxend = 370;
  }
  void cast(const char* name, CharacterBase* target = nullptr) {
    (*attackFunctions().find(name))(*thrower, target);
  }
  // Looks through the ring's children anew at each call, so a missile that has ended is simply not
  // in the list any more.
  std::vector<HurtArea*> flying() const {
    std::vector<HurtArea*> all;
    for (Node* node : ring->children())
      if (auto* area = dynamic_cast<HurtArea*>(node)) all.push_back(area);
    return all;
  }
  // A friend's blow right there.
  void bat(Dummy& friendly, HurtArea& missile) {
    // Start and end of the blow are both the missile's place, so it doesn't matter where the
    // friend himself stands. The flag is set before the clock runs, as the blow has to carry it
    // when it meets the missile.
    SkillBook::onLineAttack(friendly, missile.position(), missile.position(), 0.1, 60, true).hitback = true;
    run(0.05);
  }
  Dummy* thrower = nullptr;
};

TEST_F(MissilesTest, FansOpenTheWayHeLooks) {
  const struct {
    const char* name;
    std::vector<int> right, left;  // headings against the clock
  } cases[] = {{"onDart3Attack", {0, 30, 330}, {150, 180, 210}},
               {"onDart5Attack", {0, 15, 30, 45, 60}, {120, 135, 150, 165, 180}},
               {"onTuboArrowInAir", {290, 300, 310, 320, 330}, {210, 220, 230, 240, 250}}};
  for (const auto& c : cases)
    for (const bool right : {true, false}) {
      thrower->setRight(right);
      cast(c.name);
      std::vector<int> headings;
      // The remainder is taken after rounding: 359.8 would round to 360 and has to count as 0. A
      // dart 30 degrees below the level gives -30, and so 330.
      for (const HurtArea* dart : flying())
        headings.push_back(int(std::lround(HurtArea::AdjustRot0To360(
                               std::atan2(dart->speed.y, dart->speed.x) * 180 / M_PI))) %
                           360);
      // Sorted, as the order in which the darts leave his hand doesn't matter here.
      std::ranges::sort(headings);
      EXPECT_EQ(headings, right ? c.right : c.left) << c.name;
      for (HurtArea* dart : flying()) dart->removeFromParent();
      run(0.02);
    }
}

TEST_F(MissilesTest, WhatComesBackHitsOnBothWays) {
  // One stands 180 before him, in the way out and back, the other 300 behind his back, where the
  // missile must not get.
  Dummy &near = fighter(CAMP_FRIEND, 780), &behind = fighter(CAMP_FRIEND, 300);
  for (const char* name : {"onTuboThrowKnife", "onFlyWheelAttack"}) {
    near.hits.clear();
    cast(name);
    HurtArea& missile = *flying().front();
    run(0.35);
    EXPECT_GT(missile.x(), 900) << name;
    thrower->putAt({560, 100});  // it finds his hand wherever he is
    run(0.33);
    EXPECT_LT(missile.x(), 860) << name;
    run(0.5);
    // Once on the way out and once on the way back.
    EXPECT_EQ(near.hits.size(), 2u) << name;
    EXPECT_TRUE(flying().empty());
    thrower->putAt({600, 100});
  }
  EXPECT_TRUE(behind.hits.empty());
}

TEST_F(MissilesTest, AKnifeThatPushesSomebodyBeforeItHitsHimOnce) {
  // He changes sides, since the one to be hit is an enemy here.
  thrower->setCamp(CAMP_FRIEND);
  thrower->mSkill->interrupt = true;
  thrower->mSkill->hmvt = 0.02;
  thrower->mSkill->hmvx = 800;
  Dummy& foe = fighter(CAMP_ENEMY, 980);
  foe.suffers = true;
  cast("onTuboThrowKnife");
  run(1);
  // He stood at 980, so he was pushed while the knife was at him, and still it counts as one hit.
  EXPECT_GT(foe.getPositionX(), 1000);
  EXPECT_EQ(foe.hits.size(), 1u);
}

TEST_F(MissilesTest, ADaggerBattedBackLivesOnAndHitsItsThrower) {
  Dummy& hero = fighter(CAMP_FRIEND, 100);
  cast("onThrowDaggerAttack");
  run(0.3);
  HurtArea& dagger = *flying().front();
  EXPECT_GT(dagger.x(), 950);
  bat(hero, dagger);
  EXPECT_LT(dagger.velocity().x, 0);
  // It has flown for more than 0.3 seconds, so a count this low has begun anew with the bat.
  EXPECT_LT(dagger.mLifeCount, 0.1);
  run(0.3);
  ASSERT_EQ(thrower->hits.size(), 1u);
  EXPECT_EQ(thrower->hits[0].by, &hero);
}

TEST_F(MissilesTest, FlamesWaitThenSeekTheirTarget) {
  Dummy& target = fighter(CAMP_FRIEND, 300, 200);  // behind him, and in another lane
  const SkillRef first = std::make_shared<SkillRecord>();
  thrower->mSkillList = {first};
  cast("onDrapSkullAttack", &target);
  const std::vector<HurtArea*> flames = flying();
  ASSERT_GE(flames.size(), 3u);
  ASSERT_LE(flames.size(), 6u);
  std::vector<Vec2> places;
  for (const HurtArea* flame : flames) {
    // The flames bear the first skill of his list and not the one he is using.
    EXPECT_EQ(flame->skill, first);
    places.push_back(flame->position());
  }
  run(0.48);
  // Half a second is not over yet, so they hang exactly where they appeared.
  for (size_t i = 0; i < flames.size(); ++i) EXPECT_EQ(flames[i]->position(), places[i]);
  run(0.54);
  EXPECT_FALSE(flames[0]->position() == places[0]);
  run(7);
  EXPECT_EQ(target.hits.size(), flames.size());

  cast("onDrapSkullAttack", &target);
  // Flames that have lost their target go at once and don't wait their time out.
  target.removeFromParent();  // nobody left to seek
  run(0.1);
  EXPECT_TRUE(flying().empty());
}

TEST_F(MissilesTest, AFlameBattedBackFindsWhoSentIt) {
  Dummy& hero = fighter(CAMP_FRIEND, 1000);
  cast("onDrapSkullAttack", &hero);
  HurtArea& flame = *flying().front();
  bat(hero, flame);
  EXPECT_FALSE(flame.attacker.get() == &hero || thrower->hits.size() > 0);  // not while it waits
  // By now it flies right, towards the hero at 1000, and a second bat can turn it.
  run(1.2);
  ASSERT_GT(flame.velocity().x, 0);
  bat(hero, flame);
  run(0.6);
  EXPECT_EQ(thrower->hits.size(), 1u);
}

TEST_F(MissilesTest, WhatFallsHurtsNobodyAndItsBurstDoes) {
  Dummy &below = fighter(CAMP_FRIEND, 640), &far = fighter(CAMP_FRIEND, 1100);
  cast("onIceConeAttack");
  run(2);
  cast("onIcePillarAttack");
  run(2);
  EXPECT_TRUE(below.hits.empty() && far.hits.empty());

  cast("onLightningBallSkillAttackOld");
  const SkillRef thrown = thrower->mSkill;
  thrower->mSkill = std::make_shared<SkillRecord>();  // he is busy with something else by now
  run(0.65);
  EXPECT_TRUE(below.hits.empty());
  run(0.1);
  HurtArea* burst = flying().empty() ? nullptr : flying().back();
  ASSERT_TRUE(burst);
  // The burst keeps the skill of the moment of the throw, though the thrower has held another
  // since.
  EXPECT_EQ(burst->skill, thrown);
  run(0.5);
  EXPECT_EQ(below.hits.size(), 1u);
  EXPECT_TRUE(far.hits.empty());
}

}  // namespace
}  // namespace game
