// How to log in: as a guest at once ("callback1"), by phone ("callback2"), with QQ ("callback3") or WeChat
// ("callback4"). "closed" when the player went back.
#pragma once
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class LoginSelectDlg : public BaseDlg {
 public:
  explicit LoginSelectDlg(const ScreenArguments& cfg);

 private:
  void goBack();
  const ScreenArguments cfg_;
};

// The same choice as three pictures in a row, for packages without the platforms' own buttons.
class LoginSelectDlg_back : public BaseDlg {
 public:
  explicit LoginSelectDlg_back(const ScreenArguments& cfg);
};

}  // namespace game
