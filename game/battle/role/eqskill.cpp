/*
 * Builds the powers of worn equipment and offers the helpers that powers share: carrier buffs,
 * chance, reach and extra blows. install reads the names and numbers of the worn items and hands
 * each to putOn, which makes the power, files it by its place among the tables and then lets it
 * act on the role. That place decides the order of role.eq->powers, so moving entries in the
 * tables changes the order of the powers too.
 */
#include "game/battle/role/eqskill.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "game/battle/role/player.h"
#include "game/battle/role/powers.h"
#include "game/battle/skill/spawn.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/player/clothes.h"
#include "game/player/forge.h"

namespace game {
using namespace engine;
namespace {

// In the order of their hooks.
std::vector<PowerName> tables() {
  std::vector<PowerName> all;
  for (const auto& table : {hitPowers(), eventPowers()}) all.insert(all.end(), table.begin(), table.end());
  return all;
}

struct Named {
  std::string name;
  ItemId item;
};
// One item can give two powers, and both then carry the same item, whose number lists install
// reads for each.
std::vector<Named> namedByEquipment() {
  std::vector<Named> all;
  for (const ItemId& item : GameDataMgr::getRoleEquips())
    if (const Equip* row = CfgMgr::getWeapon().find(item.base()))
      for (const std::string& name : {row->skfun, row->skfun2})
        if (!name.empty()) all.push_back({name, item});
  return all;
}

}  // namespace

std::vector<std::string> powerNames() {
  std::vector<std::string> all = statPowerNames();
  for (const PowerName& entry : tables()) all.push_back(entry.name);
  return all;
}

// Uses the buff that is already there and adds one only when it is missing, so repeated calls keep
// its values.
HeldBuff& carrier(CharacterBase& c, std::string_view buff) {
  HeldBuff* held = c.buffs.getBuff(buff);
  return held ? *held : c.buffs.addBuff(buff);
}

void setCarrier(CharacterBase& c, std::string_view buff, buff::Field field, double value) {
  carrier(c, buff).values[field] = value;
  // The value is written straight into the buff, so the sums over buffs have to be told that they
  // are out of date.
  c.buffs.needUpdateBuff = true;
}

HeldBuff& give(CharacterBase& c, std::string_view buff, double seconds) {
  HeldBuff& held = c.buffs.addBuff(buff);
  held.last(seconds);
  held.renew();
  return held;
}

// The small addition makes up for rounding: 0.3 / 0.1 comes out just below 3 and would otherwise
// count as 2 steps. A step of zero or less gives 0.
double stepsOf(double value, double step) { return step > 0 ? std::floor(value / step + 1e-9) : 0; }

bool drawnBelow(double hundredths) { return dice().whole(1, 100) < hundredths; }

// The lost share of life: 300 left of 1000 gives 0.7. A greatest life of 0 counts as nothing
// missing.
double missingLife(const CharacterBase& c) {
  const double most = c.getMaxLife();
  return most > 0 ? 1 - c.stats.mLife / most : 0;
}

bool isHelpless(const BuffSum& sum) {
  return sum[buff::xy] > 0 || sum[buff::dj] > 0 || sum[buff::mb] > 0 || sum[buff::sh] > 0;
}

std::vector<CharacterBase*> enemiesWithin(const CharacterBase& c, Reach reach) {
  std::vector<CharacterBase*> near;
  for (CharacterBase* enemy : enemysOfField())
    if (!enemy->isDead() && std::abs(enemy->getPositionX() - c.getPositionX()) < reach.x &&
        std::abs(enemy->getGroundPos() - c.getGroundPos()) < reach.ground)
      near.push_back(enemy);
  return near;
}

void strikeExtra(CharacterBase& c, const ExtraBlow& blow) {
  const SkillRef skill = SkillBook::loadSkill(1002);
  skill->per = blow.share;
  skill->hmvt = skill->hmvx = skill->hmvy = 0;
  skill->groundArea = blow.depth;
  skill->tBuff = blow.buff;
  skill->tBuffTime = blow.buffTime;
  skill->norepeat = blow.norepeat;
  if (blow.quiet) {
    skill->interrupt = false;
    skill->shaketime = skill->stoptime = 0;
  }
  SkillBook::onAreaAttack(c, skill, blow.at, 300, float(blow.depth), 0.1);
}

namespace Powers {

void putOn(CharacterBase& role, std::string_view name, std::array<double, 5> a, std::array<double, 5> b) {
  if (!role.eq) role.eq = std::make_unique<Worn>();
  auto& powers = role.eq->powers;
  // Stat powers are tried first and keep order 0, since the loop below stops before counting. The
  // first table entry gets 1, the next 2 and so on.
  std::unique_ptr<Power> made = statPower(name);
  int order = 0;
  for (const PowerName& entry : tables()) {
    if (made) break;
    ++order;
    if (entry.name == name) made = entry.make();
  }
  if (!made) return;  // rests, or nobody wrote it
  made->a = a, made->b = b;
  made->order = order;
  // Taken before the pointer is moved into the list; made is null afterwards, but the power itself
  // stays where it is.
  Power& power = *made;
  // A table power replaces an earlier one of the same place, so two items with one name don't
  // double it. Stat powers, all of order 0, are spared and add up.
  std::erase_if(powers, [order](const auto& old) { return order > 0 && old->order == order; });
  // Keeps the list sorted by order; equal ones stand in the order in which they were put on.
  powers.insert(std::upper_bound(powers.begin(), powers.end(), order,
                                 [](int place, const auto& other) { return place < other->order; }),
                std::move(made));
  power.putOn(role);
}

void install(Player& role) {
  for (const Named& named : namedByEquipment()) {
    // Starts from zeros, so numbers that the item doesn't give reach the power as 0.
    std::array<double, 5> lists[2] = {};
    for (const int list : {0, 1})
      for (const auto& [key, value] : GameDataMgr::getEquipBuffById(named.item, list + 1))
        if (key > 0 && key < 5) lists[list][key] = value;
    putOn(role, named.name, lists[0], lists[1]);
  }
}

}  // namespace Powers
}  // namespace game
