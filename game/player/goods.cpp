/*
 * Looks up in the mall's tables what goods hold and cost, and reads from the save record which
 * were bought. Nothing is given or paid here. getGoodsData takes firstbuy as told, so isFirstBuy
 * has to be asked before recordBuy, which makes it false from then on. The red dots live in the
 * session, apart from the record.
 */
#include "game/player/goods.h"

#include <algorithm>

#include "game/core/purchases.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/core/tables/shops.h"
#include "game/player/activities.h"
#include "game/player/rewards.h"
#include "game/player/session.h"

namespace game::GameDataMgr {
namespace {

constexpr int kMall = 1, kMoney = 3, kCoin = 4, kCardsAndPacks = 5, kProps = 20, kOnsale = 22;

bool isOneOf(std::string_view id, std::initializer_list<std::string_view> ids) {
  return std::ranges::find(ids, id) != ids.end();
}

int64_t firstCount(const Rewards& items) { return items.empty() ? 0 : items.front().num; }

}  // namespace

bool isGiftCard(std::string_view id) { return isOneOf(id, {"1013", "1014", "1017", "1018", "1019"}); }

// Cards and on-sale packs have their own look-up, where iscoin and firstbuy play no part. For the
// rest a first purchase gets the bonus in first instead of the one in extra: 60 pieces with 60 in
// first come out as one entry of 120. Unknown goods give no items and price 0.
GoodsData getGoodsData(std::string_view id, bool iscoin, bool firstbuy) {
  if (isGiftCard(id)) return getCardsData(id);
  if (isOneOf(id, {"2201", "2202", "2203", "2204"})) return getOnsaleData(id);
  const Goods* goods = CfgMgr::getGoods(kMall, iscoin ? kMoney : kCoin, id);
  if (!goods || goods->items.empty()) return {};
  const Reward& item = goods->items.front();
  const int64_t bonus = firstCount(firstbuy ? goods->first : goods->extra);  // more of the same item
  return {{{item.id, item.num + bonus}}, goods->price};
}

// The price is origin, as in getYuan, and the first of extra stays an entry of its own.
GoodsData getCardsData(std::string_view id) {
  const Goods* card = CfgMgr::getGoods(kMall, kCardsAndPacks, id);
  if (!card || card->items.empty()) return {};
  GoodsData data{{card->items.front()}, card->origin};
  if (!card->extra.empty()) data.items.push_back(card->extra.front());
  return data;
}

GoodsData getOnsaleData(std::string_view id) {
  const Goods* pack = CfgMgr::getGoods(kMall, kOnsale, id);
  return pack ? GoodsData{pack->gift_perday_data, pack->origin} : GoodsData{};
}

GoodsData getGiftPackData(std::string_view id) {
  const Goods* pack = CfgMgr::getGoods(kMall, kCardsAndPacks, id);
  const GiftBag* gift =
      pack && !pack->items.empty() ? CfgMgr::getGiftBag().find(pack->items.front().id) : nullptr;
  if (!gift) return {};
  GoodsData data{gift->items, pack->price};
  if (!gift->random.empty()) combineRewards(data.items, getRewards(8));
  return data;
}

// The pointers lead into the mall's table and own nothing. Goods of cost type 0 drop out when they
// have no pay code; hammers drop out of the props page alone, while the lottery is hidden.
std::vector<const Goods*> getMallPage(int page) {
  std::vector<const Goods*> shown;
  const ShopPage* rows = CfgMgr::getShopPage(kMall, page);
  if (!rows) return shown;
  for (const Goods& goods : rows->goods) {
    const bool isForYuan = goods.cost_type.number() == 0;
    const bool isHammer = page == kProps && !goods.items.empty() &&
                          (goods.items[0].id == ItemId(ID_MC) || goods.items[0].id == ItemId(ID_JC));
    if (isForYuan && purchases().getPayCodeByItemId(goods.id).empty()) continue;
    if (!isHammer || isShowLottery()) shown.push_back(&goods);
  }
  std::ranges::stable_sort(shown, {}, &Goods::px);
  return shown;
}

double getYuan(const Goods& goods) {
  return isGiftCard(goods.id) || CfgMgr::getGoods(kMall, kOnsale, goods.id) ? goods.origin : goods.price;
}

bool isWelfareCard(const Goods& goods) {
  return !goods.gift_perday_id.empty() && firstCount(goods.extra) > 0;
}

bool isSoldOut(const Goods& goods) { return goods.once >= 1 && record().shopItemBuyData.contains(goods.id); }

const Counters& getShopItemBuyData() { return record().shopItemBuyData; }
void recordBuy(std::string_view id) { ++record().shopItemBuyData[std::string(id)]; }

// Goods 46 and 43 also count as bought while one of the listed items is held, even with no
// purchase in the record. Goods on neither the money page nor the cards page have no first
// purchase.
bool isFirstBuy(std::string_view id) {
  const auto has = [](const char* item) { return getItem(item) > 0; };
  if (id == "46" && (has("1120") || has("1202"))) return false;
  if (id == "43" && (has("1141") || has("1206"))) return false;
  if (record().shopItemBuyData.contains(id)) return false;
  return CfgMgr::getGoods(kMall, kMoney, id) || CfgMgr::getGoods(kMall, kCardsAndPacks, id);
}

bool needEquipMark(const ItemId& id) {
  return id.empty() ? session().markbtn : session().equipmark.contains(id);
}

// Raises the item's dot and the button's; clearEquipMark lowers just one, so the button stays
// marked until that is called without an id.
void setEquipMark(const ItemId& id) {
  session().markbtn = true;
  session().equipmark.insert(id);
}

void clearEquipMark(const ItemId& id) {
  if (id.empty())
    session().markbtn = false;
  else
    session().equipmark.erase(id);
}

bool needEquipClothesMark() { return session().markclothes; }
void setEquipClothesMark(bool on) { session().markclothes = on; }

// Counts kinds, not pieces: five of one and one of another make 2.
int getTotalGrass() {
  return int(std::ranges::count_if(CfgMgr::getGrass(),
                                   [](const GrassInfo& row) { return getItem(ItemId(row.id)) > 0; }));
}

}  // namespace game::GameDataMgr
