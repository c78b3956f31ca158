// The shop: props and copper for premium money, premium money and welfare cards for real money.
#pragma once
#include "game/ui/basedlg.h"

namespace game {

class ShopDlg : public BaseDlg {
 public:
  ShopDlg() : BaseDlg("ui2/ShopDlg.csb") {}
};

}  // namespace game
