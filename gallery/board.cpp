/*
 * Readies the game's data for its own screens and lays out buttons that open them. Each board
 * starts from playerStage(), so by the time a button can be pressed the switches, interface and
 * player record are set up.
 */
#include "gallery/board.h"

#include "engine/widget/layout.h"
#include "engine/widget/widget.h"
#include "game/core/switches.h"
#include "game/player/currency.h"
#include "game/player/fighting.h"
#include "game/ui/playerui.h"
#include "game/ui/uiscreens.h"

namespace gallery {
using namespace engine;
using namespace game;

New<Node> playerStage() {
  // A local static is initialised once, so later stages neither boot again nor add more money.
  static const bool once = [] {
    switches().boot();
    bindPlayerUi();
    addUiScreens();
    for (const char* sheet : {"icons/package/packageicons.plist", "commonUI.plist"})
      pictures().loadSheet(sheet);
    if (GameDataMgr::record().asset.empty()) SaveManager::upgradeData();
    GameDataMgr::addMoney(2000);
    GameDataMgr::calcFighting();
    return true;
  }();
  (void)once;
  return stage();
}

New<Node> board(const std::vector<Entry>& entries) {
  auto show = playerStage();
  constexpr int kColumns = 4;
  int i = 0;
  for (const Entry& entry : entries) {
    auto button = styled<Button>("dark");
    button->setName(entry.id);
    button->setSize({206, 64});
    button->setText(entry.text, 22);
    // Rows fill from the left and go downwards: entry 5 is in column 1 of row 1, at (350, 412).
    button->setPosition(120 + 230 * float(i % kColumns), 500 - 88 * float(i / kColumns));
    button->onClick(entry.open);
    show->addChild(std::move(button));
    ++i;
  }
  return show;
}

}  // namespace gallery
