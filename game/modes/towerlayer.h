// The tower: the floor that she stands before, who guards it and what it gives; the way up, back down to the
// first floor, and the sweep through floors that she knows.
#pragma once
#include "game/modes/modelayer.h"

namespace game {

class TowerLayer : public ModeLayer {
 public:
  TowerLayer();
  void onEnter() override;

  void updateTowerInfo();
  void updateSdTicket();

 private:
  void showCounts() override;
  void showPrizes();
  void showGuards();
  void updateResetTimeShow();
  void onResetClicked();
  void onResetBack();
  void onChallengeClicked();
  void onSaodangClicked();
  void openSweep();
  bool isClockLegal();
};

}  // namespace game
