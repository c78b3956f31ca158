// Before the arena: who has won the last tournament, the rules and prizes, and the ticket that the next one
// costs.
#pragma once
#include "game/modes/modelayer.h"

namespace game {

class ChallengeRegisterLayer : public ModeLayer {
 public:
  ChallengeRegisterLayer();
  void closeByTop() override;
  void onEnter() override;

 private:
  void showCounts() override;
  void showChampion();
  void askForTicket();
  void enroll();
};

}  // namespace game
