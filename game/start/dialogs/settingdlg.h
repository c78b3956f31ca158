// Music, sounds, voices and flying words on or off; the account; a gift code; help.
#pragma once
#include "game/ui/basedlg.h"

namespace game {

class SettingDlg : public BaseDlg {
 public:
  SettingDlg();
  static void leave();  // to the title page, and nobody is logged in any more

 private:
  void createSwitchLayout();
  void createShareLayout();
  void bundleHandler();
  void logOutHandler();
  static void logOut();
};

}  // namespace game
