/*
 * Checks the areas that carry a blow: whom they reach, how often, and what ends them. The tests
 * put fighters and areas on a ring, run it for a while, and read the hits that each fighter has
 * noted or the calls that an area makes. The first half deals with blows that belong to an
 * attacker's body, the second with missiles that fly by themselves and can be struck back, struck
 * down or stopped by the ground. The last test needs no ring and checks the turning angle alone.
 */
#include "game/battle/skill/hurtarea.h"

#include "tests/battle/ring.h"

namespace game {
namespace {

using namespace engine;
using namespace SkillBook;

class HurtAreaTest : public RingTest {
 protected:
  void SetUp() override {
    RingTest::SetUp();
    hero = &fighter(CAMP_FRIEND, 300);
  }
  // A missile of an enemy that flies at the hero, who strikes as it arrives.
  HurtArea& missile(Dummy& thrower, const std::function<void(HurtAreaConfig&)>& set = nullptr) {
    // Comes before the area is configured, because the side he looks to decides where the missile
    // starts and flies.
    thrower.setRight(false);
    HurtAreaConfig c = HurtArea::physics({50, 90}, {600, 0}, thrower, 20, 5);
    c.keepspeed = c.oncehurt = true;
    // The last chance to change the configuration; spawn takes it away with the move.
    if (set) set(c);
    return spawn(std::move(c));
  }
  // Reaches 60 to either side of a point 60 ahead of him and stays for two seconds, so a missile
  // may arrive later.
  void strikeBack() { onLineAttack(*hero, {60, 90}, {60, 90}, 2, 60).hitback = true; }
  Dummy* hero = nullptr;
};

TEST_F(HurtAreaTest, HurtsEachFoeOnceUntilItIsToldToForget) {
  Dummy &near = fighter(CAMP_ENEMY, 380), &far = fighter(CAMP_ENEMY, 420), &mate = fighter(CAMP_FRIEND, 390);
  HurtArea& area = onLineAttack(*hero, {100, 90}, {100, 90}, 2, 60);
  run(0.2);
  EXPECT_EQ(near.hits.size(), 1u);
  EXPECT_EQ(far.hits.size(), 1u);
  EXPECT_EQ(near.hits[0].attack, far.hits[0].attack) << "a combo counts one blow";
  EXPECT_TRUE(mate.hits.empty());

  // Leaving and coming back isn't enough for a second hit while the area remembers him.
  near.putAt({1000, 100});
  run(0.1);
  near.putAt({380, 100});
  run(0.1);
  EXPECT_EQ(near.hits.size(), 1u);
  area.mHurtSet.clear();
  // The same way out and back as before, so that the cleared set is all that differs.
  near.putAt({1000, 100});
  run(0.1);
  near.putAt({380, 100});
  run(0.1);
  EXPECT_EQ(near.hits.size(), 2u);
}

TEST_F(HurtAreaTest, MeetsFoesInDepthOnly) {
  // The hero stands on 100. A foe up to 31 away in depth is hit on either side, and one at 32 is
  // not.
  struct {
    float ground;
    size_t hits;
  } cases[] = {{100, 1}, {131, 1}, {69, 1}, {132, 0}, {60, 0}};
  for (const auto& c : cases) {
    Dummy& foe = fighter(CAMP_ENEMY, 400, c.ground);
    onLineAttack(*hero, {100, 60}, {100, 60}, 0.2, 90);
    run(0.3);
    EXPECT_EQ(foe.hits.size(), c.hits) << "on ground " << c.ground;
    // Taken away, so that the next foe is alone before the blow.
    foe.removeFromParent();
  }
}

TEST_F(HurtAreaTest, GoesWithItsAttackerAndIsMirroredWithHim) {
  hero->setRight(false);
  HurtArea& thrust = onLineAttack(*hero, {80, 50}, {180, 50}, 1, 10);
  HurtArea& swing = newCircleAttack(100, 0, 90, {44, 130}, *hero, 1, 10);
  // The last argument makes the points places on the ring: halfway between 80 and 180 is 130,
  // wherever he stands or looks.
  HurtArea& fixed = onLineAttack(*hero, {80, 50}, {180, 50}, 1, 10, true);
  hero->putAt({500, 100});
  run(0.5);
  // Half the time is over, so the blow is halfway from 80 to 180. Facing left from 500, that is
  // 500 - 130 = 370.
  EXPECT_NEAR(thrust.x(), 500 - 130, 2);
  EXPECT_NEAR(thrust.y(), 150, 1);
  // Halfway from 0 to 90 degrees is 45, about 71 each way at a radius of 100. The middle stays at
  // 500 + 44, and the swing itself goes to the left of it, to about 473.
  EXPECT_NEAR(swing.x(), 500 + 44 - 100 * std::sqrt(0.5), 2) << "the middle isn't mirrored";
  EXPECT_NEAR(swing.y(), 100 + 130 + 100 * std::sqrt(0.5), 2);
  EXPECT_NEAR(fixed.x(), 130, 2);
  run(0.6);
  // The hero himself is the child that remains.
  EXPECT_EQ(ring->children().size(), 1u) << "all have ended";
}

TEST_F(HurtAreaTest, ThoseWhoHoverAreReachedFromAHighJump) {
  Dummy& hoverer = fighter(CAMP_ENEMY, 400, 100, "9");
  const auto blow = [&] {
    // Cleared for each blow, so a count of 1 below means this blow and none before it.
    hoverer.hits.clear();
    return &onLineAttack(*hero, {100, -200}, {100, 300}, 0.2, 90);
  };
  blow();
  run(0.3);
  EXPECT_TRUE(hoverer.hits.empty());
  blow()->canhurtfly = true;
  run(0.3);
  EXPECT_EQ(hoverer.hits.size(), 1u);
  hero->motion.isJump = true;
  hero->putAt({300, 330});
  // He is at 330 over a ground of 100, which makes it a high jump; from there canhurtfly isn't
  // needed.
  hero->setGroundPos(100);
  blow();
  run(0.3);
  EXPECT_EQ(hoverer.hits.size(), 1u);
}

TEST_F(HurtAreaTest, AThrownThingStrikesForItsThrower) {
  struct Thing : Attacker {
    Camp getCamp() const override { return CAMP_FRIEND; }
    bool isDead() const override { return true; }  // flew its time; it still bursts
    bool isRight() const override { return true; }
  };
  Thing& charm = ring->addChild(Node::make<Thing>());
  charm.mTag = TAG_PROP;
  charm.setGroundPos(100);
  charm.mSkill = std::make_shared<SkillRecord>();
  // The range from 350 to 450 takes in the foe at 400.
  charm.mSkill->hxstart = 350, charm.mSkill->hxend = 450;
  Dummy& foe = fighter(CAMP_ENEMY, 400);
  onRangeSkillAttack(charm);
  run(0.2);
  EXPECT_EQ(foe.hits.size(), 1u);
}

// --- missiles

TEST_F(HurtAreaTest, AMissileBreaksOnTheFirstWhomItMeetsHurtOrNot) {
  Dummy& archer = fighter(CAMP_ENEMY, 900);
  // Outlasts the two seconds of the test, so he can't be hurt at any time while the missile flies.
  hero->status.openInvincible(5);
  Dummy& behind = fighter(CAMP_FRIEND, 150);
  missile(archer);
  run(2);
  EXPECT_TRUE(hero->hits.empty());
  EXPECT_TRUE(behind.hits.empty());
}

TEST_F(HurtAreaTest, ABlowSendsAMissileBackToWhereItCameFrom) {
  Dummy& archer = fighter(CAMP_ENEMY, 900);
  HurtArea& arrow = missile(archer, [](HurtAreaConfig& c) { c.hitfly = true; });
  bool turned = false;
  arrow.flip = [&](HurtArea&) { turned = true; };
  // At 600 a second it has flown 360 by now and is still on its way from the archer at 900 to the
  // hero at 300.
  run(0.6);
  strikeBack();
  run(1);
  EXPECT_TRUE(turned);
  EXPECT_TRUE(hero->hits.empty());
  ASSERT_EQ(archer.hits.size(), 1u);
  // Struck back, it counts as the hero's, which is also what lets it hurt the archer.
  EXPECT_EQ(archer.hits[0].by, hero);
}

TEST_F(HurtAreaTest, WhatHomesInHurtsItsTargetAloneAndReturnsWhenStruck) {
  Dummy &witch = fighter(CAMP_ENEMY, 700), &bystander = fighter(CAMP_FRIEND, 500);
  const auto fire = [&](double stay) -> HurtArea& {
    HurtAreaConfig c = HurtArea::follow({650, 190}, 400, 180, witch, *hero, 20, 5, 20);
    c.hitfly = c.oncehurt = true;
    c.stay = stay;
    return spawn(std::move(c));
  };
  // It may hurt more than once and flies right past the bystander at 500, yet he gets nothing:
  // only its target counts.
  fire(0).oncehurt = false;
  run(1.5);
  EXPECT_EQ(hero->hits.size(), 1u);
  EXPECT_TRUE(bystander.hits.empty());

  hero->hits.clear();
  bystander.removeFromParent();
  fire(0);
  run(0.3);
  strikeBack();
  run(1);
  EXPECT_TRUE(hero->hits.empty());
  EXPECT_EQ(witch.hits.size(), 1u);

  // One that still waits isn't moved by a blow, and it dies with its target.
  HurtArea& waiting = fire(1);
  Weak<HurtArea> kept(waiting);
  // From 570 the blow is centred on 630 and reaches 60 around, which takes in the waiting one at
  // 650.
  hero->putAt({570, 100});  // her blow reaches it, it doesn't touch her
  strikeBack();
  run(0.5);
  ASSERT_TRUE(kept);
  EXPECT_EQ(waiting.x(), 650);
  hero->death.mDie = true;
  run(0.1);
  EXPECT_FALSE(kept);
}

TEST_F(HurtAreaTest, AStoneIsStruckDownFromFurtherAway) {
  Dummy& thrower = fighter(CAMP_ENEMY, 900, 120);
  for (const bool breaks : {true, false}) {
    HurtArea& stone = missile(thrower, [&](HurtAreaConfig& c) {
      // Straight above the hero, with no speed, so it hangs there. The blow's upper edge is at 100
      // + 165 + 30 = 295, and the stone's own reach of 20 doesn't bridge the gap to 330.
      c.startpos = {300, 330};
      c.speed = {};
      c.hitdie = breaks;
    });
    stone.onCreateHurtIndep();
    bool struck = false, ended = false;
    stone.mDieCall = [&](HurtArea& a) { ended = true, struck = a.mIsHitDie; };
    // 35 above the blow's edge: out of the stone's own reach, within that of the body about it.
    onLineAttack(*hero, {0, 165}, {0, 165}, 0.2, 30).hitback = true;
    run(0.3);
    EXPECT_EQ(ended, breaks);
    EXPECT_EQ(struck, breaks);
    // One that can't be broken is still there and has to go by hand.
    if (!ended) stone.removeFromParent();
  }
}

TEST_F(HurtAreaTest, TheGroundEndsWhatFallsOrThrowsItUpTwice) {
  Dummy& thrower = fighter(CAMP_ENEMY, 900);
  for (const bool bounces : {false, true}) {
    HurtArea& stone = missile(thrower, [](HurtAreaConfig& c) {
      c.startpos = {600, 300};
      c.speed = {100, 0};
      // Lets gravity work on its speed, without which it would never come down.
      c.keepspeed = false;
    });
    stone.checkGPoint = true;
    stone.fantan = bounces;
    stone.setGravityScale(5);
    int landed = 0, ups = 0;
    stone.groundCall = [&] { ++landed; };
    bool ended = false;
    stone.mDieCall = [&](HurtArea&) { ended = true; };
    float before = 0;
    // Five seconds at most, a frame at a time, so that no change of direction is missed.
    for (int frame = 0; frame < 300 && !ended; ++frame) {
      run(1.0 / 60);
      // The stone is gone once it has ended, so this has to be asked before anything is read from
      // it.
      if (ended || !stone.mActive) continue;
      // Falling in the last frame and rising in this one is a bounce. The old speed is replaced
      // only after the comparison.
      if (before < 0 && stone.velocity().y > 0) ++ups;
      before = stone.velocity().y;
    }
    EXPECT_TRUE(ended);
    EXPECT_EQ(landed, bounces ? 0 : 1);
    EXPECT_EQ(ups, bounces ? 2 : 0);
  }
}

TEST_F(HurtAreaTest, TurnsTheShorterWayAndNoFurtherThanItMay) {
  // From 10 degrees to a point straight below, at 270, the shorter way is down across 0: 10 - 20
  // gives 350. From 0 to 45 the limit of 90 isn't used up, and it stops at 45. Straight behind,
  // both ways are equally long: 90 goes up to 110, and 270 goes down to 250. A heading of -90
  // comes back as 270.
  struct {
    double heading;
    Vec2 to;
    double most, turned;
  } cases[] = {
      {10, {0, -10}, 20, 350},                                                    // across 0
      {350, {0, 10}, 20, 10},  {0, {10, 10}, 90, 45},   {90, {0, -10}, 20, 110},  // straight behind
      {270, {0, 10}, 20, 250}, {-90, {0, -10}, 5, 270},
  };
  for (const auto& c : cases)
    EXPECT_NEAR(HurtArea::correctAngle({}, c.heading, c.to, c.most), c.turned, 1e-3);
}

}  // namespace
}  // namespace game
