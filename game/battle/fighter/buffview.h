// A row of icons, one for each buff that shows itself.
#pragma once
#include <memory>
#include <vector>

#include "engine/draw/sprite.h"
#include "game/battle/fighter/buff.h"

namespace game {

class BuffItem : public engine::Sprite {
 public:
  explicit BuffItem(const HeldBuff& buff);
};

class BuffView : public engine::Node {
 public:
  void update(const std::vector<std::shared_ptr<HeldBuff>>& bufflist);
  void clearItems() { removeChildren(); }
};

}  // namespace game
