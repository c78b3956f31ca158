// The wills of those whom nobody plays, each against a target that stands, flees, hides or dies.
#include <algorithm>

#include "game/battle/role/partners.h"
#include "game/battle/role/thief.h"
#include "game/battle/world/trapbanci.h"
#include "game/battle/world/traps.h"
#include "game/core/notification.h"
#include "game/player/currency.h"
#include "tests/battle/infight.h"

namespace game {
namespace {

class WillTest : public InFight {
 protected:
  // A skip in the parent's SetUp returns only from there, so it is asked for here before the field
  // is touched.
  void SetUp() override {
    InFight::SetUp();
    if (IsSkipped()) return;
    ground->sceneWidth = 2400;
    ground->limitAreaBeginY = 36, ground->limitAreaEndY = 150;
  }
  // Puts a fighter on the field and lists him among the enemies if that is his camp. Others, such
  // as a convoy, become children of the ground and no more.
  CharacterBase& put(engine::New<CharacterBase> made) {
    CharacterBase& c = ground->addChild(std::move(made));
    if (c.getCamp() == CAMP_ENEMY) ground->enemys.push_back(&c);
    return c;
  }
  // With the will of his model, or another one.
  CharacterBase& born(std::string_view id, float x, float y = 100, std::string_view will = {}) {
    // A given will replaces the one that came with the model. Its name is looked up and used
    // unchecked, so it has to be one that decisions() knows.
    CharacterBase& c = put(RoleBuilder::createEnemy(id, {.pos = {x, y}, .camp = CAMP_ENEMY}));
    if (!will.empty()) c.mDecision = (*decisions().find(will))(c, c.data);
    return c;
  }
  // The blows that he begins in so many seconds; the longest time without one.
  struct Blows {
    int count = 0;
    double lull = 0;
  };
  // Counts the frames in which attacking begins, so a blow already under way at the start isn't
  // counted, and two without a frame between them count as one. The lull grows by a sixtieth of a
  // second in each frame without a blow and includes the time before the first and after the last:
  // no blow in 4 seconds gives a count of 0 and a lull of about 4.
  Blows watch(CharacterBase& c, double seconds) {
    Blows blows;
    double since = 0;
    for (bool before = c.states.is(State::attacking); seconds > 0; seconds -= 1.0 / 60) {
      step();
      const bool now = c.states.is(State::attacking);
      blows.count += now && !before;
      before = now;
      since = now ? 0 : since + 1.0 / 60;
      blows.lull = std::max(blows.lull, since);
    }
    return blows;
  }
};

// --- who walks about

// Too near, too far, behind her, beside her, at the field's end: there is always a way to the next blow.
TEST_F(WillTest, EveryEnemyStrikesAgainAndAgain) {
  for (const Enemy& row : CfgMgr::getEnemyInfo()) {
    const Character* model = CfgMgr::getCharacter().find(row.model);
    // Takes one row of a kind, by the ending of its id, and just those whose model walks about by
    // PatrolDecision. Allies and rows without a model are passed over.
    if (row.ally || !row.id.ends_with("010") || !model || model->decision != "PatrolDecision") continue;
    for (const float at : {60.f, 1200.f}) {
      // Moves the picture along with her: it begins at 0 for the place at 60 and at 700 for the
      // one at 1200.
      ground->seen.x = std::max(0.f, at - 500);
      SCOPED_TRACE(row.id + " " + row.name + " at " + std::to_string(int(at)));
      CharacterBase& role = hero(at);
      CharacterBase& c = born(row.id, at + 300);
      run(2);
      for (int i = 0; i < 4; i++) {
        // Life and place are restored before each of the four rounds, so she neither dies of the
        // blows nor is pushed away by them, and a round without blows is the enemy's own doing.
        role.stats.mLife = 10000;
        role.putAt({at, 100});
        if (c.getPositionX() > at + 600) c.putAt({at + 300, 100});  // she had fled from him in fear
        const Blows blows = watch(c, 12);
        EXPECT_GE(blows.count, 2);
        // Two blows at the start of the 12 seconds would satisfy the count; the lull also demands
        // that he doesn't stop afterwards.
        EXPECT_LT(blows.lull, 6);
      }
      c.removeFromParent();
      role.removeFromParent();
      run(0.1);
    }
  }
}

TEST_F(WillTest, AHunterFollowsWhoFleesAndForgetsWhoHides) {
  CharacterBase& role = hero(1000);
  CharacterBase& c = born("12001010", 1300);
  role.motion.mXSpeed = 4;  // a little slower than he
  role.motion.moveLRTag = Way::left;
  role.doRun(false);
  // She runs left from 1000 and he starts at 1300, so a place below 900 shows that he came after
  // her.
  EXPECT_GE(watch(c, 8).count, 1);
  EXPECT_LT(c.getPositionX(), 900);

  role.buffs.addBuff("2049");  // can't be seen for six seconds
  run(1.5);                    // his present blow ends
  // With the 1.5 seconds before, this ends 5.5 seconds after the buff was given, while she is
  // still hidden.
  EXPECT_EQ(watch(c, 4).count, 0);
  role.doStay(false);
  EXPECT_GE(watch(c, 20).count, 1);

  role.death.doDie();
  run(1.5);
  const float from = c.getPositionX();
  // The greatest distance from where he stood, looked at ten times a second for 10 seconds. His
  // final place alone could lie near the start although he had walked far.
  double walked = 0;
  for (int i = 0; i < 100; i++)
    run(0.1), walked = std::max<double>(walked, std::abs(c.getPositionX() - from));
  EXPECT_EQ(watch(c, 1).count, 0);
  EXPECT_GT(walked, 300);  // to and fro, as before she came
}

TEST_F(WillTest, NobodyShootsHerFromBeyondThePicture) {
  hero(700);
  // Both could reach her from there. The one walks, the other vanishes.
  for (const char* id : {"12010010", "12013010"}) {
    CharacterBase& bow = born(id, 1450);
    // Stops in the frame in which the blow begins, so the place checked below is the one he shoots
    // from. 1200 steps are 20 seconds at most.
    for (int i = 0; i < 1200 && !bow.states.is(State::attacking); i++) step();
    EXPECT_TRUE(bow.states.is(State::attacking));
    EXPECT_LT(bow.getPositionX(), 1280);
  }
}

TEST_F(WillTest, WhoSeesNobodyTurnsAtTheEdge) {
  ground->sceneWidth = 1200;
  // No hero is made here, so he has nobody to hunt.
  CharacterBase& c = born("14001010", 600);
  float left = 1200, right = 0;
  bool stopped = false;
  // His position is the middle of his body, so with a width of 100 he would be held between 50 and
  // 1150.
  const float rim = c.mWidth / 2;
  for (int i = 0; i < 120 * 60; i++) {
    step();
    // The edge holds back the whole of his body.
    if (c.getPositionX() < rim || c.getPositionX() > 1200 - rim)
      c.putAt({std::clamp(c.getPositionX(), rim, 1200 - rim), c.getGroundPos()});
    // The first minute doesn't count. His range is measured in the second one, so someone who
    // walks to an edge and stays there fails.
    if (i < 60 * 60) continue;
    // Her ultimate stops him once on his way.
    if (!stopped && c.states.is(State::running)) c.doStay(c.isRight()), stopped = true;
    left = std::min(left, c.getPositionX()), right = std::max(right, c.getPositionX());
  }
  EXPECT_GT(right - left, 500);
}

TEST_F(WillTest, WhoWasStunnedFightsOn) {
  hero(1000);
  CharacterBase& c = born("12001010", 1100);
  // Time enough to get into the fight before he is stunned.
  run(2.5);
  c.buffs.addBuff("1005").last(2);
  // Ends just short of the stun's two seconds. The next watch covers its last tenth and must see
  // him strike soon after.
  EXPECT_EQ(watch(c, 1.9).count, 0);
  EXPECT_GE(watch(c, 2).count, 1);
}

TEST_F(WillTest, TheFourthGoesRoundTheCrowd) {
  CharacterBase& role = hero(1000);
  // Three close together between her and the newcomer. They get a bare Decision in place of the
  // will of their model, so they don't patrol.
  for (const float x : {1090.f, 1100.f, 1110.f})
    born("12001010", x).mDecision = std::make_unique<Decision>(role);
  CharacterBase& c = born("12001010", 1500);
  bool round = false;
  // Asked every tenth of a second for three seconds, as he may be going round for a short while
  // only; the loop ends at the first yes.
  for (int i = 0; i < 30 && !round; i++) run(0.1), round = c.mDecision->isSkippingCrowd();
  EXPECT_TRUE(round);
  float least = 1500;
  for (int i = 0; i < 100; i++) run(0.1), least = std::min(least, c.getPositionX());
  // He came from 1500 and she stands at 1000, so he has got to her other side.
  EXPECT_LT(least, 1000);
}

// He would run on past the edge, back again and never strike.
TEST_F(WillTest, NobodyGoesRoundWhoStandsAtTheEdge) {
  // The same crowd as before, 90 to 110 away from her, but with only 70 left behind her.
  CharacterBase& role = hero(70);
  for (const float x : {160.f, 170.f, 180.f})
    born("12001010", x).mDecision = std::make_unique<Decision>(role);
  CharacterBase& c = born("12001010", 570);
  bool round = false;
  // Gathers the answers of all four seconds, so a single moment of going round is enough to fail.
  for (int i = 0; i < 40; i++) run(0.1), round |= c.mDecision->isSkippingCrowd();
  EXPECT_FALSE(round);
}

TEST_F(WillTest, NobodyStaysOutsideALockedScreen) {
  hero(1000);
  // The walker starts far to the right, beyond the bar at 1750. The other two start left of the
  // picture, which begins at 400, with wills that otherwise keep them where they are.
  CharacterBase &c = born("12001010", 2350), &guard = born("12001010", 200, 100, "HoldDecision");
  CharacterBase& ghost = born("1203605", 300, 100, "GhostDecision");
  ground->cameraMode = 2;
  ground->seen.x = ground->cameraMinMove = 400, ground->cameraMaxMove = 430;
  ground->add<TrapBanciStaticTrigger>(engine::Vec2{1750, 100});  // bars the way in
  run(8);
  // On her side of the bar, so he got past it and didn't merely run up to it.
  EXPECT_LT(c.getPositionX(), 1710);
  EXPECT_GT(guard.getPositionX(), 500);
  EXPECT_GT(ghost.getPositionX(), 400);
}

// Behind his raised guard he stands; in a corner he turns.
TEST_F(WillTest, WhoRunsGetsSomewhere) {
  for (const auto& [id, at] :
       {std::pair{"12016010", 1200.f}, {"12032010", 180.f}, {"12032010", 2220.f}, {"12004010", 2220.f}}) {
    SCOPED_TRACE(std::string(id) + " at " + std::to_string(int(at)));
    CharacterBase& role = hero(at);
    // Puts him 120 from her. At 180 and 2220 that is between her and the near end of the field: at
    // 60 and at 2340, on a field 2400 wide.
    CharacterBase& c = born(id, at < 1300 ? at - 120 : at + 120);
    c.buffs.addBuff("2008").forever();  // in a frenzy
    int still = 0, longest = 0;
    for (int i = 0; i < 60 * 60; i++) {
      role.stats.mLife = 10000;
      // Taken before the step and compared after the clamp below, so someone who runs against the
      // edge and is put back to where he was counts as standing still.
      const float x = c.getPositionX(), lane = c.getGroundPos(), rim = c.mWidth / 2;
      step();
      if (c.getPositionX() < rim || c.getPositionX() > 2400 - rim)
        c.putAt({std::clamp(c.getPositionX(), rim, 2400 - rim), c.getGroundPos()});
      const bool runs = c.states.is(State::running) && c.look.current() == c.look.mAniName.Run;
      // Frames in a row in which he shows his running animation without changing place or lane.
      // One frame of movement, or another animation, starts the count again.
      still = runs && c.getPositionX() == x && c.getGroundPos() == lane ? still + 1 : 0;
      longest = std::max(longest, still);
    }
    EXPECT_LT(longest, 20);  // frames
    c.removeFromParent();
    role.removeFromParent();
    run(0.1);
  }
}

// His own missile, sent back to him.
TEST_F(WillTest, NobodyHuntsHisOwnPeople) {
  hero(1000);
  CharacterBase& c = born("12001010", 1300);
  run(1.5);
  // He is named as his own attacker, thirty times over. Were he to take himself for his target, he
  // would not get to strike her in the 8 seconds that follow.
  for (int i = 0; i < 30; i++) c.mDecision->onHurt(1, c, HURT_LEVEL_NONE);
  EXPECT_GE(watch(c, 8).count, 1);
}

// All that bars a lane anywhere in the story, from either side, whichever lanes the two stand in.
TEST_F(WillTest, NobodyRunsOnTheSpotBehindAnObstacle) {
  for (int chapter = 1; chapter <= 7; chapter++)
    for (int stage = 1; stage <= 10; stage++) {
      const auto map = CfgMgr::getScene(chapter, stage);
      if (!map) continue;
      for (const MapArea& area : map->enemy)
        for (const MapPlace& place : area.traps) {
          // The first five characters are the kind of trap; those below 16041 are left out.
          if (std::stoi(place.id.substr(0, 5)) < 16041) continue;
          SCOPED_TRACE(std::to_string(chapter) + "-" + std::to_string(stage) + ", " + place.id);
          ground->sceneWidth = map->size.width;
          int stuck = 0;
          for (const float side : {-400.f, 400.f})  // out of reach from beyond it
            for (const float from : {45.f, 80.f, 105.f, 140.f})
              for (const float to : {40.f, 70.f, 95.f, 120.f, 145.f}) {
                // The obstacle is laid anew for every way, since the field is emptied at the end
                // of each.
                place.id == "16041" ? void(ground->add<TrapBanciStaticTrigger>(place.pos))
                                    : void(ground->addChild(makeTrap(place)));
                hero(place.pos.x + side).putAt({place.pos.x + side, to});
                // On the other side from her: with side at -400 she stands 400 to the left of the
                // obstacle and he 300 to the right.
                const CharacterBase& c = born("12001010", place.pos.x - 0.75f * side, from);
                run(6);
                // He is stuck if he isn't on her side after six seconds. With side at -400 he
                // should be left of the obstacle, so both comparisons are true and nothing is
                // added. Two sides, four lanes for him and five for her make the 40 ways.
                stuck += (c.getPositionX() < place.pos.x) != (side < 0);
                // Takes away the obstacle, her and him alike, so none of them stands in the way of
                // the next try.
                ground->removeChildren();
                run(0.05);
              }
          EXPECT_EQ(stuck, 0) << "of 40 ways";
        }
    }
}

// By the record: at once, from a leap upwards, from a leap that brings him there, from a rush through the
// air.
TEST_F(WillTest, BlowsFromTheAirReachTheirTarget) {
  for (const int jump : {1, 2, 3, 4}) {
    SCOPED_TRACE(jump);
    CharacterBase& role = hero(1000);
    CharacterBase& c = born("12001010", 1500);
    // The four kinds share one skill and differ by jump and xmax. All the fields that matter to
    // the leap are set here, so the test doesn't hang on what the record holds for them.
    const SkillRef leap = SkillBook::loadSkill(1200101);
    leap->jump = jump;
    leap->xmax = jump == 1 ? 170 : 500;
    leap->jdelay = 0.25;
    leap->skjoffset = 100;
    leap->tracetime = 0.5, leap->tracespeed = 640;
    c.mDecision->setSkills({leap});
    // Renewed after each step, and the loop ends when the blow begins, so they tell how high and
    // how far from her he was at that moment.
    float height = 0, distance = 1e9;
    for (int i = 0; i < 600 && !c.states.is(State::attacking); i++) {
      step();
      height = c.getPositionY() - c.getGroundPos();
      distance = std::abs(c.getPositionX() - role.getPositionX());
    }
    EXPECT_GT(height, 30);
    // He starts 500 away, so even the wider bound for the third kind asks him to come nearer
    // first.
    EXPECT_LT(distance, jump == 3 ? 330 : 200);
    EXPECT_GT(distance, 40);
    c.removeFromParent();
    role.removeFromParent();
    run(0.1);
  }
}

TEST_F(WillTest, WhoIsStoppedInALeapComesDownWithoutABlow) {
  hero(1000);
  CharacterBase& c = born("12001010", 1100);
  const SkillRef leap = SkillBook::loadSkill(1200101);
  leap->jump = 1, leap->jdelay = 0.25;
  c.mDecision->setSkills({leap});
  // Waits for the upward part of the leap, to stop him before the blow. The assertion after it
  // keeps the rest from passing on somebody who never leapt.
  for (int i = 0; i < 600 && !c.states.is(State::jumpup); i++) step();
  ASSERT_TRUE(c.states.is(State::jumpup));
  c.setActive(false);
  EXPECT_EQ(watch(c, 2).count, 0);
  // The stop must not cost him his will: active again, he strikes within ten seconds.
  c.setActive(true);
  EXPECT_GE(watch(c, 10).count, 1);
}

// Whatever will he had before.
TEST_F(WillTest, WhoRoseOnHerSideFollowsHerAndHuntsHerEnemies) {
  for (const char* id : {"12001010", "12012010"}) {
    SCOPED_TRACE(id);
    CharacterBase& role = hero(1000);
    CharacterBase& c = born(id, 400);
    // Without this his death would be the end of him. The six seconds below leave time to die and
    // to rise.
    c.damage.mCanRelive = true;
    c.death.doDie();
    run(6);
    // born had listed him as an enemy. The list is emptied so that the one born below is the only
    // one in it.
    ground->enemys.clear();
    run(10);
    EXPECT_NEAR(c.getPositionX(), role.getPositionX(), 250);
    CharacterBase& enemy = born("12006010", 1200);
    // She has a bare Decision instead of the will of her model, so the fight is left to him.
    enemy.mDecision = std::make_unique<Decision>(enemy);
    EXPECT_GE(watch(c, 10).count, 2);
    EXPECT_LT(enemy.stats.mLife, enemy.getMaxLife());
    ground->removeChildren();
    run(0.1);
  }
}

TEST_F(WillTest, ThreeWhoComeToOnePlacePart) {
  hero(100);
  std::vector<CharacterBase*> all;
  for (int i = 0; i < 3; i++) all.push_back(&born("12001010", 1400, 100, "Decision"));
  run(2);
  // Which of them goes left or right is open, so they are sorted by place before neighbours are
  // compared.
  std::ranges::sort(all, {}, &CharacterBase::getPositionX);
  EXPECT_GT(all[1]->getPositionX() - all[0]->getPositionX(), 35);
  EXPECT_GT(all[2]->getPositionX() - all[1]->getPositionX(), 35);
  // They part, but not far: at 1360, 1400 and 1440 the gaps of 40 and the whole of 80 would pass.
  EXPECT_LT(all[2]->getPositionX() - all[0]->getPositionX(), 120);
}

// --- who stays where he is

TEST_F(WillTest, AGuardKeepsHisPostAndHisStrongBlow) {
  CharacterBase& role = hero(700);
  CharacterBase& c = born("12003010", 1200, 100, "HoldDecision");  // shoots from 200 to 700, strongly to 800
  std::vector<int> strong, plain;
  for (int i = 0; i < 24 * 60; i++) {
    const bool before = c.states.is(State::attacking);
    step();
    // Notes the second in which each blow begins, under strong if its skill has power and under
    // plain if not.
    if (!before && c.states.is(State::attacking)) (c.mSkill->power ? strong : plain).push_back(i / 60);
  }
  EXPECT_EQ(c.getPositionX(), 1200);
  ASSERT_FALSE(strong.empty());
  // The strong blow isn't there from the start: none may begin in the first ten seconds.
  EXPECT_GE(strong.front(), 10);
  EXPECT_GE(plain.size(), 3u);

  // Now 50 away, nearer than the 200 from which he shoots. The two seconds let a blow already
  // begun come to its end before blows are counted.
  role.putAt({1150, 100});  // under his bow
  run(2);
  EXPECT_EQ(watch(c, 6).count, 0);
  EXPECT_EQ(c.getPositionX(), 1200);
}

TEST_F(WillTest, AGhostThatIsHitComesBackOnTheOtherHalf) {
  CharacterBase& role = hero(300);
  CharacterBase& c = born("1203605", 500, 100, "GhostDecision");
  EXPECT_GE(watch(c, 5).count, 1);
  EXPECT_EQ(c.getPositionX(), 500);
  while (c.states.is(State::attacking)) step();

  // Struck between two blows, so no attack of his own is still running when he fades.
  c.mDecision->onHurt(1, role, HURT_LEVEL_NONE);
  run(1.2);
  EXPECT_TRUE(c.isInvincible());
  EXPECT_LT(c.opacity(), 200);
  // Up to here 2.4 seconds have passed since the hit. He has to be back 0.2 seconds later, over
  // 300 to the right of his old place and fully visible.
  EXPECT_EQ(watch(c, 1.2).count, 0);
  run(0.2);
  EXPECT_GT(c.getPositionX(), 800);
  EXPECT_EQ(c.opacity(), 255);
  EXPECT_GE(watch(c, 6).count, 1);
}

// --- whom she protects

TEST_F(WillTest, TheEscortWalksFearsAndArrives) {
  int won = 0;
  engine::Token listener;
  EventMgr().add(
      GB_EVENT_GAME_WIN, [&](const engine::Event&) { ++won; }, listener);
  CharacterBase& c = put(RoleBuilder::createConvoy("5001", {.pos = {100, 100}}));
  ground->convoy = &c;
  run(4);
  // He waits for four seconds before he sets out, and by the sixth he has more than 100 behind
  // him.
  EXPECT_EQ(c.getPositionX(), 100);
  run(2);
  const float there = c.getPositionX();
  EXPECT_GT(there, 200);
  CharacterBase& enemy = born("12001010", 2000);
  run(1);
  // An enemy is enough to frighten him, even 2000 along the field. Once that one is removed he
  // must walk on by himself.
  EXPECT_EQ(c.look.current(), "jingxia_2");
  enemy.removeFromParent();
  const float afraid = c.getPositionX();
  run(2);
  EXPECT_GT(c.getPositionX(), afraid + 100);

  CharacterBase& last = born("12001010", 2000);
  CollisionBaseEx& goal = ground->add<CollisionBaseEx>();
  goal.mTag = TAG_DESTINATION;
  engine::Contact contact;
  // Touches the goal twice, as a body may; the win must be told once.
  for (int i = 0; i < 2; i++) c.onContactBegin(contact, &goal);
  EXPECT_EQ(won, 1);
  EXPECT_TRUE(last.isDead());
  // Made active so that his standing still afterwards comes from having arrived and not from being
  // switched off.
  c.setActive(true);
  const float end = c.getPositionX();
  run(3);
  EXPECT_EQ(c.getPositionX(), end);
}

TEST_F(WillTest, TheFallOfAWardLosesTheFight) {
  for (const char* id : {"5001", "5003", "5005"}) {  // who walks, a gate, who lies there
    SCOPED_TRACE(id);
    const bool walks = std::string_view(id) == "5001";
    CharacterBase& c = put(walks ? RoleBuilder::createConvoy(id, {}) : RoleBuilder::createDefend(id, {}));
    (walks ? ground->convoy : ground->defend) = &c;
    CharacterBase& enemy = born("12001010", c.getPositionX() + 400);
    run(20);
    EXPECT_LT(c.stats.mLife, c.getMaxLife());  // nobody else is there to strike
    // Taken away before the ward is killed by hand, so that the moment of the fall is known.
    enemy.removeFromParent();
    ground->lost = 0;
    c.death.doDie();
    run(1);
    // The loss comes late: not yet one second after the fall, but within six, and then exactly
    // once.
    EXPECT_EQ(ground->lost, 0);
    run(5);
    EXPECT_EQ(ground->lost, 1);
    // Neither may still lead to the fallen one, whichever of the two he was.
    EXPECT_FALSE(globalConvoy() || globalDefend());
    c.removeFromParent();
  }
}

// --- the thief

TEST_F(WillTest, TheThiefStealsUnlessHeIsHitFiveTimes) {
  for (const int hits : {4, 5}) {
    SCOPED_TRACE(hits);
    GameDataMgr::setItem("91000", 70);
    CharacterBase& role = hero(1000);
    // Held weakly, because he leaves the field by himself and the test asks below whether he is
    // gone.
    engine::Weak<CharacterBase> c = put(RoleBuilder::createSteal("1007", {.pos = {200, 100}}));
    ground->enemys.clear();
    auto* will = dynamic_cast<StealDecision*>(c->mDecision.get());
    ASSERT_TRUE(will);
    const double life = c->stats.mLife;
    for (double t = 0; t < 16; t += 1.0 / 60) {
      step();
      // Waits until he can be hurt again, so each round gives a new hit, up to 4 or 5 in all.
      if (will->hits() < hits && !c->isInvincible()) {
        c->doHurtEx(role, blow(), true, false);
        // Struck again at once, he must not count it: after 16 seconds the number of hits is that
        // of the rounds, not twice as many.
        c->doHurtEx(role, blow(), true, false);  // of the same blow
      }
    }
    EXPECT_EQ(will->hits(), hits);
    EXPECT_EQ(c->stats.mLife, life);
    run(15);
    EXPECT_FALSE(c);
    // Four hits don't save the 70 coins, the fifth does. He is gone in both cases.
    EXPECT_EQ(GameDataMgr::getCoin(), hits < 5 ? 0 : 70);
    role.removeFromParent();
  }
}

}  // namespace
}  // namespace game
