// The thief who sometimes drops in on a fight. For sixteen seconds he darts about the screen; who hits him
// five times gets his loot, from everybody else he steals copper.
#pragma once
#include "game/battle/fighter/character.h"

namespace game {

class Steal : public CharacterBase {
 public:
  Steal(Placement placement, Enemy data);
  void init() override;
  std::unique_ptr<Decision> onGetDecision() override;
  void onIdle(State from) override;
  // Takes no harm: each hit throws him up and is counted.
  void doHurtEx(Attacker& attacker, const SkillRef& skill, bool judgefly, bool flyright) override;
  void dropItem() override;
  void tou();  // steals
  bool isDone() const { return hasDrop; }

 private:
  bool hasDrop = false;  // or has stolen: he does one of both, once
};

class StealDecision : public Decision {
 public:
  explicit StealDecision(Steal& target) : Decision(target), thief_(target) {}
  void update(double seconds) override;
  void hurt() override;
  void onAnimComplete(const std::string& animation) override;
  int hits() const { return hitTimes; }

 private:
  enum class Phase { enter, move, xunluo, stay, hurt };
  void enter(Phase phase) { mState = phase, mStateTime = 0; }
  const CharacterBase& her() const;  // himself once she is gone
  void listen();
  void nextSpot();
  void loseLeft();
  void winLeft();
  void flee(bool right);
  Steal& thief_;
  Phase mState = Phase::enter;
  double mStateTime = 0, stealTime = 0;
  int hitTimes = 0;
  bool isEnd = false;
};

}  // namespace game
