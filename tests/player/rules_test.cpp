// The bag, money, levels, rewards and what follows from them.
#include "engine/system/shell.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/player/achieve.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/clothes.h"
#include "game/player/currency.h"
#include "game/player/daily.h"
#include "game/player/enemies.h"
#include "game/player/fighting.h"
#include "game/player/forge.h"
#include "game/player/goods.h"
#include "game/player/offers.h"
#include "game/player/playerlevel.h"
#include "game/player/profile.h"
#include "game/player/rewards.h"
#include "game/player/skills.h"
#include "game/player/stages.h"
#include "game/player/tasks.h"
#include "game/player/tower.h"
#include "game/player/transaction.h"
#include "game/player/unlocks.h"
#include "game/player/vip.h"
#include "game/player/weapons.h"
#include "tests/player/fixture.h"

using namespace game;
using namespace game::GameDataMgr;
namespace Bag = game::PackageDataManager;

// Plays the rules of a running game through on a prepared player and reads the outcome back from
// the record, the bag and the events that were sent. The tests count on the fixture's starting
// stock, such as 1000 coins, 100 premium money and 100 stamina. Within a test the steps build on
// each other, so an expected number often follows from several lines above it, and moving a line
// changes the later figures. Where a rule depends on a table or on time, the test installs rows of
// its own or moves the engine's clock.
class RulesTest : public PlayingTest {};

TEST_F(RulesTest, StoreCounts) {
  EXPECT_EQ(getItem("55555"), 0);
  // Taking 0 of something she doesn't own still fails, so a caller can't take success for granted
  // because the amount is zero.
  EXPECT_FALSE(GameDataMgr::consumeItem("55555", 0));
  EXPECT_EQ(GameDataMgr::addItem("2555", 1500), 1500);
  // The ceiling of 999 shows only here: the first grant returned the full 1500, the next one makes
  // 1501 and is cut down to 999.
  EXPECT_EQ(GameDataMgr::addItem("2555", 1), 999);
  // One more than the 1000 she has is refused and takes nothing, or the exact amount on the next
  // line would fail as well.
  EXPECT_FALSE(GameDataMgr::consumeItem(ID_TQ, 1001));
  EXPECT_TRUE(GameDataMgr::consumeItem(ID_TQ, 1000));
  EXPECT_EQ(getCoin(), 0);
}

TEST_F(RulesTest, ATransactionTakesAllOrNothing) {
  Heard currency("UPDATE_CURRENCY");
  const int before = net.changes;
  Transaction lacking("test");
  // The 500 coins are there and the 31101 is not. One missing cost has to stop the coins, the gift
  // and the mark together, and the outcome names the item that was short.
  lacking.cost(ID_TQ, 500).cost("31101", 1).give("31103", 2).mark([](SaveRecord& r) { r.comment = true; });
  EXPECT_EQ(lacking.commit().lacking, ItemId("31101"));
  EXPECT_EQ(getCoin(), 1000);
  EXPECT_FALSE(record().comment);
  // A refused deal must not count as a change of the record either.
  EXPECT_EQ(net.changes, before);

  // The same cost twice counts twice.
  EXPECT_FALSE(Transaction("test").cost(ID_TQ, 600).cost(ID_TQ, 600).commit());

  bool sawAll = false;
  engine::Token token;
  // The event is used as a probe: while it is being sent, both the mark and the goods must already
  // be in the record. Sent any earlier, it would let a listener draw a half-finished deal.
  Notification::addListener(token, "UPDATE_VIT", [&](const engine::Value&) {
    sawAll = record().comment && Bag::getItemNum("31103") == 2;
  });
  Transaction fits("test");
  const auto outcome = fits.cost(ID_TQ, 600)
                           .mark([](SaveRecord& r) { r.comment = true; })
                           .give({{"31103", 2}, {"211010111", 2}, {"93000", 1}})
                           .commit();
  ASSERT_TRUE(outcome);
  EXPECT_TRUE(sawAll);
  EXPECT_EQ(getCoin(), 400);
  // Four entries come from three rewards: 31103 is one stack, the two 211010111 are separate
  // pieces, and 93000 is one more. The entry for a piece carries the id of the record made for it,
  // which is why the bag can be asked for got[1].id.
  ASSERT_EQ(outcome.got.size(), 4u);
  EXPECT_TRUE(Bag::hasItem(outcome.got[1].id));
  EXPECT_EQ(currency.times, 3);
}

// Whatever fails on the way: the goods are there, what counts them too, and everybody else hears of it once.
TEST_F(RulesTest, AListenerThatFailsCostsNothing) {
  Util::setDataFileName("u1");
  engine::Token token;
  const auto fail = [](const auto&) { throw std::runtime_error("broken"); };
  engine::events().listen("UPDATE_CURRENCY", token, fail);
  Notification::addListener(token, "UPDATE_VIT", fail);
  // These counters are registered after the listeners that throw, so they also tell whether one
  // broken listener cuts off the others.
  Heard currency("UPDATE_CURRENCY"), vit("UPDATE_VIT");
  int64_t seen = 0;
  // The marks run in the order they were added and after the goods are booked, so the first one
  // sees 100 + 60 = 160. The second throws, and the third must run all the same.
  const auto outcome = Transaction("pay")
                           .give(ID_YB, 60)
                           .mark([&](SaveRecord&) { seen = getMoney(); })
                           .mark([&](SaveRecord& r) { fail(r); })
                           .mark([&](SaveRecord& r) {
                             // A deal made inside another one's mark goes through at once, but its
                             // events wait for the outer deal. That is why vit.times is still 0
                             // here and each event is heard once in the end, not twice.
                             EXPECT_TRUE(Transaction("within").give(ID_TQ, 1).commit());
                             EXPECT_EQ(vit.times, 0);
                             r.comment = true;
                           })
                           .paid()
                           .commit();
  ASSERT_TRUE(outcome);
  EXPECT_EQ(seen, 160);
  EXPECT_EQ(currency.times, 1);
  EXPECT_EQ(vit.times, 1);
  addCoin(1);  // outside of any deal, too
  // Emptying the record in memory makes initData prove what was saved. The file has 1001 coins:
  // the start of 1000 and the one from the inner deal. The coin added after the paid deal was
  // saved is gone.
  GameDataMgr::setRecord({});
  ASSERT_TRUE(SaveManager::initData());
  EXPECT_EQ(getMoney(), 160);
  EXPECT_EQ(getCoin(), 1001);
  EXPECT_TRUE(record().comment);
}

TEST_F(RulesTest, WhatIsPaidIsOnTheDiskAtOnce) {
  Util::setDataFileName("u1");
  record().guides.clear();  // even within the tutorial
  ASSERT_TRUE(Transaction("pay").give(ID_YB, 60).paid().commit());
  EXPECT_EQ(net.uploads, 1);
  // Without this the next checks would read the money still in memory and say nothing about the
  // file.
  GameDataMgr::setRecord({});
  ASSERT_TRUE(SaveManager::initData());
  EXPECT_EQ(getMoney(), 160);
}

TEST_F(RulesTest, RewardsWithoutSenseAreLeftOut) {
  Heard vit("UPDATE_VIT");
  // An empty id, a count of 0 and a negative count are dropped, and the result lists only what was
  // really given. The 91000 with -5 must not take coins away, so they stay at 1000. 3028 is a buff
  // and is put to work instead of being stored.
  const Rewards got = handleRewards({{"", 5}, {"91000", 0}, {"91000", -5}, {"92000", 7}, {"3028", 3}});
  EXPECT_EQ(got, (Rewards{{"92000", 7}, {"3028", 3}}));
  EXPECT_EQ(getCoin(), 1000);
  EXPECT_EQ(getMoney(), 107);
  EXPECT_TRUE(PlayerBuffManager::isVitFree());
  EXPECT_GE(vit.times, 1);
  const int before = net.changes;
  // Even an empty list of rewards counts as a change of the record.
  handleRewards({});
  EXPECT_GT(net.changes, before);
}

TEST_F(RulesTest, StaminaIsNeverLoweredByAGrant) {
  struct Case {
    int64_t before, grant, after;
  };
  // The cap of 100 limits the grant, not what she already has: 95 + 10 stops at 100, while 120
  // stays 120. At the lower end 4 - 10 stops at 0, and a stored -7 is lifted to 0 as well.
  for (const auto& [before, grant, after] :
       {Case{95, 10, 100}, Case{120, 10, 120}, Case{4, -10, 0}, Case{-7, -1, 0}, Case{50, 10, 60}}) {
    setItem(ID_TL, before);
    EXPECT_EQ(addVit(grant), after) << before;
  }
  setItem(ID_TL, 5);
  EXPECT_FALSE(consumeVit(6));
  PlayerBuffManager::addBuff("3038");
  engine::clock().advance(2);
  setItem(ID_TL, 10);
  EXPECT_TRUE(consumeVit(6));
  // With 3038 active, each point of stamina spent brings one of the shop's DB, so 6 points make 6.
  EXPECT_EQ(getShopDB(), 6);
  PlayerBuffManager::addBuff("3028");
  const int64_t full = getVit();
  // 3028 makes stamina free: 60 is far more than the 10 - 6 left over, yet the call succeeds and
  // the balance doesn't move.
  EXPECT_TRUE(consumeVit(60));
  EXPECT_EQ(getVit(), full);
}

TEST_F(RulesTest, StaminaComesBackWithTime) {
  recoverVit();
  EXPECT_EQ(getVit(), 100);
  setItem(ID_TL, 10);
  // A point takes 300 seconds. After 301 there is one more, and 100 seconds later 200 remain, so
  // the odd second isn't carried over into the next point.
  engine::clock().advance(301);
  recoverVit();
  EXPECT_EQ(getVit(), 11);
  engine::clock().advance(100);
  recoverVit();
  EXPECT_EQ(record().nextVitRemains, 200);
  engine::clock().advance(3600 * 24);
  // Called with false, a whole day adds nothing, but the time isn't used up: the plain call right
  // after it still fills her to 100.
  recoverVit(false);
  EXPECT_EQ(getVit(), 11);
  recoverVit();
  EXPECT_EQ(getVit(), 100);
}

TEST_F(RulesTest, EveryPieceIsARecordOfItsOwn) {
  const int before = Bag::getCount();
  const auto swords = Bag::addItem("211010111", 3);
  EXPECT_EQ(std::set<ItemId>(swords.begin(), swords.end()).size(), 3u);
  EXPECT_EQ(Bag::addItem("341010001", 2).size(), 2u);
  Bag::addItem("31101", 2);
  Bag::addItem("31101", 3);
  // Three swords and two souls take a record each, while the two grants of 31101 share one stack
  // of 5. That makes 3 + 2 + 1 = 6.
  EXPECT_EQ(Bag::getCount(), before + 6);
  EXPECT_EQ(Bag::getItemNum("31101"), 5);
  // A piece is stored under an id of its own, so the bag doesn't know it by the id from the table.
  // 91000 is a currency and never becomes a bag record, hence the empty result.
  EXPECT_FALSE(Bag::hasItem("211010111"));
  EXPECT_TRUE(Bag::addItem("91000", 5).empty());
  for (const ItemId& id : swords) {
    const BagItem& sword = *Bag::getPackageItem(id);
    EXPECT_TRUE(sword.pj >= 1 && sword.pj <= 2 && sword.xqids.size() >= 1 && sword.xqids.size() <= 3);
  }
  Bag::setLock("31101", true);
  // A lock hides the stack from getNum but doesn't protect it from consumeItem: 2 of the 5 go, and
  // only then are 4 too many for the 3 left.
  EXPECT_EQ(Bag::getNum("31101"), 0);
  EXPECT_TRUE(Bag::consumeItem("31101", 2));
  EXPECT_FALSE(Bag::consumeItem("31101", 4));
  // A type listed twice is counted twice: the two souls of kind 34 give 4.
  EXPECT_EQ(Bag::getFilterCountByType({34, 34}), 4);
}

TEST_F(RulesTest, ASoulIsNeverDoubledAndNeverLost) {
  const ItemId sword = "211050111-1", soul = Bag::addItem("341010001")[0],
               other = Bag::addItem("341010001")[0];
  const int count = Bag::getCount();
  // Once bound, the soul leaves the bag and lives on in the sword's record, so the bag holds one
  // less. It must be in one of the two places and never in both.
  Bag::setQHData(sword, soul, soul);
  EXPECT_TRUE(Bag::isQHBinded(soul));
  EXPECT_EQ(Bag::getCount(), count - 1);
  EXPECT_EQ(getWeaponAttr(sword), 1);
  Bag::setQHData(sword, "31101", soul);  // no soul
  EXPECT_EQ(Bag::getQHData(sword), soul);
  // A copy taken while the soul is still bound. getQHBindEquipId can look into it after the live
  // record has let go, and still finds the sword.
  const SaveRecord earlier = record();
  Bag::setQHData(sword, "0", soul);
  EXPECT_EQ(Bag::getQHBindEquipId(soul, earlier), sword);
  // However often the soul is handed back, there may be only one of it, and the bag is at its
  // earlier count again.
  Bag::addItem(soul, 1);  // as the forge does
  EXPECT_EQ(Bag::getItemNum(soul), 1);
  EXPECT_EQ(Bag::getCount(), count);

  Bag::setQHData(sword, soul, soul);
  Bag::setQHData(sword, other, other);  // changing it frees the first
  EXPECT_FALSE(Bag::isQHBinded(soul));
  const ItemId second = Bag::addItem("211010111")[0];
  Bag::setQHData(second, soul, soul);
  // Using up a piece must free the soul inside it, or the soul would stay bound to equipment that
  // no longer exists.
  Bag::consumeItem(second);
  EXPECT_FALSE(Bag::isQHBinded(soul));

  // Erasing directly goes past the bag's own clean-up, so the binding is left dangling until
  // upgradeData clears it.
  record().package.erase(sword);  // a record that lost its equipment
  SaveManager::upgradeData();
  EXPECT_FALSE(Bag::isQHBinded(other));
}

TEST_F(RulesTest, LevelsOfPieces) {
  const ItemId sword = "211050111-1";
  // The pairs sit on both sides of a threshold: 99 is still level 1 and 100 is level 2. The last
  // one leaves the sword with 5000 experience at level 3, and the values below are for that state.
  const std::pair<double, int> cases[] = {{0, 1}, {99, 1}, {100, 2}, {5000, 3}};
  for (const auto& [exp, level] : cases) {
    record().package[sword].exp = exp;
    EXPECT_EQ(Bag::getEquipLevel(sword), level) << exp;
  }
  EXPECT_EQ(getWeaponDamage(sword), 30);
  Bag::setXQData(sword, 1, 31101);
  // The stone set into the socket adds 7 to the damage of 30.
  EXPECT_EQ(getWeaponDamage(sword), 37);
  EXPECT_EQ(getEquipWeight(sword), 24);
  EXPECT_EQ(getEatSubExp(sword), 4000);
  // Five raises are more than the scale holds, and the value stops at 3.
  for (int i = 0; i < 5; ++i) Bag::addPJ(sword);
  EXPECT_EQ(Bag::getPJ(sword), 3);
  // Nothing divides by zero: no sockets, no row, rows of 0.
  const ItemId pendant = Bag::addItem("230010111")[0];
  EXPECT_EQ(getDKPercent(pendant), 0);
  EXPECT_EQ(getEquipExpPercent(sword, 10), 100);
  EXPECT_EQ(getEquipExpPercent("219990000-1"), 0);
  EXPECT_EQ(getSoulExpPercent("349990000-1"), 0);
}

TEST_F(RulesTest, Attributes) {
  const ItemId sword = "211050111-1";
  // The socket values -1 and 0 carry no gem and must add nothing here; only 31101 does.
  record().package[sword].xqids = {-1, 0, 31101};
  EXPECT_EQ(getEquipAttr(sword), (Attributes{0, 17, 0.05, 0, 1.5, 0.1}));
  // 15 points a piece; two sockets drilled have no row; a gem 3, a skill 1 each; the attributes' floor.
  const double own = 15 + 15 + 3 + 3 + std::floor(17 + 1.5 + 0.1 + 50);
  // In numbers: 15 + 15 + 3 + 3 = 36, and the attributes 17 + 1.5 + 0.1 + 50 = 68.6 are floored to
  // 68, so 104 in all.
  EXPECT_EQ(calcFighting(), own);
  setTryWeapon(true);  // what is lent for a fight doesn't count, and stays in her hand
  EXPECT_EQ(calcFighting(), own);
  EXPECT_TRUE(isTryWeapon());
  setTryWeapon(false);
  // The fight level climbs with the stage scores: 1 before them, 2 once a score of 100 is set, 7
  // when the second stage adds 100000.
  EXPECT_EQ(getFightLevel(), 1);
  StageMgr::setStarAndScore(1, 1, 1, 100);
  EXPECT_EQ(getFightLevel(), 2);
  StageMgr::setStarAndScore(1, 2, 1, 100000);
  EXPECT_EQ(getFightLevel(), 7);
}

TEST_F(RulesTest, ExperienceCarriesOver) {
  setItem(ID_LEVEL, 5);
  setItem(ID_EXP, 50);
  Heard levels("EVENT_PALYER_LVLUP");
  // The 300 pay for exactly two levels, so the 50 from before are left over again. Each level
  // sends an event of its own.
  PlayerDataManager::addExp(300);
  EXPECT_EQ(getPlayerLvl(), 7);
  EXPECT_EQ(getExp(), 50);
  EXPECT_EQ(levels.times, 2);
  EXPECT_EQ(getVit(), 105);
  setItem(ID_LEVEL, 8);
  // A need of 0 could be met forever. The climb has to stop there and keep everything: 50 +
  // 1000000.
  PlayerDataManager::addExp(1000000);  // the next level's need is 0, the one after has no row
  EXPECT_EQ(getPlayerLvl(), 8);
  EXPECT_EQ(getExp(), 1000050);
}

TEST_F(RulesTest, TheLastLevelFillsAgainAndAgain) {
  // Only the row of level 100 exists. It holds what the step up from 99 costs, and then what each
  // further filling costs.
  CfgMgr::install("player_lvl_attr.txt", R"({"100":{"lvlexp":100,"power":100}})");
  struct Case {
    int level;
    int64_t exp, gain, left;
    int levelUps;
  };
  // 99 with 40 + 190 = 230 climbs to 100, fills once more and keeps 30, so two events. At level
  // 100 all fillings of one gain count as a single event: the last case fills ten billion times,
  // keeps 10 and reports once. Sending one event per filling would take practically forever.
  for (const Case& c : {Case{99, 40, 70, 10, 1}, Case{99, 40, 190, 30, 2}, Case{100, 0, 99, 99, 0},
                        Case{100, 40, 70, 10, 1}, Case{100, 40, 1'000'000'000'070, 10, 1}}) {
    setItem(ID_LEVEL, c.level);
    setItem(ID_EXP, c.exp);
    Heard levels("EVENT_PALYER_LVLUP");
    PlayerDataManager::addExp(c.gain);
    EXPECT_EQ(getExp(), c.left) << c.gain;
    EXPECT_EQ(getPlayerLvl(), 100) << c.gain;
    EXPECT_EQ(levels.times, c.levelUps) << c.gain;
  }
}

TEST_F(RulesTest, DrawsAlwaysEnd) {
  EXPECT_TRUE(getRewards(9).empty());  // a weight of 1 never wins
  // Every piece of equipment is owned: nothing is left to draw.
  for (const char* id : {"211010111", "211050111", "220010110", "230010111"}) Bag::addItem(id);
  EXPECT_TRUE(getRewards(8).empty());
  // Without her weapons the same pool can give something again, and the first thing drawn is of
  // kind 21.
  for (const ItemId& id : Bag::getFilterResultByType({21})) Bag::consumeItem(id);
  const Rewards drawn = getRewards(8);
  ASSERT_EQ(drawn.size(), 3u);
  const ItemId piece = Bag::addItem(drawn[0].id)[0];  // what is drawn can be built
  EXPECT_EQ(piece.kind(), 21);
  EXPECT_GT(Bag::getPJ(piece), 0);

  // The draw is random, so it is repeated 200 times to make a number outside 12 to 15 likely to
  // show up.
  for (int i = 0; i < 200; ++i) {
    const Rewards floor = getRewardsAll({.index = 3, .floor = 1});
    ASSERT_EQ(floor.size(), 1u);
    EXPECT_TRUE(floor[0].num >= 12 && floor[0].num <= 15);
  }
  EXPECT_EQ(getRewardsAll({.index = 6, .id = "39001", .isboss = 0}), (Rewards{{"91000", 100}}));
  EXPECT_TRUE(getRewardsAll({.index = 7, .id = "?"}).empty());
  // Having paid 6 makes her VIP level 1, and the bonus turns 7 into 8.4, which is cut down to 8.
  // The tower's prize goes through the same sum.
  tongji("rmb", 6);
  EXPECT_EQ(getRewards(7), (Rewards{{"91000", 8}}));  // 7 and 20 percent
  CfgMgr::install("reward_tower.txt", R"({"100001":[{"type":1,"id":"91000","num":7,"zone":0}]})");
  EXPECT_EQ(getTowerReward(), (Rewards{{"91000", 8}}));
  setTowerTopHistory(1);
  EXPECT_EQ(getSweepPrizes(), getTowerReward());
}

TEST_F(RulesTest, TheBountyBoardTakesWhatThereIs) {
  for (int i = 0; i < 20; ++i) {
    std::set<std::string> ids;
    // A set drops repeated ids, so a size of 3 means three different offers on the board.
    for (const auto& entry : getOfferRewardInfo()) ids.insert(entry.id);
    EXPECT_EQ(ids.size(), 3u);
    refreshOfferReward();
  }
  CfgMgr::install("offerreward.txt", R"({"1":{}})");
  // One row can't fill three places. The refresh must settle for it instead of searching on for
  // different ones.
  refreshOfferReward();
  EXPECT_EQ(getOfferRewardInfo().size(), 1u);
}

TEST_F(RulesTest, NewcomerGifts) {
  using namespace PlayerDataManager;
  PlayerDataManager::init();
  EXPECT_EQ(getNewBieLoginGiftState(1), 1);
  // One init per day opens the gifts in turn. State 1 means ready to be taken and 2 means taken.
  for (int day = 2; day <= 7; ++day) {
    nextDay();
    PlayerDataManager::init();
  }
  setNewBieLoginGiftState(7, 2);
  setNewBieLoginGiftState(3, 2);  // taken after the last day's
  EXPECT_EQ(getNewBieLoginGiftState(3), 2);
  // The week is over, but the gift of day 1 was never fetched. Neither the later days nor the
  // attempt to set it to 0 may take it from her.
  nextDay(3);
  PlayerDataManager::init();
  EXPECT_EQ(getNewBieLoginGiftState(3), 2);
  EXPECT_EQ(getNewBieLoginGiftState(1), 1);
  setNewBieLoginGiftState(1, 0);
  EXPECT_EQ(getNewBieLoginGiftState(1), 1);
}

TEST_F(RulesTest, TasksOfTheDay) {
  // The task needs three: at 2 it is still in state 0 and can't be taken, and the next point
  // completes it. It pays once, so the coins end at 1000 + 500.
  EventPointMgr::addValue(10017, 2);
  EXPECT_EQ(TaskMgr::getTaskState("95001"), 0);
  EXPECT_FALSE(TaskMgr::takeTask("95001"));
  EventPointMgr::addValue(10017);
  EXPECT_EQ(TaskMgr::takeTask("95001"), (Rewards{{"91000", 500}}));
  EXPECT_FALSE(TaskMgr::takeTask("95001"));
  EXPECT_EQ(getCoin(), 1500);
  EXPECT_EQ(TaskMgr::getTaskGiftState(1), 1);
  EXPECT_EQ(TaskMgr::getTaskGiftState(2), 0);
  EXPECT_TRUE(consumeMoney(60));  // spending is a task too
  EXPECT_EQ(TaskMgr::checkIsAchieve(), 2);
  TaskMgr::setTaskState("95027", 2);

  record().GiftCardDays["99001"] = 2;
  setRemainsOfferTime(0);
  const int64_t tickets = Bag::getItemNum("51001");
  for (int day = 1; day <= 3; ++day) {
    nextDay();
    EventPointMgr::init();
    // A second init on the same day must give nothing more: three days bring three tickets, not
    // six. The card with two days left still counts on days 1 and 2 and no longer on day 3.
    EventPointMgr::init();
    EXPECT_EQ(TaskMgr::getTaskState("95040"), day <= 2) << day;
  }
  EXPECT_EQ(Bag::getItemNum("51001"), tickets + 3);
  EXPECT_EQ(getRemainsOfferTime(), 10);
  EXPECT_EQ(TaskMgr::getTaskState("95001"), 0);
  // 95027 keeps its state over the days, while 95001, the score and the event points start from 0
  // again.
  EXPECT_EQ(TaskMgr::getTaskState("95027"), 2);
  EXPECT_EQ(TaskMgr::getTaskScore(), 0);
  EXPECT_EQ(EventPointMgr::getValue(10017), 0);
}

TEST_F(RulesTest, AchievementsComeInTiers) {
  Heard dot("AchiveRewardNotice");
  // One jump passes two tiers. Both are shown and both count toward the value, but the notice goes
  // out once.
  setAchieveProgressByType(11, 50000);
  EXPECT_EQ(dot.times, 1);
  EXPECT_EQ(ui.achievements, (Texts{"1", "2"}));
  EXPECT_EQ(getAchieveValue(), 15);
  ASSERT_EQ(record().flagInfo.size(), 1u);
  // Falling progress doesn't take back a tier that was reached. What is shown for a type is then
  // its next open tier.
  setAchieveProgressByType(11, 10);
  EXPECT_EQ(getAchieveStatus("2"), 2);
  EXPECT_EQ(getAchieveShowIDByType(11), "10");
  EXPECT_EQ(getAchieveShowIDByType(7), "3");
  // A row that came with an update.
  setAchieveProgressByType(7, 5);
  CfgMgr::install("achieve.txt", R"({"3":{"type":7,"num":2,"value":1},"4":{"type":7,"num":4,"value":1}})");
  // The progress of 5 was stored before row 4 existed. The new row first needs its entry, and only
  // then can the update compare 5 with the 4 it asks for.
  initAchieveData();
  updateAchieveStatus();
  EXPECT_EQ(getAchieveStatus("4"), 2);
}

TEST_F(RulesTest, StagesOpenInOrder) {
  using namespace StageMgr;
  EXPECT_FALSE(isSubLock(1, 1));
  EXPECT_EQ(getMainEnterSceneShowCount(), 4);
  // 1-2 isn't open yet, so finishing it unlocks nothing. The loop below works because it goes
  // through the stages in order.
  EXPECT_FALSE(unLockNext(1, 2));
  for (int sub = 1; sub <= 10; ++sub) EXPECT_TRUE(unLockNext(1, sub));
  EXPECT_EQ(getNewestStage(), "A0201");
  EXPECT_FALSE(isMainLock(2));
  EXPECT_FALSE(getJhUnlockInfo("QHT").isLock);
  EXPECT_TRUE(getJhUnlockInfo("WDH").isLock);
  // The best of each is kept separately, and for stars the lowest number wins: 3, 1, 2 leaves 1,
  // while the score stays at 500. The last call brings no score and must not wipe it.
  setStarAndScore(1, 1, 3, 500);
  setStarAndScore(1, 1, 1, 300);
  setStarAndScore(1, 1, 2, {});
  EXPECT_EQ(getStarAndScore(1, 1).star, 1);
  EXPECT_EQ(getStarAndScore(1, 1).score, 500);
  for (int main = 2; main <= 10; ++main) {
    // The second set stays closed until the very last stage, 10-10, is finished. That one has no
    // successor, yet unLockNext succeeds and the newest stage remains A1010.
    EXPECT_TRUE(isSubLock(1, 1, 2));
    for (int sub = 1; sub <= 10; ++sub) EXPECT_TRUE(unLockNext(main, sub));
  }
  EXPECT_FALSE(isSubLock(1, 1, 2));
  EXPECT_EQ(getNewestStage(), "A1010");
}

TEST_F(RulesTest, BuffsGiveWay) {
  using namespace PlayerBuffManager;
  EXPECT_TRUE(addBuff("3030"));
  EXPECT_EQ(getVitMax(), 130);
  EXPECT_EQ(getVit(), 130);
  // The stronger buff takes the place of the weaker instead of adding to it, and the weaker one is
  // refused for as long as it runs.
  EXPECT_TRUE(addBuff("3031"));
  EXPECT_EQ(getPlayerBuffData().size(), 1u);
  EXPECT_FALSE(addBuff("3030"));
  EXPECT_EQ(ui.toasts, Texts{"已有更高阶buff"});
  engine::clock().advance(900);
  EXPECT_EQ(getPlayerBuffRemainsTime("3031"), 0);
  EXPECT_TRUE(addBuff("3030"));
}

TEST_F(RulesTest, ABuffThatIsOverCountsNowhere) {
  using namespace PlayerBuffManager;
  for (const char* id : {"3028", "3030", "3038"}) addBuff(id);
  engine::clock().advance(899);
  EXPECT_TRUE(isVitFree());
  EXPECT_EQ(getVitMax(), 130);
  EXPECT_EQ(getSMDbyVit(), 1);
  // One second before the end there is nothing to clear away. At 900 seconds the buffs stop
  // counting at once.
  EXPECT_FALSE(letGoOfEnded());
  engine::clock().advance(1);
  EXPECT_FALSE(isVitFree());
  EXPECT_EQ(getVitMax(), 100);
  EXPECT_EQ(getSMDbyVit(), 0);
  EXPECT_TRUE(getPlayerBuffData().empty());
  EXPECT_FALSE(removeBuff("3038"));

  Heard vit("UPDATE_VIT");
  // The getters already passed over the ended buffs, but they were still stored. This call removes
  // all three and sends one event for them together.
  EXPECT_TRUE(letGoOfEnded());
  EXPECT_EQ(vit.times, 1);
  EXPECT_TRUE(record().playerBuffData.empty());
}

TEST_F(RulesTest, GoodsAndVip) {
  EXPECT_EQ(getGoodsData("1001", true, true).items, (Rewards{{"92000", 120}}));
  EXPECT_EQ(getGoodsData("1001", true, false).items, (Rewards{{"92000", 66}}));
  EXPECT_EQ(getGoodsData("1013", true, true).price, 30);
  EXPECT_EQ(getGiftPackData("42").items, (Rewards{{"91000", 5}}));
  EXPECT_TRUE(isFirstBuy("1001"));
  recordBuy("1001");
  EXPECT_FALSE(isFirstBuy("1001"));
  // The pairs stand on both sides of the thresholds: 5 is still level 0 and 6 is level 1, 29 is
  // level 1 and 30 is level 2.
  const std::pair<int, int> cases[] = {{0, 0}, {5, 0}, {6, 1}, {29, 1}, {30, 2}, {6000, 9}};
  for (const auto& [paid, level] : cases) {
    record().tongji["rmb"] = paid;
    EXPECT_EQ(VipManager::getVipLv(), level) << paid;
  }
}

TEST_F(RulesTest, ABattleThatIsGoneIsAsIfItHadNeverBeen) {
  // One object plays all the parts the managers hold on to, and it counts into an int outside
  // itself, so the count can still be read after the scene is gone.
  struct Scene : engine::Node, OfferManager::Battle, OfferManager::TipItem, NPCUtil::Field {
    explicit Scene(int& calls) : calls(calls) {}
    int playerAttr() const override { return 2; }
    void setSucess() override { ++calls; }
    // There is no such figure on this field, so dealCmd has to get along with null.
    NPCUtil::Npc* npc(std::string_view) override { return ++calls, nullptr; }
    std::vector<NPCUtil::Npc*> npcs() override { return ++calls, std::vector<NPCUtil::Npc*>(); }
    double left() override { return 0; }
    int& calls;
  };
  int calls = 0;
  auto scene = engine::Node::make<Scene>(calls);
  OfferManager::clear();
  OfferManager::setBattle(scene.get());
  OfferManager::setOfferItem(1009, scene.get());
  NPCUtil::setField(scene.get());
  const auto play = [] {
    OfferManager::pushConditon(1009);  // fire, which the player of this battle has
    OfferManager::checkBossDead({.boss = true});
    NPCUtil::dealCmd({"10005", "stop", "0"});
    NPCUtil::hideAllNpcs();
    return OfferManager::isFinish(1009);
  };
  EXPECT_TRUE(play());
  EXPECT_EQ(calls, 3);
  // Nobody signs the scene off. The managers must notice its end by themselves: the second play
  // calls nothing on it, and without the player's attribute 1009 can't be met.
  scene.reset();
  EXPECT_FALSE(play());
  EXPECT_EQ(calls, 3);
}

TEST_F(RulesTest, BountyConditions) {
  using namespace OfferManager;
  struct Fight : engine::Token, Battle {
    double fought() const override { return seconds; }
    bool isWon() const override { return won; }
    double seconds = 0;
    bool won = false;
  } fight;
  setBattle(&fight);
  OfferManager::clear();
  // With no conditions set, the bounty doesn't count as complete.
  EXPECT_FALSE(isAllComplete());
  for (int id : {1015, 1014, 1001, 1003, 1020}) pushConditon(id);
  startCheck();
  checkCombo(50);
  const Dead boss{.boss = true};
  chenckDie(boss);
  checkBossDead(boss);
  engine::clock().advance(60);  // the fight stood still meanwhile
  // Time limits go by the seconds fought and not by the clock, which has just moved on by 60. At 9
  // seconds all is in time, at 10 it is lost.
  fight.seconds = 9;
  checkBossDead(boss);
  winCheck();
  EXPECT_TRUE(isAllComplete());
  EXPECT_FALSE(isLost());
  fight.seconds = 10;
  EXPECT_TRUE(isLost()) << "whoever still stands falls too late";
  checkBossDead(boss);
  EXPECT_TRUE(isFail(1001));
  updatePlayLife();
  EXPECT_TRUE(isFail(1020));

  for (const bool isLight : {true, false}) {  // not more than four pieces
    clear();
    pushConditon(1013);
    GameDataMgr::setCurDecorIdByIndex(1, "230010111");
    GameDataMgr::setCurDecorIdByIndex(2, "230020111");
    // The third slot alone tips the count. The verdict comes with startCheck, before a blow is
    // struck.
    GameDataMgr::setCurDecorIdByIndex(3, isLight ? kNoItem : "230030111");
    startCheck();
    EXPECT_EQ(isFinish(1013), isLight);
    EXPECT_EQ(isLost(), !isLight) << "nobody should buy another life for it";
  }
  for (const bool won : {true, false}) {
    clear();
    pushConditon(1007);
    fight.won = won;
    addWpBroken();
    EXPECT_EQ(isFail(1007), !won) << "what breaks when nobody is left to fight costs her nothing";
  }
  clear();
  pushConditon(1008);
  EXPECT_TRUE(isLost()) << "no boss has to fall first to tell that her weapon holds no ice";
  EXPECT_FALSE(fitsWhatSheWears(1008)) << "the board tells before she pays for it";
}

// The title page knows no record, yet it is as silent as the player left the game.
TEST_F(RulesTest, MusicStaysAsItWasSwitchedOnThisDevice) {
  SaveRecord silent, loud;
  silent.music = false;
  // As nothing was switched by hand yet, this record's silence is taken over for the device, and
  // the empty record after it must not bring the music back.
  setRecord(silent);  // comes from another device
  setRecord({});
  EXPECT_FALSE(record().music || isMusicOn());
  // From here on the player's own choice outweighs every record: the silent one plays, and after
  // the switch is turned off the loud one is silent.
  setMusicOn(true);
  setRecord(silent);
  EXPECT_TRUE(record().music);
  setMusicOn(false);
  setRecord(loud);
  EXPECT_FALSE(record().music);
}

// A package has a number of its own and the kind of store that sells it.
TEST_F(RulesTest, ThePackageDecidesHowToLogIn) {
  struct Phone : engine::Shell {
    Phone(std::string id, std::string type) : id(std::move(id)), type(std::move(type)) {}
    std::string channelId() override { return id; }
    std::string channelType() override { return type; }
    std::string id, type;
  };
  // Platform and shell are shared with the other tests, so both are put back at the end. The
  // checks in the loop don't abort, so that always happens.
  const std::string here = switches().platform;
  const struct {
    const char *platform, *id, *type, *sp;
    int login;
    bool isChannelPack;
  } packages[] = {{"android", "ORVO21007", "oppo", "oppo", LOGIN_MODE_DEVICE, true},
                  {"android", "ORVO21003", "qq_yyb", "qq_yyb", LOGIN_MODE_YSDK, true},
                  {"android", "ORVO21009", "taptap", "taptap", LOGIN_MODE_TAPTAP, false},
                  {"android", "ORVO21000", "taptap", "taptap", LOGIN_MODE_TAPTAP, true},
                  {"ios", "ORVO21000", "", "ios", LOGIN_MODE_DEVICE, false},
                  {"linux", "desktop", "", "windows", LOGIN_MODE_DEVICE, false}};
  for (const auto& p : packages) {
    SCOPED_TRACE(p.id);
    switches().platform = p.platform;
    engine::setShell(std::make_unique<Phone>(p.id, p.type));
    EXPECT_EQ(getSP(), p.sp);
    EXPECT_EQ(getLoginType(), p.login);
    EXPECT_EQ(isAndroidChannelPack(), p.isChannelPack);
    EXPECT_EQ(Util::getChannelId(), p.id);
  }
  switches().platform = here;
  engine::setShell(std::make_unique<engine::Shell>());
}

TEST_F(RulesTest, SkillsComeWithLevels) {
  setItem(ID_LEVEL, 4);
  refreshSkillUnlockStatus();
  EXPECT_EQ(getSkills().size(), 4u);  // neither the ultimate nor schools not learnt
  EXPECT_TRUE(skillItemNeedMark("41004"));
  EXPECT_EQ(lvUpSkill("41001"), 2);
  EXPECT_EQ(lvUpSkill("41001"), 3);
  // The raise that goes no further returns the level she has, 3, and not an error.
  EXPECT_EQ(lvUpSkill("41001"), 3);
  EXPECT_EQ(getSkillLv("44001"), 1);
}
