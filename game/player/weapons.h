// Weapons and what they are worth; hidden weapons.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

// While a weapon is being tried, everything about the worn pieces answers for the trial pieces.
bool isTryWeapon();
void setTryWeapon(bool on);

// As long as it lives they answer for her own pieces all the same.
class OwnPieces {
 public:
  OwnPieces() { setTryWeapon(false); }
  ~OwnPieces() { setTryWeapon(isTrying_); }
  OwnPieces(const OwnPieces&) = delete;

 private:
  const bool isTrying_ = isTryWeapon();
};

ItemId getCurWeapons(const SaveRecord& userdata = record());
ItemId getFirstWeaponId(const SaveRecord& userdata = record());
void setCurWeapons(const ItemId& id);
void setCurWeapon(const ItemId& id, int index = 1);
void addWeapon(const ItemId& id);
int getWeaponLv(const ItemId& id, const SaveRecord& userdata = record());
// The place that grade and level have in the lists of an equipment row, from 1.
int getEquipIndexByPjAndLv(int pj, int lv);
double getWeaponDamage(const ItemId& id, const SaveRecord& userdata = record());
double getWeaponDamageByLvl(const ItemId& id, int lvl);  // without gems
double getWeaponCrit(const ItemId& id, const SaveRecord& userdata = record());
double getWeaponDefense(const ItemId& id);
int getWeaponType(const ItemId& id);  // 211 to 214
ItemId sampleWeapon(int school);      // the table's first one of 211 to 214, for showing its movements
std::string getWeaponName(const ItemId& id);
int getWeaponAttr(const ItemId& id,
                  const SaveRecord& userdata = record());  // 0 none, 1 ice, 2 fire, 3 thunder
int getEquipQHAttr(const ItemId& id, const SaveRecord& userdata = record());
bool isEquiped(const ItemId& id);
std::string getCurWeaponPng();
std::string getWeaponPngById(const ItemId& wid, const SaveRecord& userdata = record());
Texts getWeaponXQInfo(const ItemId& id, const SaveRecord& userdata = record());  // a text for each socket
void resetWeaponCLInfo(const ItemId& id);

const std::vector<WornPart::Charm>& getHiddenWeapons();
ItemId getCurHiddenWeapon();
void addHiddenWeapon(const ItemId& id);
const WornPart::Charm* getHiddenWeaponById(const ItemId& id);
void setCurHiddenWeapon(const ItemId& id);
int getHiddenWeaponLv(const ItemId& id);
void lvUpHiddenWeapon(const ItemId& id);
void chargeHiddenWeaponNum(const ItemId& id);
void addHiddenWeaponNum(const ItemId& id, int64_t num);

}  // namespace game::GameDataMgr
