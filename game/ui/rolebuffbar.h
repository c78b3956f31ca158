// The row of buffs that the player carries, in the hub as in a fight. Each shows how much of its time is left
// and tells more when tapped. The row follows every change by itself and lets go of what is over.
#pragma once
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "game/core/tables/skills.h"

namespace game {

class RoleBuffBar : public engine::Node {
 public:
  void init() override;

 private:
  struct Item {
    const Buff* buff;
    engine::ProgressSprite* left;
    void show() const;
  };
  void updateData();
  void addItem(const Buff& buff);
  std::vector<Item> items_;  // the one that lasts longest first
};

}  // namespace game
