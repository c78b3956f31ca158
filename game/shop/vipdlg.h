// What the money paid in all has earned, page by page, and how much is left to the next level.
#pragma once
#include "game/ui/basedlg.h"

namespace game {

class VipDlg : public BaseDlg {
 public:
  VipDlg();
  void updateView();
  void refreshContent(int level);

 private:
  int page_ = 1;
};

// The gift of a level and the privileges that come with it.
class VipContentItem : public engine::Panel {
 public:
  explicit VipContentItem(int level);
};

}  // namespace game
