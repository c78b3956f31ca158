// Draws that the player pays for: the chime bells with a wooden or a golden hammer, and the fortune-teller.
#pragma once
#include "game/player/transaction.h"

namespace game::Lottery {

int table();  // 1 to 5, by the player's level
// One prize of a pool: "1" the common one, "2" the first prizes of a golden hammer. The last zone yields when
// all were passed over.
Rewards drawPrize(int table, std::string_view pool);
// Takes the ticket and gives one prize, or ten.
Transaction::Outcome strike(bool golden);

Reward fortune(std::string_view kind);  // "1" for premium money, "2" for copper; a count below 0 is a loss

}  // namespace game::Lottery
