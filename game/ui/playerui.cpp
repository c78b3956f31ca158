/*
 * Connects the rules to the screens: one PlayerUi, bound to ports(), passes their calls on to
 * UIUtil and Screens. The shell's toasts take the same way, and "anotherplayer" clears what was
 * waiting for the last player.
 */
#include "game/ui/playerui.h"

#include "engine/scene/director.h"
#include "engine/scene/events.h"
#include "engine/system/shell.h"
#include "game/player/ports.h"
#include "game/player/session.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"
#include "game/ui/util/lvlups.h"
#include "game/ui/util/prompts.h"
#include "game/ui/util/toasts.h"

namespace game {
namespace {

struct PlayerUi : PlayerPorts::Ui {
  void toast(std::string_view text) override { UIUtil::toast(text); }
  void pushAchievement(std::string_view id) override { UIUtil::pushAchievement(id); }
  void pushLvlUpDialog(int kind, const engine::Value& data) override { UIUtil::pushLvlUpDialog(kind, data); }
  void confirm(std::string_view content, std::function<void()> agreed) override {
    // With nothing running the question is dropped, and agreed is not called.
    if (!engine::director().running()) return;
    UIUtil::ask({.content = std::string(content), .surefunc = std::move(agreed)}, nullptr, depth::kDetail);
  }
  void openShortcut(std::string_view place, int page) override { Screens::open(place, {{"idx", page}}); }
};

// Whoever plays next on this machine hears nothing of what the last one reached and got.
void forgetPlayer() {
  UIUtil::forgetAchievements();
  UIUtil::forgetLvlUps();
  // Kept aside because the reset of the session on the next line would wipe it.
  std::string name = GameDataMgr::session().platomName;  // of the new one
  GameDataMgr::session() = {};
  GameDataMgr::session().platomName = std::move(name);
}

}  // namespace

void bindPlayerUi() {
  // Static, since ports() gets its address and uses it after this function has returned.
  static PlayerUi ui;
  ports().bind(&ui);
  engine::events().listen("anotherplayer", engine::kForever, [](const engine::Event&) { forgetPlayer(); });
  engine::shell().onToast = [](const std::string& text) { UIUtil::toast(text); };
}

}  // namespace game
