/*
 * Shows the player's level with the money still needed for the next, and beside it a page for each
 * level from 1 to 9. updateView fills the right panel and then opens the page of the current level
 * through refreshContent; the arrows call refreshContent alone, so turning pages leaves the panel
 * as it is. Each turn builds a new VipContentItem, which works out its own height for the scroll
 * view.
 */
#include "game/shop/vipdlg.h"

#include <algorithm>

#include "engine/widget/scroll.h"
#include "game/core/tables/growth.h"
#include "game/player/vip.h"
#include "game/ui/colors.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr int kHighest = 9;

// Never below zero: whoever has paid more than the level costs has 0 left to pay.
std::string yuan(double amount) { return Value(std::max(0.0, amount)).text(); }

}  // namespace

VipDlg::VipDlg() : BaseDlg("ui2/VipDlg.csb") {
  using namespace UIUtil;
  bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  bindTouchEvent_CCBUTTON(*contentnode, "left_arrow_layout/left_arrow",
                          [this] { refreshContent(page_ - 1); });
  bindTouchEvent_CCBUTTON(*contentnode, "right_arrow_layout/right_arrow",
                          [this] { refreshContent(page_ + 1); });
  bindTouchEvent_CCBUTTON(*contentnode, "vip_right_pannel/recharge_btn", [] { openShop(kMoneyPage); });
  // This also turns the page back to the player's own level, whichever one was open.
  listen("UPDATE_CURRENCY", [this](const Event&) { updateView(); });  // something was bought meanwhile
  updateView();
}

void VipDlg::updateView() {
  using namespace UIUtil;
  const int level = VipManager::getVipLv();
  // At level 9 there is no next one, so the row of 9 itself is used and the parts about the next
  // level are hidden below.
  const Vip* next = VipManager::getVipData(std::min(kHighest, level + 1));
  const double paid = double(GameDataMgr::getRmb()), cost = next ? next->cost : 0;
  Node& panel = bindWidget(*contentnode, "vip_right_pannel");
  setText(panel, "right_vip_now_fnt", std::to_string(level));
  const bool isHighest = level >= kHighest;
  bindWidget(panel, "right_needrecharge_layout").setVisible(!isHighest);
  setVisible_CCBUTTON(&bindWidget<Button>(panel, "recharge_btn"), !isHighest);
  setText(panel, "right_needrecharge_layout/recharge_num", yuan(cost - paid) + "元");
  setText(panel, "right_needrecharge_layout/vip_upgrade_to_lvl_fnt", std::to_string(level + 1));
  setText(panel, "recharge_price", "充值" + yuan(cost - paid) + "元");
  bindWidget(panel, "recharge_price").setVisible(!isHighest);
  // With 30 paid of 100 the bar stands at 30. Without a row the cost is 0, and the bar is shown
  // full instead of dividing by it.
  bindWidget<LoadingBar>(panel, "vip_lvl_probar_node").setPercent(cost > 0 ? 100 * paid / cost : 100);
  setText(panel, "bar_num", yuan(paid) + "/" + yuan(cost));
  refreshContent(level);
}

void VipDlg::refreshContent(int level) {
  using namespace UIUtil;
  // Level 0 has no page and opens page 1. The arrows rely on this clamp too, as they pass page_ -
  // 1 and page_ + 1 unchecked.
  page_ = std::clamp(level, 1, kHighest);
  bindWidget(*contentnode, "left_arrow_layout").setVisible(page_ > 1);
  bindWidget(*contentnode, "right_arrow_layout").setVisible(page_ < kHighest);
  setText(*contentnode, "left_arrow_layout/vip_left_fnt", std::to_string(page_ - 1));
  setText(*contentnode, "right_arrow_layout/vip_right_fnt_", std::to_string(page_ + 1));
  setText(*contentnode, "vip_new_fnt", "贵宾" + std::to_string(page_) + "级");
  auto& page = bindWidget<ScrollView>(*contentnode, "pageview_pannel");
  page.inner().removeChildren();
  Node& content = page.inner().add<VipContentItem>(page_);
  page.setInnerSize(content.size());
  // Heights count upwards from the bottom, so this lays the content against the upper edge; the
  // inner size has to be set before it is read here.
  content.setY(page.innerSize().height - content.height());
  page.jumpToTop();
}

VipContentItem::VipContentItem(int level) {
  const Vip* row = VipManager::getVipData(level);
  std::vector<std::string> lines;
  if (row && row->dropAdd > 0) lines.push_back("通天塔奖励增加" + std::to_string(row->dropAdd) + "%");
  constexpr float kLine = 40, kGift = 236;
  // The height comes first because everything is placed down from it: one privilege gives 236 + 60
  // + 40 = 336, with the headings at 308 and 100 and the line at 54.
  const float high = kGift + 60 + kLine * float(lines.size());
  setSize({560, high});
  const auto heading = [this](std::string_view text, float y) {
    Sprite& rule = add<Sprite>("#rule.png");
    rule.setSize({544, rule.height()});
    rule.setPosition(280, y - 22);
    UIUtil::write(*this, text, {12, y}, 24, kVermilion, 0);
  };
  heading("特权礼包", high - 28);
  // A level without a row still gets both headings, with nothing under them.
  const Rewards gift = row ? row->items : Rewards();
  for (size_t i = 0; i < gift.size(); ++i) {
    Node& icon = addChild(UIUtil::createIconItem(gift[i].id, gift[i].num));
    icon.setScale(0.84f);
    icon.setPosition(80 + 136 * float(i), high - 122);
  }
  heading("拥有特权", high - kGift);
  for (size_t i = 0; i < lines.size(); ++i) {
    const float y = high - kGift - 46 - kLine * float(i);
    Sprite& tick = add<Sprite>("#tick.png");
    // Brings the tick to a width of 24: a picture 48 wide is halved. The lower bound of 1 keeps a
    // width of zero out of the division.
    tick.setScale(24 / std::max(1.f, tick.width()));
    tick.setPosition(36, y);
    UIUtil::write(*this, lines[i], {62, y}, 24, kInk, 0);
  }
}

}  // namespace game
