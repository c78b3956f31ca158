/*
 * Shows one kind of hidden weapon and reads the number held anew whenever refresh() is called.
 */
#include "game/ui/hiddenweaponitem.h"

#include "game/player/store.h"

namespace game {

HiddenWeaponItem::HiddenWeaponItem(const ItemId& id) : IconItem(id), id(id) {
  setIcon("icons/" + id.text() + ".png");
  refresh();
}

void HiddenWeaponItem::refresh() { setTitle(std::to_string(GameDataMgr::getItem(id))); }

}  // namespace game
