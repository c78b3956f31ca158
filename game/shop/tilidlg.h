// Stamina: how much there is, when the next point comes, and all that is missing for premium money at once.
#pragma once
#include "game/ui/basedlg.h"

namespace game {

class PriceRow;

class TiliDlg : public BaseDlg {
 public:
  TiliDlg();
  void refreshView();

 private:
  void showTime();
  void buy();
  void refill();
  void serve();  // by the waiter, who speaks of what is in the bowl
  PriceRow* price_ = nullptr;
};

}  // namespace game
