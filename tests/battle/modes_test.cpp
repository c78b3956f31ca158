// The battles beside the story: how each begins, counts its time, and ends.
#include "game/core/tables/modes.h"

#include "game/battle/stage/towermode.h"
#include "game/battle/world/trap.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/bag.h"
#include "game/player/competition.h"
#include "game/player/playerlevel.h"
#include "game/player/results.h"
#include "game/player/tower.h"
#include "tests/battle/onstage.h"

using namespace game;
using Util::BattleType;

// The field for battles beside the story. In place of the lock's own page it puts an empty node
// and keeps the two callbacks, so that a test decides when the lock is tried and when it opens.
class ModesTest : public OnStage {
 protected:
  void SetUp() override {
    OnStage::SetUp();
    Screens::add("app.layer.BaguaLayer", [this](const ScreenArguments& lock) {
      openLock_ = lock.callback("sucess"), tryLock_ = lock.callback("tried");
      return engine::Node::make<engine::Node>();
    });
  }
  // Begins a battle and returns when it can be fought. One id goes into the fields for bounty,
  // treasure map and trial alike, so a caller needn't know which of them its kind reads. Seven
  // seconds pass for the opening, and seven more if a page of explanation had to be clicked away.
  BaseScene& play(BattleType type, std::string id = "", std::string map = "") {
    BattleConfig config;
    config.type = type;
    config.offerid = config.treasureId = config.timeLimitId = id;
    config.filename = map;
    enter(config);
    run(7);
    // The first battle of a kind is explained.
    if (auto* page = battle->child("app.layer.GuideLayer")) {
      page->find<engine::Widget>("btn_understood")->click();
      run(7);
    }
    EXPECT_EQ(battle->phase(), BattlePhase::Playing);
    return *battle;
  }
  void fellAll() {
    // Half a second between the rounds lets the next wave come. After 200 rounds, 100 seconds of
    // battle, it gives up, and the caller sees an outcome that is still open.
    for (int i = 0; i < 200 && battle->outcome() == Outcome::Open; ++i) {
      for (CharacterBase* enemy : standing()) fell(*enemy);
      run(0.5);
    }
  }
  std::function<void()> openLock_, tryLock_;
};

TEST_F(ModesTest, ARoundOfTheArenaIsSettledOnce) {
  // The order matters for the best damage: the first round makes 120, the second 90, and the 90
  // must not replace it.
  const struct { bool wins, falls; } rounds[] = {{true, false}, {false, false}, {true, true}, {false, true}};
  for (const auto& [wins, falls] : rounds) {
    SCOPED_TRACE(wins);
    // The list of rivals starts afresh in each round, so exactly one result may stand in it
    // afterwards.
    GameDataMgr::initCompetitionInfo(GameDataMgr::getCompetitionAllBoss());
    GameDataMgr::setCompetitionTicket(true);
    const std::string rival = GameDataMgr::getCompetitor();
    play(BattleType::Arena);
    ASSERT_EQ(standing().size(), 1u);
    EXPECT_EQ(standing()[0]->data.id, rival);
    ways_.clear();
    battle->addHurtTotal(wins ? 120 : 90);
    if (falls) fell(*battle->player), run(1);  // and doesn't buy another life
    // fellAll does nothing once the outcome is settled, and her own fall may have settled it. So
    // the rival is felled directly, and his fall still makes the round a win.
    if (wins) falls ? fell(*standing()[0]) : fellAll();
    run(4);
    if (falls) battle->ending.gameOver(false, true), run(1);
    battle->ending.backHome(true);  // whatever still stands on the screen
    // Going home twice, and a late gameOver before it, must add no second result and no second way
    // out.
    battle->ending.backHome(true);
    EXPECT_EQ(GameDataMgr::getCompetitionResult().size(), 1u);
    EXPECT_EQ(GameDataMgr::getWinNum(), wins);
    EXPECT_EQ(GameDataMgr::getJJCTopDamage(), 120) << "the best fight counts";
    // The ticket is kept by a win and lost by a defeat.
    EXPECT_EQ(GameDataMgr::getCompetitionTicket(), wins);
    EXPECT_EQ(ways_.size(), 1u);
  }
}

TEST_F(ModesTest, TheTowersNextFloorBeginsOnTheSameField) {
  GameDataMgr::setTowerLevel(1);
  play(BattleType::Tower);
  battle->player->damage.subtractLife(50);
  fellAll();
  // The floor is won already, so her fall changes neither the outcome nor the new level.
  fell(*battle->player);  // by what still burns her
  run(3);
  ASSERT_EQ(GameDataMgr::getTowerLevel(), 2);
  ASSERT_EQ(battle->outcome(), Outcome::Won);
  static_cast<TowerMode&>(*battle->mode).nextTower();
  // The new floor begins with nothing won, so keeping the victory here must leave the level at 2.
  battle->keepVictory();  // she has won none here yet
  run(2);
  EXPECT_EQ(GameDataMgr::getTowerLevel(), 2);
  EXPECT_FALSE(battle->player->isDead());
  EXPECT_EQ(battle->player->stats.mLife, battle->player->getMaxLife());
  run(6);
  EXPECT_EQ(battle->phase(), BattlePhase::Playing);
  EXPECT_FALSE(standing().empty());
  // The enemies fall while her ultimate is still running, so the next floor has to bring her back
  // from it too.
  battle->ultimate.addLifeGasQTE();
  fellAll();
  run(3);
  EXPECT_EQ(GameDataMgr::getTowerLevel(), 3);
  battle->player->damage.subtractLife(50);
  static_cast<TowerMode&>(*battle->mode).nextTower();
  run(2);
  EXPECT_TRUE(battle->player->isActive()) << "back from her ultimate";
  EXPECT_EQ(battle->player->stats.mLife, battle->player->getMaxLife()) << "a wound heals on the stairs";
}

TEST_F(ModesTest, EveryFewFloorsTheTowerHasAnotherRoom) {
  // Strings together the pictures of the whole map. Two floors with the same pictures give the
  // same text and count once in the set.
  const auto looks = [this] {
    std::string all;
    for (const MapLayer& layer : battle->sceneData.layers)
      for (const MapItem& item : layer.items) all += item.src + " ";
    return all;
  };
  std::set<std::string> seen;
  GameDataMgr::setTowerLevel(1);
  play(BattleType::Tower);
  for (int floor = 1; floor <= 20; ++floor) {
    GameDataMgr::setTowerLevel(floor);
    static_cast<TowerMode&>(*battle->mode).nextTower();
    // The next floor needs a moment before its map can be read.
    run(0.1);
    seen.insert(looks());
  }
  EXPECT_GE(seen.size(), 5u);
}

TEST_F(ModesTest, WhoWinsOnTheTowersCratesStandsOnTheNextRoomsFloor) {
  const auto things = [this] {
    // Traps are counted among the children of the enemy layer, where other things hang too.
    return std::ranges::count_if(battle->enemyLayer()->children(),
                                 [](engine::Node* one) { return dynamic_cast<Trap*>(one) != nullptr; });
  };
  GameDataMgr::setTowerLevel(23);
  play(BattleType::Tower);
  EXPECT_EQ(things(), 1);
  Player& she = *battle->player;
  she.putAt({760, 140});
  she.motion.setJump();
  run(2);
  // The jump must have ended on the crate, or the rest would prove nothing.
  ASSERT_TRUE(she.motion.mStandPlatform);
  // The level is set by hand, so she leaves the room while she still stands on the crate.
  GameDataMgr::setTowerLevel(24);
  static_cast<TowerMode&>(*battle->mode).nextTower();
  run(2);
  // A platform that is remembered after its room is gone would hold her up in the air, above the
  // walkable strip.
  EXPECT_FALSE(she.motion.mStandPlatform);
  EXPECT_LE(she.getPositionY(), battle->limitAreaEndY);
  EXPECT_EQ(things(), 0);
}

TEST_F(ModesTest, TimeStandsStillInAPauseAndEndsABounty) {
  play(BattleType::Bounty, "2003", "offer_marsh.json");  // two minutes
  battle->player->status.openInvincible(1000);
  battle->pauseGame("test");
  // Longer than the whole bounty lasts, so a clock that ran on in the pause would have ended it.
  run(130);
  EXPECT_EQ(battle->outcome(), Outcome::Open);
  battle->resumeGame("test");
  run(115);
  EXPECT_EQ(battle->outcome(), Outcome::Open);
  // With 115 seconds before and 10 now, the two minutes are over, and for a bounty that means
  // defeat.
  run(10);
  EXPECT_EQ(battle->outcome(), Outcome::Lost);
  run(4);
  ASSERT_EQ(ways_.size(), 1u);
}

TEST_F(ModesTest, WhoFellsTheLastOneInTheLastMomentIsNotTooLate) {
  play(BattleType::Bounty, "2003", "offer_marsh.json");
  battle->player->status.openInvincible(1000);
  // All but one are felled, a second apart, so the battle can't be won before its last moment.
  for (; battle->waves.enemyscount > 1; run(1))
    if (!standing().empty()) fell(*standing()[0]);
  while (battle->mGameDurationTime < 119) run(0.1);
  fellAll();
  EXPECT_EQ(battle->outcome(), Outcome::Won);
}

// Where the needle turns fastest she stands still for a moment.
TEST_F(ModesTest, ThreeFindsOfATreasureMapLeadToItsChest) {
  play(BattleType::TreasureMap, "39001", "treasure_wood.json");
  Player& role = *battle->player;
  role.status.openInvincible(1000);
  const auto clear = [this] {
    // Each enemy felled sets the count back, so this ends only after some three and a half seconds
    // in which nobody new has come. Robbers who come late are caught as well.
    for (int calm = 0; calm < 8; ++calm, run(0.5))
      for (CharacterBase* enemy : standing()) fell(*enemy), calm = 0;
  };
  // These two places are visited first, so that no fight disturbs the search for the chest.
  for (const float x : {1200.f, 2400.f}) role.setBodyPosition({x, 100}), clear();  // robbers by the way
  for (int find = 0; find < 3; ++find) {
    ASSERT_EQ(battle->outcome(), Outcome::Open);
    double best = 0;
    engine::Vec2 spot;
    // Tries the field in steps of 50 and in three lanes, 0.05 seconds at each place. That is
    // enough for the needle to answer, and too short a stop to count as a find.
    for (float x = 50; x < battle->sceneWidth - 50; x += 50)
      for (const float y : {60.f, 100.f, 140.f}) {
        role.setBodyPosition({x, y});
        run(0.05);
        if (role.appearance.compassSpeed > best) best = role.appearance.compassSpeed, spot = {x, y};
      }
    role.setBodyPosition(spot);
    // Standing still at the best place for these 2.2 seconds makes the find. The search then
    // starts again from nothing, as the next find lies elsewhere.
    run(2.2);
    clear();
  }
  EXPECT_EQ(battle->outcome(), Outcome::Won);
  run(15);
  EXPECT_FALSE(battle->child("app.layer.TreasureResultLayer"));  // it is locked
  ASSERT_TRUE(openLock_);
  // Counted before the lock opens, so that what the chest brings shows as a difference.
  const int64_t things = PackageDataManager::getDataCount();
  openLock_();
  EXPECT_TRUE(battle->child("app.layer.TreasureResultLayer"));
  EXPECT_GT(PackageDataManager::getDataCount(), things);
}

// The ultimate takes eight seconds in which nobody can fight.
TEST_F(ModesTest, TheUltimateAndTalksCostNoTime) {
  play(BattleType::Bounty, "2003", "offer_marsh.json");
  const double fought = battle->mGameDurationTime;
  ASSERT_TRUE(battle->ultimate.addLifeGasQTE());
  run(8);
  // Compared exactly: not a single frame of the ultimate may be added to the time.
  EXPECT_DOUBLE_EQ(battle->mGameDurationTime, fought);
  run(2);
  EXPECT_GT(battle->mGameDurationTime, fought);
}

TEST_F(ModesTest, ATrialCountsWhatWasDoneWhenItsTimeIsOver) {
  play(BattleType::TimeLimitMap, "611", "trial_experience.json");
  battle->player->status.openInvincible(1000);
  battle->addHurtTotal(1000);
  EXPECT_EQ(Results::trialExp(1000, 8), 570);  // at the first level
  run(60);
  // Time that runs out is a victory here, where in a bounty it is a defeat.
  EXPECT_EQ(battle->outcome(), Outcome::Won);
}

// A stage of the story is over before her inner force is; a trial isn't.
TEST_F(ModesTest, InnerForceComesBackInATrial) {
  play(BattleType::TimeLimitMap, "611", "trial_experience.json");
  battle->player->status.openInvincible(1000);
  battle->player->addMp(-1000);
  // At least 5 in a little over five seconds is about one a second. The tenth on top lets the
  // fifth be complete.
  run(5.1);
  EXPECT_GE(battle->player->stats.mMagic, 5);
}

TEST_F(ModesTest, NobodyRisesForTheLastMoments) {
  // Takes the length of the battle. She may rise again at its start but no more when two seconds
  // are left, for 60 seconds from 58 on. A defeat then is final at once.
  const auto inTime = [this](double seconds) {
    battle->player->status.openInvincible(1000);
    EXPECT_TRUE(battle->mode->mayRelive());
    while (battle->mGameDurationTime < seconds - 2) run(0.1);
    EXPECT_FALSE(battle->mode->mayRelive());
    battle->gameOver(false);
    EXPECT_EQ(battle->outcome(), Outcome::Lost);
  };
  play(BattleType::TimeLimitMap, "611", "trial_experience.json"), inTime(60);
  play(BattleType::Bounty, "2003", "offer_marsh.json"), inTime(120);
  play(BattleType::TreasureMap, "39001", "treasure_wood.json"), inTime(300);
}

TEST_F(ModesTest, NobodyFightsUnderTheStick) {
  play(BattleType::TimeLimitMap, "631", "trial_material.json");
  battle->player->status.openInvincible(1000);
  battle->player->putAt({30, 100});
  run(3);
  // Her place on the screen is her x less the camera's. She was put at 30, and after three seconds
  // she must be clear of the left part of the screen.
  EXPECT_GT(battle->player->getPositionX() - battle->camera().x, 340);
}

// The window is closed while the last one falls; and once more when she has seen the page after all.
TEST_F(ModesTest, AVictoryIsKeptOnceHoweverSheLeaves) {
  // Each row brings its own measure of the prize: floors, an asset, experience or a thing in the
  // bag. Only the difference before and after counts, so it needn't start at zero.
  const struct {
    BattleType type;
    const char *id, *map;
    std::function<int64_t()> won;
  } fights[] = {
      {BattleType::Tower, "", "", [] { return GameDataMgr::getTowerLevel() - 1; }},
      // Its chief has to be the last one who is gone.
      {BattleType::Bounty, "2009", "offer_wood.json", [] { return GameDataMgr::record().asset["96000"]; }},
      {BattleType::TimeLimitMap, "611", "trial_experience.json",
       [] { return PlayerDataManager::getPlayerExp(); }},
      {BattleType::TimeLimitMap, "631", "trial_material.json",
       [] { return PackageDataManager::getNum("32001"); }},
  };
  for (const auto& [type, id, map, won] : fights) {
    SCOPED_TRACE(std::string(map) + id);
    // An empty record, so that nothing won in the row before helps this one.
    GameDataMgr::setRecord({});
    play(type, id, map);
    battle->player->status.openInvincible(1000);
    const int64_t before = won();
    battle->keepVictory();
    ASSERT_EQ(won(), before) << "nothing is won yet";
    // The trial for experience pays by damage, and fell alone might leave none to pay for.
    battle->addHurtTotal(100);
    // Up to 90 seconds, enough for a trial of 60 that is won only when its time is over.
    for (int i = 0; i < 900 && !battle->isWon(); ++i, run(0.1))
      for (CharacterBase* enemy : standing()) fell(*enemy);
    battle->keepVictory();
    const int64_t kept = won();
    EXPECT_GT(kept, before);
    // Time for the page of results to come up, which must not pay again for what was kept before
    // it.
    run(15);
    battle->keepVictory();
    EXPECT_EQ(won(), kept);
  }
}

// Put aside in the middle, the game may have been closed; or it goes on.
TEST_F(ModesTest, ATrialHandsOutOnceWhatItHasBroughtSoFar) {
  const auto exp = [] { return PlayerDataManager::getPlayerExp(); };
  const double perDamage = CfgMgr::getTimeLimitMap().find("611")->per;
  play(BattleType::TimeLimitMap, "611", "trial_experience.json");
  battle->player->status.openInvincible(1000);
  // The damage grows to 100 and then 200, and the experience must match the whole sum each time.
  // So the second round pays only what is new, and a repeated call pays nothing.
  for (const int64_t times : {1, 2}) {
    battle->addHurtTotal(100);
    for (int i = 0; i < 2; ++i) battle->keepVictory();
    EXPECT_EQ(exp(), Results::trialExp(100.0 * double(times), perDamage));
  }

  const auto things = [] { return PackageDataManager::getNum("32001"); };
  play(BattleType::TimeLimitMap, "631", "trial_material.json");
  battle->player->status.openInvincible(1000);
  while (things() == 0) {
    for (CharacterBase* enemy : standing()) fell(*enemy);
    run(1);
    battle->keepVictory();
  }
  const int64_t kept = things();
  // The defeat and its page must neither take back what was handed out nor hand it out again.
  battle->gameOver(false, true);
  run(15);
  EXPECT_EQ(things(), kept);
}

TEST_F(ModesTest, AHuntThatEndsWithTheGameLeavesHerTheMap) {
  // Keeps first and counts after, as if the game were closed at this moment. The order matters:
  // the count has to show what keepVictory leaves behind.
  const auto maps = [this] { return battle->keepVictory(), PackageDataManager::getNum("39001"); };
  const auto hunt = [this] { play(BattleType::TreasureMap, "39001", "treasure_wood.json"); };
  hunt();
  EXPECT_EQ(maps(), 1);
  battle->mode->left();  // it went on, and she gave it up
  EXPECT_EQ(PackageDataManager::getNum("39001"), 0);
  hunt();
  EXPECT_EQ(maps(), 1);
  fell(*battle->player);
  EXPECT_EQ(maps(), 0) << "she has fallen";
  hunt();
  battle->ending.fieldCleared();
  while (!tryLock_) run(0.5);
  // The field is cleared and the lock stands open to her, but the map is still hers. The first try
  // costs it, whether or not the lock gives way.
  EXPECT_EQ(maps(), 1) << "before the lock";
  tryLock_();
  EXPECT_EQ(maps(), 0);
}

TEST_F(ModesTest, ABountyIsWonOnlyWithItsConditions) {
  for (const bool kept : {true, false}) {
    GameDataMgr::setRecord({});
    play(BattleType::Bounty, "2001", "offer_wood.json");
    battle->player->status.openInvincible(1000);
    // The conditions are settled by hand before the last enemy falls, so the fight itself doesn't
    // decide about them.
    for (const auto& [condition, state] : OfferManager::getAllConditon())
      kept ? OfferManager::finishConditon(condition) : OfferManager::failConditon(condition);
    const int64_t copper = GameDataMgr::record().asset["91000"];
    fellAll();
    run(4);
    // With the conditions kept at least 600 copper must come in. Without them the gain has to stay
    // below that, though the enemies fell just the same.
    EXPECT_EQ(GameDataMgr::record().asset["91000"] >= copper + 600, kept);
  }
}

TEST_F(ModesTest, ABossWhoFallsByTheSameBlowAsHisMenFellFirst) {
  for (const double later : {0.05, 0.2}) {
    play(BattleType::Bounty, "2010", "offer_wood.json");
    std::vector<CharacterBase*> all = standing();
    // The men come first and the boss last, since only his fall is delayed.
    std::ranges::partition(all, [](const CharacterBase* one) { return !one->isBoss(); });
    // The men fall without any time between them. After 0.05 seconds the boss still counts as
    // felled by the same blow, after 0.2 he doesn't.
    for (CharacterBase* one : all) run(one->isBoss() ? later : 0), fell(*one);
    EXPECT_EQ(OfferManager::isFinish(1003), later < 0.1);
  }
}
