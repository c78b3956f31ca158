// The account is banned: the game goes no further. "msg" instead of the usual text.
#pragma once
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class ForbidDlg : public BaseDlg {
 public:
  explicit ForbidDlg(const ScreenArguments& cfg);
  void exit() override;  // asks whether to leave the game
};

}  // namespace game
