/*
 * Builds the row of hanging signs that switches pages, and puts a purse where no visible top bar
 * shows the money.
 */
#include "game/shop/stall.h"

#include "game/ui/moneyinfo.h"
#include "game/ui/rootscene.h"

namespace game {
using namespace engine;

RadioMenu& hangSigns(Node& content, const std::vector<std::string>& captions) {
  RadioMenu& signs = content.add<RadioMenu>();
  signs.setPosition(262, 502);
  signs.addTabs(captions, {172, 84}, -8, "ui/stall/sign");
  for (int i = 1; i <= signs.count(); ++i)  // the board hangs on cords
    for (Node* caption : signs.getItem(i)->children()) caption->setY(caption->y() - 6);
  return signs;
}

void showPurse(Node& place) {
  RootScene* scene = RootScene::running();
  const Node* bar = scene ? scene->topBar() : nullptr;  // some menus hide it
  // A place that already has children is left alone, so entering again adds no second purse.
  if (place.children().empty() && !(bar && bar->isVisible())) place.add<MoneyInfo>();
}

}  // namespace game
