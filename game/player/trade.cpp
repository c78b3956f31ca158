/*
 * Turns sales, shop purchases, stamina refills and bag extensions into transactions. Each function
 * reads the price from the tables or works it out, adds its conditions with need, and leaves the
 * checking, paying, giving and saving to commit. A refused deal therefore comes back as an outcome
 * with a reason and changes neither bag nor balance.
 */
#include "game/player/trade.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/core/tables/shops.h"
#include "game/player/bag.h"
#include "game/player/baglist.h"
#include "game/player/currency.h"
#include "game/player/delivery.h"
#include "game/player/goods.h"

namespace game::Trade {
namespace {

using namespace GameDataMgr;
namespace Bag = PackageDataManager;

constexpr int kMoreCells = 6;
constexpr int kMall = 1, kCopperPage = 4, kCardPage = 5;

}  // namespace

// Equipment brings 1000 copper for each point of getPJ, and at least 1000: 3 gives 3000, 0 gives
// 1000. Souls are priced by their level, and what has no price in its table brings 5 copper.
Reward getItemValueById(const ItemId& id) {
  if (id.isEquip()) return {ID_TQ, 1000 * std::max(1, Bag::getPJ(id))};
  if (id.isSoul()) {
    const Equip* row = CfgMgr::getSoulInfo().find(id.base());
    const int lv = Bag::getSoulLevel(id);
    return row && !row->ptype.at(lv).empty() ? Reward{row->ptype.at(lv), row->pnum.at(lv)} : Reward{ID_TQ, 5};
  }
  const Material* row = CfgMgr::getMaterial().find(id);
  return row && !row->ptype.empty() ? Reward{row->ptype, row->pnum} : Reward{ID_TQ, 5};
}

Transaction::Outcome sell(const std::vector<ItemId>& chosen) {
  std::vector<ItemId> units = chosen;
  // Checked again at the sale, since an item may have been put on or locked after it was chosen.
  std::erase_if(units, [](const ItemId& id) { return !BagList::isForSale(id); });
  Transaction sale("item_sell", "背包物品出售");
  sale.need(!units.empty(), "你还没有选择要出售的物品呢!");
  // Summed by currency, so that many units end in one gain for each currency.
  std::map<ItemId, int64_t> proceeds;
  for (const ItemId& unit : units) {
    sale.cost(unit, 1);
    const Reward value = getItemValueById(unit);
    proceeds[value.id] += value.num;
  }
  for (const auto& [id, num] : proceeds)
    if (num > 0) sale.give(id, num);
  return sale.commit();
}

Transaction::Outcome buy(int shop, int page, std::string_view goods, int64_t num) {
  const Goods* row = CfgMgr::getGoods(shop, page, goods);
  const bool isForMoney = row && row->cost_type.number() > 0;  // the others are paid at the pay desk
  const bool isCopper = shop == kMall && page == kCopperPage;
  Transaction purchase = shop == kMall ? Transaction("shop", isCopper ? "铜钱购买" : "商店道具购买")
                                       : Transaction("pub_xiaoer", "酒馆店小二购买");
  purchase.need(isForMoney && num > 0 && !row->items.empty(), "商品已下架");
  // Has to stay before the lines below, which use row without asking whether it is null. The need
  // above has refused the deal by then, so this commit takes nothing.
  if (!isForMoney) return purchase.commit();
  purchase.need(row->once == 0 || (num == 1 && !isSoldOut(*row)), "已购买");
  Rewards items = row->items;
  // The first-buy bonus is settled here, while recordBuy in the mark has not yet noted this
  // purchase.
  if (isCopper) items = getGoodsData(goods, false, isFirstBuy(goods)).items;
  const bool isCard = shop == kMall && page == kCardPage && isWelfareCard(*row);
  if (isCard) items = getCardsData(goods).items;
  for (Reward& item : items) {
    item.num *= num;
    purchase.need(item.id != ItemId(ID_TL) || hasRoomForVit(item.num), "体力装不下这么多");
  }
  const int64_t price = int64_t(row->price) * num;
  return purchase.cost(row->cost_type, price)
      .bought({row->cost_type, price})
      .give(items)
      .mark([&](SaveRecord&) {
        recordBuy(goods);
        // Card days are added once for each card bought: num 3 adds them three times.
        for (int64_t i = 0; isCard && i < num; ++i) addCardDays(goods, items.front().id);
      })
      .commit();
}

// Stamina above the maximum gives 0 and not a negative price. With 30 missing at 2 each it is 60.
Reward refillPrice() { return {ID_YB, std::max<int64_t>(0, getVitMax() - getVit()) * getVitPrice()}; }

// When stamina is full the price is 0 as well, but need keeps the first reason, so the player
// reads that it is full.
Transaction::Outcome refillVit() {
  const Reward price = refillPrice();
  return Transaction("tili_buy", "购买体力")
      .need(getVit() < getVitMax(), "体力已满")
      .need(price.num > 0, "商品已下架")
      .cost(price.id, price.num)
      .bought(price)
      .give(ID_TL, getVitMax() - getVit())
      .count(Deed::StaminaBought)
      .commit();
}

Transaction::Outcome widenBag() {
  const Goods* row = CfgMgr::getGoods(10, 13, "10001");
  // All arguments are worked out even when the row is missing, hence the price of 0 in that case.
  return Transaction("package_add", "背包扩容")
      .need(row, "商品已下架")
      .cost(ID_YB, row ? int64_t(row->price) : 0)
      .mark([](SaveRecord&) { Bag::addMax(kMoreCells); })
      .commit();
}

}  // namespace game::Trade
