#include "game/player/delivery.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/scene/timer.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/shops.h"
#include "game/player/achieve.h"
#include "game/player/activities.h"
#include "game/player/daily.h"
#include "game/player/goods.h"
#include "game/player/ports.h"
#include "game/player/tell.h"
#include "game/player/transaction.h"

namespace game::GameDataMgr {
namespace {

constexpr int kMoneyPaid = 21, kPurchase = 10016;  // an achievement type and an event counter
constexpr size_t kRemembered = 50;
constexpr int kFirstPack = 42, kLastPack = 47;

int packNumber(std::string_view goods) {
  const int64_t n = ItemId(goods).number();
  return goods.size() == 2 && n >= kFirstPack && n <= kLastPack ? int(n) : 0;
}

void countPack(int pack) {
  countAchievementByType("17");
  countAchievementByType(std::to_string(25 + pack - kFirstPack));
  recordDailyTask("7007001");
}

int64_t addCardDays(std::string_view goods, const ItemId& card) {
  const Goods* row = CfgMgr::getGoods(1, 5, goods);
  int64_t& days = record().GiftCardDays[card.text()];
  days += row ? row->gift_days : 0;
  EventPointMgr::addValue(card.text(), 1);
  ports().ui->toast("购买成功,剩余领奖天数:" + std::to_string(days));
  return days;
}

engine::Value notice(std::string_view goods, const Rewards& items) {
  engine::Value data = engine::Value::list();
  for (const Reward& item : items) {
    engine::Value entry;
    entry.set("id", item.id.text());
    entry.set("num", item.num);
    data.push(std::move(entry));
  }
  engine::Value payload;
  payload.set("id", goods);
  payload.set("data", std::move(data));
  return payload;
}

}  // namespace

Delivery deliverGoods(std::string_view goods, DeliveryKind kind, std::string_view order) {
  const Texts& delivered = record().deliveredOrders;
  if (!order.empty() && std::find(delivered.begin(), delivered.end(), order) != delivered.end()) return {};
  const bool isCard = isGiftCard(goods);
  const int pack = packNumber(goods);
  const GoodsData data = pack ? getGiftPackData(goods) : getGoodsData(goods, true, isFirstBuy(goods));
  Delivery delivery{data.items, data.price};
  if (!delivery) {
    engine::logError("nothing to deliver for the goods " + std::string(goods));
    return delivery;
  }
  const int64_t price = int64_t(data.price);
  const bool isRedeemed = kind == DeliveryKind::Redeemed;
  Transaction(isRedeemed ? "recharge" : "shop")
      .give(data.items)
      .bought(data.price)
      .paid()
      .mark([&](SaveRecord& record) {
        if (!order.empty()) record.deliveredOrders.emplace_back(order);
        if (record.deliveredOrders.size() > kRemembered)
          record.deliveredOrders.erase(record.deliveredOrders.begin());
        recordBuy(goods);
        setAchieveProgressByType(kMoneyPaid, getAchieveProgressByType(kMoneyPaid) + price);
        countAchievementByType("18", price);
        tongji("rmb", price);
        recordDailyTask("7008001");
        if (pack) countPack(pack);
        if (isCard) delivery.cardDays = addCardDays(goods, data.items.front().id);
        if (kind != DeliveryKind::Paid) return;
        addCostAmount(data.price);
        EventPointMgr::addValue(kPurchase);
        ports().stats->paymentSuccess(order, goods, data.price);
      })
      .commit();
  // The shop shows what came when the pay desk has gone.
  if (isCard || isRedeemed)
    tell::post(GB_EVENT_CARD_BUY_SUCCESS, notice(goods, data.items));
  else
    engine::scheduleOnce(engine::kForever, 1,
                         [told = notice(goods, data.items)] { tell::post(GB_EVENT_ON_BUY_SUCCESS, told); });
  return delivery;
}

Delivery rechargePayPoint(std::string_view goods) { return deliverGoods(goods, DeliveryKind::Redeemed); }

Delivery restoreGoods(std::string_view goods) {
  return isFirstBuy(goods) ? deliverGoods(goods, DeliveryKind::Restored) : Delivery{};
}

}  // namespace game::GameDataMgr
