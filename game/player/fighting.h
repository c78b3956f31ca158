// What the worn equipment makes of the player: six attributes, one number of fighting power, one of seven
// ranks.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

struct Attributes {
  double life = 0, damage = 0, defence = 0, defenceRate = 0, critDamage = 0, critChance = 0;
  friend bool operator==(const Attributes&, const Attributes&) = default;
  Attributes& operator+=(const Attributes& o);
};
Attributes getEquipAttr(const ItemId& id, const SaveRecord& userdata = record());
Attributes getPlayerAttr(const ItemId& cid = {}, const ItemId& wid = {});  // the worn pieces when left out
// What the powers of worn pieces, and the strengths that she carries for a time, add to these as soon as a
// fight begins. The attributes leave it out.
struct WornGains {
  double attack = 0, attackShare = 0, life = 0, lifeShare = 0, magic = 0, magicShare = 0;
};
WornGains getWornGains();
double calcFighting();
double getFightValue(const SaveRecord& userdata = record());
int getFightLevel(const SaveRecord& userdata = record());  // 1 to 7
std::string getCurWeaponName();
std::string getCurClothesName();

}  // namespace game::GameDataMgr
