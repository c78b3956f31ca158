// What the shops take and give: all of it or nothing, and at the price that was shown.
#include "engine/scene/director.h"
#include "game/core/purchases.h"
#include "game/core/tables/shops.h"
#include "game/player/activities.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/currency.h"
#include "game/player/delivery.h"
#include "game/player/goods.h"
#include "game/player/merchants.h"
#include "game/player/playerlevel.h"
#include "game/player/trade.h"
#include "game/player/weapons.h"
#include "game/shop/goods/goodsshelf.h"
#include "tests/player/fixture.h"

using namespace game;
using namespace game::GameDataMgr;
namespace Bag = game::PackageDataManager;

namespace {

// Installs a small shop of its own and buys from it in the ways the game offers: the mall,
// delivery after a payment, the merchant, the dream and the lots. The table is nested by shop,
// page and goods id, and its rows are chosen so that a mix-up of fields or of order changes a
// number. Each purchase is followed by a look at the balances and the bag, since a refused one
// must leave both as they were. The lots run as one test over a list of cases, and the last test
// looks at the shelf that displays the goods.
constexpr const char* kShops = R"({
 "1": {
  "3": {"1001": {"px": 1, "price": 6, "origin": 9, "items": "92000*60", "first": "92000*60", "extra": "92000*6"}},
  "4": {"1401": {"px": 2, "cost_type": "92000", "price": 10, "origin": 99, "items": "91000*500", "extra": "91000*50"},
        "1402": {"px": 1, "cost_type": "92000", "price": 100, "items": "91000*9000"}},
  "5": {"1013": {"px": 3, "price": 1, "origin": 30, "items": "99001*1", "extra": "92000*300", "gift_days": 30,
                 "gift_perday_id": "92000"},
        "1020": {"px": 1, "cost_type": "92000", "price": 40, "items": "99006*1", "extra": "91000*70", "gift_days": 7,
                 "gift_perday_id": "91000", "once": 1},
        "42": {"px": 2, "price": 6, "items": "604001*1"}},
  "20": {"2003": {"cost_type": "92000", "price": 15, "items": "33001*1"}},
  "22": {"2201": {"price": 99, "origin": 1, "gift_perday_data": "91000*88"}}},
 "2": {"6": {"2601": {"cost_type": "94000", "price": 15, "items": "33001*2"},
             "2602": {"cost_type": "94000", "price": 20, "items": "230010111*1"},
             "2603": {"cost_type": "92000", "price": 20, "items": "11001*15"}}},
 "13": {"15": {}},
 "17": {"19": {"17001": {"cost_type": "91000", "price": 100}, "17002": {"cost_type": "92000", "price": 20}}}})";

}  // namespace

class BuyingTest : public PlayingTest {
 protected:
  // The fixture goes first, so that this table replaces the one in use. Should the installation
  // fail, the test body isn't run at all.
  void SetUp() override {
    PlayingTest::SetUp();
    ASSERT_TRUE(CfgMgr::install("shop.txt", kShops));
    purchases().initPayCode("");
  }
  // Joins the ids in the order of the page, so one comparison covers what is there and where it
  // stands.
  static std::string idsOf(int page) {
    std::string ids;
    for (const Goods* goods : getMallPage(page)) ids += goods->id + " ";
    return ids;
  }
};

TEST_F(BuyingTest, OnlyWhatCanBePaidForIsOnTheShelf) {
  // The order comes from px: 1402 has 1 and 1401 has 2, although the table lists them the other
  // way round.
  EXPECT_EQ(idsOf(4), "1402 1401 ");  // in their order
  EXPECT_EQ(idsOf(5), "1020 1013 ");  // nobody could pay for 42 here
  purchases().initPayCode("oppo");
  EXPECT_EQ(idsOf(3), "1001 ");
  // The pay code outlives this test and is put back for whoever comes next.
  purchases().initPayCode("");
}

TEST_F(BuyingTest, TheTagSaysWhatIsTaken) {
  ASSERT_EQ(getMoney(), 100);
  EXPECT_TRUE(Trade::buy(1, 4, "1401"));
  EXPECT_EQ(getMoney(), 90);  // its "origin" is another number
  // Both parts arrive: 1000 + 500 from the items + 50 from the extra.
  EXPECT_EQ(getCoin(), 1550);
  EXPECT_EQ(Trade::buy(1, 4, "1402").lacking, ItemId(ID_YB));
  setItem(ID_YB, 100);
  EXPECT_TRUE(Trade::buy(1, 4, "1402"));  // the exact price is enough
  EXPECT_EQ(getMoney(), 0);

  const auto yuan = [](int page, const char* id) { return getYuan(*CfgMgr::getGoods(1, page, id)); };
  // Which field holds the price in yuan depends on the page, not on which is lower: 1001 costs its
  // price of 6 and not 9, 1013 its origin of 30 and not 1, and 2201 its origin of 1 and not 99.
  for (const auto& [page, id, price] : {std::tuple(3, "1001", 6.0), {5, "1013", 30.0}, {22, "2201", 1.0}}) {
    EXPECT_EQ(yuan(page, id), price) << id;
    EXPECT_EQ(deliverGoods(id).price, price) << id;  // what the statistics and the VIP level count
  }
}

TEST_F(BuyingTest, ACardForPremiumMoneyIsAWholeCard) {
  ASSERT_TRUE(Trade::buy(1, 5, "1020"));
  EXPECT_EQ(getMoney(), 60);
  // The 70 coins of the extra come with the purchase, while the daily gift is only noted as 7 days
  // under the card's id. The row allows one purchase, so the second is refused and the money stays
  // at 60.
  EXPECT_EQ(getCoin(), 1070);  // at once
  EXPECT_EQ(record().GiftCardDays["99006"], 7);
  EXPECT_EQ(getShopItemBuyData().at("1020"), 1);
  EXPECT_TRUE(isSoldOut(*CfgMgr::getGoods(1, 5, "1020")));
  EXPECT_FALSE(Trade::buy(1, 5, "1020"));
  EXPECT_EQ(getMoney(), 60);
}

TEST_F(BuyingTest, APackIsMarkedByItsOwnDelivery) {
  ASSERT_TRUE(deliverGoods("1001"));
  EXPECT_FALSE(PlayerDataManager::getOnsaleStatus("2201"));
  ASSERT_TRUE(deliverGoods("2201", DeliveryKind::PaidLate, "order"));  // no dialog hears of it
  EXPECT_TRUE(PlayerDataManager::getOnsaleStatus("2201"));
  // The mark is wiped so that the redeemed code has to set it anew.
  record().recordOnsaledata.clear();
  ASSERT_TRUE(deliverGoods("2201", DeliveryKind::Redeemed, "code"));  // what cannot be bought isn't offered
  EXPECT_TRUE(PlayerDataManager::getOnsaleStatus("2201"));
}

TEST_F(BuyingTest, TheGiftOfTheSaleComesOnce) {
  // The switch holds the start and the end of the sale, in seconds, around a #.
  setSwitch("SINGLE_GIFT_TIME", "1600000000#4000000000");
  // 10 isn't enough and 11 is. After that the gift is there once, however often it is claimed.
  addSingleCost(10);
  EXPECT_FALSE(claimSingleGift());
  addSingleCost(1);
  EXPECT_TRUE(claimSingleGift());
  EXPECT_FALSE(claimSingleGift());
  // Resets the claim but keeps the amount spent, so the gift counts as earned and not fetched
  // while the new dates are already past.
  record().isSingleGiftGot = false;
  setSwitch("SINGLE_GIFT_TIME", "1500000000#1600000000");
  EXPECT_TRUE(isSingleGiftOffered());
  EXPECT_TRUE(claimSingleGift());  // earned in time, fetched when it was over
  EXPECT_FALSE(isSingleGiftOffered());
  setSwitch("SINGLE_GIFT_TIME", "EMPTY");
}

TEST_F(BuyingTest, TheMerchantBetweenStagesSellsAtHalfPrice) {
  setItem(ID_DB, 8);
  const Goods& stones = *CfgMgr::getGoods(2, 6, "2601");
  EXPECT_EQ(Merchants::drawWares().front()->id, "2602");  // an ornament that she lacks comes first
  // Half of 15 is 7.5 and is rounded up, so it takes all 8 she has.
  EXPECT_TRUE(Merchants::buyWare(stones));                // half of 15
  EXPECT_EQ(getShopDB(), 0);
  EXPECT_EQ(Bag::getItemNum("33001"), 2);
  EXPECT_FALSE(Merchants::buyWare(stones));
  Bag::addItem("230010111");
  for (const Goods* ware : Merchants::drawWares()) EXPECT_NE(ware->id, "2602");
  EXPECT_TRUE(Merchants::payNewWares(0));
  EXPECT_FALSE(Merchants::payNewWares(7));
  // The two calls for new wares together took 20, and the refused one has no share in it.
  EXPECT_EQ(getMoney(), 80);
}

TEST_F(BuyingTest, ABoughtWeaponIsReadyToBeThrown) {
  CfgMgr::install("hiddenWeapon.txt", R"({"11001":{"name":"飞蝗石","maxcount":20}})");
  ASSERT_EQ(Merchants::drawWares().size(), 2u);  // the page has more, for others
  const Goods& stones = *Merchants::drawWares()[1];
  // Half of 20 is 10, which brings 15 pieces and makes them the current hidden weapon, as she had
  // to pick nothing herself.
  ASSERT_TRUE(Merchants::buyWare(stones));
  EXPECT_EQ(getCurHiddenWeapon(), ItemId("11001"));
  // 15 more would make 30, above the maxcount of 20. The refusal must come before the payment, so
  // the money stays at 90.
  EXPECT_FALSE(Merchants::buyWare(stones)) << "she can't carry thirty";
  EXPECT_EQ(getItem("11001"), 15);
  EXPECT_EQ(getMoney(), 90);
}

TEST_F(BuyingTest, WhatIsBoughtInADreamIsThereAfterwards) {
  const auto buy = [](const char* id, int64_t copper) {
    return Merchants::buyDream({{id, 1}, {ID_TQ, copper}});
  };
  ASSERT_TRUE(buy("341010001", 100));
  EXPECT_EQ(Bag::getFilterCountByType({34}), 1);  // a soul lies in the bag
  ASSERT_TRUE(buy("33001", 100));
  EXPECT_EQ(Bag::getItemNum("33001"), 1);
  ASSERT_TRUE(PlayerBuffManager::addBuff("3031"));
  // 3031 is running, so the weaker 3030 would have no effect. The coins show that it cost nothing:
  // 1000 - 100 - 100 = 800.
  EXPECT_EQ(buy("3030", 100).why, "已有更高阶buff");  // before it is paid
  EXPECT_EQ(getCoin(), 800);
  // A price of 0 is not a free gift; the deal is refused.
  EXPECT_FALSE(Merchants::buyDream({{"33001", 1}, {ID_GX, 0}}));
}

// One lot and its outcome. The rows are the JSON of the group drawn from, money is the premium
// money before the draw, and the other two are the balances expected after it.
struct LotCase {
  const char* rows;
  int64_t money;  // before
  int64_t after, copper;
};
class LotTest : public BuyingTest, public testing::WithParamInterface<LotCase> {};

TEST_P(LotTest, TakesNoMoreThanThereIs) {
  const LotCase& lot = GetParam();
  ASSERT_TRUE(CfgMgr::install("divination_cfg.txt", std::string(R"({"1":[)") + lot.rows + "]}"));
  // Only the last case needs the stronger buff: it is what makes the lot with 3030 impossible.
  ASSERT_TRUE(PlayerBuffManager::addBuff("3031"));
  setItem(ID_YB, lot.money);
  // A draw costs 20. With 19 nothing is drawn and nothing changes.
  EXPECT_EQ(bool(Merchants::drawLot("1").deal), lot.money >= 20);
  EXPECT_EQ(getMoney(), lot.after);
  EXPECT_EQ(getCoin(), lot.copper);
}
// Bad lots take what is there and never go below zero: 25 - 20 leaves 5, of which -10 takes 5,
// while 100 - 20 - 10 leaves 70. The -5000 empties the 1000 coins. In the last case the lot is
// drawn anew until it is the 5 coins, and the 20 are paid only once.
INSTANTIATE_TEST_SUITE_P(
    Lots, LotTest,
    testing::Values(LotCase{R"({"itemid":"91000","itemnum":"50","weight":1,"totoalweight":1})", 20, 0, 1050},
                    LotCase{R"({"itemid":"91000","itemnum":"50","weight":1,"totoalweight":1})", 19, 19, 1000},
                    LotCase{R"({"itemid":"92000","itemnum":"-10","weight":1,"totoalweight":1})", 25, 0, 1000},
                    LotCase{R"({"itemid":"92000","itemnum":"-10","weight":1,"totoalweight":1})", 100, 70,
                            1000},
                    LotCase{R"({"itemid":"91000","itemnum":"-5000","weight":1,"totoalweight":1})", 20, 0, 0},
                    // The weaker strength is refused: the lot is shaken until it is the other.
                    LotCase{R"({"itemid":"3030","itemnum":"1","weight":1,"totoalweight":2},
                               {"itemid":"91000","itemnum":"5","weight":1})",
                            20, 0, 1005}));

TEST_F(BuyingTest, OfAHundredRowsOnlyThoseInViewAreMade) {
  std::string page;
  for (int i = 0; i < 400; ++i)
    page += (i ? "," : "") + ("\"" + std::to_string(3000 + i) + "\"") +
            R"(:{"cost_type":"92000","price":1,"items":"33001*1"})";
  ASSERT_TRUE(CfgMgr::install("shop.txt", R"({"1":{"20":{)" + page + "}}}"));
  auto scene = engine::Node::make<engine::Scene>();
  auto& shelf = scene->add<GoodsShelf>(GoodsShelf::Settings{GoodsLook::ShopPropItem, 20});
  // The height is reserved for all 400 goods, four to a row and so 100 rows of over 200 each,
  // although few of them have a card.
  EXPECT_GT(shelf.innerSize().height, 100 * 200);
  int cards = 0;
  shelf.walk([&](engine::Node& node) { cards += dynamic_cast<GoodsItem*>(&node) != nullptr; });
  // At least one card must exist, or an empty shelf would pass the limit of five rows of four
  // below.
  EXPECT_GT(cards, 0);
  EXPECT_LE(cards, 4 * 5);
}
