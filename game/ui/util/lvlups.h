// What the player has reached, told by one dialog after the other once he is back in a quiet moment.
#pragma once
#include <functional>
#include <vector>

#include "engine/base/value.h"
#include "engine/scene/node.h"

namespace game::UIUtil {

enum LvlUp {
  kLevelRose = 1001,   // {"lvstart", "lvend"}
  kRankRose = 1002,    // {"flstart", "flend"}
  kNewSkill = 1003,    // {"skillId"}
  kNewChapter = 1004,  // these two are told elsewhere: never kept
  kNewMode = 1005,
};
void pushLvlUpDialog(int kind, const engine::Value& record);
void forgetLvlUps();  // of a player who has left
// On the holder, or on the running scene. Kinds that are left out wait for a later call. Calls back when all
// is told, at once where nothing is.
void popLvlupDlg(engine::Node* holder = nullptr,
                 std::vector<int> kinds = {kLevelRose, kRankRose, kNewSkill, kNewChapter, kNewMode},
                 std::function<void()> told = nullptr);
void showRoleLvlUpDlg(engine::Node* holder = nullptr);  // what the last battle brought

}  // namespace game::UIUtil
