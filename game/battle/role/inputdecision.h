// Turns presses and releases of the controls into the player's deeds.
#pragma once
#include "game/battle/fighter/decision.h"
#include "game/core/constants.h"

namespace game {

class Player;

class InputDecision : public Decision {
 public:
  explicit InputDecision(CharacterBase& target);
  ~InputDecision() override;
  // Codes are compared for equality: 9 is up, and nothing else. True when a skill, a throw or a change of
  // weapon has begun.
  bool onButtonPressed(int code, int skill = 0);
  void onButtonRelease(int code);
  void update(double seconds) override;

  static InputDecision* current();  // of the newest player's role; none when she is gone

 private:
  void release(int code);
  void change(int code, bool held);
  void changeLate();
  bool isAfraid() const;
  Player* player() const;
  double mJumpPressTime = -1;
  // What was let go, or is held, since fear took her: takes effect when that ends.
  std::vector<std::pair<int, bool>> late_;
};

}  // namespace game
