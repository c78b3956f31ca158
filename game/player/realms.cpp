/*
 * Lists the realms whose prize is still due and pays one of them as a single deal. claimRealm
 * checks against that same list, and its mark takes the realm off it, so a prize can't be claimed
 * twice.
 */
#include "game/player/realms.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/player/fighting.h"
#include "game/player/profile.h"

namespace game::GameDataMgr {

std::vector<int> getDueRealms() {
  std::vector<int> due;
  const auto& claimed = getStatusFightLevel();
  // Keeps the loop within the flags: with seven of them, a level of 9 counts as 7 and a negative
  // one as 0.
  const int reached = std::clamp(getFightLevel(), 0, int(claimed.size()));
  for (int level = 1; level <= reached; ++level)
    if (claimed[size_t(level - 1)] == 0) due.push_back(level);
  return due;
}

Transaction::Outcome claimRealm(int level) {
  const std::vector<int> due = getDueRealms();
  const FightRank* row = CfgMgr::getRankCfgInfo().find(std::to_string(level));
  return Transaction("rank_prize")
      .need(row && std::ranges::find(due, level) != due.end(), "此境之赏已领")
      .give(row ? row->reward : Rewards())
      .mark([level](SaveRecord&) { setStatusFightLevelSure(level); })
      .commit();
}

}  // namespace game::GameDataMgr
