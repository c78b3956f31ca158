/*
 * Rebuilds a row of icons from a fighter's buffs on every update, keeping nothing from the last
 * one.
 */
#include "game/battle/role/buffview.h"

#include <algorithm>

#include "engine/draw/label.h"
#include "engine/draw/sprite.h"

namespace game {

using namespace engine;

constexpr float kSize = 30;

BuffItem::BuffItem(const HeldBuff& buff) {
  const bool drawn = buff.row && !buff.row->res.empty();
  Sprite& icon = add<Sprite>(drawn ? buff.row->res : "icons/buff/buffbg.png");
  // Fits the longer side to 30 and keeps the proportions; a picture of no width would divide by
  // zero.
  if (icon.width() > 0) icon.setScale(kSize / std::max(icon.width(), icon.height()));
  if (drawn || !buff.row) return;
  add<Label>(buff.row->name, 16, Label::kTextFont);
}

void BuffView::update(const std::vector<std::shared_ptr<HeldBuff>>& bufflist) {
  clearItems();
  // The new item already counts among the children, so the first sits at 0 and the second at 32.
  for (const auto& buff : bufflist)
    if (buff->showIcon) add<BuffItem>(*buff).setX((kSize + 2) * float(children().size() - 1));
}

}  // namespace game
