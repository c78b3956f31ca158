// A hidden weapon in its ring, with how many are left to throw.
#pragma once
#include "game/ui/iconitem.h"

namespace game {

class HiddenWeaponItem : public IconItem {
 public:
  explicit HiddenWeaponItem(const ItemId& id);
  void refresh();  // the player has more or fewer now
  const ItemId id;
};

}  // namespace game
