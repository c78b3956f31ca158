// Hands out what was paid for with real money, or what a code or a mail stands for.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

struct Delivery {
  Rewards items;
  double price = 0;
  int64_t cardDays = 0;  // welfare cards: days on which they still give
  explicit operator bool() const { return !items.empty(); }
};
// Everything is on the disk and uploaded before it returns. A restored or redeemed goods was not paid for
// now. Nothing happens for goods that no shop has, nor for an order that was delivered before.
Delivery deliverGoods(std::string_view goods, bool paid = true, std::string_view order = "");

}  // namespace game::GameDataMgr
