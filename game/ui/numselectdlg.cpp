/*
 * Lets the player choose how many of one offer to buy and carries the purchase out. Price and
 * balance set the limit once, at the start; the buttons change the count through choose, which
 * bounds it and redraws. confirm compares the total with the balance and asks, and buy does the
 * trade and deals with its outcome: a shortage leads to charging, another failure leaves the
 * dialog open, success closes it.
 */
#include "game/ui/numselectdlg.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/store.h"
#include "game/player/trade.h"
#include "game/ui/depths.h"
#include "game/ui/pricerow.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/items.h"
#include "game/ui/util/popups.h"
#include "game/ui/util/prompts.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {
constexpr float kPicture = 84;     // room for the goods in their frame
constexpr int64_t kAtOnce = 9999;  // room for the count between its buttons
}  // namespace

NumSelectDlg::NumSelectDlg(Settings settings)
    : BaseDlg("ui2/shopNumSelDlg.csb"), settings_(std::move(settings)) {
  using namespace UIUtil;
  goods_ = CfgMgr::getGoods(settings_.shop, settings_.page, settings_.id);
  bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_minus", [this] { choose(selectNum_ - 1); });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_plus", [this] { choose(selectNum_ + 1); });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_max", [this] { choose(maxNum_); });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_confirm", [this] { confirm(); });
  price_ = &bindWidget(*contentnode, "price").add<PriceRow>();
  all_ = &bindWidget(*contentnode, "price_all").add<PriceRow>(Reward{}, 30.f);
  price_->setAnchor(0, 0.5f);
  all_->setAnchor(0, 0.5f);
  if (!goods_) return;

  const int64_t price = int64_t(goods_->price);
  const int64_t balance = GameDataMgr::getItem(goods_->cost_type);
  // With 950 in hand and a price of 100 the limit is 9; a full purse still stops at 9999. A price
  // of zero must not get to the division.
  maxNum_ = price > 0 ? std::min(kAtOnce, balance / price) : 1;  // a gift is taken once
  price_->setPrice({goods_->cost_type, price});
  const ItemId first = goods_->items.empty() ? ItemId() : goods_->items[0].id;
  setText(*contentnode, "item_num", getNameById(first));
  Image& picture = bindWidget<Image>(*contentnode, "item_sp");
  picture.setPicture(goods_->icon.empty() ? getItemResPath(first) : goods_->icon);
  // A picture 168 wide is halved, and a small one isn't enlarged. The 1.f among the sizes keeps an
  // empty picture from causing a division by zero.
  picture.setScale(std::min(1.f, kPicture / std::max({1.f, picture.width(), picture.height()})));
  refresh();
}

void NumSelectDlg::choose(int64_t num) {
  // Who can't pay for even one has a maxNum_ of 0. The upper bound is then raised to 1, since
  // clamp needs its bounds in order, and confirm can still lead to charging.
  selectNum_ = std::clamp<int64_t>(num, 1, std::max<int64_t>(1, maxNum_));
  refresh();
}

void NumSelectDlg::refresh() {
  using namespace UIUtil;
  bindWidget<Button>(*contentnode, "btn_minus").setEnabled(selectNum_ > 1);
  for (const char* more : {"btn_plus", "btn_max"})
    bindWidget<Button>(*contentnode, more).setEnabled(selectNum_ < maxNum_);
  setText(*contentnode, "price_all_now", std::to_string(selectNum_) + "/" + std::to_string(maxNum_));
  all_->setPrice({goods_->cost_type, int64_t(goods_->price) * selectNum_});
}

void NumSelectDlg::confirm() {
  if (!goods_) return UIUtil::toast("商品已下架");
  const int64_t total = int64_t(goods_->price) * selectNum_;
  const std::string currency = UIUtil::getNameById(goods_->cost_type);
  // The balance is read again, as it may have changed since the dialog was opened.
  if (GameDataMgr::getItem(goods_->cost_type) < total) {
    UIUtil::toast("你的" + currency + "不够哦!");
    return buy();  // which leads to where there is more
  }
  UIUtil::ask({.content = "是否花费" + std::to_string(total) + currency + "购买?",
               .surefunc = guarded(*this, [this] { buy(); })},
              nullptr, depth::kDetail);
}

void NumSelectDlg::buy() {
  const auto outcome = Trade::buy(settings_.shop, settings_.page, settings_.id, selectNum_);
  // Looked at before the general failure, so that a shortage offers a way on and not merely a
  // reason.
  if (!outcome.lacking.empty())
    return UIUtil::askCharge(outcome.lacking,
                             guarded(*this, [this, page = UIUtil::shopPageOf(outcome.lacking)] {
                               // The tab is changed before exit, while settings_ is still there to
                               // be called.
                               if (settings_.changTab) settings_.changTab(page);
                               exit();
                             }));
  if (!outcome) return UIUtil::toast(outcome.why);
  UIUtil::showObtains(outcome.got);
  audio::playSound(AudioUtil::sound.at(14));
  if (settings_.bought) settings_.bought();
  exit();
}

}  // namespace game
