/*
 * Sends the code that was typed in and hands over what the server grants. The answer may outlive
 * the window, so the callback holds it weakly and keeps its own copy of the code; the goods go
 * through GameDataMgr::redeem either way, and only closing depends on the window.
 */
#include "game/start/dialogs/giftcodedlg.h"

#include "game/core/texts.h"
#include "game/online/netfunctions.h"
#include "game/player/delivery.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;

GiftCodeDlg::GiftCodeDlg() : BaseDlg("ui2/GiftCodeDlg.csb") {
  code_ = &UIUtil::bindWidget<TextField>(*contentnode, "et_1");
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "bottom_btn", [this] { exchange(); });
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
}

void GiftCodeDlg::exchange() {
  if (!UIUtil::checkNetwork()) return;
  const std::string code = Util::oneLine(code_->text());  // blanks come along when it is copied
  if (code.empty()) return UIUtil::toast("兑换码不可为空");
  UIUtil::showLoading();
  // The gift is the player's, whether this window still waits for it or not.
  nf::exchangeGiftCode(
      kForever,
      [self = Weak<GiftCodeDlg>(this), code](const Value& answer) {
        UIUtil::hideLoading();
        using End = GameDataMgr::Redeemed::End;
        const int64_t error = answer["error_code"].integer();
        // 1 is the only answer that goes on to the goods; 2 means an invalid code, and any other
        // number a failure.
        if (error != 1) return UIUtil::toast(error == 2 ? "兑换码无效!" : "兑换失败!");
        const auto redeemed =
            GameDataMgr::redeem({code, answer["type"].text(), answer["pack_data"].text()}, "giftcode");
        if (redeemed.end == End::GivenBefore) return UIUtil::toast("兑换码无效!");
        // Returns before exit, so the window stays open with the code still in its field.
        if (redeemed.end == End::NoRoom) return;
        if (redeemed.end == End::Unknown) return UIUtil::toast("兑换失败!");
        UIUtil::toast("兑换成功!");
        if (self) self->exit();
        if (!redeemed.things.empty()) UIUtil::showObtains(redeemed.things);
      },
      code);
}

}  // namespace game
