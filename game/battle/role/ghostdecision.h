// The will of ghosts: hangs where it is and strikes in a steady rhythm; when the player's role hits it, or
// its target has gone too far, it vanishes and comes back on the other half of the screen.
#pragma once
#include "game/battle/role/ai.h"

namespace game {

class GhostDecision : public AIDecision {
 public:
  GhostDecision(CharacterBase& target, const Enemy& data);
  ~GhostDecision() override;
  void update(double seconds) override;
  void onHurt(double life, Attacker& attacker, HurtLevel level) override;
  void forgetTarget() override { mAttackTarget.reset(); }
  bool isChanging() const override { return mChanging; }
  void stopChanging() override;  // fully seen where it is

 private:
  engine::Vec2 getNextPosition() const;
  void changePosition();
  void appear();
  void face(const CharacterBase* other);

  double mAttGapCount = 2;
  bool needChangepos = false, mChanging = false;
};

}  // namespace game
