// How the player's figure is dressed and armed, in the hub and in a fight alike.
#pragma once
#include "engine/figure/figure.h"
#include "game/core/resourcemgr.h"
#include "game/player/store.h"

namespace game {

struct Outfit {
  explicit Outfit(const SaveRecord& owner = GameDataMgr::record());  // what is worn now
  Outfit(const ItemId& weapon, const ItemId& clothes, const SaveRecord& owner = GameDataMgr::record());

  ItemId weapon;
  SkeletonFiles files;
  int element = 0;  // of the weapon: 1 ice, 2 fire, 3 thunder

  void putOn(engine::Figure& body) const;       // which has this outfit's skeleton
  void colourInk(engine::Figure& ink) const;    // that the weapon leaves
  void showJianqi(engine::Figure& body) const;  // the glow of the one blade that has one, or none

  // A picture of her, such as "icons/role.png" or a portrait for talks, in these clothes.
  std::string picture(const std::string& file) const;
};
void moveJianqi(engine::Figure& body);  // takes the glow away

}  // namespace game
