// Whole deeds of the forge, the shops, the tower and the ends of battles: paid and done, or refused and
// unchanged.
#include "engine/scene/director.h"
#include "game/core/identity.h"
#include "game/player/achieve.h"
#include "game/player/activities.h"
#include "game/player/bag.h"
#include "game/player/baglist.h"
#include "game/player/clothes.h"
#include "game/player/competition.h"
#include "game/player/currency.h"
#include "game/player/daily.h"
#include "game/player/delivery.h"
#include "game/player/forgework.h"
#include "game/player/lottery.h"
#include "game/player/results.h"
#include "game/player/stages.h"
#include "game/player/tower.h"
#include "game/player/trade.h"
#include "game/player/vip.h"
#include "game/player/weapons.h"
#include "tests/player/fixture.h"

using namespace game;
using namespace game::GameDataMgr;
namespace Bag = game::PackageDataManager;

class DeedsTest : public PlayingTest {
 protected:
  const ItemId sword = "211050111-1";
};

// One unfit entry refuses the whole list, and the 1000 copper is untouched after all four
// refusals. Then two stones of 25 bring 50 exp, and the spare sword at most 10 more.
TEST_F(DeedsTest, Strengthening) {
  Bag::addItem("33001", 10);
  const ItemId spare = Bag::addItem("211010111")[0];
  EXPECT_FALSE(Forge::strengthen(sword, {}));
  EXPECT_FALSE(Forge::strengthen(sword, {sword}));
  EXPECT_FALSE(Forge::strengthen(sword, {spare, spare}));  // there is one of it
  Bag::setLock(spare, true);
  EXPECT_FALSE(Forge::strengthen(sword, {"33001", spare}));
  Bag::setLock(spare, false);
  EXPECT_EQ(getCoin(), 1000);
  ASSERT_TRUE(Forge::strengthen(sword, {"33001", "33001", spare}));
  EXPECT_EQ(getCoin(), 900);
  EXPECT_EQ(Bag::getItemNum("33001"), 8);
  EXPECT_FALSE(Bag::hasItem(spare));
  EXPECT_TRUE(Bag::getExp(sword) >= 50 && Bag::getExp(sword) <= 60);
}

TEST_F(DeedsTest, WhatStrengtheningWouldBring) {
  // Asks what so many stones of 25 exp would bring, without using them up: the bag holds none
  // here.
  const auto with = [&](size_t units) { return Forge::growth(sword, std::vector<ItemId>(units, "33001")); };
  Bag::addExp(sword, 50);
  // From 50 exp one stone leads to 75, still level 1. "missing" and "percent" tell how things
  // stand before the stone, 100 - 50 and 50 of 100, while "after" is the 75 with it.
  EXPECT_EQ(with(1).reached, 1);
  EXPECT_EQ(with(1).missing, 50);
  EXPECT_EQ(with(1).percent, 50);
  EXPECT_EQ(with(1).after, 75);
  // 50 + 75 = 125 passes the 100 of level 2, and attack rises from 10 to 20. The next level begins
  // at 300, which is 250 away from the present 50.
  EXPECT_EQ(with(3).reached, 2);
  EXPECT_EQ(with(3).attack, 10);
  EXPECT_EQ(with(3).missing, 250);
  // Nine stones end at 50 + 225 = 275, the tenth reaches the 300 of the top level.
  EXPECT_FALSE(with(9).isFull());
  EXPECT_TRUE(with(10).isFull());
  Bag::addExp(sword, 500);
  EXPECT_TRUE(with(0).isTop());
  EXPECT_EQ(with(1).missing, 0);
  EXPECT_EQ(Forge::growth("211010111-9", {}).top, 1);  // there is no such piece
}

TEST_F(DeedsTest, OnlyWhatWasPaidCounts) {
  Bag::addItem("33001", 10), Bag::addItem("32001", 9), Bag::addItem("32002", 9), Bag::addItem("31102", 9);
  const auto counted = [](int event) { return EventPointMgr::getValue(event); };
  // With an empty purse three deeds are tried that lack nothing but copper, so each has to name
  // ID_TQ. Neither a stone nor a count for the tasks may be gone or gained by trying.
  consumeCoin(getCoin());
  EXPECT_EQ(Forge::strengthen(sword, {"33001"}).lacking, ItemId(ID_TQ));
  EXPECT_EQ(Forge::combine("31102").lacking, ItemId(ID_TQ));
  // 300 exp is the top level of grade 1, without which advancing would be refused for another
  // reason.
  Bag::addExp(sword, 300);
  EXPECT_EQ(Forge::advance(sword).lacking, ItemId(ID_TQ));
  EXPECT_EQ(counted(10010) + counted(10011) + counted(10012), 0);
  EXPECT_EQ(Bag::getItemNum("33001"), 10);
  addCoin(1000);
  EXPECT_TRUE(Forge::advance(sword) && Forge::combine("31102"));
  EXPECT_EQ(counted(10011) + counted(10012), 2);
}

TEST_F(DeedsTest, TheOlderForgeDoublesAfterwards) {
  Bag::addItem("33001", 3);
  // The plain way gives the simple 50 at once and takes the stones. The second 50 is added by
  // doubleExp() later, so whoever leaves in between keeps what was paid for.
  ASSERT_TRUE(Forge::strengthenPlainly(sword, {"33001", "33001"}));
  EXPECT_EQ(Bag::getExp(sword), 50);  // safe before the hammer has run
  EXPECT_EQ(Bag::getItemNum("33001"), 1);
  Forge::doubleExp(sword, 50);
  EXPECT_EQ(Bag::getExp(sword), 100);
  // The piece may be gone by the time of the second call, which must not bring it into being.
  Forge::doubleExp("211050111-9", 50);  // sold meanwhile
  EXPECT_FALSE(Bag::hasItem("211050111-9"));
}

TEST_F(DeedsTest, ASoulWithoutAWaitIsFree) {
  const ItemId soul = Bag::addItem("341010001")[0];
  // The wait is 0 but the price 7. If the price were asked, 93 would be left instead of 100.
  ASSERT_TRUE(
      CfgMgr::install("equip.txt", R"({"34101":{"top":5,"qhsjjy1":[0,100],"qhsjjy":[100],"xx_time":[0],
                                              "qh_cost_price":[7],"qh_cost_type":["92000"]}})"));
  ASSERT_TRUE(Forge::bindSoul(sword, soul));
  EXPECT_EQ(Forge::soulWait(sword), 0);
  ASSERT_TRUE(Forge::takeSoul(sword));
  EXPECT_EQ(getMoney(), 100);
}

TEST_F(DeedsTest, TheBagHasItsOrder) {
  // The starting pieces would stand among the expected ones, so they go first.
  record().package.clear();
  const auto piece = [](const ItemId& id, int grade, bool lock, double exp) {
    Bag::addItem(id);
    BagItem& item = record().package[id];
    item.pj = grade, item.islk = lock, item.exp = exp;
  };
  // The pieces are made to set one rule against another: a higher grade goes before a lock, a lock
  // before exp. A weapon of grade 1 still goes before clothes of grade 2.
  piece("211010111-1", 1, false, 0);
  piece("211010111-2", 1, false, 150);
  piece("211010111-3", 1, true, 0);
  piece("211010111-4", 2, false, 0);
  piece("220010110-1", 2, false, 0);
  piece("220010110-2", 1, false, 0);
  Bag::addItem("33001"), Bag::addItem("35001");
  record().curWeapons = "211010111-1", record().curClothes = "220010110-2";
  // What is worn leads, whatever its grade: the weapon, then the clothes. Then come the other
  // weapons, the other clothes, and materials with the higher id first.
  EXPECT_EQ(BagList::all(), (std::vector<ItemId>{"211010111-1", "220010110-2", "211010111-4", "211010111-3",
                                                 "211010111-2", "220010110-1", "35001", "33001"}));
}

TEST_F(DeedsTest, Advancing) {
  EXPECT_FALSE(Forge::advance(sword));  // not at its top level
  Bag::addExp(sword, 300);
  // Row 103 asks for two of 32001, one of 32002 and 300 copper. Things are looked at before money,
  // so with both missing the answer names 32002.
  Bag::addItem("32001", 5);
  setItem(ID_TQ, 0);
  EXPECT_EQ(Forge::advance(sword).lacking, ItemId("32002")) << "money alone would not help";
  Bag::addItem("32002", 1);
  EXPECT_EQ(Forge::advance(sword).lacking, ItemId(ID_TQ));
  setItem(ID_TQ, 1000);
  // Five are there, but locked ones don't count as owned when something is to be paid with them.
  Bag::setLock("32001", true);
  EXPECT_EQ(Forge::advance(sword).lacking, ItemId("32001"));
  Bag::setLock("32001", false);
  ASSERT_TRUE(Forge::advance(sword));
  EXPECT_EQ(Bag::getPJ(sword), 2);
  // 5 - 2 leaves 3, and 1000 - 300 leaves 700.
  EXPECT_EQ(Bag::getItemNum("32001"), 3);
  EXPECT_EQ(getCoin(), 700);
}

TEST_F(DeedsTest, WhoHasLostHearsWhatHelps) {
  using Forge::Step, Forge::nextStep;
  setTryWeapon(true);  // it can't be honed
  EXPECT_EQ(nextStep(), Step::FindStones);
  setTryWeapon(false);
  Bag::addItem("33001", 4);
  EXPECT_EQ(nextStep(), Step::Strengthen);
  // 1000 copper was enough for honing with four stones, 199 is not.
  setItem(ID_TQ, 199);
  EXPECT_EQ(nextStep(), Step::FindCopper);
  const ItemId better = Bag::addItem("211050111")[0];
  // Copper is still short here, so a better piece in the bag is named before the way to more
  // copper.
  Bag::addExp(better, 300);
  EXPECT_EQ(nextStep(), Step::Wear);
  Bag::discardItem(better, 1);
  // Both worn pieces go to their top level, so that neither can be honed further and advancing is
  // what remains.
  for (const ItemId& worn : {sword, getCurClothes()}) Bag::addExp(worn, 300);
  EXPECT_EQ(nextStep(), Step::FindMaterial);
  // The things for one advance are there now, but the 199 copper is below the 300 it costs.
  Bag::addItem("32001", 2), Bag::addItem("32002", 1);
  EXPECT_EQ(nextStep(), Step::FindCopper);
  setItem(ID_TQ, 300);
  EXPECT_EQ(nextStep(), Step::Advance);
  // With a limit of grade 1 neither piece can advance, and there is nothing left to recommend.
  for (const ItemId& worn : {sword, getCurClothes()}) record().package[worn].pjlimit = 1;
  EXPECT_EQ(nextStep(), Step::None);
}

TEST_F(DeedsTest, SocketsAndGems) {
  EXPECT_FALSE(Forge::drill(sword, 1, "35001"));
  Bag::addItem("35001", 2);
  Bag::addItem("31101", 1);
  // A gem needs a drilled socket: the same call goes through once the drill has hit. The 100 under
  // "dk" lets it hit without fail here.
  EXPECT_FALSE(Forge::inlay(sword, 1, "31101"));
  EXPECT_TRUE(Forge::drill(sword, 1, "35001").hit);
  EXPECT_FALSE(Forge::drill(sword, 1, "35001"));  // already drilled
  EXPECT_FALSE(Forge::drill(sword, 9, "35001"));
  ASSERT_TRUE(Forge::inlay(sword, 1, "31101"));
  EXPECT_EQ(Bag::getItemNum("31101"), 0);
  // The gem lightens the sword by 10, so sword and clothes weigh 60 - 10 = 50, just what may be
  // borne. Without the gem it would be 60. Taking it out is refused until the limit is 200.
  CfgMgr::install("player_lvl_attr.txt", R"({"1":{"equip":50}})");
  EXPECT_FALSE(Forge::takeGem(sword, 1));  // without it the sword were too heavy
  CfgMgr::install("player_lvl_attr.txt", R"({"1":{"equip":200}})");
  ASSERT_TRUE(Forge::takeGem(sword, 1));
  EXPECT_EQ(Bag::getItemNum("31101"), 1);
  // The refused try cost nothing, the one that went through cost 1 of 100.
  EXPECT_EQ(getMoney(), 99);
  Bag::addItem("31102", 9);
  EXPECT_TRUE(Forge::combine("31102"));
  EXPECT_FALSE(Forge::combine("31102"));
  EXPECT_EQ(Bag::getItemNum("31103"), 1);
}

TEST_F(DeedsTest, ASoulComesOffFreeAfterAWhile) {
  const ItemId soul = Bag::addItem("341010001")[0];
  ASSERT_TRUE(Forge::bindSoul(sword, soul));
  EXPECT_FALSE(Forge::bindSoul(sword, soul));
  const ItemId second = Bag::addItem("341010001")[0];
  EXPECT_FALSE(Forge::bindSoul(sword, second)) << "the first would come off for nothing";
  // Used up so that the count of souls at the end speaks of the first one alone.
  Bag::consumeItem(second);
  EXPECT_EQ(Forge::soulPrice(sword).num, 1);
  ASSERT_TRUE(Forge::takeSoul(sword));
  EXPECT_EQ(getMoney(), 99);
  ASSERT_TRUE(Forge::bindSoul(sword, soul));
  // The moment of binding now lies in the future. That counts as no wait at all, rather than as a
  // day and a minute.
  engine::clock().advance(-86400);
  EXPECT_EQ(Forge::soulWait(sword), 0) << "the clock was put back";
  engine::clock().advance(86400);
  record().package[soul].exp = 1000;  // the highest level costs 5
  engine::clock().advance(30);
  // Half of the 60 seconds is left, and so half of the price: 5 * 30 / 60 = 2.5, rounded down to
  // 2.
  EXPECT_EQ(Forge::soulPrice(sword).num, 2);
  engine::clock().advance(31);
  EXPECT_EQ(Forge::soulPrice(sword).num, 0);
  // Even a soul that costs nothing needs a cell, and a refusal has to leave it in the sword.
  record().packageMax = Bag::getCount();  // no cell for it
  EXPECT_FALSE(Forge::takeSoul(sword));
  record().packageMax = 100;
  ASSERT_TRUE(Forge::takeSoul(sword));
  EXPECT_EQ(getMoney(), 99);
  EXPECT_EQ(Bag::getFilterCountByType({34}), 1);
}

TEST_F(DeedsTest, GoodsForRealMoney) {
  Util::setDataFileName("u1");
  Heard money("ON_BUY_SUCCESS"), card("GB_EVENT_CARD_BUY_SUCCESS");
  EXPECT_FALSE(deliverGoods("nothing"));
  ASSERT_TRUE(deliverGoods("1001"));
  // The first purchase brings 60 and the bonus of 60 on top of 100. The next one brings 60 and the
  // smaller extra of 6, so 220 becomes 286.
  EXPECT_EQ(getMoney(), 220);
  ASSERT_TRUE(deliverGoods("1001", DeliveryKind::Paid, "order1"));
  EXPECT_FALSE(
      deliverGoods("1001", DeliveryKind::Paid, "order1"));  // the notice came twice, or again after a restart
  EXPECT_EQ(getMoney(), 286);                               // the first bonus comes once
  ASSERT_TRUE(deliverGoods("42"));
  // A second card is added to the days that are left and doesn't start them anew.
  EXPECT_EQ(deliverGoods("1013").cardDays, 30);
  EXPECT_EQ(deliverGoods("1013").cardDays, 60);
  EXPECT_EQ(money.times, 0);
  // Deliveries are announced in a later frame, so the count is still 0 right after them. Three
  // ordinary goods and two cards are then told apart by their events.
  engine::director().setInterval(1);
  engine::director().frame();
  engine::director().frame();
  EXPECT_EQ(money.times, 3);
  EXPECT_EQ(card.times, 2);
  // The card counts with the 30 under "origin", not with its price of 1.
  EXPECT_EQ(getRmb(), 6 + 6 + 6 + 30 + 30);
  EXPECT_FALSE(restoreGoods("1001"));
  EXPECT_EQ(getCostAmount(), 78);
  const int64_t owned = getMoney();
  // The record in memory is thrown away, so what is read back can only come from what the
  // deliveries have saved. A sum of 78 lies between the 30 of level 2 and the 100 of level 3.
  GameDataMgr::setRecord({});
  ASSERT_TRUE(SaveManager::initData());
  EXPECT_EQ(getMoney(), owned);
  EXPECT_EQ(VipManager::getVipLv(), 2);
}

TEST_F(DeedsTest, TheHubShowsWhatNoShopIsOpenFor) {
  ASSERT_TRUE(deliverGoods("1001"));
  engine::director().setInterval(1);
  engine::director().frame();
  engine::director().frame();
  // The goods and the bonus, 60 each, are shown as one entry.
  EXPECT_EQ(session().arrived, (Rewards{{"92000", 120}}));
}

// An order or a code may come back after years, from a device that lay in a drawer.
TEST_F(DeedsTest, NothingIsForgottenThatWasGiven) {
  ASSERT_TRUE(deliverGoods("1001", DeliveryKind::PaidLate, "order0"));
  EXPECT_EQ(session().arrived, (Rewards{{"92000", 120}}));  // the hub shows it
  // Sixty other orders follow, so a list that kept only the latest ones would have lost order0.
  for (int i = 1; i <= 60; ++i) ASSERT_TRUE(deliverGoods("42", DeliveryKind::Paid, std::to_string(i)));
  EXPECT_FALSE(deliverGoods("1001", DeliveryKind::PaidLate, "order0"));
}

TEST_F(DeedsTest, Codes) {
  using End = Redeemed::End;
  const struct {
    Pack pack;
    // The sums are what she owns after the case, and the cases share one record, so their order
    // matters. A code that was Unknown is not used up: B fails twice and is given the third time.
    // C brings the 60 and the first bonus of 60.
    End end;
    int64_t money, copper;
  } cases[] = {{{"A", "awards", "92000*5#91000*0"}, End::Given, 105, 1000},
               {{"A", "awards", "92000*5"}, End::GivenBefore, 105, 1000},
               {{"B", "awards", ""}, End::Unknown, 105, 1000},
               {{"B", "awards", "9200*5#31999*1#211990111#3999"}, End::Unknown, 105, 1000},  // misspelt
               {{"B", "makeup", "9200*5#91000*7"}, End::Given, 105, 1007},                   // set right
               {{"C", "no goods", "92000*5"}, End::Unknown, 105, 1007},
               {{"C", "1001", ""}, End::Given, 225, 1007},
               {{"C", "1001", ""}, End::GivenBefore, 225, 1007}};
  for (const auto& c : cases) {
    const Redeemed redeemed = redeem(c.pack, "mail");
    EXPECT_EQ(redeemed.end, c.end) << c.pack.code << c.pack.data;
    // Things are listed exactly when something was given.
    EXPECT_EQ(redeemed.things.empty(), c.end != End::Given) << c.pack.code << c.pack.data;
    EXPECT_EQ(getMoney(), c.money) << c.pack.code << c.pack.data;
    EXPECT_EQ(getCoin(), c.copper) << c.pack.code << c.pack.data;
  }
}

TEST_F(DeedsTest, TheSaleIsWhenTheOperatorsSay) {
  const int64_t now = int64_t(engine::clock().now());
  Heard gift("SingleGiftNotice");
  deliverGoods("1001");
  EXPECT_EQ(getSingleCost(), 0);
  // The bounds are ten seconds either way. What was bought before the sale doesn't count, and the
  // first 6 within it are too little for the gift. The second purchase makes 12 and brings it.
  setSwitch("SINGLE_GIFT_TIME", std::to_string(now - 10) + "#" + std::to_string(now + 10));
  deliverGoods("1001");
  EXPECT_EQ(gift.times, 0);
  deliverGoods("1001");
  EXPECT_EQ(gift.times, 1);
  // At the very second of the end the sale is over, so the sum stays at 12.
  engine::clock().advance(10);
  deliverGoods("1001");
  EXPECT_EQ(getSingleCost(), 12);
  setSwitch("SINGLE_GIFT_TIME", "EMPTY");
}

TEST_F(DeedsTest, MoneySpentCountsForTheDay) {
  CfgMgr::install("acvity.txt", R"({"DayYBCost":{"1":{"need":60},"2":{"need":120}}})");
  // One more than she owns: a refused payment must not count for the day either.
  EXPECT_FALSE(consumeMoney(101));
  EXPECT_FALSE(hasDayCostGet());
  // Widening costs 60, exactly the first step of the day's table, so there is a reward to fetch
  // until it is marked as taken.
  ASSERT_TRUE(Trade::widenBag());
  EXPECT_EQ(getAcvityTongji("DayYBCost"), 60);
  EXPECT_TRUE(hasDayCostGet());
  setAcvityReward("DayYBCost", 1);
  EXPECT_FALSE(hasDayCostGet());
  nextDay();
  ASSERT_TRUE(consumeMoney(5));
  // The sum begins anew with the day: 5, not 65.
  EXPECT_EQ(getAcvityTongji("DayYBCost"), 5);
  EXPECT_TRUE(getAcvityReward("DayYBCost", 1));
}

TEST_F(DeedsTest, BuyingAndSelling) {
  Bag::addItem("31101", 3);
  // Each entry is one unit, and the fourth isn't there, so none of them is sold. Two of them then
  // bring 5 each.
  EXPECT_FALSE(Trade::sell({"31101", "31101", "31101", "31101"}));
  EXPECT_FALSE(Trade::sell({sword}));
  ASSERT_TRUE(Trade::sell({"31101", "31101"}));
  EXPECT_EQ(getCoin(), 1010);
  setItem(ID_TL, 90);
  Heard vit("UPDATE_VIT");
  ASSERT_TRUE(Trade::refillVit());
  // Filled up to the 100 of level 1 for 20 of her money. A second time there is nothing to fill.
  EXPECT_EQ(getVit(), 100);
  EXPECT_GE(vit.times, 1) << "the bars follow";
  EXPECT_EQ(getMoney(), 80);
  EXPECT_FALSE(Trade::refillVit());
  ASSERT_TRUE(Trade::widenBag());
  EXPECT_EQ(Bag::getMax(), 106);
  // 80 - 60 leaves 20, too little to widen again.
  EXPECT_FALSE(Trade::widenBag());
  EXPECT_FALSE(Trade::buy(1, 3, "1001"));  // that one costs real money

  CfgMgr::install("shop.txt", R"({"7":{"10":{"7001":{"price":2,"cost_type":92000,"items":"93000*1"}}}})");
  setItem(ID_TL, 99);
  EXPECT_FALSE(Trade::buy(7, 10, "7001", 2));  // there is room for one
  EXPECT_TRUE(Trade::buy(7, 10, "7001", 1));
  EXPECT_EQ(getVit(), 100);
}

TEST_F(DeedsTest, Lottery) {
  EXPECT_EQ(Lottery::strike(false).lacking, ItemId(ID_MC));
  // The bag is full and the hammer still missing. An empty "lacking" shows that room is looked at
  // first.
  record().packageMax = Bag::getCount();
  EXPECT_TRUE(Lottery::strike(false).lacking.empty()) << "who has no room needs no hammer";
  record().packageMax = 100;
  addLotteryJC(1);
  const auto prizes = Lottery::strike(true);
  ASSERT_EQ(prizes.got.size(), 10u);
  // Ten strikes for one hammer: the first prize comes from list 2, the other nine from list 1,
  // where zone 2 gives two gems each time, 9 * 2 = 18. For the tasks the ten count once.
  EXPECT_EQ(prizes.got[0].id.drop(), ItemId("211010111"));
  EXPECT_EQ(Bag::getItemNum("31101"), 18);  // zone 1 is always passed over
  EXPECT_EQ(EventPointMgr::getValue(10017), 1);
}

TEST_F(DeedsTest, SweepsOfTheTower) {
  EXPECT_FALSE(startSweep());  // nothing was cleared yet
  setTowerTopHistory(12);
  ASSERT_TRUE(startSweep());
  EXPECT_FALSE(startSweep());
  EXPECT_EQ(sweepRemains(), 500);
  // One second before the end nothing is handed out. With 0.4 seconds left the sweep counts as
  // done, and the 30 offered for ending it early isn't taken.
  engine::clock().advance(499);
  EXPECT_TRUE(settleSweep().empty());
  engine::clock().advance(0.6);  // what is left would cost nothing
  EXPECT_EQ(sweepRemains(), 0);
  const Rewards got = settleSweep(30);  // by now it costs nothing
  EXPECT_EQ(getMoney(), 100);
  ASSERT_FALSE(got.empty());
  EXPECT_EQ(getCoin(), 1000 + got[0].num);
  // Of twelve cleared floors the first sweep does ten and stops before the eleventh. The second
  // one does the last two and stands at 13.
  EXPECT_EQ(getTowerLevel(), 11);
  EXPECT_EQ(EventPointMgr::getValue(10004), 1);
  EXPECT_TRUE(settleSweep().empty());

  Bag::addItem("51003");
  ASSERT_TRUE(startSweep());  // the last two floors
  setTowerSaodangContinue(true);
  // The argument is the price for ending at once. 101 is more than the 100 she has, so the sweep
  // goes on untouched; 90 ends it and leaves 10.
  EXPECT_TRUE(settleSweep(101).empty());
  EXPECT_TRUE(getTowerSaodangData());
  settleSweep(90);
  EXPECT_FALSE(getTowerSaodangData());
  EXPECT_EQ(getMoney(), 10);
  EXPECT_EQ(getTowerLevel(), 13);
  EXPECT_EQ(EventPointMgr::getValue(10004), 1);  // those that go on by themselves count for no task

  EXPECT_TRUE(isCanFreeReset());
  addTowerReset();
  EXPECT_FALSE(isCanFreeReset());
  nextDay();
  EXPECT_TRUE(isCanFreeReset());
}

TEST_F(DeedsTest, TheTournament) {
  initCompetitionInfo(getCompetitionAllBoss());
  // Three wins make a tournament, and only the third promotes. Afterwards "-2" stands for nobody
  // left to fight, while "-1" as the last winner is the player.
  for (int round = 1; round <= 3; ++round) {
    EXPECT_NE(getCompetitor(), "-2");
    EXPECT_EQ(Results::endArena(true).promoted, round == 3);
  }
  EXPECT_EQ(getLastWinner(), "-1");
  EXPECT_EQ(getCompetitor(), "-2");
  EXPECT_EQ(getCompetitionMode(), 2);

  initCompetitionInfo(getCompetitionAllBoss());
  for (int round = 1; round <= 2; ++round) EXPECT_TRUE(Results::endArena(true).standing.empty());
  const Results::ArenaEnd second = Results::endArena(false);
  // Two wins and a loss in the last fight make her second, with the 20 of row 81002. The count of
  // wins must be back at 0 for the next tournament.
  EXPECT_EQ(second.rank, 2);
  EXPECT_EQ(second.standing, (Rewards{{ID_GX, 20}}));
  EXPECT_EQ(getChampionWinIndex(), 0);

  initCompetitionInfo(getCompetitionAllBoss());
  const Results::ArenaEnd lost = Results::endArena(false);
  // Out in the first round, she shares the places 5 to 8. The rounds that remain are played
  // without her, so somebody else has won.
  EXPECT_TRUE(lost.rank >= 5 && lost.rank <= 8);
  EXPECT_EQ(getCompetitionRound(), 4);
  EXPECT_NE(getLastWinner(), "-1");

  // The new start has to clear the two old wins, or she would be champion before her third fight.
  setChampionWinIndex(2);  // left by a tournament that was given up
  initCompetitionInfo(getCompetitionAllBoss());
  for (int round = 1; round <= 3; ++round) Results::endArena(true);
  EXPECT_EQ(getCompetitionMode(), 3);
  EXPECT_EQ(getChampionCount(), 1);
  // 50 is for the champion in row 81001, 20 for the second place before, and 5 from row 810011
  // came twice.
  EXPECT_EQ(getHonor(), 2 * 5 + 20 + 50);
}

TEST_F(DeedsTest, AStageIsWonOnceForTheFirstTime) {
  EXPECT_TRUE(Results::winStage(1, 1, 60, 10, 20).firstWin);
  EXPECT_FALSE(Results::winStage(1, 1, 60, 10, 20).firstWin);
  EXPECT_EQ(StageMgr::getSubStatus(1, 1), 2);
  // Only the first win is told as such, but both count for the tasks.
  EXPECT_EQ(EventPointMgr::getValue(10002), 2);
  EXPECT_EQ(getDailyTaskProg("7004001"), 2);
}
