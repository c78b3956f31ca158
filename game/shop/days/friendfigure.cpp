/*
 * Puts a dressed role figure under a node; the toasting one is the plain one with a looped
 * animation and a bowl hung on the hand node, if the figure has such a node.
 */
#include "game/shop/days/friendfigure.h"

#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"

namespace game {
using namespace engine;

RoleFigure& addFriend(Node& place, bool facesRight, float size, std::string_view clothes) {
  RoleFigure& she = UIUtil::showRole(place, {}, facesRight, false, size);
  // Returning here leaves the look that showRole gave.
  if (clothes.empty()) return she;
  SaveRecord look;
  look.curClothes = ItemId(clothes);
  she.changeShow(look);
  return she;
}

RoleFigure& addToast(Node& place, bool facesRight, float size, std::string_view clothes) {
  RoleFigure& she = addFriend(place, facesRight, size, clothes);
  she.playAnimation("toast", true);
  she.freeHands();
  if (Node* hand = she.body().follow("hand-near")) {
    Sprite& bowl = hand->add<Sprite>("ui/invite/wine-bowl.png");
    bowl.setScale(0.55f);
    bowl.setY(12);
  }
  return she;
}

}  // namespace game
