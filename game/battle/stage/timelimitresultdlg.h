// What a trial for experience or copper brought. "type" 1 has "exp", 2 has "gold"; "surefunc" comes when it
// is closed.
#pragma once
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class TimeLimitResultDlg : public BaseDlg {
 public:
  explicit TimeLimitResultDlg(const ScreenArguments& arguments);

 private:
  void showExperience(double gained);
  void showCopper(int64_t gained);
};

}  // namespace game
