/*
 * Answers what a weapon is worth and looks like by joining the equipment table, the grade and
 * level kept in a save record, and the gems in its sockets. pieceValue and pieceTexture turn grade
 * and level into one index and read that entry of the list they are given. Many functions take a
 * save record, so that a record other than the player's own can be asked too. The hidden weapons
 * at the end work on the player's own record alone. No function here calls save.
 */
#include "game/player/weapons.h"

#include <algorithm>

#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/core/tables/items.h"
#include "game/player/bag.h"
#include "game/player/forge.h"
#include "game/player/looks.h"
#include "game/player/preload.h"
#include "game/player/session.h"

namespace game::GameDataMgr {
namespace {

// Sockets holding 0 or less and gems without a row add nothing, so a piece without gems gives 0.
double sumOfGems(const ItemId& id, double Material::*bonus, const SaveRecord& userdata) {
  double sum = 0;
  for (int64_t gem : PackageDataManager::getXQData(id, userdata))
    if (const Material* row = gem > 0 ? CfgMgr::getMaterial().find(gem) : nullptr) sum += row->*bonus;
  return sum;
}

// The pointer leads into the record's vector. addHiddenWeapon can move the elements, so do not
// keep it across such a call.
WornPart::Charm* charm(const ItemId& id) {
  auto& all = record().hiddenWeapons;
  const auto found = std::ranges::find(all, id, &WornPart::Charm::id);
  return found == all.end() ? nullptr : &*found;
}

}  // namespace

// Adds the gems' bonus only where a gem field is given. A list entry of 120 and two gems of 5 each
// make 130; an id without a row is worth 0, whatever its sockets hold.
double pieceValue(const ItemId& id, ByLevel<double> Equip::*list, double Material::*gems,
                  const SaveRecord& userdata) {
  const Equip* row = CfgMgr::getWeapon().find(id.base());
  if (!row) return 0;
  const int index =
      getEquipIndexByPjAndLv(PackageDataManager::getPJ(id, userdata), getWeaponLv(id, userdata));
  return (row->*list).at(index) + (gems ? sumOfGems(id, gems, userdata) : 0);
}

// The level comes from the caller and not from a save record, so a level not yet reached can be
// priced. The grade is still the one the piece has.
double pieceValueAt(const ItemId& id, ByLevel<double> Equip::*list, int lvl) {
  const Equip* row = CfgMgr::getWeapon().find(id.base());
  return row ? (row->*list).at(getEquipIndexByPjAndLv(PackageDataManager::getPJ(id), lvl)) : 0;
}

std::string roleFolder(const ItemId& weapon) { return Util::getRoleDir(roleKind(weapon)); }

int roleKind(const ItemId& weapon) {
  const Equip* row = CfgMgr::getWeapon().find(weapon.base());
  // The type is held between 1 and School::Last, so an odd value in the table still leads to one
  // of the known folders.
  return row ? std::clamp(row->type, 1, int(School::Last)) : 1;
}

std::string pieceTexture(const ItemId& id, ByLevel<std::string> Equip::*list, const SaveRecord& userdata) {
  const Equip* row = CfgMgr::getWeapon().find(id.base());
  if (!row) return "";
  const int index =
      getEquipIndexByPjAndLv(PackageDataManager::getPJ(id, userdata), getWeaponLv(id, userdata));
  const std::string& texture = (row->*list).at(index);
  // A grade and level without a picture of their own show the first one of the list.
  return texture.empty() ? (row->*list).at(1) : texture;
}

bool isTryWeapon() { return session().isTryWeapon; }
void setTryWeapon(bool on) { session().isTryWeapon = on; }

ItemId getCurWeapons(const SaveRecord& userdata) {
  // Compares addresses, not contents: the trial weapon stands in for the player's own record only,
  // and even a copy of it answers with the weapon it holds. setCurWeapons still writes the real
  // weapon during a trial, which shows once the trial ends.
  return isTryWeapon() && &userdata == &record() ? ItemId("211220441-99") : userdata.curWeapons;
}

ItemId getFirstWeaponId(const SaveRecord& userdata) { return getCurWeapons(userdata); }
void setCurWeapons(const ItemId& id) { record().curWeapons = id; }
void setCurWeapon(const ItemId& id, int) { record().curWeapons = id; }
void addWeapon(const ItemId& id) { PackageDataManager::addItem(id); }

int getWeaponLv(const ItemId& id, const SaveRecord& userdata) {
  return PackageDataManager::getEquipLevel(id, userdata);
}

// Searches the level table for the row with both grade and level. Without a match it gives 1, the
// first place in the lists, so callers always have an index to read.
int getEquipIndexByPjAndLv(int pj, int lv) {
  for (const EquipLevel& row : CfgMgr::getEquipLevelUpInfo())
    if (row.jjlv == pj && row.lv == lv) return row.ind;
  return 1;
}

double getWeaponDamage(const ItemId& id, const SaveRecord& userdata) {
  return pieceValue(id, &Equip::gj, &Material::gj, userdata);
}

double getWeaponDamageByLvl(const ItemId& id, int lvl) { return pieceValueAt(id, &Equip::gj, lvl); }

double getWeaponCrit(const ItemId& id, const SaveRecord& userdata) {
  return pieceValue(id, &Equip::bj, &Material::bj, userdata);
}

double getWeaponDefense(const ItemId&) { return 0; }
int getWeaponType(const ItemId& id) { return PackageDataManager::getWeaponTypeById(id); }

ItemId sampleWeapon(int school) {
  for (const Equip& row : CfgMgr::getWeapon())
    if (ItemId(row.id).school() == school) return row.id + "0111";
  return {};
}

std::string getWeaponName(const ItemId& id) {
  const Equip* row = CfgMgr::getWeapon().find(id.base());
  return row ? row->name : "";
}

int getWeaponAttr(const ItemId& id, const SaveRecord& userdata) {
  // The attribute comes from what was set into the weapon, and only a soul brings one.
  const ItemId soul = PackageDataManager::getQHData(id, userdata);
  return soul.isSoul() ? getAttrIndexByQHID(soul) : 0;
}

int getEquipQHAttr(const ItemId& id, const SaveRecord& userdata) { return getWeaponAttr(id, userdata); }
bool isEquiped(const ItemId& id) { return PackageDataManager::isCurrentEquip(id); }
std::string getCurWeaponPng() { return getWeaponPngById(getCurWeapons()); }

std::string getWeaponPngById(const ItemId& wid, const SaveRecord& userdata) {
  return pieceTexture(wid, &Equip::tietu, userdata);
}

Texts getWeaponXQInfo(const ItemId& id, const SaveRecord& userdata) {
  Texts sockets;
  for (int64_t gem : PackageDataManager::getXQData(id, userdata)) sockets.push_back(std::to_string(gem));
  return sockets;
}

void resetWeaponCLInfo(const ItemId& id) {
  // Asks the bag first, so that no empty entry is made for a weapon she does not have.
  if (PackageDataManager::hasItem(id)) record().weaponClInfo[id] = {};
}

const std::vector<WornPart::Charm>& getHiddenWeapons() { return record().hiddenWeapons; }
ItemId getCurHiddenWeapon() { return record().curHiddenWeapon; }
void addHiddenWeapon(const ItemId& id) { record().hiddenWeapons.push_back({id, 0, 0}); }
const WornPart::Charm* getHiddenWeaponById(const ItemId& id) { return charm(id); }

void setCurHiddenWeapon(const ItemId& id) {
  // An id that is not among her hidden weapons is ignored, and the present one stays.
  if (charm(id)) record().curHiddenWeapon = id;
}

int getHiddenWeaponLv(const ItemId& id) {
  const auto found = record().hiddenWeaponLvs.find(id.text());
  return found == record().hiddenWeaponLvs.end() ? 0 : int(found->second);
}

void lvUpHiddenWeapon(const ItemId& id) {
  const HiddenWeaponInfo* row = CfgMgr::getHiddenWeapon().find(id);
  // Stops at the row's top, or at 5 without a row: with a top of 5, level 4 becomes 5 and then
  // stays. An id that was never raised starts from 0.
  record().hiddenWeaponLvs[id.text()] = std::min(getHiddenWeaponLv(id) + 1, row ? row->top : 5);
}

void chargeHiddenWeaponNum(const ItemId& id) {
  const HiddenWeaponInfo* row = CfgMgr::getHiddenWeapon().find(id);
  // Fills the stock to its limit, however much was left.
  setItem(id, row ? row->maxcount : 0);
}

void addHiddenWeaponNum(const ItemId& id, int64_t num) {
  const HiddenWeaponInfo* row = CfgMgr::getHiddenWeapon().find(id);
  // What goes over the limit is lost: 8 held and 5 added with a maxcount of 10 leave 10. Without a
  // row the limit is 0.
  setItem(id, std::min<int64_t>(getItem(id) + num, row ? row->maxcount : 0));
}

}  // namespace game::GameDataMgr
