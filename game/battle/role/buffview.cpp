#include "game/battle/role/buffview.h"

#include "engine/draw/label.h"
#include "engine/draw/sprite.h"

namespace game {

using namespace engine;

BuffItem::BuffItem(const HeldBuff& buff) {
  if (buff.row && !buff.row->res.empty()) {
    add<Sprite>(buff.row->res);
    return;
  }
  add<Sprite>("icons/buff/buffbg.png");
  if (!buff.row) return;
  Label& name = add<Label>(buff.row->name, 16, Label::kTextFont);
  name.setAnchor(0.5f, 0.5f);
}

void BuffView::update(const std::vector<std::shared_ptr<HeldBuff>>& bufflist) {
  constexpr float kStep = 32;
  clearItems();
  for (const auto& buff : bufflist)
    if (buff->showIcon) add<BuffItem>(*buff).setX(kStep * float(children().size() - 1));
}

}  // namespace game
