// Whom the player protects: the one who walks to a destination, and the one who stands his ground. Enemies go
// for them first; their death loses the stage.
#pragma once
#include "game/battle/fighter/character.h"

namespace game {

// Walks right, and stops in fear as long as enemies are there.
class ConvoyDecision : public Decision {
 public:
  explicit ConvoyDecision(CharacterBase& target) : Decision(target) {}
  void update(double seconds) override;

 private:
  enum { STATE_STAND, STATE_MOVE, STATE_SCARE } mState = STATE_STAND;
  void run();
  void runWithRemark();
  double mStateTime = 0, mWantRunTime = 0;
};

class Convoy : public CharacterBase {
 public:
  using CharacterBase::CharacterBase;
  void init() override;
  std::unique_ptr<Decision> onGetDecision() override { return std::make_unique<ConvoyDecision>(*this); }
  void onHeld() override { doStay(isRight()); }
  void onDead() override;
  void destroy() override;
  void onContactBegin(engine::Contact& contact, CollisionBaseEx* other) override;

 private:
  void arrive();
  bool finished_ = false;  // he arrived, or is lost
};

class DefendDecision : public Decision {  // never moves nor strikes by himself
 public:
  using Decision::Decision;
};

class Defend : public CharacterBase {
 public:
  Defend(Placement placement, Enemy data);
  void init() override;
  void initShow() override;
  void updateJump() override;
  void onHeld() override;
  void onDead() override;
  void destroy() override;

  const bool door;     // a gate: behind everybody, and struck from every depth
  const bool isDizzy;  // unconscious all the time

 private:
  bool lost_ = false;
};

bool isDoor(const CharacterBase& fighter);

}  // namespace game
