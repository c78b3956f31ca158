// Buying with the game's own money, and selling from the bag.
#pragma once
#include "game/player/transaction.h"

namespace game::Trade {

Reward getItemValueById(const ItemId& id);  // what one of it sells for
// Units: the same id several times for several of a stack. What is worn or locked by now stays out of it.
Transaction::Outcome sell(const std::vector<ItemId>& units);

// Goods of a shop's page. Copper of the mall comes with its bonus.
Transaction::Outcome buy(int shop, int page, std::string_view goods, int64_t num = 1);
Reward refillPrice();  // of all the stamina that is missing
Transaction::Outcome refillVit();
Transaction::Outcome widenBag();  // six more cells

}  // namespace game::Trade
