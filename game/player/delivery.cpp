#include "game/player/delivery.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/scene/timer.h"
#include "engine/system/cipher.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/core/tables/shops.h"
#include "game/player/achieve.h"
#include "game/player/activities.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/currency.h"
#include "game/player/daily.h"
#include "game/player/deeds.h"
#include "game/player/goods.h"
#include "game/player/playerlevel.h"
#include "game/player/ports.h"
#include "game/player/session.h"
#include "game/player/tell.h"
#include "game/player/transaction.h"

namespace game::GameDataMgr {
namespace {

constexpr int kFirstPack = 42, kLastPack = 47;

int packNumber(std::string_view goods) {
  const int64_t n = ItemId(goods).number();
  return goods.size() == 2 && n >= kFirstPack && n <= kLastPack ? int(n) : 0;
}

void countPack(int pack) {
  did(Deed::PackTaken);
  countAchievementByType(std::to_string(25 + pack - kFirstPack));  // each has one of its own
}

engine::Value notice(std::string_view goods, const Rewards& items) {
  return engine::Value::Map{{"id", goods}, {"data", toValue(items)}};
}

// All of them, however old: a device that was away for long may still hold one for open.
bool wasGiven(std::string_view owed) {
  const Texts& given = record().deliveredOrders;
  return !owed.empty() && std::ranges::find(given, owed) != given.end();
}

auto listAsGiven(std::string_view owed) {
  return [owed](SaveRecord& record) {
    if (!owed.empty()) record.deliveredOrders.emplace_back(owed);
  };
}

// Whether the player would see anything of it: a typing error in a pack must not pass for a gift.
bool isKnown(const ItemId& id) {
  if (id.isBuff()) return PlayerBuffManager::getBuffCfg(id.text());
  if (id.isPiece()) return CfgMgr::getEquipInfo().find(id.base());
  if (PackageDataManager::isValidId(id)) return CfgMgr::getMaterial().find(id);
  const bool isCounted = id.text().size() == 5 && id.text()[0] == '9';  // money, tickets, cards
  return isCounted || id == ItemId(ID_EXP) || CfgMgr::getGrass().find(id);
}

// More than the bar ever holds fits as soon as too little for a fight is left: few get down to nothing.
bool hasRoom(const Rewards& things) {
  const int64_t fight = getVitCostByBattleId(ItemId());
  int64_t vit = 0;
  for (const Reward& thing : things)
    if (thing.id == ItemId(ID_TL)) vit += thing.num;
  return vit == 0 || getVit() < fight || hasRoomForVit(vit);
}

// A card has told its days and has no picture.
Rewards toShow(std::string_view goods, const Rewards& items) {
  return {items.begin() + (isGiftCard(goods) && !items.empty()), items.end()};
}

// What the operators add to a gift pack for a while.
Rewards rebateOf(int pack) {
  const std::string name = "gift_" + std::to_string(pack);
  if (pack <= kFirstPack || ports().net->onlineParam(name + "_switch", "0") != "1") return {};
  const int64_t money = engine::Value(ports().net->onlineParam(name + "_back", "0")).integer();
  return money > 0 ? Rewards{{ID_YB, money}} : Rewards{};
}

}  // namespace

int64_t addCardDays(std::string_view goods, const ItemId& card) {
  const Goods* row = CfgMgr::getGoods(1, 5, goods);
  int64_t& days = record().GiftCardDays[card.text()];
  days += row ? row->gift_days : 0;
  EventPointMgr::addValue(card.text(), 1);
  ports().ui->toast("购买成功,剩余领奖天数:" + std::to_string(days));
  return days;
}

Delivery deliverGoods(std::string_view goods, DeliveryKind kind, std::string_view owed) {
  if (wasGiven(owed)) return {};
  const bool isCard = isGiftCard(goods);
  const int pack = packNumber(goods);
  GoodsData data = pack ? getGiftPackData(goods) : getGoodsData(goods, true, isFirstBuy(goods));
  const bool isPaid = kind == DeliveryKind::Paid || kind == DeliveryKind::PaidLate;
  if (isPaid && !data.items.empty())
    for (const Reward& more : rebateOf(pack)) data.items.push_back(more);
  Delivery delivery{data.items, data.price};
  if (!delivery) {
    engine::logError("nothing to deliver for the goods " + std::string(goods));
    return delivery;
  }
  const int64_t price = int64_t(data.price);
  const bool isLate = kind == DeliveryKind::PaidLate, isRedeemed = kind == DeliveryKind::Redeemed;
  Transaction(isRedeemed ? "recharge" : "shop")
      .give(data.items)
      .bought(data.price)
      .paid()
      .mark(listAsGiven(owed))
      .mark([&](SaveRecord&) {
        recordBuy(goods);
        did(Deed::RealMoney, price);
        tongji("rmb", price);
        did(Deed::GoodsDelivered);
        if (pack) countPack(pack);
        if (isCard) delivery.cardDays = addCardDays(goods, data.items.front().id);
        const bool isSoldOnce = CfgMgr::getGoods(1, 22, goods);  // also to whom a code gave it
        if (isSoldOnce) PlayerDataManager::recordOnsaleStatus(goods);
        if (!isPaid) return;
        if (isSoldOnce) did(Deed::PackBought);
        addCostAmount(data.price);
        did(Deed::Paid);
        ports().stats->paymentSuccess(owed, goods, data.price);
      })
      .commit();
  // The shop shows what came when the pay desk has gone; the hub does when the shop has gone too.
  if (isLate)
    combineRewards(session().arrived, toShow(goods, data.items));
  else if (isCard || isRedeemed)
    tell::post(GB_EVENT_CARD_BUY_SUCCESS, notice(goods, data.items));
  else
    engine::scheduleOnce(engine::kForever, 1, [goods = std::string(goods), items = data.items] {
      if (!Notification::postNotification(GB_EVENT_ON_BUY_SUCCESS, notice(goods, items)))
        combineRewards(session().arrived, items);
    });
  return delivery;
}

Delivery restoreGoods(std::string_view goods) {
  return isFirstBuy(goods) ? deliverGoods(goods, DeliveryKind::Restored) : Delivery{};
}

Redeemed redeem(const Pack& pack, std::string_view source) {
  using End = Redeemed::End;
  const std::string owed = engine::md5(pack.code);  // others may see the record, and would use the code
  if (wasGiven(owed)) return {End::GivenBefore};
  if (pack.type != "awards" && pack.type != "makeup") {
    const Delivery given = deliverGoods(pack.type, DeliveryKind::Redeemed, owed);
    return {given ? End::Given : End::Unknown, toShow(pack.type, given.items)};
  }
  Rewards things = parseItemStr(pack.data);
  std::erase_if(things, [&](const Reward& thing) {
    const bool isGood = thing.num > 0 && isKnown(thing.id);
    if (!isGood) engine::logError("the code " + pack.code + " gives nothing for " + thing.id.text());
    return !isGood;
  });
  if (things.empty()) return {End::Unknown};
  if (!hasRoom(things)) {
    ports().ui->toast("体力装不下这么多");
    return {End::NoRoom};
  }
  Transaction(std::string(source)).give(things).paid().mark(listAsGiven(owed)).commit();
  return {End::Given, std::move(things)};
}

bool isRedeemed(std::string_view code) { return !code.empty() && wasGiven(engine::md5(std::string(code))); }

}  // namespace game::GameDataMgr
