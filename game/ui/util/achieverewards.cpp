/*
 * Looks up, counts and takes achievement rewards, all through the list of open rows from
 * getOpenAchieveRewards.
 */
#include "game/ui/util/achieverewards.h"

#include <limits>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/tasks.h"
#include "game/player/achieve.h"

namespace game::UIUtil {
using namespace GameDataMgr;

std::optional<double> getNextAchieveValue() {
  // The largest double as limit also lets in rows that the points don't reach yet; the first is
  // the next.
  const std::vector<int> open = getOpenAchieveRewards(std::numeric_limits<double>::max());
  return open.empty() ? std::nullopt : std::optional(CfgMgr::getAchievementReward().find(open[0])->value);
}

int64_t countAchieveRewards() { return std::ssize(getOpenAchieveRewards()); }

Rewards checkAchiveValueReward() {
  Rewards all;
  for (const int row : getOpenAchieveRewards()) combineRewards(all, takeAchieveReward(row).got);
  return all;
}

}  // namespace game::UIUtil
