// Taking a hit: what it costs, how hard it throws, and what follows from it. The numbers are functions of two
// fighters and a record; only the dice make them differ.
#pragma once
#include "engine/scene/node.h"
#include "game/battle/fighter/decision.h"

namespace game {

class Actor;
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
bool happens(double chance);    // 0 to 1; asks the dice only when it may
double wholePart(double life);  // of a share: 0.29 of 100 is 29, whatever the rounding says

engine::New<engine::Node> digitsOf(double life, Restriction restriction);  // in its colour

class Damage {
 public:
  explicit Damage(CharacterBase& me) : me(me) {}

  void doHurtEx(Attacker& attacker, const SkillRef& skill, bool judgefly, bool flyright);
  void hurtedByTrap();
  void quickHurt();  // a stroke of the finger kills

  // Without defence or buffs.
  void subtractLife(double life, HurtType type = HURT_NORMAL, Restriction restriction = RESTRICT_NONE);
  void subtractLifeByPercent(double share);
  void addLife(double life, bool needEffect = false);
  void decreaseHp(double change);  // below 0 for a loss: shown and counted
  void moveBars(double change);
  double getDecreaseHpCount() const { return mDecreaseHpCount; }

  // What is seen of it.
  void damageNumber(double life, HurtType type, Restriction restriction);
  void backBloodAnimate();
  void hurtShake();
  void quickPrompt();

  bool isZhengmian(const Actor& attacker) const;  // stands before him
  bool isCanHurt() const;
  void update(double seconds);

  double mHurtCD = 0;  // seconds during which the player's role isn't interrupted again
  double mHurtSoundCount = 0;
  bool mCanForceHurt = false;
  bool mCanBlast = false, mCanRelive = false;  // how he dies

 private:
  void loseLife(double life);
  double payByMagic(double life);  // what is left to pay
  void rescue(Attacker& attacker);
  void takeBack(CharacterBase& attacker, const SkillRecord& skill, double life);
  void killedBy(Attacker& attacker, const SkillRef& skill, bool flyright);
  void react(Attacker& attacker, const SkillRef& skill, double life, bool judgefly, bool flyright);
  void interrupt(const Attacker& attacker, const SkillRecord& skill);
  void throwUp(const SkillRecord& skill, bool flyright);
  void addSkill(CharacterBase& attacker);
  void stopFor(double seconds);
  void cry();
  CharacterBase& me;
  double mDecreaseHpCount = 0;
  bool hasQuickHurt = false;
};

}  // namespace game
