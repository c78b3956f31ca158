/*
 * Plays a heroine through her keys and checks what comes of it: combos, walking, jumps, skills,
 * thrown weapons, death, rising and victory. Key events go in through press, tap and release, time
 * passes through run, step or steps, and the outcome is read from role or from place, the field
 * that notes how the battle ended. Order matters throughout, for a key stays held until it is
 * released, even across a stun, a fear or a death. Tests that need another weapon or outfit call
 * come again after changing what she owns. Buffs are often written straight into buffs.info, which
 * skips their usual way in.
 */
#include "game/battle/role/player.h"

#include "game/battle/world/npc.h"
#include "game/core/tables/story.h"
#include "game/player/buffs.h"
#include "game/player/playerlevel.h"
#include "tests/battle/heroine.h"

namespace game {
namespace {

using namespace engine;

// Stands in for the battle's buttons and notes what it is told. enabled keeps the last word on
// each slot, and a slot nobody spoke of reads as false.
struct Buttons : Node, Hud {
  void setSkillEnable(int slot, bool on) override { enabled[slot] = on; }
  void showSkillName(int) override { ++names; }
  std::map<int, bool> enabled;
  int names = 0;
};

// --- blows

TEST_F(RoleTest, TapsQueueOneBlow) {
  // The first tap starts blow 1 and one more is kept for blow 2; the other two are dropped. The 0
  // at the end means that no blow is under way.
  for (int i = 0; i < 4; ++i) tap(EVENT_TOUCH_ATTACK);
  EXPECT_EQ(steps(3), (std::vector{1, 2, 0}));
}

TEST_F(RoleTest, AHeldButtonNeverStopsStriking) {
  struct {
    const char* weapon;
    std::vector<int> steps;
  } cases[] = {{"211050111-1", {1, 2, 3, 4, 5, 1, 2}},
               {"212010111-1", {1, 2, 3, 4, 5, 1, 2}},
               {"213010111-1", {1, 2, 3, 4, 1, 2}},
               {"214010111-1", {1, 2, 3, 4, 5, 0, 1, 2}}};  // the bow is lowered between two rounds
  for (const auto& c : cases) {
    come(c.weapon);
    press(EVENT_TOUCH_ATTACK);
    std::vector<int> seen = steps(5);
    // This has to stop the test, because resize would fill a shorter list with zeros, and 0 is
    // itself a step that can be expected.
    ASSERT_GE(seen.size(), c.steps.size()) << c.weapon;
    seen.resize(c.steps.size());
    EXPECT_EQ(seen, c.steps) << c.weapon;
    // The attack button is still down while the skill runs, so the combo has to come back without
    // a new press.
    EXPECT_TRUE(press(EVENT_TOUCH_SKILL, 41008)) << c.weapon;
    run(2);
    EXPECT_GT(role->mCurAttackIndex, 0) << c.weapon << ", after a skill";
    release(EVENT_TOUCH_ATTACK);
    run(1);
    EXPECT_TRUE(role->states.is(State::idle)) << c.weapon;
  }
}

TEST_F(RoleTest, ALightBlowLandsAtOnce) {
  for (const char* weapon : {"211050111-1", "212010111-1", "213010111-1", "214010111-1"}) {
    come(weapon);
    CharacterBase& struck = foe(role->getPositionX() + 110);
    run(0.1);
    press(EVENT_TOUCH_ATTACK);
    int frames = 0;
    // Counts frames until his life first drops. The bound of 60 ends the loop if the blow never
    // lands, and the check below then fails.
    for (; struck.stats.mLife == struck.getMaxLife() && frames < 60; ++frames) step();
    EXPECT_LE(frames, 9) << weapon << ": 0.15 seconds from the key";
    release(EVENT_TOUCH_ATTACK);
    struck.removeFromParent();
  }
}

TEST_F(RoleTest, AnArchersLastArrowHurtsWhomItFliesThrough) {
  come("214010111-1");
  const CharacterBase& far = foe(role->getPositionX() + 500);
  press(EVENT_TOUCH_ATTACK);
  while (role->mCurAttackIndex < 5) step();
  // The fifth blow has only begun, and none of the four before it has hurt him. The loss that
  // follows is therefore the last arrow's.
  EXPECT_EQ(far.stats.mLife, far.getMaxLife());
  run(0.5);
  EXPECT_LT(far.stats.mLife, far.getMaxLife());
}

TEST_F(RoleTest, StrikesAgainAfterWhateverBrokeABlowOff) {
  struct {
    const char* by;
    std::function<void()> f;
  } cases[] = {{"stun", [&] { role->states.forceStay(); }},
               {"hurt", [&] { role->states.doEvent(Do::hurt), role->look.playAnimation("shouji", false); }},
               {"hurt on the run", [&] {
                  press(EVENT_TOUCH_RIGHT);
                  role->states.doEvent(Do::hurt), role->look.playAnimation("shouji", false);
                }}};
  for (const auto& c : cases) {
    tap(EVENT_TOUCH_ATTACK);
    tap(EVENT_TOUCH_ATTACK);
    // Long enough for the second tap's blow to be under way, so that each case breaks off blow 2.
    // If that number were left standing, the next tap would not begin at 1.
    run(0.4);
    EXPECT_EQ(role->mCurAttackIndex, 2) << c.by;
    c.f();
    run(1);
    EXPECT_EQ(role->mCurAttackIndex, 0) << c.by;
    tap(EVENT_TOUCH_ATTACK);
    EXPECT_EQ(role->mCurAttackIndex, 1) << c.by;
    run(1);
    release(EVENT_TOUCH_RIGHT);
  }
}

TEST_F(RoleTest, HangsInTheAirThenPlungesAndLandsWithABlow) {
  tap(EVENT_TOUCH_JUMP);
  run(0.35);
  const float height = role->getPositionY();
  press(EVENT_TOUCH_ATTACK);
  run(0.3);
  EXPECT_NEAR(role->getPositionY(), height, 60);
  while (role->mCurAttackIndex <= 2) step();
  // In the air blows 1 and 2 hold her up, 3 is the plunge and 4 the blow on landing. Since 3 ends
  // with the ground and not with a time, nothing else may show up in these 0.3 seconds.
  EXPECT_EQ(steps(0.3), std::vector{3}) << "the plunge lasts until she lands";
  while (role->mCurAttackIndex == 3) step();
  EXPECT_EQ(role->mCurAttackIndex, 4);
  EXPECT_FALSE(role->isJumping());
  while (role->mCurAttackIndex == 4) step();
  EXPECT_EQ(role->mSkill->id, 1001) << "and the held button goes on where she stands";
  release(EVENT_TOUCH_ATTACK);

  run(1);
  tap(EVENT_TOUCH_JUMP);
  run(0.35);
  tap(EVENT_TOUCH_ATTACK);
  EXPECT_EQ(steps(1.5), (std::vector{1, 0})) << "one tap, one blow, and she falls";
  EXPECT_TRUE(role->states.is(State::idle));
}

// --- the controls

TEST_F(RoleTest, GoesWhereTheLastHeldKeySays) {
  press(EVENT_TOUCH_RIGHT);
  run(0.2);
  press(EVENT_TOUCH_LEFT);
  // Right was pressed first and is let go last. Its release must not stop the run to the left,
  // which belongs to the newer key.
  release(EVENT_TOUCH_RIGHT);
  const float x = role->getPositionX();
  run(0.2);
  EXPECT_LT(role->getPositionX(), x - 50);
  role->states.forceStay();  // a stun took her breath
  role->motion.doStay();
  run(0.5);
  // x was read before both runs, so the 200 covers 0.7 seconds in all, less whatever the stun cost
  // her.
  EXPECT_LT(role->getPositionX(), x - 200) << "the key is still held";
  release(EVENT_TOUCH_LEFT);
  press(EVENT_TOUCH_UP);  // 9 is 8 + 1, and still nothing but up
  const Vec2 at = role->getPosition();
  run(0.2);
  EXPECT_EQ(role->getPositionX(), at.x);
  EXPECT_GT(role->getPositionY(), at.y + 20);
}

TEST_F(RoleTest, StandsWhenAllIsLetGoWhicheverWayAHitTurnedHer) {
  press(EVENT_TOUCH_RIGHT);
  run(0.2);
  // She now faces left with the right key down. The release has to be matched with the key that
  // was pressed, not with the side she faces.
  role->setRight(false);
  release(EVENT_TOUCH_RIGHT);
  EXPECT_TRUE(role->states.is(State::idle));
  const float x = role->getPositionX();
  run(0.2);
  EXPECT_EQ(role->getPositionX(), x);
}

TEST_F(RoleTest, RunsStraightAfterDyingOnHerWayDown) {
  press(EVENT_TOUCH_DOWN);
  run(0.1);
  role->damage.subtractLife(1e9);
  run(2);
  // The key goes up while she is dead. The way down must be forgotten all the same, or she would
  // drift in depth as soon as she runs to the right.
  release(EVENT_TOUCH_DOWN);
  role->relive();
  run(2);
  const float y = role->getGroundPos();
  press(EVENT_TOUCH_RIGHT);
  run(0.2);
  EXPECT_EQ(role->getGroundPos(), y);
}

TEST_F(RoleTest, JumpsOnceForAPressThatBounces) {
  tap(EVENT_TOUCH_JUMP);
  run(0.15);
  // 0.15 seconds after the tap a press counts as a bounce and is ignored; the one 0.25 seconds
  // after it starts the glide.
  press(EVENT_TOUCH_JUMP);
  EXPECT_FALSE(role->motion.mFly);
  run(0.1);
  press(EVENT_TOUCH_JUMP);
  EXPECT_TRUE(role->motion.mFly) << "the next one glides";
}

TEST_F(RoleTest, AReleaseInFearIsNotForgotten) {
  press(EVENT_TOUCH_RIGHT);
  run(0.2);
  role->buffs.info[buff::kj] = 1;
  // Under kj she obeys no key, yet what is pressed and released must still be noted. Otherwise she
  // would run on by herself once it ends.
  release(EVENT_TOUCH_RIGHT);
  press(EVENT_TOUCH_ATTACK);
  EXPECT_EQ(role->mCurAttackIndex, 0);
  run(0.2);
  release(EVENT_TOUCH_ATTACK);
  role->buffs.info[buff::kj] = 0;
  run(0.5);
  const float x = role->getPositionX();
  run(0.2);
  EXPECT_EQ(role->getPositionX(), x);

  role->buffs.info[buff::kj] = 1;
  press(EVENT_TOUCH_LEFT);
  run(0.2);
  EXPECT_EQ(role->getPositionX(), x);
  role->buffs.info[buff::kj] = 0;
  run(0.2);
  EXPECT_LT(role->getPositionX(), x) << "what is still held counts when it ends";
}

// --- skills

TEST_F(RoleTest, ASkillCostsMagicOnceItHasBegun) {
  auto hud = Node::make<Buttons>();
  useHud(hud.get());
  const double cost = SkillBook::loadSkill(41001)->nlcost;
  // Enough for exactly two casts: the first leaves one cost, the second leaves 0, and the third is
  // refused for want of magic.
  role->stats.mMagic = 2 * cost;
  EXPECT_TRUE(press(EVENT_TOUCH_SKILL, 41001));
  EXPECT_EQ(role->stats.mMagic, cost);
  EXPECT_FALSE(hud->enabled[1]) << "grey, though all of it would do";
  EXPECT_FALSE(press(EVENT_TOUCH_SKILL, 41001)) << "one at a time";
  EXPECT_EQ(role->stats.mMagic, cost);
  press(EVENT_TOUCH_ATTACK);
  run(2);
  EXPECT_FALSE(role->mIsSkillAttack);
  EXPECT_GT(role->mCurAttackIndex, 0) << "the held button takes over";
  release(EVENT_TOUCH_ATTACK);

  EXPECT_TRUE(press(EVENT_TOUCH_SKILL, 41001)) << "in the middle of a combo";
  EXPECT_EQ(role->stats.mMagic, 0);
  run(2);
  EXPECT_FALSE(press(EVENT_TOUCH_SKILL, 41001));
  EXPECT_TRUE(role->states.is(State::idle));
  // Two casts began and two were refused; a refused one shows no name.
  EXPECT_EQ(hud->names, 2);

  // With her magic back, the refusal below can only come from ds.
  role->resetMp();
  role->buffs.info[buff::ds] = 1;
  EXPECT_FALSE(press(EVENT_TOUCH_SKILL, 41001));
}

TEST_F(RoleTest, ShowsItsSkillsForNothingOnAScreen) {
  come("211050111-1", {.pos = {100, 100}, .nobuff = true, .nobody = true});
  role->stats.mMagic = 0;
  // The first argument lets the skill begin although she has no magic at all.
  EXPECT_TRUE(role->applySkillAttack(true, 41001));
  run(2);
  EXPECT_FALSE(role->mIsSkillAttack);
}

// --- the thrown weapon

TEST_F(RoleTest, ThrowsWhatSheHas) {
  EXPECT_FALSE(press(EVENT_TOUCH_HIDDEN_WEAPON)) << "nothing";
  struct {
    const char* id;
    float near, far;  // who is struck: one close by, one further off
    double wait;
  } cases[] = {{"11001", 300, 700, 1}, {"11002", 260, 900, 1.2}, {"11003", 300, 900, 2}};
  for (const auto& c : cases) {
    GameDataMgr::record().curHiddenWeapon = c.id;
    come();
    const float x = role->getPositionX();
    CharacterBase &near = foe(x + c.near), &far = foe(x + c.far);
    EXPECT_TRUE(press(EVENT_TOUCH_HIDDEN_WEAPON)) << c.id;
    EXPECT_FALSE(press(EVENT_TOUCH_HIDDEN_WEAPON)) << c.id;
    run(c.wait);
    EXPECT_LT(near.stats.mLife, near.getMaxLife()) << c.id;
    EXPECT_EQ(far.stats.mLife, far.getMaxLife()) << c.id;
    // Time for all that was thrown to be over before the next weapon has its turn.
    run(20);
    near.removeFromParent(), far.removeFromParent();
  }
}

// --- her fate

TEST_F(RoleTest, FallsOnceAndTheBattleIsLost) {
  role->damage.subtractLife(1e9);
  run(8);
  EXPECT_EQ(place->ends, std::vector{false});
  role->relive();
  run(1);
  EXPECT_FALSE(role->isDead());
  EXPECT_EQ(role->stats.mLife, role->getMaxLife());
  EXPECT_TRUE(role->isInvincible());
  run(5);
  press(EVENT_TOUCH_ATTACK);
  EXPECT_EQ(role->mCurAttackIndex, 1);
  release(EVENT_TOUCH_ATTACK);
  role->damage.subtractLife(1e9);
  run(8);
  // A death is reported once in each life: the first gave one false, and relive makes room for the
  // second.
  EXPECT_EQ(place->ends, (std::vector{false, false})) << "a new life ends anew";
}

TEST_F(RoleTest, AFullSetLetsHerRiseOnceByHerself) {
  for (const char* piece : {"23008", "23011", "23019", "23020", "23021"})
    GameDataMgr::record().package[std::string(piece) + "0110-1"] = {};
  // Taken before she wears the set, so that the 1500 below is what the set adds.
  const double bare = role->getMaxLife();
  GameDataMgr::setCurDecorIdByIndex(1, "230080110-1");
  come();
  EXPECT_GE(role->getMaxLife(), bare + 1500);
  place->risePoints = {{100, 80}, {600, 120}, {1400, 50}};
  role->damage.subtractLife(1e9);
  run(6);
  EXPECT_TRUE(place->ends.empty());
  EXPECT_FALSE(role->isDead());
  EXPECT_EQ(role->getPositionX(), 600) << "where the field says, nearest to her fall";
  EXPECT_EQ(role->stats.mLife, role->getMaxLife());
  role->damage.subtractLife(1e9);
  run(8);
  EXPECT_EQ(place->ends, std::vector{false});
}

TEST_F(RoleTest, KillsTeachMoreToWhoIsWiser) {
  const int64_t before = PlayerDataManager::getPlayerExp();
  role->buffs.info[buff::expp] = 0.5;
  role->addKill("12001001", 10);
  // 10 with a bonus of 0.5 makes 15; below, 100 with a bonus of -0.2 makes 80.
  EXPECT_EQ(PlayerDataManager::getPlayerExp(), before + 15);
  EXPECT_EQ(role->killCount, 1);
  role->buffs.info[buff::goldp] = -0.2;
  EXPECT_EQ(role->withBonus("91000", 100), 80) << "bad luck";
}

TEST_F(RoleTest, OneResultABattle) {
  // The wound would kill her many times over, but the victory comes before it can. From then on
  // neither the wound nor a second call may change the result.
  role->status.bleed(5, 1e9);
  role->victory();
  role->victory();
  run(5);
  EXPECT_FALSE(role->isDead()) << "of a wound";
  EXPECT_TRUE(place->ends.empty()) << "time to pick up what lies there";
  role->damage.subtractLife(1e9);  // over the edge of the world
  run(10);
  EXPECT_EQ(place->ends, std::vector{true}) << "a death after the victory is none";
  role->victoryDelay(true);
  run(1);
  EXPECT_EQ(place->ends.size(), 1u);
}

TEST_F(RoleTest, NobodyWinsWhileSheLiesDead) {
  place->timeToCollect = false;
  role->damage.subtractLife(1e9);
  // A victory called while she is dead is not kept for later: the defeat is reported, and after
  // relive it has to be called again.
  role->victory();
  run(8);
  EXPECT_EQ(place->ends, std::vector{false}) << "she may be helped up";
  role->relive();
  EXPECT_EQ(place->risen, 1) << "the field asks again";
  role->victory();
  run(2);
  EXPECT_EQ(place->ends, (std::vector{false, true}));
}

TEST_F(RoleTest, AStrengthBoughtInADreamHelpsInTheSameFight) {
  PlayerBuffManager::addBuff("3021");
  // Read without a frame in between, so the fighter already on the field must learn of the new
  // buff at once.
  EXPECT_DOUBLE_EQ(role->buffInfo()[buff::sap], 0.08);
  PlayerBuffManager::removeBuff("3021");  // by a bad lot
  EXPECT_EQ(role->buffInfo()[buff::sap], 0);
}

TEST_F(RoleTest, NobodyTalksToHerWhileSheLiesDead) {
  place->add<NPC>(Dialogue(), Vec2{1000, 100}, 1);
  role->death.doDie();
  // Near enough for the talk to begin, as the end of the test shows; until then only her death
  // holds it back.
  role->putAt({700, 100});
  run(2.5);
  EXPECT_FALSE(role->npcLayerVisible);
  role->relive();
  run(1.1);
  EXPECT_TRUE(role->npcLayerVisible) << "he waits until she has risen";
}

TEST_F(RoleTest, NobodyLeapsPastWhoWaitsForHer) {
  place->add<NPC>(Dialogue(), Vec2{1000, 100}, 1);
  role->motion.setJump();
  // Right above him, but 600 higher: height must not count when the distance to him is measured.
  role->putAt({1000, 700});
  run(0.05);
  EXPECT_TRUE(role->npcLayerVisible);
}

TEST_F(RoleTest, AnIceBladeGlowsAgainAfterWhateverPutItOut) {
  come("211240211-1");
  // Looks the node up afresh at each call, since the glow is taken away and put back during the
  // test.
  const auto glows = [this] { return role->look.mAni->slotNode("changjian")->child("jianqi") != nullptr; };
  EXPECT_TRUE(glows());
  const SkillRef up = blow();
  // A hit that surely throws her up and breaks off what she does, which puts the glow out.
  up->interrupt = true, up->flyrate = 1, up->flyy = 900;
  role->doHurtEx(foe(500), up, true, true);
  EXPECT_FALSE(glows());
  role->setActive(false);  // a talk begins before she lies
  role->setActive(true);
  EXPECT_TRUE(glows());

  role->victoryDelay(true);
  role->appearance.playWinAnimation();
  EXPECT_FALSE(glows());
  role->fightOn();
  EXPECT_TRUE(glows());
}

TEST_F(RoleTest, ALevelGainedThrowsThoseAround) {
  CharacterBase &near = foe(role->getPositionX() - 200), &far = foe(role->getPositionX() + 500);
  role->stats.mLife = 1;
  role->lvlUp();
  EXPECT_EQ(role->stats.mLife, role->getMaxLife());
  run(0.6);
  EXPECT_TRUE(near.motion.mHutrFly);
  EXPECT_EQ(near.stats.mLife, near.getMaxLife());
  EXPECT_EQ(place->hurtTotal, 0) << "nor does his bar say so";
  EXPECT_FALSE(far.motion.mHutrFly);
  run(0.2);
  // He began 200 to her left, so 210 means that he was pushed further off and not drawn to her.
  EXPECT_LT(near.getPositionX(), role->getPositionX() - 210) << "away from her";
}

}  // namespace
}  // namespace game
