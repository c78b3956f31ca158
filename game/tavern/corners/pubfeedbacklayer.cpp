/*
 * Takes a letter from the player and sends it to the service. Each event of the text field copies
 * the words into the session, so a sheet that is closed and opened again still has them; thank()
 * clears them.
 */
#include "game/tavern/corners/pubfeedbacklayer.h"

#include "engine/base/utf8.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/texts.h"
#include "game/online/netfunctions.h"
#include "game/player/session.h"
#include "game/ui/keeper.h"
#include "game/ui/softly.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;

PubFeedBackLayer::PubFeedBackLayer() : PubBaseLayer("ui2/PubFeedBack.csb") {
  Node& wrap = UIUtil::bindWidget(*contentnode, "wrapnode");
  standKeeper(UIUtil::bindWidget(*contentnode, "seller"), {}, {.skeleton = "spine/jizhang", .size = 2.05f});
  txtedit = &UIUtil::bindWidget<TextField>(wrap, "txtedit");
  txtedit->setWraps(true);
  txtedit->setText(GameDataMgr::session().letter);
  txtedit->onEvent([this](TextField::Event event) {
    UIUtil::adjustInputUI(*contentnode, event, 152);
    GameDataMgr::session().letter = txtedit->text();
    if (event == TextField::Event::Attached) isWriting_ = true;
    // Put off, not done at once, so that the touch handler below can still read the flag as true.
    if (event == TextField::Event::Detached) after(0, [this] { isWriting_ = false; });
    // Counts characters, not bytes: a Chinese one takes three bytes in UTF-8.
    if (event == TextField::Event::Inserted && utf8::length(txtedit->text()) == txtedit->most())
      UIUtil::toast("这张纸写满了");
  });
  // The tap beside the sheet that ends her writing doesn't throw the letter away, too, nor does a double one.
  UIUtil::bindWidget<Panel>(*layout, "swallowlayer")
      .onTouch([this](Widget& beside, Phase phase, const Touch&) {
        if (phase != Phase::Began) return;
        // Set anew with each touch, as `ends` must hold what isWriting_ was when the finger came
        // down, not at the click.
        beside.onClick(
            [this, ends = isWriting_] { ends ? director().skipSecondClick() : closeSoftly(*this); });
      });
  UIUtil::bindTouchEvent_CCBUTTON(wrap, "btn_go", [this] { btn_go_handler(); });
  if (const std::string mail = CfgMgr::getConfig("service_email"); !mail.empty())
    UIUtil::setText(wrap, "tel", "也可以写信到 " + mail);
}

void PubFeedBackLayer::btn_go_handler() {
  // Weak, because the answer may come when the sheet is gone; the letter is cleared even then.
  const auto thank = [self = Weak<PubFeedBackLayer>(*this)] {
    if (self) closeSoftly(*self);
    GameDataMgr::session().letter.clear();
    UIUtil::toast("感谢你的反馈,请留意邮箱的反馈奖励哦~~~~");
  };
  if (switches().CONFIG_GOV_REVIEW) return thank();  // nothing is sent there
  // Just the check uses the oneLine() form; what is sent is the text as written.
  if (Util::oneLine(txtedit->text()).empty()) return UIUtil::toast("先写几个字吧");
  if (!UIUtil::checkNetwork()) return;
  UIUtil::showLoading();
  nf::sendFeedBackData(
      kForever,
      [thank](const Value& answer) {
        UIUtil::hideLoading();
        answer["error_code"].integer() == 1 ? thank() : UIUtil::toast("网络错误！");
      },
      txtedit->text());
}

}  // namespace game
