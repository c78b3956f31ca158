// The powers of worn equipment, as the rules of the fight call them. Only the player's role wears any. The
// role's room fills this in; without it every answer is neutral.
#pragma once
#include <string_view>

namespace game {

class Attacker;
class CharacterBase;
struct HeldBuff;
struct SkillRecord;

// What a wearer carries, as far as the fighter's own rules read it.
struct Worn {
  virtual ~Worn() = default;
  int shouhuCur = 0;        // guards held: each blocks one hit
  bool qinglingBJ = false;  // the next hit that can be critical is
  double tyingSap = 0;      // share added to damage by a straight run
  bool yujianpei = false;   // steers in the air without gravity
  bool lingyu = false;      // takes things from afar
  bool cy = false;          // a combo never ends
  double guhunHP = 0;       // share of life that the last rescue gives
};

struct EQSkill {
  virtual ~EQSkill() = default;
  // Before a hit's damage is worked out; may set needUpdateBuff on either.
  virtual void hurtFun(Attacker&, CharacterBase& /*hurt*/, const SkillRecord&) {}
  virtual void update(CharacterBase&, double /*seconds*/) {}
  virtual bool isJiangu(Attacker&, CharacterBase&) { return false; }     // the hit takes 1
  virtual bool isCanWanran(Attacker&, CharacterBase&) { return false; }  // rescued; starts the cool-down
  virtual bool checkGuhun(Attacker&, CharacterBase&) { return false; }   // rescued, once
  virtual void checkqingling(Attacker&) {}                               // after a plain hit
  virtual void clearQingling(Attacker&) {}                               // after a critical one
  virtual void suffered(CharacterBase&, double /*life*/) {}              // a fighter's blow
  virtual void checkHuanling(Attacker&, CharacterBase& /*dead*/) {}
  virtual void killed(Attacker&, CharacterBase& /*dead*/) {}  // the four kill powers, in their order
  virtual int getyinu(const Attacker&) { return 0; }          // gas beyond the one of each hit
  virtual bool isImmune(const CharacterBase&, std::string_view /*buff*/) { return false; }
  virtual void checkGuhua(CharacterBase&, HeldBuff&) {}
  virtual void updateZFAdd(CharacterBase&) {}
  virtual void checkLingjian(Attacker&) {}                      // for each flying sword
  virtual int lijianCount(const Attacker&) const { return 0; }  // further ones
};
EQSkill& eqSkill();
void useEQSkill(EQSkill* skill);  // none: the one that does nothing

}  // namespace game
