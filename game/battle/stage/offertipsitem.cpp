/*
 * Shows a condition's short text with a tick and a cross beside it, both hidden until mark() shows
 * one and hides the other.
 */
#include "game/battle/stage/offertipsitem.h"

#include "engine/draw/sprite.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/ui/colors.h"

namespace game {
using namespace engine;
namespace {

Node& sign(Node& parent, const char* picture) {
  Sprite& made = parent.add<Sprite>(picture);
  // Brings the picture to a height of 24 whatever its own size; the lower bound avoids a division
  // by zero.
  made.setScale(24 / std::max(made.height(), 1.f));
  made.setVisible(false);
  return made;
}

}  // namespace

OfferTipsItem::OfferTipsItem(std::string_view condition)
    : label_(add<Label>("", 20.f)),
      tick_(sign(*this, "ui2/extern/gou.png")),
      cross_(sign(*this, "ui2/extern/cha.png")) {
  const OfferCondition* row = CfgMgr::getOfferCondition().find(condition);
  if (row) text_ = row->short_desc;
  label_.setText(text_);
  label_.setAnchor(0, 0.5f);
  label_.setX(22);
  label_.setColor(kCream);
  label_.setOutline(3, kInk);
  setSize({label_.x() + label_.width(), label_.height()});
}

void OfferTipsItem::updateInfo(int current, int target) {
  // Built anew from the bare text_, so a count replaces the last one: "(3/10)", then "(4/10)".
  label_.setText(text_ + "(" + std::to_string(current) + "/" + std::to_string(target) + ")");
}

void OfferTipsItem::mark(bool fulfilled) {
  tick_.setVisible(fulfilled);
  cross_.setVisible(!fulfilled);
}

}  // namespace game
