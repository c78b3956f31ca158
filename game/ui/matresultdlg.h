// The chests that a battle for materials brought: closed at first, then all that was in them.
// "app.layer.MatResultDlg" takes "data", a list of {id, num}, and "num", the count of chests; "surefunc"
// comes when the player has seen it all.
#pragma once
#include "engine/figure/figure.h"
#include "engine/widget/scroll.h"
#include "game/ui/basedlg.h"
#include "game/ui/screens.h"

namespace game {

class MatResultDlg : public BaseDlg {
 public:
  explicit MatResultDlg(const ScreenArguments& arguments);

 private:
  void btn_box_handler();
  void bottom_btn_handler();
  void getGfitHandler();  // opens it
  void showRewards();

  ScreenArguments arguments_;
  engine::Figure* chest_ = nullptr;
  engine::Button *box_ = nullptr, *bottom_ = nullptr;
  engine::ListView* list_ = nullptr;
  bool isOpening_ = false, isShosOver = false;
};

}  // namespace game
