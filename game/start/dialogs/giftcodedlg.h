// Exchanges a code for its goods.
#pragma once
#include "engine/widget/field.h"
#include "game/ui/basedlg.h"

namespace game {

class GiftCodeDlg : public BaseDlg {
 public:
  GiftCodeDlg();

 private:
  void exchange();
  engine::TextField* code_ = nullptr;
};

}  // namespace game
