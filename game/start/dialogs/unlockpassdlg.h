// A new place or mode is open: "unlockinfo" is its row. "surefunc" goes there, "nofunc" stays.
#pragma once
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class UnlockPassDlg : public BaseDlg {
 public:
  explicit UnlockPassDlg(const ScreenArguments& cfg);
  void onEnter() override;  // shows at once

 private:
  void close(const char* callback);
  const ScreenArguments cfg_;
};

}  // namespace game
