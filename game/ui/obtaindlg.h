// The simplest way to say that something was won: a title, and a tap anywhere goes on. "onFinished" comes
// then.
#pragma once
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class ObtainDlg : public BaseDlg {
 public:
  explicit ObtainDlg(const ScreenArguments& arguments);
};

}  // namespace game
