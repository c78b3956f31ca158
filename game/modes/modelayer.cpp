/*
 * Loads a menu's layout, keeps its counts up to date and leads into battle, for the menus derived
 * from it. They wire buttons and texts by name through page_, fill in showCounts(), and call
 * fight() at the end of their own checks.
 */
#include "game/modes/modelayer.h"

#include "engine/system/files.h"
#include "game/core/constants.h"
#include "game/core/notification.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;

ModeLayer::ModeLayer(std::string_view layout, std::string_view page, std::string_view ground)
    : page_(UIUtil::bindWidget(addChild(CsbLoader::createNode(layout)), page)) {
  if (!ground.empty()) {
    Node& behind = *CsbLoader::playCsbEffect(*this, ground, Vec2{}, {}, true);
    behind.setName("ground");
    // Below the page, although it is added after it.
    behind.setZ(-1);
  }
  listenTouch({});
}

void ModeLayer::onEnter() {
  MainEnterSceneLayer::onEnter();
  // Called here and not in the constructor, where the derived class doesn't exist yet and its
  // showCounts() would not be reached.
  showCounts();
  for (const char* changes : {EVENT_NEW_DAY, UI_EVENT_REFRESH_PACKAGE_COUNT})
    gameAddListener(changes, *this, [this](const Value&) { showCounts(); });
}

void ModeLayer::press(std::string_view button, std::function<void()> act) {
  UIUtil::bindTouchEvent_CCBUTTON(page_, button, std::move(act));
}

void ModeLayer::write(std::string_view text, std::string_view words) { UIUtil::setText(page_, text, words); }

void ModeLayer::showText(std::string_view file) {
  Screens::openOn(*this, depth::kPrompt, "app.layer.GameInfoDlg",
                  {{"content", files().read("info/" + std::string(file))}});
}

void ModeLayer::fight(Util::BattleType type, Value::Map with) {
  // Nothing here sets the flag back, so one menu starts one fight, and a second press is dropped
  // before another loading scene opens.
  if (std::exchange(isGoing_, true)) return;
  with.emplace_back("scene", int(SCENE_ID_BATTLE));
  with.emplace_back("type", int(type));
  Screens::open("app.scenes.LoadScene", ScreenArguments(Value(std::move(with))));
}

}  // namespace game
