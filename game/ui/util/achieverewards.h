// The rewards for achievement points: what comes next, how many wait, and taking them.
#pragma once
#include <cstdint>
#include <optional>

#include "game/core/reward.h"

namespace game::UIUtil {

std::optional<double> getNextAchieveValue();  // points for the first reward that was not taken
int64_t countAchieveRewards();                // reached and not taken
Rewards checkAchiveValueReward();             // takes all of those

}  // namespace game::UIUtil
