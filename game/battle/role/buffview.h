// The icons of a fighter's buffs in a row.
#pragma once
#include "engine/scene/node.h"
#include "game/battle/fighter/buff.h"

namespace game {

class BuffItem : public engine::Node {
 public:
  explicit BuffItem(const HeldBuff& buff);  // its picture, or its name on a plain ground
};

class BuffView : public engine::Node {
 public:
  void update(const std::vector<std::shared_ptr<HeldBuff>>& bufflist);  // those that show an icon
  void clearItems() { removeChildren(); }

 private:
  using Node::update;
};

}  // namespace game
