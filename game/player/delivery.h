// Hands out goods of the mall: those paid for with real money, bought once before, or named by a code; and
// the packs that the service gives for codes.
//
// Whoever owes the player something (this device for an order, the service for a code) owes it until the
// service holds a record that lists it. So the same may be asked for twice, on two devices or after a death
// of the game; the record lists what was given and gives it once.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

struct Delivery {
  Rewards items;
  double price = 0;
  int64_t cardDays = 0;  // welfare cards: days on which they still give
  explicit operator bool() const { return !items.empty(); }
};
enum class DeliveryKind {
  Paid,      // the shop hears of it a second later, and shows it
  PaidLate,  // no shop waits for it any more: the hub shows it
  Restored,
  Redeemed,
};
// Everything is on the disk before it returns, and on its way to the service. `owed` names the order or the
// code that it is given for. Nothing happens for goods that no shop has, nor for what was given before.
Delivery deliverGoods(std::string_view goods, DeliveryKind kind = DeliveryKind::Paid,
                      std::string_view owed = "");
// A card was bought: answers the days on which it gives something from now on, and tells the player.
int64_t addCardDays(std::string_view goods, const ItemId& card);
// On a new device: what can be bought once only comes back, unless it is there already.
Delivery restoreGoods(std::string_view goods);

// What the service answers to a code, typed in or out of a letter.
struct Pack {
  std::string code;
  std::string type;  // "awards" or "makeup": the things in `data`; else goods of the mall
  std::string data;
};
struct Redeemed {
  enum class End {
    Given,
    GivenBefore,
    NoRoom,  // for its stamina: the player is told, and it waits
    Unknown  // it names nothing that this game has
  } end;
  Rewards things = {};  // to be shown
};
Redeemed redeem(const Pack& pack, std::string_view source);
bool isRedeemed(std::string_view code);

}  // namespace game::GameDataMgr
