// How fighters get about: along the field and in its depth, up, down, onto platforms and against walls.
#include "game/battle/world/ground.h"
#include "tests/battle/onfield.h"

using namespace game;
using engine::Vec2;

class MotionTest : public OnField {
 protected:
  // Most distances below follow from these numbers: he runs 8 a frame along the field and 4 a
  // frame in its depth. OnField::add puts him at height 100, so 100 is the ground he comes back
  // to.
  CharacterBase& walker(float x = 300) {
    Enemy data = row();
    data.mvsp = 8, data.mvspg = 4, data.jumpsp = 40;
    return add(data, CAMP_FRIEND, x);
  }
  void steps(int frames) { run(frames / 60.0); }
};

TEST_F(MotionTest, RisesAndLandsAsGravityWants) {
  CharacterBase& c = walker();
  c.motion.setJump();
  float top = 0;
  int frames = 0;
  for (; c.motion.isJump && frames < 100; ++frames) {
    steps(1);
    top = std::max(top, c.getPositionY() - 100);
  }
  EXPECT_NEAR(top, 361, 0.5);
  EXPECT_NEAR(frames, 39, 1);
  EXPECT_EQ(c.getPositionY(), 100);

  c.doJump(true);
  while (!c.motion.isJump) steps(1);
  while (c.motion.vg0 > 0) steps(1);
  // vg0 has just stopped being positive, so this is the top of the leap. The ten frames after it
  // cost about 50 with the key held, and the next ten must cost nearly 100 or more once the glide
  // is stopped.
  const float high = c.getPositionY();
  steps(10);
  EXPECT_NEAR(high - c.getPositionY(), 50, 3) << "glides for as long as the key is held";
  c.motion.stopFly();
  steps(10);
  EXPECT_LT(c.getPositionY(), high - 150);
}

TEST_F(MotionTest, LandsOnTheLineFromWhichHeLeapt) {
  ground->add<game::Ground>(MapGround{{{0, 0}, {700, 0}}});
  CharacterBase& c = walker();
  c.putAt({300, 36});
  steps(1);
  c.motion.setJump();
  steps(60);
  EXPECT_EQ(c.getPositionY(), 36);
}

TEST_F(MotionTest, PushesDieAwayOrLastTheirTime) {
  CharacterBase& c = walker();
  // With a time of 0 the push dies away: the steps are 12, 7.2 and 4.32, each 0.6 of the one
  // before.
  c.motion.setKeepMove(0, {640, 0});
  for (const float x : {312.f, 319.2f, 323.52f}) {
    steps(1);
    EXPECT_NEAR(c.getPositionX(), x, 0.01);
  }
  steps(60);
  const float rest = c.getPositionX();
  // With a time of its own the push keeps its strength to the end: 10 a frame for 30 frames makes
  // 300, and the other 30 frames add nothing.
  c.motion.setKeepMove(0.5, {-320, 0});
  steps(60);
  EXPECT_NEAR(c.getPositionX(), rest - 300, 0.1);

  c.motion.setKeepMove(0, {0, 1000});
  steps(1);
  EXPECT_TRUE(c.motion.isJump);
  c.buffs.info[buff::ds] = 1;
  // He must be down again first, or isJump could still be true from the push before.
  steps(60);
  c.motion.setKeepMove(0, {640, 1000});
  steps(1);
  EXPECT_FALSE(c.motion.isJump) << "rooted";
}

TEST_F(MotionTest, WalksWithinTheField) {
  field().sceneWidth = 700;
  CharacterBase& c = walker();
  c.motion.moveLRTag = Way::right, c.motion.moveUDTag = Way::up;
  c.doRun(true);
  // 11 frames make 88 along the field and 44 in depth; the 120 after them would carry him far past
  // both limits.
  steps(11);
  EXPECT_NEAR(c.getPositionX(), 388, 9);
  EXPECT_NEAR(c.getPositionY(), 144, 5);
  steps(120);
  EXPECT_EQ(c.getPositionX(), 700);
  EXPECT_EQ(c.getPositionY(), 250);

  // The slowest stand still; they don't walk backwards. The confused do.
  c.motion.doStay();
  c.motion.moveLRTag = Way::left;
  c.buffs.info[buff::msp] = -3;
  c.doRun(false);
  steps(20);
  EXPECT_EQ(c.getPositionX(), 700);
  c.buffs.info[buff::msp] = 0;
  // The order to run still stands, so he sets off as soon as msp is back at 0: 20 frames at 8
  // bring him to about 540.
  steps(20);
  const float x = c.getPositionX();
  EXPECT_LT(x, 560);
  c.buffs.info[buff::hl] = 1;
  steps(5);
  EXPECT_NEAR(c.getPositionX(), x + 40, 0.1);
  EXPECT_TRUE(c.isRight());
}

TEST_F(MotionTest, LettingGoOfAnotherDirectionStopsNobody) {
  CharacterBase& c = walker();
  c.doRun(true);
  c.doStay(false);
  EXPECT_TRUE(c.motion.mMoving);
  c.doStay(true);
  EXPECT_FALSE(c.motion.mMoving);
  EXPECT_TRUE(c.states.is(State::idle));
}

TEST_F(MotionTest, WallsHoldWhoWalks) {
  ground->add<EdgeGround>(Vec2{500, 0}, Vec2{500, 700});
  CharacterBase& c = walker();
  c.motion.moveLRTag = Way::right;
  c.doRun(true);
  steps(200);
  EXPECT_NEAR(c.getPositionX(), 460, 12);
}

TEST_F(MotionTest, LandsOnPlatformsFromAboveAlone) {
  const auto platform = [&](float height) {
    MapPlatform at;
    at.from = {200, height}, at.to = {400, height};
    ground->add<GroundPlatform>(at);
  };
  platform(300);
  platform(560);  // his head gets there, his feet do not
  CharacterBase& c = walker();
  // The leap lifts his feet 361, to about 461: past the platform at 300 and short of the one at
  // 560.
  c.motion.setJump();
  steps(15);
  EXPECT_GT(c.getPositionY(), 300);
  steps(60);
  EXPECT_EQ(c.getPositionY(), 300);
  EXPECT_TRUE(c.motion.mStandPlatform);
  c.motion.moveLRTag = Way::right;
  c.doRun(true);
  steps(60);
  EXPECT_EQ(c.getPositionY(), 100);
  EXPECT_TRUE(c.states.is(State::running));

  c.doStay(true);
  c.putAt({200 - c.mWidth / 2, 100});  // up there he would only touch the rim
  c.motion.setJump();
  steps(75);
  EXPECT_EQ(c.getPositionY(), 100);
}

TEST_F(MotionTest, GoesWhereHeIsSentAndOn) {
  CharacterBase& c = walker();
  bool there = false;
  // The second order is given inside the callback of the first, so finishing the first must not
  // wipe it out.
  c.motion.wantMoveTo(400, 200, [&] { c.motion.wantMoveTo(250, 120, [&] { there = true; }); });
  run(3);
  EXPECT_TRUE(there);
  EXPECT_NEAR(c.getPositionX(), 250, 8);
  EXPECT_NEAR(c.getPositionY(), 120, 8);
  EXPECT_TRUE(c.states.is(State::idle));
}

TEST_F(MotionTest, RushesAfterSomebodyUntilHeIsThereOrTheOtherGone) {
  CharacterBase &c = walker(), &target = enemy(600);
  c.motion.startTrace(&target, 1, 640);
  steps(30);
  EXPECT_NEAR(c.getPositionX(), 600, 21);
  target.removeFromParent();
  const float x = c.getPositionX();
  run(1);
  EXPECT_EQ(c.getPositionX(), x);
}
