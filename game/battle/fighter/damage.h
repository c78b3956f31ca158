// Taking a hit: what it costs, how hard it throws, and what follows from it. The numbers are functions of two
// fighters and a record; only the dice make them differ.
#pragma once
#include <cstdint>

#include "engine/base/owner.h"
#include "game/battle/fighter/decision.h"

namespace game {

class Attacker;
class CharacterBase;

enum HurtType { HURT_NORMAL = 1, HURT_CRITICAL = 2 };
// Which element wins; also the colour of the number.
enum Restriction { RESTRICT_NONE = 1, RESTRICT_ATTACKER = 2, RESTRICT_DEFENDER = 3 };

struct HurtLife {
  double life = 1;
  HurtType type = HURT_NORMAL;
  Restriction restriction = RESTRICT_NONE;
};
struct ElementShare {
  double attack = 0, defence = 0;
};
ElementShare getRestriction(int attr, int attrlv, int dttr, int dttlv);
HurtLife getHurtLife(const Attacker& attacker, const CharacterBase& hurt, const SkillRecord& skill,
                     double per);
HurtLevel getHurtLevel(const Attacker& attacker, const CharacterBase& hurt, const SkillRecord& skill,
                       bool judgefly);

class Damage {
 public:
  explicit Damage(CharacterBase& me) : me(me) {}

  void doHurtEx(Attacker& attacker, const SkillRef& skill, bool judgefly, bool flyright);
  void hurtedByTrap();
  void quickHurt();  // a stroke of the finger kills

  // Without defence, buffs or rescue.
  void subtractLife(double life, HurtType type = HURT_NORMAL, Restriction restriction = RESTRICT_NONE);
  void subtractLifeByPercent(double share);
  void addLife(double life, bool needEffect = false);
  void damageNumber(double life, HurtType type, Restriction restriction);

  bool isZhengmian(const Actor& attacker) const;  // stands before him
  bool isCanHurt() const;
  double getDecreaseHpCount() const { return mDecreaseHpCount; }

  double mHurtCD = 0;  // seconds during which the player's role isn't interrupted again
  double mHurtSoundCount = 0;
  bool mCanForceHurt = false;
  bool mCanBlast = false, mCanRelive = false;  // how he dies
  void update(double seconds);

 private:
  bool rescue(Attacker& attacker);
  void killedBy(Attacker& attacker, const SkillRecord& skill, bool flyright);
  void react(Attacker& attacker, const SkillRef& skill, double life, bool judgefly, bool flyright);
  void decreaseHp(double change);
  CharacterBase& me;
  double mDecreaseHpCount = 0;
  bool hasQuickHurt = false;
};

}  // namespace game
