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
  Button& phone = bindTouchEvent_CCBUTTON(frame, "btn_phone", [this] { cfg_.call("callback2"); });
  Button& qq = bindTouchEvent_CCBUTTON(frame, "btn_qq", [this] { cfg_.call("callback3"); });
  Button& wechat = bindTouchEvent_CCBUTTON(frame, "btn_wechat", [this] { cfg_.call("callback4"); });
  bindTouchEvent_CCBUTTON(*contentnode, "youke_btn", [this] { cfg_.call("callback1"); });
  bindTouchEvent_CCBUTTON(*contentnode, "btnclose", [this] { goBack(); });
  listenBack([this] { goBack(); });
  if (switches().IS_NOSDK_PACK) {
    setVisible_CCBUTTON(&phone, false);
    wechat.setX(-kApart), qq.setX(kApart);
  }
  if (GameDataMgr::isAppleReviewOn()) {
    setVisible_CCBUTTON(&wechat, false);
    qq.setX(-kApart), phone.setX(kApart);
  }
}

void LoginSelectDlg::goBack() {
  exit();
  cfg_.call("closed");
}

}  // namespace game
