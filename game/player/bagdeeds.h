// What things of the bag are good for by themselves: eating them, making whole what lies in pieces, learning
// from a book. Each is one step and one save; a refusal changes nothing.
#pragma once
#include "game/player/transaction.h"

namespace game::BagDeeds {

Transaction::Outcome use(const ItemId& id);      // food; medicine waits for a wound
int piecesNeeded(const ItemId& fragment);        // of a map or a book; 0 for what is no fragment
Transaction::Outcome combine(const ItemId& id);  // `got` has the map or the book
Transaction::Outcome study(const ItemId& book);  // a school is learnt once

}  // namespace game::BagDeeds
