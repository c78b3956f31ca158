#include "game/start/dialogs/giftcodedlg.h"

#include "game/core/notification.h"
#include "game/online/netfunctions.h"
#include "game/player/delivery.h"
#include "game/player/rewards.h"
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
  if (code_->text().empty()) return UIUtil::toast("兑换码不可为空");
  // A code is spent with the answer, whoever still waits for it.
  nf::exchangeGiftCode(
      kForever,
      [self = Weak<GiftCodeDlg>(this)](const Value& answer) {
        const int64_t code = answer["error_code"].integer();
        if (code != 1) return UIUtil::toast(code == 2 ? "兑换码无效!" : "兑换失败!");
        UIUtil::toast("兑换成功!");
        if (self) self->removeFromParent();
        const std::string type = answer["type"].text();
        if (type != "awards" && type != "makeup") {
          GameDataMgr::rechargePayPoint(type);
        } else if (Rewards given = parseItemStr(answer["pack_data"].text()); !given.empty()) {
          GameDataMgr::handleRewards(given, false, {.source = "giftcode"});
          GameDataMgr::savePaid();
          std::erase_if(given, [](const Reward& reward) { return reward.num <= 0; });
          if (!given.empty()) UIUtil::showObtains(given);
        }
        gameDispatcher("UPDATE_CURRENCY");
      },
      code_->text());
}

}  // namespace game
