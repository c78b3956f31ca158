// The course of a battle: who comes, when it is over, and what waits behind a pause.
#include "game/battle/role/rolebuilder.h"
#include "game/battle/world/find.h"
#include "game/battle/world/trigger.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/currency.h"
#include "game/player/profile.h"
#include "game/player/stages.h"
#include "tests/battle/onstage.h"

using namespace game;

namespace {

// Each list within data is a wave, and each entry in it a group of the same enemy. So three has
// three waves of one, while pairs is a single wave of two groups. The last node names an enemy
// without a row and has an empty wave besides.
constexpr const char* kNodes = R"({
  "crowd": {"data": [[{"id": "12001001", "count": 8}]]},
  "pairs": {"data": [[{"id": "12001001", "count": 3}, {"id": "12002001", "count": 2}]]},
  "three": {"data": [[{"id": "12001001", "count": 1}], [{"id": "12001001", "count": 1}], [{"id": "12001001", "count": 1}]]},
  "sentries": {"data": [[{"id": "12011005", "count": 3}]]},
  "nobody": {"data": [[{"id": "does not exist", "count": 3}], []]}})";

}  // namespace

class StageTest : public OnStage {
 protected:
  void SetUp() override {
    OnStage::SetUp();
    // A skip in the base class only returns from the base's SetUp, so it has to be asked for here
    // before anything is installed.
    if (IsSkipped()) return;
    ASSERT_TRUE(CfgMgr::install("enemy_node.txt", kNodes));
  }
  // A field on which only these come.
  BaseScene& against(const char* node) {
    play(1, 1);
    battle->waves.clear();
    battle->waves.enemyscount = Waves::mustDieOf(node);
    battle->onContactEnemyTrigger(node, "");
    return *battle;
  }
};

TEST_F(StageTest, TheFieldTakesFiveAndTheOthersWait) {
  against("crowd");
  run(3);
  EXPECT_EQ(standing().size(), 5u);
  fell(*standing().front());
  run(3);
  EXPECT_EQ(standing().size(), 5u);
  // One of the eight has fallen already. While more than five are left, each fall makes room for
  // one who waits; the fight stays open until the seventh of these has gone down.
  for (int left = 7; left > 0; --left) {
    ASSERT_FALSE(standing().empty()) << left;
    EXPECT_EQ(battle->outcome(), Outcome::Open);
    fell(*standing().front());
    run(3);
  }
  EXPECT_EQ(battle->outcome(), Outcome::Won);
}

TEST_F(StageTest, AWaveComesMemberByMember) {
  against("pairs");
  battle->player->putAt({30, 100});  // out of their way
  // Each group sends one member at a time: two, then four, and then only the group of three has
  // one left.
  run(0.1);
  EXPECT_EQ(standing().size(), 2u);  // the first of each group
  run(0.3);
  EXPECT_EQ(standing().size(), 4u);
  run(0.3);
  ASSERT_EQ(standing().size(), 5u);
  std::vector<float> places;
  for (const CharacterBase* enemy : standing()) places.push_back(enemy->placement.pos.x);
  // They stand in the order in which they came, 240 apart, whichever group they belong to.
  for (size_t i = 1; i < places.size(); ++i) EXPECT_FLOAT_EQ(places[i] - places[i - 1], 240);
}

TEST_F(StageTest, NobodyStepsOutOfHer) {
  play(1, 1);
  // Near the left end, in the open and near the right end: at the ends there is no room on one
  // side of her, and they must neither come out of her nor be put beyond the field.
  for (const float x : {280.f, 700.f, battle->sceneWidth - 110}) {
    battle->player->putAt({x, 100});
    run(4);
    battle->waves.clear();
    battle->onContactEnemyTrigger("pairs", "");
    run(1);
    ASSERT_EQ(standing().size(), 5u) << x;
    for (CharacterBase* enemy : standing()) {
      EXPECT_GT(std::abs(enemy->placement.pos.x - x), 100) << x;
      EXPECT_LT(enemy->placement.pos.x, battle->sceneWidth);
      enemy->removeFromParent();
    }
  }
}

TEST_F(StageTest, WhoKeepsHisPostCanStrikeHerAndBeStruck) {
  against("sentries");
  run(1);
  ASSERT_EQ(standing().size(), 3u);
  for (const CharacterBase* sentry : standing())
    EXPECT_NEAR(sentry->getGroundPos(), battle->player->getGroundPos(), 30);
}

TEST_F(StageTest, TheNextWaveComesOnAnEmptyField) {
  against("three");
  for (int wave = 0; wave < 3; ++wave) {
    run(1);
    ASSERT_EQ(standing().size(), 1u) << wave;
    EXPECT_EQ(battle->outcome(), Outcome::Open);
    fell(*standing().front());
    run(3);
  }
  EXPECT_EQ(battle->outcome(), Outcome::Won);
}

// A treasure map can be won on this side of its robbers' line.
TEST_F(StageTest, NobodyIsCalledIntoAVictory) {
  for (const double earlier : {0.0, 0.5}) {  // she crosses it after the victory, or just before
    play(1, 1);
    MapArea line;
    line.id = "pairs", line.pos = {600, 0};
    battle->enemyLayer()->add<Trigger>(line);
    // With 0 the field is cleared before she steps over the line at 600. With 0.5 she has crossed
    // it already, and whoever was called must stay away all the same.
    if (earlier == 0) battle->ending.fieldCleared();
    battle->player->putAt({650, 100});
    run(earlier);
    battle->ending.fieldCleared();
    run(4);
    EXPECT_TRUE(standing().empty()) << earlier;
  }
}

// An enemy without a row never comes, so he must not be counted: a victory that waited for him
// would never be reached.
TEST_F(StageTest, WhoHasNoRowNeedNotDie) {
  EXPECT_EQ(Waves::mustDieOf("nobody"), 0);
  EXPECT_EQ(Waves::mustDieOf("no such node"), 0);
}

TEST_F(StageTest, AnEscortIsNotWonByFighting) {
  against("three");
  // In this mode an empty count and a call for the next wave, which elsewhere mean victory, leave
  // the outcome open.
  battle->stageMode = 3;
  run(1);
  fell(*standing().front());
  run(3);
  battle->waves.enemyscount = 0;
  battle->waves.next();
  EXPECT_EQ(battle->outcome(), Outcome::Open);
}

TEST_F(StageTest, TheFirstOutcomeHolds) {
  against("three");
  battle->waves.clear();
  battle->waves.next();
  ASSERT_EQ(battle->outcome(), Outcome::Won);
  // A loss and the end of the time both come after the victory, and neither may turn it, not even
  // 20 seconds later.
  battle->gameOver(false);
  battle->ending.timeOver();
  run(20);
  EXPECT_EQ(battle->outcome(), Outcome::Won);
}

TEST_F(StageTest, WhoFallsWithTheLastEnemyRisesAndWins) {
  against("three");
  battle->waves.clear();
  // She is down before next() finds the field empty. The victory has to raise her, and no offer to
  // pay for it may come up.
  fell(*battle->player);
  battle->waves.next();
  run(5);
  EXPECT_EQ(battle->phase(), BattlePhase::VictoryCountdown);
  EXPECT_FALSE(battle->player->isDead() || battle->child("app.layer.ReliveLayer"));
}

TEST_F(StageTest, NoWoundFellsHerOrHerWardWhileTheLastEnemyFalls) {
  play(2, 8);
  battle->waves.clear();
  battle->waves.enemyscount = Waves::mustDieOf("three");
  battle->onContactEnemyTrigger("three", "");
  ASSERT_TRUE(globalDefend());
  for (int left = 3; left > 0; --left) {
    run(4);
    // The bleeding is put on both just before the last enemy falls, and is strong enough to kill
    // at a single beat. Both live only if wounds stop counting from the victory on.
    if (left == 1)
      for (CharacterBase* one : {static_cast<CharacterBase*>(battle->player), globalDefend()})
        one->status.bleed(9, 1e9);
    fell(*standing().front());
  }
  run(5);
  EXPECT_FALSE(battle->player->isDead());
  EXPECT_EQ(battle->outcome(), Outcome::Won);
}

TEST_F(StageTest, WhoFallsInHerUltimateIsThereAgainWhenSheRises) {
  play(1, 1);
  ASSERT_TRUE(battle->ultimate.addLifeGasQTE());
  fell(*battle->player);
  run(4);
  ASSERT_EQ(battle->phase(), BattlePhase::ReliveOffered);
  // Two things hold her here, her fall and the ultimate she fell in. Rising has to undo both, or
  // she would stand there unable to act.
  battle->ending.relived();
  EXPECT_TRUE(battle->player->isActive());
}

// Her ten seconds for what lies there don't run out behind it.
TEST_F(StageTest, AnUltimateEndsWhenNobodyIsLeft) {
  play(1, 1);
  ASSERT_TRUE(battle->ultimate.addLifeGasQTE());
  battle->waves.clear();
  // No time passes between this and the checks: the victory itself ends the ultimate and sets her
  // free, not some later frame.
  battle->waves.next();
  ASSERT_EQ(battle->phase(), BattlePhase::VictoryCountdown);
  EXPECT_FALSE(battle->ultimate.isRunning());
  EXPECT_TRUE(battle->player->isActive());
}

// He begins to speak while it runs.
TEST_F(StageTest, WhoReadsInHerUltimateIsOutOfBothBeforeSheIsStruck) {
  play(1, 1);
  // The talk is begun only if the ultimate was granted, so both are running whenever this returns
  // true.
  const auto begin = [this] { return battle->ultimate.addLifeGasQTE() && battle->talks.preDialog("11102"); };
  const auto read = [this] {
    // Taps until the talk is over, but eight times at most, so a talk that never ends fails the
    // test and doesn't hang it.
    for (int i = 0; i < 8 && battle->isTalking(); ++i, run(0.4)) tap({640, 60});
    EXPECT_FALSE(battle->isTalking());
  };
  ASSERT_TRUE(begin());
  // The ultimate goes first. The talk is still a reason to hold her, so she may not act until it
  // has been read.
  battle->ultimate.removeQTELayer();
  run(2);
  EXPECT_FALSE(battle->player->isActive());
  read();
  EXPECT_TRUE(battle->player->isActive());

  ASSERT_TRUE(battle->ultimate.addLifeGasQTE());
  const CharacterBase* boss = battle->waves.loadEnemy("101001", {900, 100});  // whose words they are
  run(9);  // however long she listens, nothing of it is lost
  read();
  // Now the talk ends first, and the ultimate must go on holding her and the boss, who came while
  // it ran.
  ASSERT_TRUE(battle->ultimate.isRunning());
  EXPECT_FALSE(battle->player->isActive() || boss->isActive());
  battle->ultimate.removeQTELayer();
  EXPECT_TRUE(battle->player->isActive());
}

// Nor does anybody stand still for ever: those who were there, who came meanwhile, and whom she guards.
TEST_F(StageTest, NobodyFightsUntilTheLastReasonIsGone) {
  const auto talk = [this] { battle->talks.preDialog("11102"); };
  const auto read = [this] {
    for (int i = 0; i < 8 && battle->isTalking(); ++i, run(0.4)) tap({640, 60});
  };
  const auto ultimate = [this] { battle->ultimate.addLifeGasQTE(); };
  const auto endIt = [this] { battle->ultimate.removeQTELayer(); };
  const auto fall = [this] { fell(*battle->player); };
  const auto rise = [this] { battle->ending.relived(); };
  // Each row sets up two reasons to stand still, takes one away with over and the other with last.
  // Only the last row differs: there over begins a second ultimate while the first is still
  // fading.
  const struct {
    const char* name;
    std::function<void()> first, then, over, last;
  } crossings[] = {{"it ends while she reads", ultimate, talk, endIt, read},
                   {"she reads, and it goes on", ultimate, talk, read, endIt},
                   {"she rises while he speaks", fall, talk, rise, read},
                   {"she falls while he speaks", talk, fall, read, rise},
                   {"another begins before it is light again", ultimate, endIt, ultimate, endIt}};
  for (const auto& [name, first, then, over, last] : crossings) {
    SCOPED_TRACE(name);
    play(2, 8);
    const auto come = [this](float x) { return battle->waves.loadEnemy("12001001", {x, 100}); };
    CharacterBase* foe = come(900);
    first(), then();
    // The list is made after first and then, so its second foe steps into a field that is held
    // already and must be held with the others.
    const std::initializer_list<CharacterBase*> all = {foe, come(1000), globalDefend()};
    over();
    // Whatever is set going by the end of the first reason gets a second to play out, so that
    // somebody set free late is noticed too.
    run(1.1);
    for (const CharacterBase* one : all) EXPECT_FALSE(one->isActive());
    last();
    run(1.1);
    for (const CharacterBase* one : all) EXPECT_TRUE(one->isActive());
    EXPECT_TRUE(battle->player->isActive());
  }
}

TEST_F(StageTest, ALossWithoutAnOfferIsFinal) {
  play(1, 1);
  // The second argument is what makes this loss final. The empty field that follows would
  // otherwise count as a victory.
  battle->gameOver(false, true);
  battle->waves.clear();
  battle->waves.next();
  run(2);
  EXPECT_EQ(battle->outcome(), Outcome::Lost);
}

TEST_F(StageTest, ItIsLeftOnce) {
  play(1, 1);
  battle->ending.backHome();
  battle->ending.nextScene(1, 2);
  battle->ending.replay();
  // Three ways are asked for in one breath, and only the first, home, is taken.
  ASSERT_EQ(ways_.size(), 1u);
  EXPECT_EQ(ways_[0]["scene"].integer(), 1);
}

TEST_F(StageTest, WhoWantsHomeWhenTheLastOneFallsWinsFirst) {
  against("three");
  for (int left = 3; left > 0; --left) {
    run(4);
    fell(*standing().front());
  }
  // The last enemy is down but the victory isn't declared yet. Her wish to go home must not
  // overtake it: she stays, and the fight is won.
  battle->onPause();
  run(0.5);
  battle->walk([](engine::Node& node) {
    if (node.name() == "btn_back") dynamic_cast<engine::Widget&>(node).click();
  });
  run(5);
  EXPECT_EQ(battle->outcome(), Outcome::Won);
  EXPECT_TRUE(ways_.empty());
}

TEST_F(StageTest, NothingRunsOnBehindAPause) {
  enter(1, 1);
  battle->row = nullptr;
  // The two pauses have different names and are counted apart, so time goes on only when both are
  // lifted. After the first is gone she still hasn't taken a step into the field.
  battle->pauseGame("menu");
  battle->pauseGame("shop");
  run(10);
  EXPECT_EQ(battle->phase(), BattlePhase::Entering);
  battle->resumeGame("menu");
  run(10);
  EXPECT_EQ(battle->phase(), BattlePhase::Entering);
  EXPECT_FLOAT_EQ(battle->player->getPositionX(), 0);
  battle->resumeGame("shop");
  run(5);
  ASSERT_EQ(battle->phase(), BattlePhase::Playing);
  const double fought = battle->mGameDurationTime;
  // One blow before the pause and one after it make a combo of two only if the five seconds
  // between them don't count.
  battle->combo(1);
  battle->pauseGame("menu");
  run(5);
  EXPECT_DOUBLE_EQ(battle->mGameDurationTime, fought);
  battle->resumeGame("menu");
  battle->combo(2);
  EXPECT_EQ(battle->combo_.best(), 2) << "her blows are counted on";
}

TEST_F(StageTest, KeysDoNothingBehindAMenu) {
  play(1, 1);
  const double magic = battle->player->stats.mMagic;
  // Down and up again, with a tenth of a second after each, so that a press has time to do
  // something.
  const auto press = [this](const char* name) {
    for (const bool down : {true, false}) engine::director().key(name, down), run(0.1);
  };
  battle->pauseGame("menu");
  for (const char* name : {"j", "k", "l"}) press(name);
  battle->resumeGame("menu");
  // The fight can be held in two ways, by a pause with a name and by this call, and the keys have
  // to be dead in both.
  battle->pauseAllEnemy();  // a shop over the fight
  for (const char* name : {"j", "k", "l"}) press(name);
  battle->resumeAllEnemy();
  // A press that was merely put off would show its cost now. The last press then proves that k
  // does cost magic when nothing is in the way.
  run(0.5);
  EXPECT_EQ(battle->player->stats.mMagic, magic);
  press("k");
  EXPECT_LT(battle->player->stats.mMagic, magic);
}

TEST_F(StageTest, EnemiesThatAreHeldStayHeldAfterAPause) {
  against("three");
  run(1);
  CharacterBase& enemy = *standing().front();
  battle->pauseAllEnemy();
  // Lifting the pause must not lift the other hold along with it; only resumeAllEnemy may do that.
  battle->pauseGame("menu");
  battle->resumeGame("menu");
  EXPECT_TRUE(enemy.isPaused());
  battle->resumeAllEnemy();
  EXPECT_FALSE(enemy.isPaused());
}

TEST_F(StageTest, NobodyComesWhileSheIsInAShop) {
  against("crowd");
  battle->pauseAllEnemy();
  // The hold begins before anybody has come, so it must stop the wave itself and not just those on
  // the field.
  run(3);
  EXPECT_TRUE(standing().empty());
  battle->resumeAllEnemy();
  run(1);
  EXPECT_FALSE(standing().empty());
}

TEST_F(StageTest, TheThiefListensAndRobsHerAfterwards) {
  play(1, 1);
  battle->waves.addThief();
  run(15.9);
  battle->player->putAt({1000, 100});
  run(0.5);  // he is on his way to her purse
  // Her purse is filled when he is already on his way, so the later zero can only be his doing.
  GameDataMgr::setItem("91000", 70);
  ASSERT_TRUE(battle->talks.preDialog("11102"));
  run(0.1);
  const float place = battle->steal->position().x;
  run(4);
  ASSERT_TRUE(battle->steal);
  // Compared exactly: he may not move at all while somebody speaks.
  EXPECT_EQ(battle->steal->position().x, place);
  for (int i = 0; i < 8 && battle->isTalking(); ++i, run(0.4)) tap({640, 60});
  EXPECT_EQ(GameDataMgr::getCoin(), 70);
  run(6);
  EXPECT_EQ(GameDataMgr::getCoin(), 0);
}

TEST_F(StageTest, AKeyThatIsStillDownCountsWhenSheRises) {
  play(1, 1);
  fell(*battle->player);
  // The key goes down while she lies there and can't obey. No second press follows, so rising has
  // to look at which keys are held.
  engine::director().key("d", true);
  for (int i = 0; i < 100 && battle->phase() != BattlePhase::ReliveOffered; ++i) run(0.1);
  battle->ending.relived();  // before the page that asks
  run(0.4);
  EXPECT_TRUE(battle->player->states.is(State::running));
  engine::director().key("d", false);
  run(0.1);
}

TEST_F(StageTest, NeitherWoundNorThiefTroublesHerInHerUltimate) {
  play(1, 1);
  battle->waves.addThief();
  run(15);
  const double life = battle->player->stats.mLife;
  // The bleeding and the seven seconds both fall into the ultimate. Her life must be the same to
  // the last point, and the thief must still be there, held up but not sent away.
  battle->player->status.bleed(5, 7);
  ASSERT_TRUE(battle->ultimate.addLifeGasQTE());
  run(7);
  EXPECT_EQ(battle->player->stats.mLife, life);
  EXPECT_TRUE(battle->steal);
}

TEST_F(StageTest, NoThiefRobsWhoPicksUpWhatLiesThere) {
  play(1, 1);
  battle->waves.addThief();
  run(15);
  // He is about already when the field is cleared. She then has nine seconds of the countdown to
  // gather things, and he may not touch the 70.
  GameDataMgr::setItem("91000", 70);
  battle->waves.clear();
  battle->waves.next();
  run(9);
  EXPECT_EQ(battle->phase(), BattlePhase::VictoryCountdown);
  EXPECT_EQ(GameDataMgr::getCoin(), 70);
}

TEST_F(StageTest, AKeyThatIsStillDownCountsWhenHerSetLetsHerRise) {
  int slot = 0;
  for (const char* piece : {"230080111", "230110111", "230190111", "230200111", "230210111"})
    if (const ItemId id = PackageDataManager::addItem(piece)[0]; ++slot <= 3)
      GameDataMgr::setCurDecorIdByIndex(slot, id);
  play(1, 1);
  engine::director().key("d", true);
  run(0.1);
  fell(*battle->player);
  run(3);
  EXPECT_FALSE(battle->player->isDead());
  EXPECT_TRUE(battle->player->states.is(State::running));
  engine::director().key("d", false);
  run(0.1);
}

TEST_F(StageTest, TimeIsItselfAgainWhenTheSceneGoes) {
  play(1, 1);
  battle->picture.scaleGameTimeEx(0.2, 5);
  run(0.1);
  ASSERT_DOUBLE_EQ(engine::timeScale(), 0.2);
  // The time scale belongs to the engine and not to the scene, so one that goes in the middle of a
  // slow stretch has to put it back, or the next scene would crawl.
  engine::director().replace(engine::Node::make<engine::Scene>());
  run(0.1);
  EXPECT_DOUBLE_EQ(engine::timeScale(), 1);
}

// Neither a run nor a blow takes anybody out of a locked screen, and no blow half out of the field.
TEST_F(StageTest, ALockedScreenKeepsTheFightInSight) {
  against("three");
  run(1);
  standing().front()->putAt({100, 100});  // at the end of the field
  // The push would carry him out on the left, but the field's end has to stop him.
  standing().front()->motion.setKeepMove(0.5, {-900, 0});
  run(0.4);
  EXPECT_GT(standing().front()->getPositionX(), 70);
  battle->camera_.lock(30);
  // The right edge of the locked picture, measured in the field.
  const float end = battle->cameraMaxMove + engine::kScreen.width;
  battle->player->putAt({end + 40, 100});
  CharacterBase& enemy = *standing().front();
  enemy.putAt({end - 60, 100});
  enemy.motion.setKeepMove(0.5, {900, 0});
  // Looked at after each frame, since somebody who slips over the edge and is pulled back would
  // pass a single look at the end.
  for (int i = 0; i < 30; ++i) {
    run(1.0 / 60);
    EXPECT_LT(enemy.getPositionX(), end);
  }
  // She was put 40 beyond the edge and must have been brought back inside.
  EXPECT_LT(battle->player->getPositionX(), end);
  battle->player->buffs.addBuff("2006");  // confused: she runs on as she steers back
  battle->player->motion.moveLRTag = Way::left;
  battle->player->doRun(false);
  run(1);
  EXPECT_LT(battle->player->getPositionX(), end);
  enemy.putAt({end + 50, 100});  // on his way in
  enemy.motion.setKeepMove(0.5, {900, 0});
  run(0.4);
  // Someone who is still outside isn't pulled in, since he is yet to enter, but the push may not
  // take him any further away.
  EXPECT_LE(enemy.getPositionX(), end + 50);
}

// At the field's right end, too: buttons and a hand lie over the picture's corner.
TEST_F(StageTest, NobodyFightsUnderTheButtons) {
  play(1, 1);
  battle->player->putAt({battle->sceneWidth - 30, 100});
  run(4);
  // Both with the camera free and with it locked, she has to stay left of 1100 in a picture of
  // 1280.
  for (const bool isLocked : {false, true}) {
    if (isLocked) battle->camera_.lock(30);
    run(1);
    EXPECT_LT(battle->player->getPositionX() - battle->camera().x, 1100) << isLocked;
  }
}

TEST_F(StageTest, AStagesTreasureBoxIsFoundOnce) {
  const auto boxes = [this] {
    return std::ranges::count_if(enter(1, 2).enemyLayer()->children(),
                                 [](engine::Node* thing) { return dynamic_cast<Box*>(thing); });
  };
  ASSERT_EQ(boxes(), 1);
  // The find is noted under the mission's name, and the second count enters the stage afresh, so
  // it is this note that keeps the box away.
  GameDataMgr::recordGetBox(battle->getMissionName());
  EXPECT_EQ(boxes(), 0);
}

// Somebody by the road speaks to her; meanwhile nobody fights.
TEST_F(StageTest, PeopleAreTalkedToOnTheField) {
  against("three");
  run(1);
  CharacterBase& enemy = *standing().front();
  MapPlace farmer;
  farmer.id = "11041";
  // He stands where she is, so she needn't walk to be spoken to.
  farmer.pos = {battle->player->getPositionX(), 100};
  battle->sceneData.npc = {farmer};
  battle->talks.addNpcs();
  run(3);
  ASSERT_TRUE(battle->isTalking());
  EXPECT_FALSE(enemy.isActive());
  bool wasCalled = false;
  battle->afterTalk([&] { wasCalled = true; });
  for (int line = 0; line < 10; ++line) {
    // Asked before each tap: what was left for after the talk must not be done while a line is
    // still on show.
    EXPECT_FALSE(wasCalled && battle->isTalking());
    tap({640, 60});
    run(0.5);
  }
  EXPECT_FALSE(battle->isTalking());
  EXPECT_TRUE(wasCalled);
  EXPECT_TRUE(enemy.isActive());
  run(2);
  EXPECT_FALSE(battle->isTalking());  // once
}

TEST_F(StageTest, OnlyTheBestScoreIsANewHigh) {
  play(1, 1);
  // Opens the closing page and takes it away again, so it can be asked twice on one battle. A
  // second child in record_own is the mark of a new high.
  const auto isNewHigh = [this] {
    engine::Node* page = Screens::openOn(*battle, 10, "app.layer.OverLayer",
                                         {{"result", true}, {"main", 1}, {"sub", 1}, {"time", 100}});
    bool isFlagged = false;
    page->walk([&](engine::Node& part) {
      if (part.name() == "record_own") isFlagged = part.children().size() > 1;  // beside the number
    });
    page->removeFromParent();
    return isFlagged;
  };
  EXPECT_TRUE(isNewHigh());
  // The high score is raised in both places that keep one, far above anything this page can reach.
  GameDataMgr::setPlayerScoreHigiestByLvl(1, 1, 1000000);
  StageMgr::setStarAndScore(1, 1, 1, 1000000);
  EXPECT_FALSE(isNewHigh());
}

// The price of a life comes up where her ultimate was.
TEST_F(StageTest, WhoTapsOnAsSheFallsBuysNoLife) {
  play(1, 1);
  GameDataMgr::setItem(ItemId("92000"), 100);
  const auto goOn = [] { tap({860, 70}), run(0.2); };
  fell(*battle->player);
  while (!battle->child("app.layer.ReliveLayer")) goOn();
  for (int i = 0; i < 3; ++i) goOn();
  EXPECT_EQ(GameDataMgr::getMoney(), 100);
  // 100 was too little, so the taps so far could buy nothing. Now she can pay, and four taps in a
  // row must cost the price of one life only.
  GameDataMgr::setItem(ItemId("92000"), 1000);
  for (int i = 0; i < 4; ++i) goOn();
  EXPECT_EQ(GameDataMgr::getMoney(), 1000 - std::stoi(CfgMgr::getConfig("relive"))) << "one life";
}

TEST_F(StageTest, WhoIsTooTiredToFightOnGoesHome) {
  play(1, 8);
  GameDataMgr::setItem(ItemId("93000"), 0);
  engine::Node* page =
      Screens::openOn(*battle, 10, "app.layer.OverLayer", {{"result", true}, {"main", 1}, {"sub", 8}});
  // Without strength the replay is refused and the page has to stay, since the second button is
  // looked for on it. Only the way home is recorded.
  for (const std::string button : {"btn_replay", "btn_back"}) {
    page->walk([&](engine::Node& node) {
      if (node.name() == button) dynamic_cast<engine::Widget&>(node).click();
    });
    run(1);
  }
  EXPECT_EQ(ways_.size(), 1u);
}

// Whom she guards falls while she lies there herself: nobody asks her to pay for rising into a lost fight.
TEST_F(StageTest, ALostFightOffersNoRevival) {
  for (const double later : {0.5, 1.8}) {  // before her end is told, and while the offer is on its way
    enter(2, 5);
    battle->row = nullptr;
    run(5);
    ASSERT_TRUE(globalConvoy());
    fell(*battle->player);
    run(later);
    fell(*globalConvoy());
    run(4);
    EXPECT_EQ(battle->outcome(), Outcome::Lost);
    EXPECT_FALSE(battle->child("app.layer.ReliveLayer")) << later;
    EXPECT_TRUE(battle->child("app.layer.OverLayer")) << later;
  }
}

// The price of a life lies where a tap reads on.
TEST_F(StageTest, NobodyAsksHerToPayWhileSomebodySpeaks) {
  play(1, 1);
  fell(*battle->player);
  run(1);
  // The talk begins after her fall and before the offer is due. The offer has to wait, not be
  // dropped: it must come up once the last line is read.
  ASSERT_TRUE(battle->talks.preDialog("11102"));
  run(5);
  EXPECT_FALSE(battle->child("app.layer.ReliveLayer"));
  for (int i = 0; i < 8 && battle->isTalking(); ++i, run(0.4)) tap({640, 60});
  EXPECT_TRUE(battle->child("app.layer.ReliveLayer"));
}

// The next scene fades in over the fight, which has just offered her to rise.
TEST_F(StageTest, WhatIsLeftStandsStill) {
  play(1, 1);
  fell(*battle->player);
  run(1.9);
  // A weak handle, because the battle may be gone when it is looked at. The change takes a second
  // and is looked at after 0.9, so the old scene is still there, and its offer would have been due
  // by now.
  const engine::Weak<BaseScene> left(battle);
  engine::director().replace(engine::Node::make<engine::Scene>(), 1);
  run(0.9);
  ASSERT_TRUE(left);
  EXPECT_FALSE(left->child("app.layer.ReliveLayer"));
}

TEST_F(StageTest, FoodIsRefusedAtFullLifeAndWhenNobodyIsLeftToFight) {
  play(1, 4);
  GameDataMgr::addCoin(100000);
  // Tells what is left in her purse, so a bite that was sold shows as a drop.
  const auto eat = [] {
    tap({75, 390});
    run(0.2);
    return GameDataMgr::getCoin();
  };
  const int64_t before = eat();
  EXPECT_EQ(before, 100000);
  battle->player->damage.subtractLife(1);
  EXPECT_LT(eat(), before);  // at once: the refused bite cooled nothing
  // Without this the second refusal could come from the cooling, and the test would say nothing
  // about the empty field.
  battle->ctrlLayer->resetCooling();
  battle->player->damage.subtractLife(1);
  battle->waves.clear();
  battle->waves.next();
  const int64_t kept = GameDataMgr::getCoin();
  EXPECT_EQ(eat(), kept);
}

// Who comes with something to say is seen as he says it, and she looks at him.
TEST_F(StageTest, NobodySpeaksFromOutsideThePicture) {
  // From beyond the edge, where she leaves room for half of him; behind her back.
  for (const auto& [at, from] : {std::pair{450.f, -100.f}, {700.f, 400.f}}) {
    against("three");
    run(1);
    battle->camera_.lock(30);
    battle->player->putAt({battle->camera().x + at, 100});
    battle->player->setRight(true);
    auto made =
        RoleBuilder::createEnemy("104007", {.pos = {battle->camera().x + from, 100}, .camp = CAMP_ENEMY});
    CharacterBase& monk = static_cast<CharacterBase&>(*battle->addEnemy(std::move(made)));
    run(0.5);
    ASSERT_TRUE(battle->isTalking());
    const float x = monk.getPositionX() - battle->camera().x;
    EXPECT_GT(x, 100);
    EXPECT_LT(x, engine::kScreen.width - 100);
    EXPECT_EQ(battle->player->isRight(), monk.getPositionX() > battle->player->getPositionX()) << at;
    // By now both must stand between 450 and 850 in the picture, clear of its two sides.
    run(2);  // nor behind one of the two who stand large before it
    for (const CharacterBase* one : {&monk, static_cast<CharacterBase*>(battle->player)})
      EXPECT_NEAR(one->getPositionX() - battle->camera().x, 650, 200) << at;
  }

  play(6, 7);  // her partner has a word in it, and can't keep up with her
  battle->player->putAt({2500, 100});
  run(1);
  // The partner has to be out of the picture first, or the next check would hold without anything
  // being done.
  ASSERT_LT(globalDefend()->getPositionX(), battle->camera().x);
  battle->talks.preDialog("16071");
  // No time has passed since the talk began: whoever was out of sight is put into the picture at
  // once.
  EXPECT_GT(globalDefend()->getPositionX(), battle->camera().x + 100);

  // Nor do those who stand at the field's end speak from behind her large picture.
  for (const int stage : {3, 8}) {
    enter(5, stage);
    run(4);
    ASSERT_TRUE(battle->isTalking()) << stage;
    // Such a stage has either somebody to escort or somebody to defend, and whichever it is takes
    // part in the talk.
    const CharacterBase& partner = globalConvoy() ? *globalConvoy() : *globalDefend();
    EXPECT_NEAR(partner.getPositionX() - battle->camera().x, 650, 200) << stage;
  }

  // Whoever is seen already comes on his own feet.
  enter(6, 7);
  const float before = globalDefend()->getPositionX();
  for (int i = 0; i < 40 && !battle->isTalking(); ++i) run(0.1);
  ASSERT_TRUE(battle->isTalking());
  // Still near the old place when the talk starts, so the partner was not set down elsewhere. Two
  // seconds later the walk into the middle is done.
  EXPECT_NEAR(globalDefend()->getPositionX(), before, 60);
  run(2);
  EXPECT_NEAR(globalDefend()->getPositionX() - battle->camera().x, 650, 200);
}

TEST_F(StageTest, AMasterSpeaksFromHisOwnDistance) {
  // From the boss at 900 these are distances of 620.85, 580.46, 545.84, 511.22 and 0. Whether he
  // has to come nearer or step back, he must stop within 1 of 400.
  for (const float hers : {279.15f, 319.54f, 354.16f, 388.78f, 900.f}) {
    play(1, 1);
    battle->player->putAt({hers, 100});
    run(3);
    const CharacterBase* boss = battle->waves.loadEnemy("101001", {900, 100});
    run(4);
    ASSERT_TRUE(battle->isTalking());
    EXPECT_NEAR(std::abs(boss->getPositionX() - battle->player->getPositionX()), 400, 1) << hers;
  }
}
