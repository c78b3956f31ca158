// Two windows for long texts: what the operators announce, and help.
#pragma once
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class GameNoticeDlg : public BaseDlg {  // "content"
 public:
  explicit GameNoticeDlg(const ScreenArguments& data);
};

class GameInfoDlg : public BaseDlg {  // "content"; "center": its lines in the middle
 public:
  explicit GameInfoDlg(const ScreenArguments& data);
};

}  // namespace game
