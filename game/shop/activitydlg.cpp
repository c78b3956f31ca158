/*
 * Shows two pages of offer cards, one visible at a time, with a tab for each. initView fills both
 * pages at the start, and choosing a tab only changes which of them is visible. Tabs, pages and
 * the layout names count from 1, while kOffers counts from 0. The cards are the same within a
 * page, and their button answers with a short message only.
 */
#include "game/shop/activitydlg.h"

#include <algorithm>

#include "engine/widget/scroll.h"
#include "game/ui/colors.h"
#include "game/ui/goodscard.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

struct Offer {
  const char *tab, *name, *picture;
};
constexpr Offer kOffers[] = {{"元宝卡", "30日元宝特惠卡", "icons/99001.png"},
                             {"钻石卡", "30日钻石特惠卡", "icons/99002.png"}};
constexpr int kCards = 9;
constexpr Size kCard{308, 405};

std::string viewName(int index) { return "view_layout_" + std::to_string(index); }

}  // namespace

ActivityDlg::ActivityDlg(const ScreenArguments& arguments) : BaseDlg("ui2/ActivityDlg.csb") {
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { btn_close_handler(); });
  initView();
  // Comes after initView, which makes the tabs and their callback. A missing "idx" gives page 1,
  // and one out of range the nearest page, so 5 opens page 2.
  changTab(int(std::clamp<int64_t>(arguments["idx"].integer(1), 1, std::ssize(kOffers))));
}

void ActivityDlg::initView() {
  tabs_ = &UIUtil::bindWidget(*contentnode, "wrapraido1").add<RadioMenu>();
  tabs_->addTabs({kOffers[0].tab, kOffers[1].tab});
  tabs_->onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    updateView(menu.getCurIndex());
  };
  for (int i = 1; i <= int(std::size(kOffers)); ++i) createView(i);
}

void ActivityDlg::changTab(int index) { tabs_->select(index); }

void ActivityDlg::updateView(int index) {
  for (int i = 1; i <= int(std::size(kOffers)); ++i)
    UIUtil::bindWidget(*contentnode, viewName(i)).setVisible(i == index);
}

void ActivityDlg::createView(int index) {
  auto& list = UIUtil::bindWidget<ListView>(*contentnode, viewName(index));
  // The row number is not used: each of the nine rows gets the card of this page. A row is 316
  // wide, which leaves 4 on either side of the card.
  list.setRows(kCards, {kCard.width + 8, list.height()}, [this, index](size_t) { return createItem(index); });
}

New<Node> ActivityDlg::createItem(int index) const {
  auto cell = Node::make<Node>();
  cell->setSize({kCard.width + 8, kCard.height});
  auto& card = cell->add<GoodsCard>(kCard);
  card.setPosition(cell->width() / 2, kCard.height / 2);
  card.setTitle(kOffers[index - 1].name);
  card.setPicture(kOffers[index - 1].picture, 110);
  const auto bar = [&card](const char* picture, Size size) -> LoadingBar& {
    auto& made = card.add<LoadingBar>(picture);
    made.setSize(size);
    made.setPosition(kCard.width / 2 + 20, 96);
    return made;
  };
  bar("#bar-back.png", {190, 30});
  bar("#bar-gold.png", {176, 20}).setPercent(50);
  UIUtil::write(card, "进度", {48, 96}, 19, kInk);
  UIUtil::outline(UIUtil::write(card, "15/50", {kCard.width / 2 + 20, 96}, 19, kCream));
  Sprite& chest = card.add<Sprite>("ui2/signin/sign_box_1.png");
  // Brings the picture to a width of 48 whatever its own size: one of 96 is scaled by 0.5. The
  // lower bound of 1 keeps a picture without width from dividing by zero.
  chest.setScale(48 / std::max(1.f, chest.width()));
  chest.setPosition(kCard.width - 40, 128);
  card.tag().setText("领取");
  card.tag().onClick([] { UIUtil::toast("活动暂未开启"); });
  return cell;
}

}  // namespace game
