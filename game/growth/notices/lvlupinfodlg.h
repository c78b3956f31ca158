// A new level is drunk to by everyone she knows. "data" has "lvstart" and "lvend".
#pragma once
#include "game/growth/notices/noticedlg.h"

namespace game {

class lvlupInfoDlg : public LvlupBaseDlg {
 public:
  explicit lvlupInfoDlg(const ScreenArguments& arguments);

 private:
  void showGuests();
  void showGains();
};

}  // namespace game
