/*
 * Builds the settings window from the player's record and leads him out of his account. The
 * switches come from the table kSwitches, and a change is stored, saved and then applied at once.
 * A bound player can log out: logOutHandler() asks, logOut() uploads the record, leave() clears it
 * and goes to the update scene. Those last two are static, so they don't need the window. A guest
 * is offered ways to bind instead, and some switches of the build hide parts of the window.
 */
#include "game/start/dialogs/settingdlg.h"

#include "engine/scene/director.h"
#include "game/core/audio.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/online/dataeye.h"
#include "game/online/savesync.h"
#include "game/player/lessonmarks.h"
#include "game/player/profile.h"
#include "game/player/session.h"
#include "game/start/sociallogin.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/covers.h"
#include "game/ui/util/flywords.h"
#include "game/ui/util/newcomer.h"
#include "game/ui/util/prompts.h"
#include "game/ui/util/toasts.h"
#include "game/ui/util/web.h"

namespace game {
using namespace engine;
namespace {

void switchMusic(bool on) {
  GameDataMgr::setMusicOn(on);
  // Music that is already current isn't started over; without any, the main scene's piece begins.
  if (on && audio::currentMusic().empty()) audio::playMusic(AudioUtil::bg.at("MainEnterScene"));
}

struct Switch {
  const char *name, *label, *spoken;
  // A pointer to the member lets one loop read and write whichever flag the row stands for.
  bool SettingsPart::*flag;
  void (*apply)(bool on);
};
constexpr Switch kSwitches[] = {
    {"music", "音 乐", "音乐", &SettingsPart::music, switchMusic},
    {"sound", "音 效", "音效", &SettingsPart::sound, [](bool) {}},
    {"voice", "配 音", "配音", &SettingsPart::voice, [](bool) {}},
    {"flyword", "弹 幕", "弹幕", &SettingsPart::flyword, [](bool on) { UIUtil::hideFlyWords(!on); }},
};

}  // namespace

SettingDlg::SettingDlg() : BaseDlg("ui2/SettingDlg.csb") {
  using namespace UIUtil;
  setName("SettingDlg");
  // Read once for both the button's text and its action, so the two agree as long as the window is
  // open.
  const bool isBound = GameDataMgr::record().isAccountbundle;
  Button& account = bindTouchEvent_CCBUTTON(*contentnode, "bottom_btn_1",
                                            [this, isBound] { isBound ? logOutHandler() : bundleHandler(); });
  account.setText(isBound ? "注销" : "绑定账号");
  Button& group =
      bindTouchEvent_CCBUTTON(*contentnode, "bottom_btn_2", [] { toast("windows not support!"); });
  Button& gift = bindTouchEvent_CCBUTTON(*contentnode, "bottom_btn_3",
                                         [this] { Screens::openOn(*this, 100, "app.layer.GiftCodeDlg"); });
  Button& help = bindTouchEvent_CCBUTTON(*contentnode, "btn_ask", [this] { showHelp(*this, 101); });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  if (GameDataMgr::isAndroidChannelPack()) {
    setVisible_CCBUTTON(&group, false);
    setVisible_CCBUTTON(&account, false);
    // The gift button moves into the gap that the hidden group button leaves.
    gift.setX(group.x());
  }
  createSwitchLayout();
  createShareLayout();
  if (switches().CONFIG_GOV_REVIEW)
    for (Button* button : {&help, &account, &group, &gift}) setVisible_CCBUTTON(button, false);
}

void SettingDlg::createSwitchLayout() {
  Node& panel = UIUtil::bindWidget(*contentnode, "alphabg2");
  int place = 0;
  for (const Switch& row : kSwitches) {
    if (switches().CONFIG_GOV_REVIEW && row.flag == &SettingsPart::flyword) continue;
    // Two to a row: place 0 is upper left, place 1 upper right, and place 2 lower left at 0.35 of
    // the width and 0.28 of the height. A row that is skipped uses up no place.
    const Vec2 at{panel.width() * (place % 2 ? 0.8f : 0.35f), panel.height() * (place < 2 ? 0.72f : 0.28f)};
    ++place;
    CheckBox& box = panel.addChild(styled<CheckBox>("checkbox"));
    box.setName(row.name);
    box.setPosition(at);
    box.setSelected(GameDataMgr::record().*row.flag);
    // The callback may keep a reference to the row because kSwitches lives as long as the program.
    box.onChange([&row](bool on) {
      GameDataMgr::record().*row.flag = on;
      GameDataMgr::save();
      row.apply(on);
      UIUtil::toast(std::string(row.spoken) + (on ? "已打开" : "已关闭"));
    });
    Label& label = panel.add<Label>(row.label, 28, Label::kTextFont);
    label.setColor(kInk);
    label.setPosition(at - Vec2{86, 0});
  }
}

void SettingDlg::createShareLayout() {
  Node& mark = UIUtil::bindWidget(*contentnode, "sharebtnlayout");
  // A bound account has nothing left to bind, so the share buttons go and the switches move down.
  if (GameDataMgr::record().isAccountbundle || switches().CONFIG_GOV_REVIEW) {
    Node& panel = UIUtil::bindWidget(*contentnode, "alphabg2");
    panel.setY(panel.y() - 34);  // to the middle of the room that is left
    return mark.setVisible(false);
  }
  constexpr struct {
    const char *button, *told, *platform;
  } kinds[] = {{"btn_qq", "绑定QQ", "QQ"}, {"btn_wechat", "绑定wechat", "WX"}};
  // The kind is copied into the callback, since the array ends with this function.
  for (const auto& kind : kinds)
    UIUtil::bindTouchEvent_CCBUTTON(mark, kind.button, [this, kind] {
      UIUtil::toast(kind.told);
      bindThirdBegin(kind.platform);
      exit();
    });
}

void SettingDlg::bundleHandler() {
  exit();
  Screens::open("app.layer.BundleAccountDlg");
}

void SettingDlg::logOutHandler() {
  UIUtil::ask({.content = "确认注销？", .surefunc = [] { logOut(); }}, nullptr, depth::kUILayer);
}

// The record is dropped only when it is safe elsewhere, or the player says so. A lesson that isn't over
// begins anew, with its gifts, as after a closed game.
void SettingDlg::logOut() {
  // With lessons still open there is nothing to upload, and he leaves at once.
  if (!GameDataMgr::allGuideOver()) return leave();
  UIUtil::showLoading();
  // Saved and written here first, so the device has the latest state even if the upload fails.
  GameDataMgr::save();
  GameDataMgr::writeNow();
  // Owned by the running scene and not by this window, so closing the window doesn't lose the
  // answer. Anything but 1 leaves the choice to the player.
  nf::uploadUserData(*director().running(), [](const Value& answer) {
    UIUtil::hideLoading();
    if (answer["error_code"].integer() == 1) return leave();
    UIUtil::showSelectDlg(*director().running(), "存档没有上传成功，现在注销可能会丢失进度。", "仍要注销",
                          leave, "留下", nullptr);
  });
}

void SettingDlg::leave() {
  // The timed upload stops before the account and the record are cleared; otherwise it could send
  // an empty record.
  nf::stopIntervalUploadUserData();
  DataEye::logout();
  Util::setAccountId("EMPTY");
  Screens::open("app.scenes.UpdateScene", {{"fromLogout", true}});
  // Put off to a later round and tied to kForever, because the scene that is running now is about
  // to go.
  scheduleOnce(kForever, 0, [] { GameDataMgr::setRecord({}); });  // the old scene may still save as it goes
}

}  // namespace game
