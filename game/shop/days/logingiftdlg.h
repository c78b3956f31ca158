// The gifts of a newcomer's first seven days: a folding screen with a leaf for each. The chosen one is
// unfolded, and what it brings lies on the board below.
#pragma once
#include <array>

#include "engine/widget/widget.h"
#include "game/ui/basedlg.h"

namespace game {

class LoginGiftDlg : public BaseDlg {
 public:
  LoginGiftDlg();
  void updateState();
  void select(int day);

 private:
  static constexpr int kDays = 7;
  void foldScreen();
  engine::New<engine::Widget> createItem(int day, float width);
  void refreshGift();
  void take();

  engine::Node *screen_ = nullptr, *cat_ = nullptr;
  int selectIndex = 1;
};

}  // namespace game
