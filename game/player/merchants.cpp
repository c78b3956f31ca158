/*
 * Draws wares, dream offers and lots at random, and turns each purchase into one Transaction that
 * checks, takes the price and gives the goods together. The draw functions for wares and offers
 * only choose; paying is a separate call with the chosen entry. A lot is drawn and paid in a
 * single call, since its outcome decides what else the deal must take. Strength from food or buffs
 * runs through strengthOf, so that the buff is given in place of the item.
 */
#include "game/player/merchants.h"

#include <algorithm>
#include <array>

#include "engine/base/random.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/core/tables/shops.h"
#include "game/core/tables/tasks.h"
#include "game/player/achieve.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/clothes.h"
#include "game/player/lottery.h"
#include "game/player/rewards.h"
#include "game/player/weapons.h"

namespace game::Merchants {
namespace {

using namespace GameDataMgr;
namespace Bag = PackageDataManager;

constexpr size_t kPlaces = 6;
constexpr int kLotsAgain = 20, kOrnament = 23;
constexpr int kNewWares = 3;  // a type of daily task
constexpr std::array<int64_t, 4> kNewWaresPrice = {20, 50, 100, 200};

// One whole thing that may go: neither worn nor locked.
ItemId pieceToLose(const ItemId& id) {
  // Matches by base id, so any held piece of that kind will do; an empty id means that none can
  // go.
  for (const auto& [held, item] : Bag::getPackge())
    if (held.base() == id.base() && !Bag::isLock(held) && !Bag::isCurrentEquip(held)) return held;
  return {};
}

}  // namespace

std::string strengthOf(const ItemId& id) {
  if (id.isBuff()) return id.text();
  const Material* food = CfgMgr::getMaterial().find(id);
  return food && food->clbuff > 0 ? std::to_string(food->clbuff) : "";
}

// The first item of a ware alone decides whether it is a weapon, an ornament or passed over. The
// pointers lead into the shop table.
std::vector<const Goods*> drawWares() {
  std::vector<const Goods*> wares, ornaments;
  const ShopPage* page = CfgMgr::getShopPage(2, 6);
  if (!page) return wares;
  for (const Goods& goods : page->goods) {
    if (goods.items.empty()) continue;
    const ItemId& id = goods.items[0].id;
    if (CfgMgr::getHiddenWeapon().find(id))
      wares.push_back(&goods);
    else if (id.kind() == kOrnament && !hasDecortaion(id.base()))
      ornaments.push_back(&goods);
  }
  // A shuffle from the end: each place i - 1 is swapped with a random one from 0 to i - 1, itself
  // included.
  for (size_t i = wares.size(); i > 1; --i)
    std::swap(wares[i - 1], wares[size_t(engine::dice().whole(0, int64_t(i) - 1))]);
  // Put in after the shuffle, to stay first, and before the cut, so that it counts among the six:
  // with six weapons and an ornament the last weapon drops out.
  if (!ornaments.empty())
    wares.insert(wares.begin(), ornaments[size_t(engine::dice().whole(0, int64_t(ornaments.size()) - 1))]);
  if (wares.size() > kPlaces) wares.resize(kPlaces);
  return wares;
}

// Half the price, rounded up: 15 becomes 8.
Reward warePrice(const Goods& ware) { return {ware.cost_type, (int64_t(ware.price) + 1) / 2}; }

Transaction::Outcome buyWare(const Goods& ware) {
  const Reward price = warePrice(ware);
  const Reward thing = ware.items.empty() ? Reward{} : ware.items[0];
  const HiddenWeaponInfo* thrown = CfgMgr::getHiddenWeapon().find(thing.id);
  Transaction deal("mysteriousshop");
  // The limit counts what she already holds: with 95 held and a maxcount of 99, a ware of 10 is
  // refused and nothing is paid.
  deal.need(price.id.number() > 0 && thing.num > 0, "商品已下架")
      .need(!thrown || getItem(thing.id) + thing.num <= thrown->maxcount, "这种暗器带不下这么多。")
      .cost(price.id, price.num)
      .give(ware.items);
  if (thrown)
    deal.mark([&](SaveRecord&) {
      // A kind she never had must be added to her weapons, and it is also chosen when the current
      // choice is not one she owns.
      if (!getHiddenWeaponById(thing.id)) addHiddenWeapon(thing.id);
      if (!getHiddenWeaponById(getCurHiddenWeapon())) setCurHiddenWeapon(thing.id);
    });
  return deal.commit();
}

Reward newWaresPrice(int times) {
  // Clamped to the table: 7 times gives index 3 and so 200, a negative count gives 20.
  return {ID_YB, kNewWaresPrice[size_t(std::clamp(times, 0, int(kNewWaresPrice.size()) - 1))]};
}

Transaction::Outcome payNewWares(int times) {
  const Reward price = newWaresPrice(times);
  return Transaction("mysteriousshop")
      .cost(price.id, price.num)
      .mark([](SaveRecord&) {
        // Within the same deal, so a draw that wasn't paid doesn't count for the daily task.
        for (const Task& task : CfgMgr::getTask())
          if (task.type == kNewWares) recordDailyTask(task.id);
      })
      .commit();
}

std::vector<Offer> drawDream() {
  std::vector<Offer> offers;
  const ShopPage* page = CfgMgr::getShopPage(13, 15);
  // Six draws, each looked up in the shop page by its first item. A draw that is empty or not on
  // the page adds nothing, so there may be fewer than six; one that matches several goods adds
  // them all, hence the cut below.
  for (size_t i = 0; page && i < kPlaces; ++i) {
    const Rewards drawn = getRewardsAll({.index = 9, .id = "13000"});
    if (drawn.empty()) continue;
    for (const Goods& goods : page->goods)
      if (!goods.items.empty() && goods.items[0].id == drawn[0].id)
        offers.push_back({goods.items[0], {goods.cost_type, int64_t(goods.price)}});
  }
  if (offers.size() > kPlaces) offers.resize(kPlaces);
  return offers;
}

Transaction::Outcome buyDream(const Offer& offer) {
  // Decided once for both uses below: the check whether the buff would be accepted, and what is
  // given in place of the item.
  const std::string buff = strengthOf(offer.item.id);
  const bool isOpen = offer.price.id == ItemId(ID_YB) || offer.price.id == ItemId(ID_TQ);
  return Transaction("mysteriousshop", "神秘商店购买道具")
      .need(isOpen && offer.item.num > 0, "未开放购买")
      .need(buff.empty() || PlayerBuffManager::canAddBuff(buff), "已有更高阶buff")
      .cost(offer.price.id, offer.price.num)
      .bought(offer.price)
      .give(Rewards{buff.empty() ? offer.item : Reward{buff, 1}})
      .commit();
}

// A missing row gives 0, which drawLot refuses as not open.
Reward lotPrice(std::string_view kind) {
  const Goods* row = CfgMgr::getGoods(17, 19, kind == "1" ? "17002" : "17001");
  return {kind == "1" ? ID_YB : ID_TQ, row ? int64_t(row->price) : 0};
}

Lot drawLot(std::string_view kind) {
  Lot lot;
  const Reward price = lotPrice(kind);
  std::string buff;
  // A strength that a better one would refuse is no prize: the lot is shaken anew.
  for (int i = 0; i < kLotsAgain; ++i) {
    // Loops only while the lot is a gain whose buff would be refused. After twenty such lots the
    // empty one stays: it says nothing, but its price is still due.
    lot.drawn = Lottery::fortune(kind);
    buff = strengthOf(lot.drawn.id);
    if (lot.drawn.num <= 0 || buff.empty() || PlayerBuffManager::canAddBuff(buff)) break;
    lot.drawn = {};
    // Must go along with the drawn lot, or the empty lot would reach the branch below that removes
    // a buff.
    buff.clear();
  }
  const ItemId& id = lot.drawn.id;
  Transaction draw("zhanbu", "购买占卜");
  draw.need(price.num > 0, "未开放购买").cost(price.id, price.num);
  if (lot.drawn.num > 0 && !id.empty()) {
    draw.give(Rewards{buff.empty() ? lot.drawn : Reward{buff, 1}});
  } else if (!buff.empty()) {
    // Known only when the deal is carried out, since the removal itself tells how much was lost.
    draw.mark([&](SaveRecord&) { lot.lost = PlayerBuffManager::removeBuff(buff); });
  } else if (id.isPiece()) {
    // At most one piece goes, whatever count the lot names.
    const ItemId piece = pieceToLose(id);
    lot.lost = !piece.empty();
    if (lot.lost) draw.cost(piece, 1);
  } else if (!id.empty()) {
    const int64_t held = Bag::isValidId(id) ? Bag::getNum(id) : getItem(id);
    // When the loss is in the same currency as the price, the price is set aside first. With 130
    // held, a price of 100 and a loss of 50, only 30 is taken, so the loss can't make the payment
    // fail.
    lot.lost = std::clamp<int64_t>(held - (id == price.id ? price.num : 0), 0, -lot.drawn.num);
    draw.cost(id, lot.lost);
  }
  lot.deal = draw.commit();
  // A refused deal took nothing, though the loss was already worked out above.
  if (!lot.deal) lot.lost = 0;
  return lot;
}

}  // namespace game::Merchants
