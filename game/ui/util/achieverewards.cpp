#include "game/ui/util/achieverewards.h"

#include <limits>
#include <vector>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/tasks.h"
#include "game/player/achieve.h"
#include "game/player/profile.h"

namespace game::UIUtil {
namespace {

struct Open {
  int number;  // from 1
  const AchievementReward* row;
};

// Those that were not taken yet, in the table's order; at the most for so many points.
std::vector<Open> openRewards(double points) {
  std::vector<Open> open;
  const std::vector<int>& taken = GameDataMgr::getStatusAchieveValue();
  for (size_t i = 1; i <= CfgMgr::getAchievementReward().size(); ++i) {
    const AchievementReward* row = CfgMgr::getAchievementReward().find(std::to_string(i));
    if (row && row->value <= points && !taken[i - 1]) open.push_back({int(i), row});
  }
  return open;
}

std::vector<Open> reached() { return openRewards(double(GameDataMgr::getAchieveValue())); }

}  // namespace

std::optional<double> getNextAchieveValue() {
  const std::vector<Open> open = openRewards(std::numeric_limits<double>::max());
  return open.empty() ? std::nullopt : std::optional(open[0].row->value);
}

int64_t countAchieveRewards() { return std::ssize(reached()); }

Rewards checkAchiveValueReward() {
  Rewards all;
  for (const Open& open : reached()) {
    GameDataMgr::setStatusAchieveValueSure(open.number);
    combineRewards(all, open.row->reward);
  }
  return all;
}

}  // namespace game::UIUtil
