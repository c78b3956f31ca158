// What the player has reached, told by one dialog after the other once he is back in a quiet moment; and the
// rewards for achievement points.
#pragma once
#include <optional>
#include <vector>

#include "engine/base/value.h"
#include "engine/scene/node.h"
#include "game/core/reward.h"

namespace game::UIUtil {

enum LvlUp {
  kLevelRose = 1001,   // {"lvstart", "lvend"}
  kRankRose = 1002,    // {"flstart", "flend"}
  kNewSkill = 1003,    // {"skillId"}
  kNewChapter = 1004,  // these two are told elsewhere: never kept
  kNewMode = 1005,
};
void pushLvlUpDialog(int kind, const engine::Value& record);
// On the holder, or on the running scene. Kinds that are left out wait for a later call.
void popLvlupDlg(engine::Node* holder = nullptr,
                 std::vector<int> kinds = {kLevelRose, kRankRose, kNewSkill, kNewChapter, kNewMode});
void showRoleLvlUpDlg(engine::Node* holder = nullptr);  // what the last battle brought

std::optional<double> getNextAchieveValue();  // points for the first reward that was not taken
Rewards checkAchiveValueReward();             // takes all that were reached; the caller grants them

}  // namespace game::UIUtil
