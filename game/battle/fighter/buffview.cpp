/*
 * Rebuilds the row of icons from nothing at each update; a buff without a picture gets its name on
 * a plain background.
 */
#include "game/battle/fighter/buffview.h"

#include "engine/draw/label.h"

namespace game {
using namespace engine;

BuffItem::BuffItem(const HeldBuff& buff) {
  if (buff.row && !buff.row->res.empty()) {
    setPicture(buff.row->res);
    return;
  }
  setPicture("icons/buff/buffbg.png");
  if (!buff.row) return;
  auto& name = add<Label>(buff.row->name, 16.f, Label::kTextFont);
  name.setAnchor(0.5f, 0.5f);
  name.setPosition(width() / 2, height() / 2);
}

void BuffView::update(const std::vector<std::shared_ptr<HeldBuff>>& bufflist) {
  clearItems();
  for (const auto& buff : bufflist) {
    if (!buff->showIcon || buff->isDie) continue;
    // Only icons already added count, so skipped buffs leave no gap: the third one stands at 64.
    const float x = 32.f * float(children().size());
    add<BuffItem>(*buff).setX(x);
  }
}

}  // namespace game
