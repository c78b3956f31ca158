// What a hit costs, and how hard it throws.
#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "game/battle/fighter/character.h"

namespace game {
namespace {

// By element level from 1 to 5: what the stronger attacker gains, then what the stronger defender
// takes off.
constexpr ElementShare kByLevel[] = {{0.1, 0.04}, {0.15, 0.08}, {0.2, 0.12}, {0.25, 0.16}, {0.3, 0.2}};

bool beats(int attr, int other) { return attr % 3 + 1 == other; }  // ice fire, fire thunder, thunder ice

}  // namespace

bool happens(double chance) { return chance > 0 && engine::dice().real() < chance; }

double wholePart(double life) { return std::floor(life + 1e-6); }

ElementShare getRestriction(int attr, int attrlv, int dttr, int dttlv) {
  const auto step = [](int level) { return std::clamp(level, 1, 5); };
  if (attr == dttr) return {};
  // 0 is no element and loses 0.1 a level to any other: level 3 gives 0.3, and level 9 counts as 5
  // and gives 0.5.
  if (attr == 0) return {0, 0.1 * step(dttlv)};
  if (dttr == 0) return {0.1 * step(attrlv), 0};
  if (beats(attr, dttr)) return {kByLevel[step(attrlv) - 1].attack, 0};
  return {0, kByLevel[step(dttlv) - 1].defence};
}

HurtLife getHurtLife(const Attacker& attacker, const CharacterBase& hurt, const SkillRecord& skill,
                     double per) {
  const BuffSum &his = attacker.buffInfo(), &own = hurt.buffInfo();
  HurtLife result;
  double life = (attacker.stats.mDamage + his[buff::at]) * (1 + his[buff::atp]) * per;
  if (skill.kind == 1) life *= 1 + his[buff::skp];

  // The guard comes off before elements and critical hits multiply, so they enlarge only what it
  // left, which is at least 1.
  if (happens(own[buff::gdper])) life = std::max(1.0, wholePart(life - own[buff::gd] * (1 + own[buff::gdp])));

  const ElementShare element =
      getRestriction(attacker.stats.mAttr, attacker.stats.mAttrLv, hurt.stats.mDttr, hurt.stats.mDttrLv);
  if (element.attack > 0)
    life *= 1 + element.attack, result.restriction = RESTRICT_ATTACKER;
  else if (element.defence > 0)
    life *= 1 - element.defence, result.restriction = RESTRICT_DEFENDER;

  // Both rolls need a skill that can be critical. A fierce hit is critical without the second roll
  // and adds 1 to the factor: 1.5 becomes 2.5.
  const bool fierce = skill.crit && happens(attacker.stats.fierceRate);
  if (fierce || (skill.crit && (happens(attacker.stats.mCritPer + his[buff::bjp]) ||
                                (attacker.eq && attacker.eq->qinglingBJ))))
    life *= attacker.stats.mCrit + his[buff::bjv] + fierce, result.type = HURT_CRITICAL;

  double added = his[buff::sa] + own[buff::js];
  double dealt = 1 + attacker.stats.mAttackAdd + his[buff::sap];
  double taken = 1 + hurt.stats.mHurtAdd + own[buff::jsp] + own[skill.far ? buff::ycjsp : buff::jzjsp];
  if (hurt.status.isYichang()) added += his[buff::ycv], dealt += his[buff::ycp];
  if (attacker.eq) dealt += attacker.eq->tyingSap;
  if (happens(own[buff::jsRate])) taken += own[buff::jsRateValue];
  // Flat amounts come first and so are multiplied too: 100 with 20 added, 1.5 dealt and 0.5 taken
  // gives 90.
  life = (life + added) * dealt * taken;

  const double spread = 0.9 + 0.2 * engine::dice().real();
  // The fixed part is added after the spread, so no factor touches it.
  result.life = std::max(1.0, wholePart(life * spread + skill.fixed));
  return result;
}

// The order of the tests decides: first what nothing interrupts, then those who can't be thrown,
// then the roll for a throw, and last the plain hit. Without judgefly there is no roll.
HurtLevel getHurtLevel(const Attacker& attacker, const CharacterBase& hurt, const SkillRecord& skill,
                       bool judgefly) {
  const bool attacking = hurt.states.is(State::attacking), strong = hurt.isBoss() || hurt.isElite();
  const bool breaks = attacker.buffInfo()[buff::jt] > 0;  // into the blows of the strong
  if (!skill.interrupt || hurt.buffInfo()[buff::spa] > 0 || hurt.mIsSkillAttack) return HURT_LEVEL_NONE;
  if (hurt.states.is(State::changing) || hurt.isPartner() || hurt.buffInfo()[buff::xy] > 0)
    return HURT_LEVEL_NONE;

  const bool flies =
      hurt.mModel.movetype == 0 && !hurt.look.mAniName.HurtStand.empty() && hurt.status.isCanMove();
  if (!flies) return !skill.isqte && hurt.isBoss() && attacking ? HURT_LEVEL_NONE : HURT_LEVEL_INTERRUPT;

  if (judgefly && happens(skill.flyrate)) {
    if (hurt.motion.mFlyMode) return HURT_LEVEL_INTERRUPT;
    // Such a boss is thrown only by a QTE skill; the buff that breaks into blows doesn't help
    // against him.
    if (hurt.isBoss() && hurt.mModel.bosspa)
      return skill.isqte ? HURT_LEVEL_HITFLY : attacking ? HURT_LEVEL_NONE : HURT_LEVEL_INTERRUPT;
    return strong && attacking && !breaks ? HURT_LEVEL_NONE : HURT_LEVEL_HITFLY;
  }
  if (skill.isqte) return HURT_LEVEL_INTERRUPT;
  if (attacking && (strong || hurt.isPlayer()) && !breaks) return HURT_LEVEL_NONE;
  return hurt.isBoss() && hurt.mModel.bosspa ? HURT_LEVEL_NONE : HURT_LEVEL_INTERRUPT;
}

}  // namespace game
