// Those whose goods are drawn: the one who waits between two stages, and the one in the dream, where there
// are lots to be drawn besides.
#pragma once
#include "game/player/transaction.h"

namespace game {
struct Goods;
}

namespace game::Merchants {

// Between two stages: up to six weapons to throw at half their price, the first place for an ornament that
// she has none of.
std::vector<const Goods*> drawWares();
Reward warePrice(const Goods& ware);
Transaction::Outcome buyWare(const Goods& ware);
Reward newWaresPrice(int times);  // that many were drawn before: 20, 50, 100, then always 200
Transaction::Outcome payNewWares(int times);

std::string strengthOf(const ItemId& id);  // the buff that it gives at once, as food does; or nothing

// In the dream: each is sold once.
struct Offer {
  Reward item, price;
};
std::vector<Offer> drawDream();
// Food that gives strength is eaten at once. What a better strength would refuse is refused before it is
// paid.
Transaction::Outcome buyDream(const Offer& offer);

// A lot gives something, takes something or says nothing. What it takes is never more than there is.
struct Lot {
  Transaction::Outcome deal;
  Reward drawn;      // as the lot says it; without an id it says nothing
  int64_t lost = 0;  // how much it took
};
Reward lotPrice(std::string_view kind);  // "1" for premium money, "2" for copper
Lot drawLot(std::string_view kind);

}  // namespace game::Merchants
