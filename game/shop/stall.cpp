#include "game/shop/stall.h"

#include "engine/scene/director.h"
#include "game/ui/moneyinfo.h"
#include "game/ui/talkframe.h"

namespace game {
using namespace engine;

Figure& standKeeper(Node& place, Vec2 feet, const Keeper& keeper) {
  const std::string files(keeper.skeleton);
  Figure& figure = place.add<Figure>(files + ".json", std::vector{files + ".atlas"}, keeper.size);
  figure.setPosition(feet);
  figure.setScaleX(-1);
  figure.setAnimation(keeper.animation, true);
  if (keeper.words.empty()) return figure;
  TalkFrame& balloon = place.add<TalkFrame>(keeper.words);
  balloon.setPosition(feet + keeper.wordsAt);
  balloon.setScale(0.74f);
  balloon.setZ(6);
  balloon.setCascadeBelow(true);
  balloon.setOpacity(0);
  balloon.run(sequence(delay(0.5), fadeIn(0.2), delay(4), fadeOut(0.4), removeSelf()));
  return figure;
}

RadioMenu& hangSigns(Node& content, const std::vector<std::string>& captions) {
  RadioMenu& signs = content.add<RadioMenu>();
  signs.setPosition(262, 502);
  signs.addTabs(captions, {172, 84}, -8, "ui/stall/sign");
  for (int i = 1; i <= signs.count(); ++i)  // the board hangs on cords
    for (Node* caption : signs.getItem(i)->children()) caption->setY(caption->y() - 6);
  return signs;
}

void showPurse(Node& place) {
  const Scene* scene = director().running();
  if (place.children().empty() && !(scene && scene->child("topbar"))) place.add<MoneyInfo>();
}

}  // namespace game
