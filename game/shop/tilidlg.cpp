/*
 * Shows the stamina as a bowl of noodles and sells what is missing. refreshView switches between
 * the hungry and the full layout and is run at the start, at each UPDATE_VIT and after a purchase;
 * while the bowl is not full it also keeps a countdown going on every frame. A purchase goes from
 * buy, which asks, to refill, which trades and then redraws. The waiter is apart from this: serve
 * replaces him only at the start and after a purchase.
 */
#include "game/shop/tilidlg.h"

#include <algorithm>
#include <cmath>

#include "game/core/gametime.h"
#include "game/core/notification.h"
#include "game/core/texts.h"
#include "game/online/dataeye.h"
#include "game/player/buffs.h"
#include "game/player/currency.h"
#include "game/player/trade.h"
#include "game/player/unlocks.h"
#include "game/ui/colors.h"
#include "game/ui/keeper.h"
#include "game/ui/pricerow.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

// Stamina above the maximum counts as full too.
bool isFull() { return GameDataMgr::getVit() >= GameDataMgr::getVitMax(); }

// Names a place for who has nothing left.
const char* wordsOfWaiter() {
  if (isFull()) return "客官好胃口！";
  const bool isTired = GameDataMgr::getVit() < GameDataMgr::getVitCostByBattleId({});  // for any stage
  return isTired && !GameDataMgr::getJhUnlockInfo("QHT").isLock ? "趁热吃！爬通天塔，不费体力。"
                                                                : "客官，趁热吃！";
}

}  // namespace

TiliDlg::TiliDlg() : BaseDlg("ui2/TiliDlg.csb") {
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "layout_need/bottom_btn", [this] { buy(); });
  UIUtil::bindTouchEvent<Panel>(*layout, "swallowlayer", [this] { exit(); });
  listenBack([this] { exit(); });
  price_ = &UIUtil::bindWidget(*contentnode, "layout_need/cost_num").add<PriceRow>(Reward{}, 30.f);
  price_->setInk(kCream);
  Notification::addListener(*this, "UPDATE_VIT", [this](const Value&) { refreshView(); });

  // The waiter comes from the left; steam sways over the bowl.
  Node& waiter = UIUtil::bindWidget(*contentnode, "waiter");
  serve();
  // Starts 120 to the left of his place in the layout, and the move of 120 brings him back exactly
  // there.
  waiter.setX(waiter.x() - 120);
  waiter.run(ease(Ease::Out, moveBy(0.35, {120, 0})));
  Node& steam = UIUtil::bindWidget(*contentnode, "steam");
  // The two halves rise and sink by the same 10, so the steam does not drift however long it runs.
  steam.run(forever(sequence(together(fadeTo(1.4, 255), moveBy(1.4, {0, 10}), scaleTo(1.4, 1.06f, 1)),
                             together(fadeTo(1.4, 120), moveBy(1.4, {0, -10}), scaleTo(1.4, 0.94f, 1)))));
  refreshView();
}

void TiliDlg::serve() {
  Node& waiter = UIUtil::bindWidget(*contentnode, "waiter");
  // The old figure goes first, together with any words it is still saying.
  waiter.removeChildren();
  standKeeper(waiter, {0, 0},
              {.skeleton = "spine/paotang",
               .words = wordsOfWaiter(),
               .animation = isFull() ? "bow" : "talk",
               .wordsAt = {136, 338}});
}

void TiliDlg::refreshView() {
  using namespace UIUtil;
  const int64_t vit = GameDataMgr::getVit(), most = GameDataMgr::getVitMax();
  const bool full = isFull(), free = PlayerBuffManager::isVitFree();
  bindWidget(*contentnode, "layout_need").setVisible(!full);
  bindWidget(*contentnode, "layout_full").setVisible(full);
  bindWidget(*contentnode, "steam").setVisible(!full);
  bindWidget<Image>(*contentnode, "noodles")
      .setPicture(full ? "ui/tray/noodles-eaten.png" : "ui/tray/noodles.png");
  // 30 of 120 fills a quarter, 25. A full bowl is set to 100 outright, so stamina above the
  // maximum does not overshoot, and the divisor is at least 1.
  progressTo(&bindWidget<LoadingBar>(*contentnode, "bar"), 0.15,
             full ? 100 : double(vit) / double(std::max<int64_t>(1, most)) * 100);
  setText(*contentnode, "bar_info", std::to_string(vit) + "/" + std::to_string(most));
  price_->setPrice(Trade::refillPrice());
  bindWidget<Image>(*contentnode, "ui_tili_tubiao")
      .setPicture(free ? "ui2/tili/ui_tili_tubiao1.png" : "ui2/tili/ui_tili_tubiao.png");
  bindWidget(*contentnode, "bar_info").setVisible(!free);
  bindWidget(*contentnode, "ui_tili_back2").setVisible(free);
  // An empty function stops the countdown once the bowl is full. Otherwise the time is also
  // written at once, without waiting for the next frame.
  onFrame(full ? std::function<void(double)>() : [this](double) { showTime(); });
  if (!full) showTime();
}

void TiliDlg::showTime() {
  const int left = int(GameDataMgr::getVitRemains());
  char text[32];
  // 3725 seconds give 01:02:05.
  std::snprintf(text, sizeof text, "%02d:%02d:%02d", left / 3600, left / 60 % 60, left % 60);
  UIUtil::setText(*contentnode, "layout_need/time_info", text);
}

void TiliDlg::buy() {
  const Reward price = Trade::refillPrice();
  // The answer may come after the window has closed, hence the guard around the callback.
  GameDataMgr::consumeMoneyResure(price.num, "是否花费" + std::to_string(price.num) + "元宝补满体力？",
                                  guarded(*this, [this](bool) { refill(); }));
}

// Time may have brought some of it meanwhile: then it costs less than was asked for, never more.
void TiliDlg::refill() {
  const Transaction::Outcome deal = Trade::refillVit();
  // Lacking money is asked about first, since it leads to an offer to charge; other refusals only
  // show their reason.
  if (!deal.lacking.empty()) return UIUtil::askCharge(deal.lacking);
  if (!deal) return UIUtil::toast(deal.why);
  DataEye::eventStat("buy_vit");
  refreshView();
  serve();
}

}  // namespace game
