// A fighter's will. He calls it each frame and tells it of hits and of his animations; it answers by calling
// his operations. This base does nothing: who has it stands idle.
#pragma once
#include <string>
#include <vector>

#include "game/battle/fighter/skillrecord.h"

namespace game {

enum HurtLevel { HURT_LEVEL_NONE = 1, HURT_LEVEL_INTERRUPT = 2, HURT_LEVEL_HITFLY = 3 };

class Decision {
 public:
  explicit Decision(CharacterBase& target) : mTarget(target) {}
  virtual ~Decision() = default;
  Decision(const Decision&) = delete;

  virtual void update(double /*seconds*/) {}
  virtual void reset() {}  // as at the beginning: he rose on the other side
  virtual void onHurt(double /*life*/, Attacker&, HurtLevel) {}  // a hit that he survived
  virtual void onAnimStart(const std::string& /*animation*/) {}
  virtual void onAnimComplete(const std::string& /*animation*/) {}

  virtual void turnDirection() {}                         // he touched a fence
  virtual void applySkillEnd() {}                         // an elite's skill without an animation is over
  virtual void hurt() {}                                  // a thief was hit
  virtual void forgetTarget() {}                          // whom he pursued can't be seen any more
  virtual void setSkills(std::vector<SkillRef>) {}        // all that he chooses from
  virtual void setAttackSkills(std::vector<SkillRef>) {}  // his plain blows alone
  virtual bool isSkippingCrowd() const { return false; }  // walks round the others
  virtual bool isChanging() const { return false; }       // vanishes, to come back elsewhere
  virtual void stopChanging() {}

 protected:
  CharacterBase& mTarget;
};

}  // namespace game
