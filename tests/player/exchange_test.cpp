// The merchants who draw what they sell: in the hall of honour and in the tavern.
#include "game/player/exchange.h"

#include "game/player/activities.h"
#include "game/player/bag.h"
#include "game/player/currency.h"
#include "tests/player/fixture.h"

using namespace game;
using namespace game::GameDataMgr;
using Exchange::Who;
namespace Bag = game::PackageDataManager;

class ExchangeTest : public PlayingTest {
 protected:
  // How much of an offer can still be bought, by its place on the page.
  static int64_t left(size_t index) { return Exchange::offers(Who::Honour)[index].num; }
};

TEST_F(ExchangeTest, HonourBuysAllThatIsLeftUntilNothingIs) {
  ASSERT_EQ(Exchange::offers(Who::Honour).size(), 6u);
  addHonor(100);
  // Each purchase takes all that is left and costs 30. Three stones, then two, then one make 3, 5
  // and 6 owned, and 100 - 90 leaves 10.
  for (const int64_t owned : {3, 5, 6}) {
    ASSERT_TRUE(Exchange::buy(Who::Honour, 2));
    EXPECT_EQ(Bag::getItemNum("33001"), owned);
  }
  EXPECT_EQ(getHonor(), 10);
  EXPECT_EQ(left(2), 0);
  EXPECT_FALSE(Exchange::buy(Who::Honour, 2));  // sold out
  // The page has six offers, so place 9 lies outside it.
  EXPECT_FALSE(Exchange::buy(Who::Honour, 9));
  EXPECT_EQ(Exchange::buy(Who::Honour, 1).lacking, ItemId(ID_GX));
  EXPECT_EQ(left(1), 3);
  EXPECT_EQ(getHonor(), 10);
  EXPECT_EQ(Bag::getItemNum("33001"), 6);
}

TEST_F(ExchangeTest, TheTavernSellsOneByOneForShopCoins) {
  addShopDB(30);
  // One stone for the same 30, and two of the three are left.
  ASSERT_TRUE(Exchange::buy(Who::Tavern, 0));
  EXPECT_EQ(Bag::getItemNum("33001"), 1);
  EXPECT_EQ(getShopDB(), 0);
  EXPECT_EQ(Exchange::offers(Who::Tavern)[0].num, 2);
}

TEST_F(ExchangeTest, WhatLiesThereStaysUntilItsTimeIsOver) {
  addHonor(100);
  ASSERT_TRUE(Exchange::buy(Who::Honour, 0));
  EXPECT_FALSE(Exchange::drawWhenDue(Who::Honour));
  EXPECT_EQ(left(0), 2);
  // One second before the time nothing is drawn, and the place keeps its 2. The next two seconds
  // pass the limit, and a fresh offer is full again.
  engine::clock().advance(getHonorRefreshTime() - 1);
  EXPECT_FALSE(Exchange::drawWhenDue(Who::Honour));
  engine::clock().advance(2);
  EXPECT_TRUE(Exchange::drawWhenDue(Who::Honour));
  EXPECT_EQ(left(0), 3);
  EXPECT_EQ(getHonorRefreshRemainsTime(), getHonorRefreshTime());
}

TEST_F(ExchangeTest, AnewForMoneyWithoutTouchingTheClock) {
  EXPECT_EQ(getHonorRefreshRemainsTime(), getHonorRefreshTime());
  engine::clock().advance(100);
  // One short of the price of 20: the refusal leaves both the page and the money alone.
  setItem(ID_YB, 19);
  addHonor(100);
  ASSERT_TRUE(Exchange::buy(Who::Honour, 0));
  EXPECT_FALSE(Exchange::payRedraw(Who::Honour));
  EXPECT_EQ(left(0), 2);
  setItem(ID_YB, 20);
  EXPECT_TRUE(Exchange::payRedraw(Who::Honour));
  EXPECT_EQ(left(0), 3);
  EXPECT_EQ(getMoney(), 0);
  // The 100 seconds that have passed still count, so paying doesn't put off the draw that is free.
  EXPECT_EQ(getHonorRefreshRemainsTime(), getHonorRefreshTime() - 100);
}

TEST_F(ExchangeTest, AStartThatIsStillToComeIsNow) {
  record().HonorCountStartTime = engine::clock().now() + 1e6;
  // A start in the future is taken as now. Otherwise the wait would be longer by the whole 1e6
  // seconds.
  EXPECT_EQ(getHonorRefreshRemainsTime(), getHonorRefreshTime());
  engine::clock().advance(getHonorRefreshTime() + 1);
  EXPECT_TRUE(Exchange::drawWhenDue(Who::Honour));
}

TEST_F(ExchangeTest, AShorterPageIsDrawnAnewAndAnEmptyOneOffersNothing) {
  // Row 7 is not in the shop table, as if the page had been saved with a longer one. Its places
  // are filled from rows 1 and 2.
  record().honorShopData = {1, 2, 7, 1, 1, 1};
  EXPECT_EQ(Exchange::offers(Who::Honour).size(), 6u);
  for (const int row : getHonorShopData()) EXPECT_TRUE(row == 1 || row == 2);
  ASSERT_TRUE(CfgMgr::install("shop.txt", "{}"));
  // Paying still succeeds when there is nothing to draw from, and place 0 then has to refuse
  // instead of reaching into an empty page.
  ASSERT_TRUE(Exchange::payRedraw(Who::Honour));
  EXPECT_TRUE(Exchange::offers(Who::Honour).empty());
  EXPECT_FALSE(Exchange::buy(Who::Honour, 0));
}
