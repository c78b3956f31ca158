/*
 * Offers the ways to log in and leaves the logging in to the caller, whose callbacks come with the
 * arguments: callback1 for youke_btn, 2 for the phone, 3 for QQ and 4 for WeChat. LoginSelectDlg
 * uses the buttons of the layout and hides those that a build may not show; LoginSelectDlg_back
 * draws its own three into the same frame. Choosing a way does not close either window from here.
 */
#include "game/start/dialogs/loginselectdlg.h"

#include "game/core/switches.h"
#include "game/player/activities.h"
#include "game/ui/controlbutton.h"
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
    // With the phone gone, the two that remain stand evenly around the middle, at -100 and 100.
    wechat.setX(-kApart), qq.setX(kApart);
  }
  // During the review WeChat is hidden instead, and QQ and the phone share the two places.
  if (GameDataMgr::isAppleReviewOn()) {
    setVisible_CCBUTTON(&wechat, false);
    qq.setX(-kApart), phone.setX(kApart);
  }
}

LoginSelectDlg_back::LoginSelectDlg_back(const ScreenArguments& cfg) : BaseDlg("ui2/logindlg.csb") {
  using namespace UIUtil;
  constexpr struct {
    const char *picture, *text, *callback;
  } ways[] = {{"login_qq_1", "QQ", "callback3"},
              {"login_wx_1", "微信", "callback4"},
              {"login_account_1", "手机", "callback2"}};
  Node& frame = bindWidget(*contentnode, "login_frame");
  // The buttons of the layout go, as the three made below take their place.
  frame.removeChildren();
  for (int i = 0; i < 3; ++i) {
    const std::string picture = "ui2/updatescene/" + std::string(ways[i].picture) + ".png";
    auto& button = frame.add<ControlButton>(ControlButton::Settings{.normal = picture,
                                                                    .text = ways[i].text,
                                                                    .textsize = 34,
                                                                    .textcolor = Color::hex(0xf0d08a),
                                                                    .originalscale = 0.72f,
                                                                    .bloom = true,
                                                                    .releaseSound = true});
    button.setName(ways[i].picture);
    button.setScale(0.72f);
    // Places them at -170, 0 and 170, in the order of the table.
    button.setPosition(-170 + 170.f * float(i), 0);
    // The callback is taken out of the arguments now and kept by the button; one that was not
    // given makes the button do nothing.
    button.onButtonRelease([call = cfg.callback(ways[i].callback)] {
      if (call) call();
    });
  }
  bindTouchEvent_CCBUTTON(*contentnode, "youke_btn", [cfg] { cfg.call("callback1"); });
  bindTouchEvent_CCBUTTON(*contentnode, "btnclose", [this] { exit(); });
  listenBack([this] { exit(); });
}

void LoginSelectDlg::goBack() {
  exit();
  // Only closing reports "closed", so the caller can tell it from a chosen way.
  // LoginSelectDlg_back closes without it.
  cfg_.call("closed");
}

}  // namespace game
