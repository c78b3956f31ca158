/*
 * Ties the names of the account, settings and notice dialogs and of three scenes to the classes
 * behind them, so that other code can open them by text alone. Dialogs are registered by type; the
 * scenes are registered as places, whose functions replace the running scene when called. The
 * names are the contract with the callers, so renaming a class must not change its string.
 */
#include "game/start/loginscreens.h"

#include "game/start/dialogs/cards.h"
#include "game/start/dialogs/forbiddlg.h"
#include "game/start/dialogs/giftcodedlg.h"
#include "game/start/dialogs/loginselectdlg.h"
#include "game/start/dialogs/phoneaccounts.h"
#include "game/start/dialogs/renamedlg.h"
#include "game/start/dialogs/settingdlg.h"
#include "game/start/dialogs/textdlgs.h"
#include "game/start/dialogs/unlockpassdlg.h"
#include "game/start/dialogs/uploadlayer.h"
#include "game/start/hotupdatescene.h"
#include "game/start/testscene.h"
#include "game/start/updatescene.h"

namespace game {

void addLoginScreens() {
  Screens::add<LoginSelectDlg>("app.layer.LoginSelectDlg");
  Screens::add<AccountPasswordLoginDlg>("app.layer.AccountPasswordLoginDlg");
  Screens::add<AccountSelfRegisterDlg>("app.layer.AccountSelfRegisterDlg");
  Screens::add<ForgotPwdDlg>("app.layer.ForgotPwdDlg");
  Screens::add<BundleAccountDlg>("app.layer.BundleAccountDlg");
  Screens::add<RenameDlg>("app.layer.RenameDlg");
  Screens::add<SettingDlg>("app.layer.SettingDlg");
  Screens::add<ForbidDlg>("app.layer.ForbidDlg");
  Screens::add<UnlockPassDlg>("app.layer.UnlockPassDlg");
  Screens::add<GameNoticeDlg>("app.layer.GameNoticeDlg");
  Screens::add<GameInfoDlg>("app.layer.GameInfoDlg");
  Screens::add<GiftCodeDlg>("app.layer.GiftCodeDlg");
  Screens::add<CustomerServiceDlg>("app.layer.CustomerServiceDlg");
  Screens::add<QRCodeDlg>("app.layer.QRCodeDlg");
  Screens::add<WebViewLayer>("app.layer.WebViewLayer");
  Screens::add<UploadLayer>("app.layer.UploadLayer");
  Screens::add<LoginSelectDlg_back>("app.layer.LoginSelectDlg_back");
  // The places ignore the arguments they are opened with: each builds its scene afresh, without
  // parameters.
  Screens::addPlace("app.scenes.HotUpdateScene", [](const ScreenArguments&) {
    engine::director().replace(engine::Node::make<HotUpdateScene>());
  });
  // MyApp opens this one by name, both when the game begins and when the player has to log in
  // again.
  Screens::addPlace("app.scenes.UpdateScene", [](const ScreenArguments&) {
    engine::director().replace(engine::Node::make<UpdateScene>(), 0.3);
  });
  Screens::addPlace("app.scenes.TestScene", [](const ScreenArguments&) {
    engine::director().replace(engine::Node::make<TestScene>(), 1);
  });
}

}  // namespace game
