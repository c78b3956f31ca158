/*
 * Keeps the goods of two merchants in the save record and sells them through transactions. One set
 * of functions serves both, working on the Merchant that of() picks. The record holds two lists
 * for each: the drawn row numbers, and the offers with price and stock that layOut builds from
 * them. A redraw clears the numbers first, while buying lowers the stock in the offers alone.
 */
#include "game/player/exchange.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/shops.h"
#include "game/player/activities.h"
#include "game/player/bag.h"
#include "game/player/store.h"

namespace game::Exchange {
namespace {

using namespace GameDataMgr;

constexpr int kShop = 2, kPage = 6, kPlaces = 6;

struct Merchant {
  std::vector<ShopPart::Offered> SaveRecord::*offers;
  std::vector<int> SaveRecord::*rows;  // as they were drawn, from 1
  const char *currency, *source, *redrawn, *redrawnSource;
  double (*remains)();
  void (*restart)();
  int64_t (*redrawPrice)();
  bool sellsAll;
};

const Merchant& of(Who who) {
  static const Merchant honour{&SaveRecord::honorshoplist,
                               &SaveRecord::honorShopData,
                               ID_GX,
                               "honorshop",
                               "功勋商店刷新",
                               "honor_refresh",
                               getHonorRefreshRemainsTime,
                               resetHonorRefreshStartTime,
                               getHonorRefreshNeed,
                               true};
  static const Merchant tavern{&SaveRecord::pubshoplist,
                               &SaveRecord::pubShopData,
                               ID_DB,
                               "pubshop",
                               "酒馆商店购买",
                               "pub_shop_refresh",
                               getPubShopRefreshRemainsTime,
                               resetPubShopRefreshStartTime,
                               getPubShopRefreshNeedDB,
                               false};
  return who == Who::Honour ? honour : tavern;
}

// Drawn numbers count positions in this filtered list, not on the page: if the page's second row
// is skipped, its third row is number 2.
std::vector<const Goods*> goods() {
  std::vector<const Goods*> rows;
  if (const ShopPage* page = CfgMgr::getShopPage(kShop, kPage))
    for (const Goods& row : page->goods)
      if (!row.items.empty() && PackageDataManager::isValidId(row.items[0].id))
        rows.push_back(&row);  // others are thrown
  return rows;
}

// What the drawn numbers stand for; a page that has grown shorter since makes it a new drawing.
void layOut(const Merchant& merchant) {
  SaveRecord& r = record();
  const std::vector<const Goods*> all = goods();
  std::vector<int>& rows = r.*merchant.rows;
  const auto isThere = [&](int row) { return row >= 1 && size_t(row) <= all.size(); };
  // One number out of range throws away the whole drawing. Numbers that still fit are kept, and
  // the offers are rebuilt from them without a new draw.
  if (rows.empty() || !std::ranges::all_of(rows, isThere)) {
    rows.clear();
    // Each place is drawn by itself, so one row can fill several places. With no goods the list
    // stays empty.
    for (int i = 0; i < kPlaces && !all.empty(); ++i)
      rows.push_back(int(engine::dice().whole(1, std::ssize(all))));
  }
  auto& offers = r.*merchant.offers;
  offers.clear();
  for (const int row : rows) {
    const Goods& drawn = *all[size_t(row - 1)];
    offers.push_back({drawn.items[0].id, drawn.items[0].num, drawn.cost_type, int64_t(drawn.price)});
  }
}

void redraw(const Merchant& merchant) {
  (record().*merchant.rows).clear();
  // Draws only because the numbers are gone; with them still there it would lay out the same
  // things again with full stock.
  layOut(merchant);
}

}  // namespace

const std::vector<ShopPart::Offered>& offers(Who who) {
  const Merchant& merchant = of(who);
  // Sold-out offers stay in the list with a stock of 0, so an empty list means that nothing was
  // laid out, not that all was bought.
  if ((record().*merchant.offers).empty()) {
    layOut(merchant);
    save();
  }
  return record().*merchant.offers;
}

bool drawWhenDue(Who who) {
  const Merchant& merchant = of(who);
  if (merchant.remains() > 0) return false;
  // Must come before restart, whose save then also writes the new offers.
  redraw(merchant);
  merchant.restart();  // saves
  return true;
}

Reward redrawPrice(Who who) { return {ID_YB, of(who).redrawPrice()}; }

Transaction::Outcome payRedraw(Who who) {
  const Merchant& merchant = of(who);
  const Reward price = redrawPrice(who);
  return Transaction(merchant.redrawnSource, merchant.redrawn)
      .cost(price.id, price.num)
      .mark([&](SaveRecord&) { redraw(merchant); })
      .commit();
}

Transaction::Outcome buy(Who who, size_t index) {
  const Merchant& merchant = of(who);
  const auto& all = offers(who);
  const bool isThere = index < all.size() && all[index].num > 0;
  Transaction purchase(merchant.source);
  purchase.need(isThere, "售罄");
  // Leaves with the refusal before all[index] is read, since the index may lie past the end.
  if (!isThere) return purchase.commit();
  // A copy, as the mark lowers the stock in the very list that `all` refers to.
  const ShopPart::Offered offer = all[index];
  return purchase.cost(merchant.currency, offer.price)
      .give(offer.id, merchant.sellsAll ? offer.num : 1)
      .bought(double(offer.price), "元宝")
      .mark([&, index](SaveRecord& r) { --(r.*merchant.offers)[index].num; })
      .commit();
}

}  // namespace game::Exchange
