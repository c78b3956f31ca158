/*
 * Gathers nodes in a column, then measures them, sizes the background and moves the whole onto the
 * screen. The nodes must all be added before doLayout, which alone gives them their places. On
 * entering the scene it fades in and starts to listen for the touch or back key that closes it.
 */
#include "game/ui/itemtip.h"

#include <algorithm>

#include "game/ui/softly.h"

namespace game {
using namespace engine;
namespace {
constexpr float hInterval = 20, vInterval = 15;
}

ItemTip::ItemTip(Vec2 point, Side side) : pp_(point), side_(side) {
  bg_ = &add<Sprite>("ui/main/zur-shuzitanchuang.png");
  bg_->setSize({100, 100});
  column_ = &bg_->add<Node>();
}

void ItemTip::addItem(New<Node> node, float vPadding) {
  elems_.push_back({&column_->addChild(std::move(node)), vPadding});
}

// Moves pp_ itself, so a second call would start from the shifted point.
void ItemTip::doLayout() {
  float height = 0, width = 0;
  for (const auto& [node, vPadding] : elems_) {
    height += node->height() + vPadding;
    width = std::max(width, node->width());
    node->setAnchor(0.5f, 0.5f);
    // Counted down from the column's top: a node 40 high lies at -20, and the next, 20 high with
    // padding 10, at -60.
    node->setPosition(0, -(height - node->height() / 2));
  }
  const Size size{width + 2 * hInterval, height + 2 * vInterval};
  bg_->setSize(size);
  // The column's origin is the top of its contents, vInterval below the bubble's upper edge.
  column_->setPosition(size.width / 2, size.height / 2 + height / 2);

  if (side_ == Side::Below) pp_.y -= size.height;
  const Rect box{pp_.x - size.width / 2, pp_.y, size.width, size.height};
  // An overhang of 30 on the left pushes it 30 to the right, and the other way round.
  pp_.x += std::max(0.f, -box.left()) - std::max(0.f, box.right() - kScreen.width);
  pp_.y += std::max(0.f, -box.bottom()) - std::max(0.f, box.top() - kScreen.height);
  setPosition(pp_.x, pp_.y + size.height / 2);
}

void ItemTip::onEnter() {
  setOpacity(0);
  run(fadeIn(0.15));
  // Beside it, what lies there gets the touch all the same.
  listenTouch({.began =
                   [this](const Touch& touch) {
                     const bool isOnIt = bg_->hits(bg_->toLocal(touch.point));
                     closeSoftly(*this);
                     return isOnIt;
                   },
               .anywhere = true});
  listenBack([this] { closeSoftly(*this); });
}

}  // namespace game
