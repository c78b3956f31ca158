/*
 * Registers the screens of this folder under the names by which they are opened, then lets
 * addDayScreens add its own.
 */
#include "game/shop/shopscreens.h"

#include "game/shop/activitydlg.h"
#include "game/shop/days/dayscreens.h"
#include "game/shop/dream/dreamlayer.h"
#include "game/shop/mysteryshop.h"
#include "game/shop/packs/onsaledlg.h"
#include "game/shop/shopdlg.h"
#include "game/shop/shoplayer.h"
#include "game/shop/tilidlg.h"
#include "game/shop/vipdlg.h"
#include "game/ui/screens.h"

namespace game {

void addShopScreens() {
  // ShopLayer::onBuySuccess looks for this same name in the running scene, so the two must change
  // together.
  Screens::add<ShopDlg>("app.layer.ShopDlg");
  Screens::add<DreamLayer>("app.layer.DreamLayer");
  Screens::add<ActivityDlg>("app.layer.ActivityDlg");
  Screens::add<MysteryShopLayer>("app.layer.MysteryShopLayer");
  Screens::add<ShopLayer>("app.layer.ShopLayer");
  Screens::add<VipDlg>("app.layer.VipDlg");
  Screens::add<TiliDlg>("app.layer.TiliDlg");
  Screens::add<SingleGiftDlg>("app.layer.SingleGiftDlg");
  // Each maker keeps a reference to its pack, so the list behind packs() must live as long as the
  // screens can be opened.
  for (const OnSaleBaseDlg::Pack& pack : OnSaleBaseDlg::packs())
    Screens::add(pack.screen, [&pack](const ScreenArguments& arguments) -> engine::New<engine::Node> {
      return engine::Node::make<OnSaleBaseDlg>(pack, arguments);
    });
  addDayScreens();
}

}  // namespace game
