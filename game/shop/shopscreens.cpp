#include "game/shop/shopscreens.h"

#include "game/shop/days/dayscreens.h"
#include "game/shop/shopdlg.h"
#include "game/ui/screens.h"

namespace game {

void addShopScreens() {
  Screens::add<ShopDlg>("app.layer.ShopDlg");
  addDayScreens();
}

}  // namespace game
