// Hands out goods of the mall: those paid for with real money, bought once before, or named by a code or a
// mail.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

struct Delivery {
  Rewards items;
  double price = 0;
  int64_t cardDays = 0;  // welfare cards: days on which they still give
  explicit operator bool() const { return !items.empty(); }
};
enum class DeliveryKind { Paid, Restored, Redeemed };
// Everything is on the disk and uploaded before it returns; the shop hears of it a second later. Nothing
// happens for goods that no shop has, nor for an order that was delivered before.
Delivery deliverGoods(std::string_view goods, DeliveryKind kind = DeliveryKind::Paid,
                      std::string_view order = "");
// For codes and mails.
Delivery rechargePayPoint(std::string_view goods);
// On a new device: what can be bought once only comes back, unless it is there already.
Delivery restoreGoods(std::string_view goods);

}  // namespace game::GameDataMgr
