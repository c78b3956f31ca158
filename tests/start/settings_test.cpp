/*
 * Checks that logging out uploads the record before anything is cleared. Without a good answer the
 * player is asked again and keeps account and coins; with one he leaves for the update scene and
 * both are gone.
 */
#include "game/core/identity.h"
#include "game/online/login.h"
#include "game/start/dialogs/settingdlg.h"
#include "tests/ui/answers.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {

using LogOut = UiTest;

TEST_F(LogOut, NeverLosesTheRecord) {
  Answers service;
  int left = 0;
  Screens::addPlace("app.scenes.UpdateScene", [&](const ScreenArguments&) { ++left; });
  record().isAccountbundle = true;
  record().userId = "10000001";
  Util::setAccountId("10000001");
  scene->add<SettingDlg>();
  run(0.4);
  tap(*find("bottom_btn_1"));
  run(0.4);
  tap(*question()->sureBtn);
  EXPECT_EQ(left, 0);
  EXPECT_EQ(GameDataMgr::getCoin(), 1000) << "could not be uploaded: asks first";
  run(0.4);
  tap(*question()->sureBtn);  // stays
  run(0.4);
  EXPECT_EQ(Util::getAccountId(), "10000001");

  // From here the upload succeeds, so one confirmation is enough.
  service.next = R"({"error_code":1})";
  tap(*find("bottom_btn_1"));
  run(0.4);
  tap(*question()->sureBtn);
  run(0.1);
  EXPECT_EQ(left, 1);
  EXPECT_FALSE(storedAccount());
  EXPECT_EQ(GameDataMgr::getCoin(), 0);
}

}  // namespace
}  // namespace game
