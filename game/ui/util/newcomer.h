// Prompts that lead new players: a pointing finger, choices of two, what a stage opens, first gifts.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "game/ui/dialogsurelayer.h"

namespace game::UIUtil {

void showFinger(engine::Node& target, float x, float y);
void hideFinger(engine::Node& target);

// The right choice is the dialog's "yes".
DialogSureLayer& showSelectDlg(engine::Node& target, std::string_view text, std::string_view left,
                               std::function<void()> onLeft, std::string_view right,
                               std::function<void()> onRight);
DialogSureLayer& skipGuideDlg(std::function<void()> goOn, std::function<void()> skip);

// Pays the stamina and begins a trial; `tag` is its list, to which the player comes back. False: not paid.
bool enterTimeLimit(const std::string& id, std::string_view tag);

// Lessons, see game/ui/lesson.h: 1001 to 3003. `closeback` comes when it is over. A screen that teaches
// starts its own on entering; what it does at a tap, it hears as a notification ("zhuangbei", "tianjia" …).
void showGuide(int id, std::function<void()> closeback = nullptr);
bool isGuideShown();

// What passing a stage opens; without anything it goes on at once.
void showGNDlg(engine::Node& target, int main, int sub, std::function<void()> go,
               std::function<void()> no = nullptr);
void showGuideRewards(engine::Node& target, std::function<void()> done);
void show30minTili(engine::Node& target);
void showQiRiDlg(engine::Node& target);
engine::Node* showBaoZangPrizeDlg(engine::Node* target = nullptr);
engine::Node* showDearDLg(engine::Node* target = nullptr);
engine::Node* showTryDlg(engine::Node* target, std::function<void()> go);

}  // namespace game::UIUtil
