// Going into a fight: the stamina that it costs, and what its mode takes besides. All of it goes in one step,
// or nothing does.
#pragma once
#include "game/player/transaction.h"

namespace game::Entry {

// `battle` is the id under which the cost stands; `source` names the deal in the statistics.
Transaction::Outcome pay(const ItemId& battle, std::string_view source);
Transaction::Outcome payOffer(std::string_view offer);  // and one of the day's attempts
Transaction::Outcome payTreasure(const ItemId& map);    // and the map

}  // namespace game::Entry
