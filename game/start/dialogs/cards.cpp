/*
 * Three windows that stand apart from each other: contacts for customer service, a code to scan
 * and a web page. The first two fill a layout from the configuration or from a picture on disk,
 * and keep what the layout has when there is none. The web page closes by its button at once,
 * while the back key may need a second press, which backTwice times.
 */
#include "game/start/dialogs/cards.h"

#include <cmath>

#include "engine/system/files.h"
#include "engine/widget/webview.h"
#include "game/core/gametime.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/store.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/web.h"

namespace game {
using namespace engine;

CustomerServiceDlg::CustomerServiceDlg() : BaseDlg("ui2/CustomerServiceDlg.csb") {
  for (const auto& [text, setting] : {std::pair("email_tt", "service_email"), {"qq_tt", "qqgroup"}})
    if (const std::string value = CfgMgr::getConfig(setting); !value.empty())
      UIUtil::setText(*contentnode, text, value);
  UIUtil::bindTouchEvent<Panel>(*layout, "swallowlayer", [this] { removeFromParent(); });
  listenBack([this] { removeFromParent(); });
}

QRCodeDlg::QRCodeDlg() : BaseDlg("ui2/QRCodeDlg.csb") {
  constexpr float kSide = 170;
  UIUtil::setText(*contentnode, "top_txt", "好友扫描下载游戏后，记得到邮件里面领取邀请奖励哦。");
  const std::string picture = GameDataMgr::record().userId + ".png";
  for (const char* name : {"left_image", "right_imge"}) {
    Node& frame = UIUtil::bindWidget(*contentnode, name);
    // Without the picture the frames stay as they are, and the window still opens.
    if (!files().exists(picture)) continue;
    Sprite& code = frame.add<Sprite>(picture);
    code.setSize({kSide, kSide});
    code.setPosition(frame.width() / 2, frame.height() / 2);
  }
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
}

WebViewLayer::WebViewLayer(const ScreenArguments& arguments) : BaseDlg("ui2/ComicEnjoyLayer.csb") {
  auto& web = contentnode->add<DesktopWebView>(arguments["url"].text(CfgMgr::getConfig("forum")));
  web.setName("web");
  web.setBackground("#panel.png");
  web.setSize({1000, 640});
  web.setPosition(kScreen.width / 2, kScreen.height / 2);
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_back", [this] { removeFromParent(); });
  if (arguments["twice"].truth())
    listenBack([this] { backTwice(); });
  else
    listenBack([this] { removeFromParent(); });
}

void WebViewLayer::backTwice() {
  const double now = std::floor(Util::getCurLocalTime()), since = now - pressed_;
  // Whole seconds are compared, so the second press must fall 1 or 2 seconds later: 10 and 12
  // close the page, 10 and 13 ask again. Two presses within the same second count as one.
  if (since > 0 && since < 3) return removeFromParent();
  UIUtil::showPlatformToast("再按一次退出");
  pressed_ = now;
}

}  // namespace game
