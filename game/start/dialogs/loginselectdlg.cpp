#include "game/start/dialogs/loginselectdlg.h"

#include "game/core/switches.h"
#include "game/player/activities.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;

LoginSelectDlg::LoginSelectDlg(const ScreenArguments& cfg) : BaseDlg("ui2/logindlg.csb"), cfg_(cfg) {
  using namespace UIUtil;
  constexpr float kApart = 100;
  Node& frame = bindWidget(*contentnode, "login_frame");
  Button& phone = bindTouchEvent_CCBUTTON(frame, "btn_phone", [this] { choose("callback2"); });
  Button& qq = bindTouchEvent_CCBUTTON(frame, "btn_qq", [this] { choose("callback3"); });
  Button& wechat = bindTouchEvent_CCBUTTON(frame, "btn_wechat", [this] { choose("callback4"); });
  bindTouchEvent_CCBUTTON(*contentnode, "youke_btn", [this] { choose("callback1"); });
  bindTouchEvent_CCBUTTON(*contentnode, "btnclose", [this] { exit(); });
  if (switches().IS_NOSDK_PACK) {
    setVisible_CCBUTTON(&phone, false);
    wechat.setX(-kApart), qq.setX(kApart);
  }
  if (GameDataMgr::isAppleReviewOn()) {
    setVisible_CCBUTTON(&wechat, false);
    qq.setX(-kApart), phone.setX(kApart);
  }
}

void LoginSelectDlg::choose(const char* callback) { cfg_.call(callback); }

void LoginSelectDlg::exit() {
  if (isClosing()) return;
  BaseDlg::exit();
  cfg_.call("closed");
}

}  // namespace game
