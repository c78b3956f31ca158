/*
 * Reads and sets the clothes and the three decorations of a save record, and works out their
 * values, pictures and sets from the tables. Many getters take a record, by default the live one;
 * the setters write to the live one and leave saving to the caller. A set is judged by what is
 * worn in getCurDecorationSet and by what is owned in getDecortationSetProgress; fullDecorationSet
 * asks for both.
 */
#include "game/player/clothes.h"

#include <algorithm>

#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/bag.h"
#include "game/player/looks.h"
#include "game/player/weapons.h"

namespace game::GameDataMgr {
namespace {

// A double, so that the division in getDecortationSetProgress keeps its fraction. A set that lists
// fewer than five pieces can't become full.
constexpr double kSetSize = 5;

// A set names its pieces by base or drop id; the store counts those that are no pieces.
bool owns(const ItemId& id) {
  if (getItem(id) > 0) return true;
  // The count above is for the id as given; this scan also finds entries whose drop or base id it
  // is.
  return std::ranges::any_of(record().package, [&](const auto& entry) {
    return entry.first == id || entry.first.drop() == id || entry.first.base() == id;
  });
}

}  // namespace

ItemId getCurClothes(const SaveRecord& userdata) {
  // Compared by address: the trial clothes replace those of the live record alone, and another
  // record, even an equal copy, gives its own.
  return isTryWeapon() && &userdata == &record() ? ItemId("220270441-99") : userdata.curClothes;
}

void setCurClothes(const ItemId& id) { record().curClothes = id; }
void addClothes(const ItemId& id) { PackageDataManager::addItem(id); }
int getClothesLv(const ItemId& id, const SaveRecord& userdata) { return getWeaponLv(id, userdata); }

double getClothesGD(const ItemId& id, const SaveRecord& userdata) {
  return pieceValue(id, &Equip::df, nullptr, userdata);
}

double getClothesGDPro(const ItemId& id, const SaveRecord& userdata) {
  return pieceValue(id, &Equip::dfp, nullptr, userdata);
}

double getClothesGDByLvl(const ItemId& id, int lvl) { return pieceValueAt(id, &Equip::df, lvl); }

double getClothesQX(const ItemId& id, const SaveRecord& userdata) {
  return pieceValue(id, &Equip::qx, &Material::qx, userdata);
}

double getClothesQXByLvl(const ItemId& id, int lvl) { return pieceValueAt(id, &Equip::qx, lvl); }
std::string getCurSpineData() { return getSpineDataById(getCurWeapons(), getCurClothes()); }

std::string getSpineDataById(const ItemId& wid, const ItemId& cid) {
  // With a bow the clothes make no difference, and cid is ignored.
  if (roleKind(wid) == School::Bow) return roleFolder(wid) + "nvzhu";
  const Equip* row = CfgMgr::getClothes().find(cid.base());
  // at(1) throws if json0 has fewer than two entries; without a row the folder alone comes back.
  return roleFolder(wid) + (row ? row->json0.at(1) : "");
}

std::string getCurClothePng() { return getClothePngById(getCurClothes()); }

std::string getClothePngById(const ItemId& cid, const SaveRecord& userdata) {
  return pieceTexture(cid, &Equip::png0, userdata);
}

const std::array<ItemId, 3>& getCurDecorIds(const SaveRecord& userdata) { return userdata.curDecors; }

ItemId getCurDecorIdByIndex(int index, const SaveRecord& userdata) {
  return index >= 1 && index <= 3 ? userdata.curDecors[size_t(index - 1)] : ItemId(kNoItem);
}

void setCurDecorIdByIndex(int index, const ItemId& id) {
  if (index < 1 || index > 3) return;
  record().curDecors[size_t(index - 1)] = id;
  // Has to follow the write above, since the set is worked out from the slots.
  record().curDecorationSet = getCurDecorationSet();  // for whoever reads the record
}

bool hasDecortaion(const ItemId& id) { return owns(id); }

std::string getDecorationName(const ItemId& id) {
  const Equip* row = CfgMgr::getDecoration().find(id.base());
  return row ? row->name : "";
}

std::vector<ItemId> getRoleEquips(const SaveRecord& userdata) {
  std::vector<ItemId> worn = {getCurWeapons(userdata), getCurClothes(userdata)};
  // Empty slots are left out, so the result has two to five entries.
  for (const ItemId& id : userdata.curDecors)
    if (id != ItemId(kNoItem)) worn.push_back(id);
  return worn;
}

std::string getDecorationSetBelong(const ItemId& id) {
  for (const DecorationSet& set : CfgMgr::getDecorationSet())
    if (getIsDecorationSet(id, set.id)) return set.id;
  return "";
}

std::string getCurDecorationSet(const SaveRecord& userdata) {
  std::string chosen;
  for (const ItemId& id : userdata.curDecors) {
    if (id == ItemId(kNoItem)) continue;
    const std::string set = getDecorationSetBelong(id);
    // One piece without a set, or of a different set, spoils it. Empty slots don't, so a single
    // worn piece is enough to name its set.
    if (set.empty() || (!chosen.empty() && set != chosen)) return "";
    chosen = set;
  }
  return chosen;
}

const DecorationSet* fullDecorationSet() {
  const std::string id = getCurDecorationSet();
  // Wearing names the set, owning fills it: with four of its five pieces the progress is 0.8 and
  // the answer is nullptr.
  return hasGetOneSet(id) ? CfgMgr::getDecorationSet().find(id) : nullptr;
}

double getDecortationSetProgress(std::string_view id) {
  const DecorationSet* set = CfgMgr::getDecorationSet().find(id);
  return set ? double(std::ranges::count_if(set->items, owns)) / kSetSize : 0;
}

bool hasGetOneSet(std::string_view id) { return getDecortationSetProgress(id) >= 1; }

bool getIsDecorationSet(const ItemId& equip, std::string_view set) {
  const DecorationSet* row = CfgMgr::getDecorationSet().find(set);
  return row && (std::ranges::find(row->items, equip) != row->items.end() ||
                 std::ranges::find(row->items, equip.base()) != row->items.end());
}

}  // namespace game::GameDataMgr
