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

// What each power says to it, in the order of the tables.
template <class Say>
void each(const Attacker& c, Say say) {
  if (!c.eq) return;
  for (const auto& power : static_cast<const WornPowers&>(*c.eq).powers) say(*power);
}
template <class Ask>
bool any(const Attacker& c, Ask ask) {
  bool answer = false;
  each(c, [&](Power& power) { answer = answer || ask(power); });
  return answer;
}

// Only fighters wear anything.
CharacterBase& wearer(Attacker& c) { return static_cast<CharacterBase&>(c); }

struct WornSkill : EQSkill {
  void hurtFun(Attacker& attacker, CharacterBase& hurt, const SkillRecord& skill) override {
    each(attacker, [&](Power& power) { power.strikes(wearer(attacker), hurt, skill); });
    each(hurt, [&](Power& power) { power.isStruck(hurt, attacker, skill); });
  }
  void update(CharacterBase& c, double seconds) override {
    if (!c.eq) return;
    double& count = static_cast<WornPowers&>(*c.eq).eqCount;
    count += seconds;
    if (count > 1) {
      count = 0;
      each(c, [&](Power& power) { power.eachSecond(c); });
    }
    each(c, [&](Power& power) { power.update(c, seconds); });
  }
  bool isJiangu(Attacker&, CharacterBase& hurt) override {
    return any(hurt, [](Power& power) { return power.shrugsOff(); });
  }
  bool isCanWanran(Attacker&, CharacterBase& hurt) override {
    return any(hurt, [](Power& power) { return power.rescues(); });
  }
  bool checkGuhun(Attacker&, CharacterBase& hurt) override {
    return any(hurt, [](Power& power) { return power.rescuesOnce(); });
  }
  void checkqingling(Attacker& attacker) override {
    each(attacker, [&](Power& power) { power.hasHit(wearer(attacker), false); });
  }
  void clearQingling(Attacker& attacker) override {
    each(attacker, [&](Power& power) { power.hasHit(wearer(attacker), true); });
  }
  void suffered(CharacterBase& hurt, double life) override {
    each(hurt, [&](Power& power) { power.suffers(hurt, life); });
  }
  void checkHuanling(Attacker& attacker, CharacterBase& dead) override {
    each(attacker, [&](Power& power) { power.takesSoul(wearer(attacker), dead); });
  }
  void killed(Attacker& attacker, CharacterBase& dead) override {
    each(attacker, [&](Power& power) { power.kills(wearer(attacker), dead); });
  }
  int getyinu(const Attacker& attacker) override {
    int gas = 0;
    each(attacker, [&](Power& power) { gas += power.gasOfHit(); });
    return gas;
  }
  bool isImmune(const CharacterBase& c, std::string_view buff) override {
    if (!c.eq) return false;
    const HeldBuff asked(buff);
    return any(c, [&](Power& power) { return power.refuses(asked); });
  }
  void checkGuhua(CharacterBase& c, HeldBuff& held) override {
    const CharacterBase* role = globalRole();
    if (role && role != &c) each(*role, [&](Power& power) { power.enemyTook(held); });
  }
  void updateZFAdd(CharacterBase& c) override {
    each(c, [&](Power& power) { power.summed(c); });
  }
  void checkLingjian(Attacker& attacker) override {
    each(attacker, [&](Power& power) { power.flyingSword(wearer(attacker)); });
  }
  int lijianCount(const Attacker& attacker) const override {
    int swords = 0;
    each(attacker, [&](Power& power) { swords += power.extraSwords(); });
    return swords;
  }
};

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
std::vector<Named> namedByEquipment() {
  std::vector<Named> all;
  for (const ItemId& item : GameDataMgr::getRoleEquips())
    if (const Equip* row = CfgMgr::getWeapon().find(item.base()))
      for (const std::string& name : {row->skfun, row->skfun2})
        if (!name.empty()) all.push_back({name, item});
  return all;
}

}  // namespace

void addPowers() {
  static WornSkill all;
  useEQSkill(&all);
  addPowerPeriods();
}

std::vector<std::string> powerNames() {
  std::vector<std::string> all = statPowerNames();
  for (const PowerName& entry : tables()) all.push_back(entry.name);
  return all;
}

HeldBuff& carrier(CharacterBase& c, std::string_view buff) {
  HeldBuff* held = c.buffs.getBuff(buff);
  return held ? *held : c.buffs.addBuff(buff);
}

void setCarrier(CharacterBase& c, std::string_view buff, buff::Field field, double value) {
  carrier(c, buff).values[field] = value;
  c.buffs.needUpdateBuff = true;
}

HeldBuff& give(CharacterBase& c, std::string_view buff, double seconds) {
  HeldBuff& held = c.buffs.addBuff(buff);
  held.totalTime = seconds;
  held.time = 0;
  return held;
}

double stepsOf(double value, double step) { return step > 0 ? std::floor(value / step + 1e-9) : 0; }

bool drawnBelow(double hundredths) { return dice().whole(1, 100) < hundredths; }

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
    if (std::abs(enemy->getPositionX() - c.getPositionX()) < reach.x &&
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
  if (!role.eq) role.eq = std::make_unique<WornPowers>();
  auto& powers = static_cast<WornPowers&>(*role.eq).powers;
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
  Power& power = *made;
  std::erase_if(powers, [order](const auto& old) { return order > 0 && old->order == order; });
  powers.insert(std::upper_bound(powers.begin(), powers.end(), order,
                                 [](int place, const auto& other) { return place < other->order; }),
                std::move(made));
  power.putOn(role);
}

void install(Player& role) {
  for (const Named& named : namedByEquipment()) {
    std::array<double, 5> lists[2] = {};
    for (const int list : {0, 1})
      for (const auto& [key, value] : GameDataMgr::getEquipBuffById(named.item, list + 1))
        if (key > 0 && key < 5) lists[list][key] = value;
    putOn(role, named.name, lists[0], lists[1]);
  }
}

void combo(CharacterBase& role, int count) {
  each(role, [&](Power& power) { power.combo(role, count); });
}
void checkChanyi(CharacterBase& role, int count) {
  each(role, [&](Power& power) { power.comboStep(role, count); });
}
void gasChanged(CharacterBase& role, double gas, double most) {
  each(role, [&](Power& power) { power.gasChanged(role, gas, most); });
}
void updateYuanhua(CharacterBase& role, int enemies) {
  each(role, [&](Power& power) { power.enemies(role, enemies); });
}
void checkGenDun(CharacterBase& role) {
  each(role, [&](Power& power) { power.enemyFell(role); });
}
void shUseSkill(CharacterBase& role) {
  each(role, [&](Power& power) { power.casts(role); });
}
void skillEnded(Player& role, const SkillRecord& skill) {
  if (!role.isNormalAttck(skill)) each(role, [&](Power& power) { power.castOver(role); });
}
void fiveAttackComplte(CharacterBase& role) {
  each(role, [&](Power& power) { power.fifthBlow(role); });
}
void zhongqiUpdate(CharacterBase& role) {
  each(role, [&](Power& power) { power.magicChanged(role); });
}
void checkMzgAdd(CharacterBase& role, int64_t copper) {
  each(role, [&](Power& power) { power.copper(role, double(copper)); });
}

}  // namespace Powers
}  // namespace game
