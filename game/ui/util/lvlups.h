// What the player has reached, told by one dialog after the other once he is back in a quiet moment.
#pragma once
#include <functional>
#include <vector>

#include "engine/base/value.h"
#include "engine/scene/node.h"
#include "game/player/ports.h"

namespace game::UIUtil {

using enum LvlUp;
void pushLvlUpDialog(int kind, const engine::Value& record);  // new chapters and modes are told elsewhere
void forgetLvlUps();                                          // of a player who has left
// On the holder, or on the running scene. Kinds that are left out wait for a later call. Calls back when all
// is told, at once where nothing is.
void popLvlupDlg(engine::Node* holder = nullptr,
                 std::vector<int> kinds = {kLevelRose, kRankRose, kNewSkill, kNewChapter, kNewMode},
                 std::function<void()> told = nullptr);
void showRoleLvlUpDlg(engine::Node* holder = nullptr);  // what the last battle brought
bool isLvlUpShown();

}  // namespace game::UIUtil
