// The seven realms of the rankings: the scores of all stages lead from one to the next, and each has a
// reward.
#pragma once
#include <vector>

#include "game/player/transaction.h"

namespace game::GameDataMgr {

std::vector<int> getDueRealms();  // reached, their reward still waits; the lowest first
Transaction::Outcome claimRealm(int level);

}  // namespace game::GameDataMgr
