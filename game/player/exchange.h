// Two merchants sell from one page of goods: each lays out six things drawn from it, and draws anew after
// some hours, or at once for money. What they laid out and what is left of it stays in the record.
#pragma once
#include "game/player/transaction.h"

namespace game::Exchange {

enum class Who { Honour, Tavern };  // paid in honour, in shop coins

// Draws them when there are none yet.
const std::vector<ShopPart::Offered>& offers(Who who);
bool drawWhenDue(Who who);  // true: the time was over, and began again
Reward redrawPrice(Who who);
Transaction::Outcome payRedraw(Who who);  // the time goes on as it was
// `index` from 0. The hall of honour hands out all that is left, the tavern's merchant one.
Transaction::Outcome buy(Who who, size_t index);

}  // namespace game::Exchange
