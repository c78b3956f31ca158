/*
 * Turns worn equipment, gems, skills and carried strengths into numbers. getEquipAttr reads one
 * piece, wornAttr adds up clothes, weapon and a full decoration set, and getPlayerAttr puts a
 * debug switch before that. calcFighting sums table points and weighted attributes and leaves the
 * result in the record, where getFightValue reads it without reckoning anew. getWornGains stands
 * apart and gathers what is added when a fight begins.
 */
#include "game/player/fighting.h"

#include <algorithm>
#include <cmath>

#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/core/tables/items.h"
#include "game/core/tables/skills.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/clothes.h"
#include "game/player/forge.h"
#include "game/player/skills.h"
#include "game/player/stages.h"
#include "game/player/weapons.h"

namespace game::GameDataMgr {
namespace {

// Points of a level or count; nothing where the table has no row.
double points(int64_t lv, double CalcFight2::*column) {
  for (const CalcFight2& row : CfgMgr::getCalcFight2Info())
    if (row.lv == lv) return row.*column;
  return 0;
}

// Adds up the rows that match both level and grade; a pair that isn't listed gives 0.
double piecePoints(const ItemId& id) {
  double sum = 0;
  const int lv = getEquipLv(id), grade = PackageDataManager::getPJ(id);
  for (const CalcFight1& row : CfgMgr::getCalcFight1Info())
    if (row.lv1 == lv && row.lv2 == grade) sum += row.sall;
  return sum;
}

double socketPoints(const ItemId& id) {
  double sum = 0;
  int drilled = 0;
  for (int64_t gem : PackageDataManager::getXQData(id)) {
    // A socket holds a negative number while undrilled, 0 when drilled and empty, otherwise the
    // gem's number. So -1, 0 and 31003 make two drilled sockets and one gem of level 3, its last
    // digit.
    if (gem >= 0) ++drilled;
    if (gem > 0) sum += points(gem % 10, &CalcFight2::s_stone);
  }
  // The count of drilled sockets is the key of one row; the points aren't multiplied by it.
  sum += points(drilled, &CalcFight2::s_hole);
  if (const ItemId soul = PackageDataManager::getQHData(id); soul.isSoul()) {
    const int lv = PackageDataManager::getSoulLevel(soul);
    if (id.kind() == PackageDataManager::TYPE_WEAPON) sum += points(lv, &CalcFight2::s_soul_weapon);
    if (id.kind() == PackageDataManager::TYPE_CLOTHE) sum += points(lv, &CalcFight2::s_soul_cloth);
  }
  return sum;
}

Attributes wornAttr(ItemId cid, ItemId wid) {
  if (cid.empty()) cid = getCurClothes();
  if (wid.empty()) wid = getFirstWeaponId();
  Attributes sum = getEquipAttr(cid);
  sum += getEquipAttr(wid);
  if (const DecorationSet* set = fullDecorationSet()) sum += {set->qx, set->gj, set->fx, 0, set->bj / 100, 0};
  return sum;
}

}  // namespace

Attributes& Attributes::operator+=(const Attributes& o) {
  life += o.life;
  damage += o.damage;
  defence += o.defence;
  defenceRate += o.defenceRate;
  critDamage += o.critDamage;
  critChance += o.critChance;
  return *this;
}

Attributes getEquipAttr(const ItemId& id, const SaveRecord& userdata) {
  const Equip* row = CfgMgr::getWeapon().find(id.base());
  if (!row) return {};
  const int i = getEquipIndexByPjAndLv(PackageDataManager::getPJ(id, userdata), getWeaponLv(id, userdata));
  // The values go in by position, in the order of the fields of Attributes, so reordering those
  // fields would mix them up without an error. bj is divided by 100: 50 in the table becomes 0.5.
  Attributes sum{row->qx.at(i),  row->gj.at(i),       row->df.at(i),
                 row->dfp.at(i), row->bj.at(i) / 100, row->bjp.at(i)};
  for (int64_t gem : PackageDataManager::getXQData(id, userdata))
    if (const Material* m = gem > 0 ? CfgMgr::getMaterial().find(gem) : nullptr)
      sum += {m->qx, m->gj, m->gd / 100, m->dfp, m->bj / 100, m->bjp};
  return sum;
}

Attributes getPlayerAttr(const ItemId& cid, const ItemId& wid) {
  // The switch replaces only this answer. calcFighting asks wornAttr directly, so the fighting
  // power doesn't follow it.
  if (switches().DEBUG_USER) return {10000, 10000000, 0, 0, 0, 0};
  return wornAttr(cid, wid);
}

WornGains getWornGains() {
  using G = WornGains;
  // Each entry ties a power's name to the sum it raises. `list` picks one of the piece's buff
  // lists and `unit` turns percent into a share: an xx2Attack of 15 adds 0.15 to attackShare.
  constexpr struct {
    std::string_view power;
    double G::*value;
    int list;  // of the piece's numbers
    double unit;
  } kPowers[] = {{"biyuAdd", &G::attack, 1, 1},
                 {"lijianAttack", &G::attack, 2, 1},
                 {"xx2Attack", &G::attackShare, 1, 0.01},
                 {"zuiwugAttack", &G::attackShare, 1, 0.01},
                 {"zhuziAdd", &G::life, 1, 1},
                 {"poAttack", &G::lifeShare, 1, 0.01},
                 {"huquAttack", &G::lifeShare, 1, 0.01},
                 {"gongshengAttack", &G::lifeShare, 1, 0.01},
                 {"bsyizhanAttack", &G::lifeShare, 2, 0.01},
                 {"mzouAttack", &G::lifeShare, 2, 0.01},
                 {"ningxinAttack", &G::lifeShare, 2, 0.01},
                 {"jianjtAttack", &G::lifeShare, 2, 0.01},
                 {"daojtAttack", &G::lifeShare, 2, 0.01},
                 {"qiangjtAttack", &G::lifeShare, 2, 0.01},
                 {"jinzanAdd", &G::magic, 1, 1},
                 {"ningxiAttack", &G::magic, 1, 1},
                 {"xx3Attack", &G::magicShare, 1, 0.01},
                 {"shunAttack", &G::magicShare, 1, 0.01},
                 {"lingbanAttack", &G::magicShare, 1, 0.01}};
  WornGains gains;
  for (const ItemId& id : getRoleEquips())
    if (const Equip* row = CfgMgr::getWeapon().find(id.base())) {
      for (const auto& entry : kPowers)
        if (row->skfun == entry.power || row->skfun2 == entry.power)
          gains.*entry.value += getEquipBuffValueById(id, entry.list, 1) * entry.unit;
      // Pieces earlier in the list are counted by now, later ones and carried strengths aren't, so
      // the order matters. With damage 1000, attack 200, attackShare 0.5 and a number of 5 it adds
      // 1200 * 1.5 * 5 / 100 = 90 life.
      if (row->skfun == "fanyinAttack")  // life for the attack that she has by then
        gains.life += std::floor((getPlayerAttr().damage + gains.attack) * (1 + gains.attackShare) *
                                 getEquipBuffValueById(id, 1, 1) / 100);
    }
  // These values are added without a unit, so a share must already stand as a fraction in the
  // table.
  constexpr struct {
    std::string_view affix;
    double G::*value;
  } kStrengths[] = {{"at", &G::attack},      {"atp", &G::attackShare}, {"mhp", &G::life},
                    {"mhpp", &G::lifeShare}, {"maxmp", &G::magic},     {"maxmpp", &G::magicShare}};
  for (const auto& [id, carried] : PlayerBuffManager::getPlayerBuffData())
    if (const Buff* row = PlayerBuffManager::getBuffCfg(id))
      for (const KeyValue& part : row->cts)
        if (const Affix* affix = CfgMgr::getCitiao().find(part.key))
          for (const auto& entry : kStrengths)
            if (affix->ckey == entry.affix) gains.*entry.value += part.value;
  return gains;
}

double calcFighting() {
  const OwnPieces own;  // nobody is ranked by what was lent to her for a fight
  double pieces = 0, extras = 0, attributes = 0;
  for (const ItemId& id : getRoleEquips()) pieces += piecePoints(id), extras += socketPoints(id);
  for (const std::string& skill : getCurSkills()) extras += points(getSkillLv(skill), &CalcFight2::s_skill);
  // The first row alone holds the weights; without one the attributes count for nothing.
  if (!CfgMgr::getCalcFight3Info().empty()) {
    const CalcFight3& k = *CfgMgr::getCalcFight3Info().begin();
    const Attributes a = wornAttr({}, {});
    attributes = std::floor(a.damage * k.r1 + a.critDamage * k.r2 + a.critChance * k.r3 + a.life * k.r4 +
                            a.defence * k.r5 + a.defenceRate * k.r6 + getEquipWeightAll() * k.r7);
  }
  const double sum = pieces + extras + attributes;
  debugLog("fighting power " + engine::numberText(pieces) + " + " + engine::numberText(extras) + " + " +
           engine::numberText(attributes) + " = " + engine::numberText(sum));
  return record().fight = sum;
}

double getFightValue(const SaveRecord& userdata) { return userdata.fight; }

// The rank comes from the stage score, not from fighting power. Bounds are half open: with bands 0
// to 100 and 100 to 200, a score of 100 falls in the second. A score in no band gets 7.
int getFightLevel(const SaveRecord& userdata) {
  const double score = double(StageMgr::getScoreAll(userdata));
  for (const FightRank& row : CfgMgr::getRankCfgInfo())
    if (row.need1 <= score && score < row.need2) return row.level;
  return 7;
}

std::string getCurWeaponName() { return getWeaponName(getCurWeapons()); }
std::string getCurClothesName() { return getWeaponName(getCurClothes()); }

}  // namespace game::GameDataMgr
