// Worn equipment has powers. A power is a small struct that exists while its item is worn, and answers the
// moments of a fight that concern it; the role's room has written them all (role/powers.h). Whoever knows of
// a moment tells it by EQSkill, which asks each power that is worn, in their order.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

namespace game {

class Attacker;
class CharacterBase;
class HeldBuff;
struct SkillRecord;

struct Power {
  virtual ~Power() = default;
  // The item's two lists by their keys, from 1. Shares and some chances are in hundredths.
  std::array<double, 5> a{}, b{};
  int order = 0;  // among the powers that work on the same moment

  virtual void putOn(CharacterBase&) {}

  // Before the damage is worked out: what changes here counts for this very hit.
  virtual void strikes(CharacterBase& /*me*/, CharacterBase& /*hurt*/, const SkillRecord&) {}
  virtual void isStruck(CharacterBase& /*me*/, Attacker&, const SkillRecord&) {}
  virtual bool shrugsOff() { return false; }  // the hit takes 1
  virtual bool rescues() { return false; }    // from death; asked once the life is gone
  virtual bool rescuesOnce() { return false; }
  virtual void suffers(CharacterBase& /*me*/, double /*life*/) {}
  virtual void hasHit(CharacterBase& /*me*/, bool /*critical*/) {}
  virtual double gasOfHit() { return 0; }
  virtual void kills(CharacterBase& /*me*/, CharacterBase& /*dead*/) {}
  virtual void takesSoul(CharacterBase& /*me*/, CharacterBase& /*dead*/) {}  // of all but bosses

  virtual void update(CharacterBase&, double /*seconds*/) {}
  virtual void eachSecond(CharacterBase&) {}

  virtual void combo(CharacterBase&, int /*count*/) {}      // 0 when it has faded
  virtual void comboStep(CharacterBase&, int /*count*/) {}  // counted ones alone
  virtual void gasChanged(CharacterBase&, double /*gas*/, double /*most*/) {}
  virtual void enemies(CharacterBase&, int /*count*/) {}
  virtual void enemyFell(CharacterBase&) {}

  virtual bool refuses(const HeldBuff&) { return false; }
  virtual void enemyTook(HeldBuff&) {}  // a buff, from whomever
  virtual void summed(CharacterBase&) {}

  virtual void casts(CharacterBase&) {}
  virtual void castOver(CharacterBase&) {}  // of a weapon's skill
  virtual void fifthBlow(CharacterBase&) {}
  virtual void magicChanged(CharacterBase&) {}
  virtual void flyingSword(CharacterBase&) {}
  virtual int extraSwords() { return 0; }
  virtual void copper(CharacterBase&, double /*count*/) {}
};

struct Worn {
  std::vector<std::unique_ptr<Power>> powers;  // in the order of their hooks
  double eqCount = 0;                          // towards the next second

  // What the fighter's own rules read.
  int shouhuCur = 0;        // guards held: each blocks one hit
  bool qinglingBJ = false;  // the next hit that can be critical is
  double tyingSap = 0;      // share added to damage by a straight run
  bool yujianpei = false;   // steers in the air without gravity
  bool lingyu = false;      // takes things from afar
  bool cy = false;          // a combo never ends
  double guhunHP = 0;       // share of life that the last rescue gives
};

// A new moment is a function of Power, and one here. Who wears nothing hears of nothing.
namespace EQSkill {

void hurtFun(Attacker& attacker, CharacterBase& hurt, const SkillRecord& skill);
bool isJiangu(const Attacker& attacker, const CharacterBase& hurt);     // the hit takes 1
bool isCanWanran(const Attacker& attacker, const CharacterBase& hurt);  // rescued; starts the cool-down
bool checkGuhun(const Attacker& attacker, const CharacterBase& hurt);   // rescued, once
void checkqingling(Attacker& attacker);                                 // after a plain hit
void clearQingling(Attacker& attacker);                                 // after a critical one
void suffered(CharacterBase& hurt, double life);                        // a fighter's blow
void checkHuanling(Attacker& attacker, CharacterBase& dead);
void killed(Attacker& attacker, CharacterBase& dead);
double getyinu(const Attacker& attacker);  // gas beyond the one of each hit
void update(CharacterBase& c, double seconds);

bool isImmune(const CharacterBase& c, std::string_view buff);
void checkGuhua(const CharacterBase& c, HeldBuff& held);  // who has got it
void updateZFAdd(CharacterBase& c);

void checkLingjian(Attacker& attacker);     // for each flying sword
int lijianCount(const Attacker& attacker);  // further ones
void shUseSkill(CharacterBase& role);
void skillEnded(CharacterBase& role);  // no blow of her combos; skillAttack, zzjSkillEnd
void fiveAttackComplte(CharacterBase& role);
void zhongqiUpdate(CharacterBase& role);
void combo(CharacterBase& role, int count);  // 0 when it has faded
void checkChanyi(CharacterBase& role, int count);
void gasChanged(CharacterBase& role, double gas, double most);  // checkNuhun, checkYingnu, checkShouxi
void updateYuanhua(CharacterBase& role, int enemies);
void checkGenDun(CharacterBase& role);
void checkMzgAdd(CharacterBase& role, int64_t copper);

}  // namespace EQSkill
}  // namespace game
