/*
 * Answers what work at the forge costs and where a piece stands, by joining its level, grade and
 * experience from the record with rows of the tables. Experience, weight and advancing of
 * equipment go through the one row that levelRow finds by grade and level; souls have a row of
 * their own with a value per level. Nothing is paid here: forgework.cpp puts these prices into its
 * transactions. Where a row is missing, callers get a default or a null pointer.
 */
#include "game/player/forge.h"

#include <algorithm>

#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/core/tables/items.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/playerlevel.h"
#include "game/player/weapons.h"

namespace game::GameDataMgr {
namespace {

const Material* material(const ItemId& id) { return CfgMgr::getMaterial().find(id); }
const Equip* soulRow(const ItemId& id) {
  return id.isSoul() ? CfgMgr::getSoulInfo().find(id.base()) : nullptr;
}

const EquipLevel* levelRow(int tier, int lv) {
  // The zero keeps levels at two digits: tier 3 with level 7 gives 307. Without it, tier 11 with
  // level 2 and tier 1 with level 12 would both give 112.
  const std::string key = std::to_string(tier) + (lv < 10 ? "0" : "") + std::to_string(lv);
  return CfgMgr::getEquipLevelUpInfo().find(key);
}

// Share of `whole` in percent; pieces whose table says 0 are full.
double percent(double part, double whole) {
  return whole > 0 ? std::clamp(part / whole * 100, 0.0, 100.0) : 100;
}

double weightWithout(const EquipLevel* row, const ItemId& id, const SaveRecord& userdata) {
  // Gems make a piece lighter: a row of 30 with gems of 4 and 6 weighs 20. The result doesn't fall
  // below 0.
  double weight = row ? row->fz : 0;
  for (int64_t gem : PackageDataManager::getXQData(id, userdata))
    if (const Material* m = gem > 0 ? CfgMgr::getMaterial().find(gem) : nullptr) weight -= m->fz;
  return std::max(weight, 0.0);
}

}  // namespace

int getQHSelectCountMax() { return 5; }
int getSoulMaxLevel() { return 5; }
int getGemNeedCountCfg() { return 5; }
// Cells and stones are sold by shop.json; these two answers are older than it, and no screen asks for them.
Reward getPackageSlotPrice() { return {ID_YB, 20}; }
// drill passes this on as its price, so drilling takes only the stone.
Reward getDigHoleCost(int) { return {ID_YB, 0}; }
std::vector<DrillStone> getDigHoleMaterialCost() { return {{"35001", {ID_YB, 10}}, {"35002", {ID_YB, 50}}}; }
Reward getRandomExpCost() { return {ID_YB, 25}; }

UpDown getGemXQCost(const ItemId& id) {
  const Material* m = material(id);
  // A gem without a row costs 1 to take out, not nothing.
  return {{ID_YB, 0}, m ? Reward{m->xx_cost_type, m->xx_cost_num} : Reward{ID_YB, 1}};
}

Reward getGemCombineCost(const ItemId& id) {
  const Material* m = material(id);
  return m ? Reward{m->hc_cost_type, m->hc_cost_num} : Reward{ID_YB, 1};
}

UpDown getSoulCost(const ItemId& id) {
  const Equip* row = soulRow(id);
  if (!row) return {{ID_YB, 0}, {ID_YB, 0}};
  // The level is the index into the price and time columns, capped so that a soul beyond the top
  // level reads the top entry.
  const int lv = std::min(PackageDataManager::getSoulLevel(id), getSoulMaxLevel());
  return {{ID_YB, 0}, {row->qh_cost_type.at(lv), row->qh_cost_price.at(lv)}, row->xx_time.at(lv)};
}

Rewards getJJMatById(const ItemId& id) {
  const EquipLevel* row = getEquipLevelUpData(id);
  return row ? row->ids : Rewards{};
}

bool isGemHighest(const ItemId& id) {
  return id.kind() == PackageDataManager::TYPE_MAT_GEM && id.number() % 10 == 5;
}
// The last digit is the level, so a gem ending in 3 becomes one ending in 4. The kind isn't
// checked: any other item would get the next number too, so ask only for gems.
ItemId getGemNextId(const ItemId& id) { return isGemHighest(id) ? ItemId() : ItemId(id.number() + 1); }

int getEquipLv(const ItemId& id, const SaveRecord& userdata) {
  return PackageDataManager::getEquipLevel(id, userdata);
}

int getEquipMaxLevel(const ItemId& id, const SaveRecord& userdata) {
  if (id.isSoul()) return getSoulMaxLevel();
  const int tier = PackageDataManager::getPJ(id, userdata);
  // Counts the grade's rows, which equals the top level only while the table lists each level from
  // 1 without a gap.
  return int(std::ranges::count(CfgMgr::getEquipLevelUpInfo(), tier, &EquipLevel::jjlv));
}

int getEquipMaxPJ(const ItemId& id) { return PackageDataManager::getEquipMaxPJ(id); }
bool isEquipLvMax(const ItemId& id, const SaveRecord& userdata) {
  return getEquipLv(id, userdata) >= getEquipMaxLevel(id, userdata);
}

bool isEquipPjMax(const ItemId& id) {
  return PackageDataManager::getPJ(id) >= PackageDataManager::getEquipLimitPJById(id);
}

const EquipLevel* getEquipLevelUpData(const ItemId& id, const SaveRecord& userdata) {
  return levelRow(PackageDataManager::getPJ(id, userdata), getEquipLv(id, userdata));
}

const EquipLevel* getEquipLevelUpDataByLvlandJp(const ItemId& id, int lv, int tier) {
  if (lv <= 0) lv = getEquipLv(id);
  if (tier <= 0) tier = PackageDataManager::getPJ(id);
  // The level is capped by the grade that the piece has now, even when a higher one is asked for.
  return levelRow(std::min(tier, PackageDataManager::getEquipLimitPJById(id)),
                  std::min(lv, getEquipMaxLevel(id)));
}

const EquipStart* getEquipSoulIdsItem(const ItemId& id) {
  return CfgMgr::getEquipSoulIdsInfo().find(id.drop());
}
int getAttrIndexByQHID(const ItemId& id) { return id.school() - PackageDataManager::TYPE_MAT_SOUL_ICE + 1; }

double getDKPercent(const ItemId& id) {
  const int places = PackageDataManager::getDKPlaceCount(id);
  return places > 0 ? double(PackageDataManager::getXQCount(id)) / places * 100 : 0;
}

int getCurWeaponType() { return getCurWeapons().school(); }
int getCurWeaponIndex() {
  const School* school = schoolOf(getCurWeapons());
  return school ? school->number : School::Sword;
}
// Reads the second character as a digit: "s3" gives 3. A letter there ends up at 9, and an id of
// one character gives 0.
int getWeaponIndexBySkillId(std::string_view id) { return id.size() > 1 ? std::clamp(id[1] - '0', 0, 9) : 0; }

std::map<int, double> getEquipBuffById(const ItemId& id, int index, const SaveRecord& userdata) {
  std::map<int, double> buffs;
  const Equip* row = CfgMgr::getWeapon().find(id.base());
  if (!row || index < 1 || index > 3) return buffs;
  const ByLevel<KeyValues>* lists[] = {&row->buffid1, &row->buffid2, &row->buffid3};
  const EquipLevel* level = getEquipLevelUpData(id, userdata);
  const ByLevel<KeyValues>& list = *lists[index - 1];
  // Without a level row the entry for 1 is used. A key listed twice keeps its last value.
  for (const KeyValue& entry : list.at(level ? level->ind : 1)) buffs[entry.key] = entry.value;
  return buffs;
}

double getEquipBuffValueById(const ItemId& id, int index, int buff, const SaveRecord& userdata) {
  const auto buffs = getEquipBuffById(id, index, userdata);
  const auto found = buffs.find(buff);
  return found == buffs.end() ? 0 : found->second;
}

double getEatSubExp(const ItemId& id) {
  if (id.kind() == PackageDataManager::TYPE_MAT_EXP) {
    const Material* m = material(id);
    return m ? m->cljy : 0;
  }
  if (id.isSoul()) return PackageDataManager::getSoulSelfExp(id);
  if (!id.isEquip()) return 0;
  const EquipLevel* row = getEquipLevelUpData(id);
  // A piece passes on its experience less ratiosub percent: 500 with a ratiosub of 20 gives 400.
  return PackageDataManager::getExp(id) * (100 - (row ? row->ratiosub : 0)) / 100;
}

double getEquipExpPercent(const ItemId& id, double plusExp, const SaveRecord& userdata) {
  if (!id.isEquip()) return 0;
  const EquipLevel* row = getEquipLevelUpData(id, userdata);
  if (!row || isEquipLvMax(id, userdata)) return 100;
  // Experience is a running total, so the start of the level comes off first: 250 + 30 - 200 over
  // a length of 100 gives 80.
  return percent(PackageDataManager::getExp(id, userdata) + plusExp - row->expall, row->exp);
}

double getSoulExpPercent(const ItemId& id, double plusExp) {
  const Equip* row = soulRow(id);
  if (!row) return 0;
  const int lv = PackageDataManager::getSoulLevel(id);
  // Returns before the columns are read for the top level, which has no further level to fill.
  if (lv >= getSoulMaxLevel()) return 100;
  return percent(PackageDataManager::getExp(id) + plusExp - row->qhsjjy1.at(lv), row->qhsjjy.at(lv));
}

double getEquipWeight(const ItemId& id, const SaveRecord& userdata) {
  return weightWithout(getEquipLevelUpData(id, userdata), id, userdata);
}

double getEquipWeightByLvlandJP(const ItemId& id, int lv, int tier) {
  return weightWithout(getEquipLevelUpDataByLvlandJp(id, lv, tier), id, record());
}

double getEquipWeightAll(const SaveRecord& userdata) {
  double weight = 0;
  for (const ItemId& id : getRoleEquips(userdata)) weight += getEquipWeight(id, userdata);
  return weight;
}

double getEquipWeightLimit() { return PlayerDataManager::getMaxEquip(); }

}  // namespace game::GameDataMgr
