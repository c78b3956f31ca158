/*
 * Passes the moments of a fight on to the powers of worn equipment. Three helpers do the work:
 * tell calls a member function on every power, any asks until one says yes, and sum adds up the
 * answers. The functions of EQSkill pick the wearer and the member function; a fighter without
 * equipment gets no call, false or zero.
 */
#include "game/battle/fighter/worn.h"

#include <algorithm>

#include "game/battle/fighter/character.h"

namespace game {
namespace {

// Each power is told whose it is, and what happened.
template <class... Said, class... Args>
void tell(Attacker& c, void (Power::*moment)(CharacterBase&, Said...), Args&&... args) {
  if (!c.eq) return;
  auto& me = static_cast<CharacterBase&>(c);  // only fighters wear anything
  // The arguments are passed on as they are and not forwarded, since a moved value would reach the
  // first power alone. The loop walks the worn list itself, so a power mustn't add to it or remove
  // from it while being told.
  for (const auto& power : c.eq->powers) (power.get()->*moment)(me, args...);
}
template <class... Args>
bool any(const Attacker& c, bool (Power::*asked)(Args...), Args... args) {
  // Stops at the first yes. Powers behind it aren't asked, so whatever asking would set off in
  // them, such as a cool-down, doesn't happen.
  return c.eq &&
         std::ranges::any_of(c.eq->powers, [&](auto& power) { return (power.get()->*asked)(args...); });
}
template <class T>
T sum(const Attacker& c, T (Power::*asked)()) {
  T all = 0;
  if (c.eq)
    for (const auto& power : c.eq->powers) all += (power.get()->*asked)();
  return all;
}

}  // namespace

namespace EQSkill {

void hurtFun(Attacker& attacker, CharacterBase& hurt, const SkillRecord& skill) {
  // The striker's powers act before those of the one struck, which therefore meet values already
  // changed.
  tell(attacker, &Power::strikes, hurt, skill);
  tell(hurt, &Power::isStruck, attacker, skill);
}
bool isJiangu(const Attacker&, const CharacterBase& hurt) { return any(hurt, &Power::shrugsOff); }
bool isCanWanran(const Attacker&, const CharacterBase& hurt) { return any(hurt, &Power::rescues); }
bool checkGuhun(const Attacker&, const CharacterBase& hurt) { return any(hurt, &Power::rescuesOnce); }
void checkqingling(Attacker& a) { tell(a, &Power::hasHit, false); }
void clearQingling(Attacker& a) { tell(a, &Power::hasHit, true); }
void suffered(CharacterBase& hurt, double life) { tell(hurt, &Power::suffers, life); }
void checkHuanling(Attacker& a, CharacterBase& dead) { tell(a, &Power::takesSoul, dead); }
void killed(Attacker& a, CharacterBase& dead) { tell(a, &Power::kills, dead); }
double getyinu(const Attacker& attacker) { return sum(attacker, &Power::gasOfHit); }

void update(CharacterBase& c, double seconds) {
  if (!c.eq) return;
  // Starts again from zero and drops the excess: steps of 0.4 give 0.4, 0.8 and 1.2, so the third
  // one tells the powers and the 0.2 is lost.
  if ((c.eq->eqCount += seconds) > 1) {
    c.eq->eqCount = 0;
    tell(c, &Power::eachSecond);
  }
  tell(c, &Power::update, seconds);
}

bool isImmune(const CharacterBase& c, std::string_view buff) {
  // The argument type is spelled out because the temporary alone would be deduced as a plain
  // HeldBuff, in conflict with the reference that refuses takes.
  return c.eq && any<const HeldBuff&>(c, &Power::refuses, HeldBuff(buff));
}
void checkGuhua(const CharacterBase& c, HeldBuff& held) {
  const CharacterBase* role = globalRole();
  // The role's powers hear of buffs on others; one that the role holds herself isn't reported.
  if (!role || role == &c || !role->eq) return;
  for (const auto& power : role->eq->powers) power->enemyTook(held);
}
void updateZFAdd(CharacterBase& c) { tell(c, &Power::summed); }

void checkLingjian(Attacker& a) { tell(a, &Power::flyingSword); }
int lijianCount(const Attacker& attacker) { return sum(attacker, &Power::extraSwords); }
void shUseSkill(CharacterBase& role) { tell(role, &Power::casts); }
void skillEnded(CharacterBase& role) { tell(role, &Power::castOver); }
void fiveAttackComplte(CharacterBase& role) { tell(role, &Power::fifthBlow); }
void zhongqiUpdate(CharacterBase& role) { tell(role, &Power::magicChanged); }
void combo(CharacterBase& role, int count) { tell(role, &Power::combo, count); }
void checkChanyi(CharacterBase& role, int count) { tell(role, &Power::comboStep, count); }
void gasChanged(CharacterBase& role, double gas, double most) { tell(role, &Power::gasChanged, gas, most); }
void updateYuanhua(CharacterBase& role, int enemies) { tell(role, &Power::enemies, enemies); }
void checkGenDun(CharacterBase& role) { tell(role, &Power::enemyFell); }
void checkMzgAdd(CharacterBase& role, int64_t copper) { tell(role, &Power::copper, double(copper)); }

}  // namespace EQSkill
}  // namespace game
