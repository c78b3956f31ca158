// The account is banned: from here the only way leads out of the game. "msg" instead of the usual text.
#pragma once
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class ForbidDlg : public BaseDlg {
 public:
  explicit ForbidDlg(const ScreenArguments& cfg);
};

}  // namespace game
