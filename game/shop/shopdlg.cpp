/*
 * Runs the shop with its four tabs and the small dialog that lists a card's daily gifts. Choosing
 * a tab, by hand, by argument or by event, ends in the same callback, which builds the page at its
 * first showing, hides the others and renews the scroll arrows. Pages stay built once seen.
 * Purchases made while the shop is open are announced by an event and shown from here.
 */
#include "game/shop/shopdlg.h"

#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/skills.h"
#include "game/player/activities.h"
#include "game/player/buffs.h"
#include "game/shop/goods/goodsshelf.h"
#include "game/shop/stall.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/keeper.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

struct Page {
  const char* caption;
  int page;  // of the mall
  GoodsLook look;
  // Such a page shows only a hint while real-money payment is switched off.
  bool isForYuan = false;
};
// The order is that of the tabs, which count from 1: index 2 from outside means the second entry
// here.
constexpr Page kPages[] = {{"道具", 20, GoodsLook::ShopPropItem},
                           {"元宝", 3, GoodsLook::ShopGoldItem, true},
                           {"铜钱", 4, GoodsLook::ShopCoinItem},
                           {"福利卡", 5, GoodsLook::ShopGiftpkgItem, true}};
// Gifts that run for more than 365 days are described without a number of days.
constexpr int kInfoBars = 6, kForLife = 365;
constexpr float kInfoBar = 54;
constexpr Vec2 kRoof{640, 616};  // where a message hides no tab

}  // namespace

ShopDlg::ShopDlg(const ScreenArguments& arguments) : BaseDlg("ui2/ShopDlg.csb"), arguments_(arguments) {
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  standKeeper(*contentnode, {150, 4}, {.skeleton = "spine/zhanggui", .words = "客官，里边请！"});

  std::vector<std::string> captions;
  for (const Page& page : kPages) captions.emplace_back(page.caption);
  tabs_ = &hangSigns(*contentnode, captions);
  // Set before the first tab is chosen below, as that choice already needs it to build a page.
  tabs_->onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    // Tabs count from 1 and views from 0, so the fourth tab uses the view at 3.
    const size_t shown = size_t(menu.getCurIndex() - 1);
    if (!views_[shown]) views_[shown] = &createView(menu.getCurIndex());
    for (Node* view : views_)
      if (view) view->setVisible(view == views_[shown]);
    showMore(*views_[shown]);
  };
  const int64_t first = arguments["idx"].integer();
  // An index outside 1 to 4 opens the first tab.
  changTab(first >= 1 && first <= int64_t(std::size(kPages)) ? int(first) : 1);
  Notification::addListener(*this, GB_EVENT_ON_BUY_SUCCESS,
                            [this](const Value& reward) { onBuySuccess(reward); });
  gameAddListener("SHOP_PAGE", *this, [this](const Value& page) { changTab(int(page["idx"].integer())); });
  arguments_.call("startback");
}

void ShopDlg::onEnter() {
  showPurse(UIUtil::bindWidget(*contentnode, "money_node"));
  BaseDlg::onEnter();  // the purse fades in with it
  UIUtil::toastsAt(*this, kRoof);
  after(0, [this] { UIUtil::popAchievement(nullptr, this, UIUtil::Place::Shop); });
}

void ShopDlg::onExit() {
  BaseDlg::onExit();
  // Taken out of the dialog, so the arguments outlive it even if the callback leads to its
  // destruction.
  const ScreenArguments arguments = std::move(arguments_);
  arguments.call("endback");
}

void ShopDlg::changTab(int index) { tabs_->select(index); }

// Expects an index from 1 to 4 and does not check it. The caller keeps the view and shows or hides
// it.
Node& ShopDlg::createView(int index) {
  const Page& page = kPages[index - 1];
  Node& view = contentnode->add<Node>();
  view.setName("view_layout_" + std::to_string(index));
  if (page.isForYuan && !GameDataMgr::isShowRMBPay()) {
    Label& hint = view.add<Label>("测试阶段购买暂未开放", 40);
    hint.setPosition(GoodsShelf::kPlace.center());
    UIUtil::outline(hint);
    // This view has no list in it, so it gets no arrows either.
    return view;
  }

  const bool isCards = page.look == GoodsLook::ShopGiftpkgItem;
  if (!isCards) {
    Sprite& cabinet = view.add<Sprite>("ui/stall/cabinet.png");
    cabinet.setSize({952, 484});
    cabinet.setPosition(GoodsShelf::kPlace.center().x, 272);
    view.add<Sprite>("ui/signin/cat.png").setPosition(1130, 74);  // goods that come by cover it
  }
  const bool isOld = isCards && arguments_["old"].truth();
  GoodsShelf::Settings shelf{isOld ? GoodsLook::ShopGiftpkgItem_bak : page.look, page.page};
  shelf.changTab = guarded(*this, [this](int tab) { changTab(tab); });
  if (isCards)
    shelf.tapped = [this](const Goods& goods, const Node& card) {
      const Rect box = card.worldBox();  // the gifts are told beside it
      // The gifts open towards the middle of the screen, one card width from the card's centre. On
      // a screen 1280 wide, a card 200 wide centred at 400 gives 400 + 200 - 640 = -40, counted
      // from the middle.
      const float x = box.x + box.width / 2, side = x < kScreen.width / 2 ? 1 : -1;
      if (!goods.gift_perday_data.empty())
        add<ShopItemInfoDlg>(goods, x + side * box.width - kScreen.width / 2);
    };
  view.add<GoodsShelf>(std::move(shelf));
  return view;
}

// Arrows at the stall tell where there is more to see.
void ShopDlg::showMore(Node& view) {
  // The old arrows belong to the page shown before and must go even if the new one needs none.
  if (more_) more_->removeFromParent();
  more_ = nullptr;
  auto* list = view.find<ListView>("list");
  if (!list) return;
  // A list must exceed its frame by more than 1 to count as scrollable, so a tiny difference in
  // size brings no arrows.
  const bool isWide = list->innerSize().width > list->width() + 1;
  if (!isWide && list->innerSize().height <= list->height() + 1) return;
  more_ = &contentnode->add<Node>();
  more_->setZ(6);
  const auto arrow = [&](Vec2 at, float turn, Vec2 way) -> Sprite& {
    Sprite& sprite = more_->add<Sprite>("#arrow-right.png");
    sprite.setPosition(at);
    sprite.setRotation(turn);
    sprite.run(Util::toAndFro(moveBy(0.5, way), moveBy(0.5, Vec2{-way.x, -way.y})));
    return sprite;
  };
  Sprite& back = isWide ? arrow({258, 284}, 180, {-8, 0}) : arrow({712, 22}, -90, {0, 6});
  Sprite& on = isWide ? arrow({1200, 284}, 0, {8, 0}) : arrow({772, 28}, 90, {0, -6});
  const auto follow = [list, isWide, &back, &on] {
    const Vec2 at = list->innerPosition();
    const Size all = list->innerSize();
    // Sideways, the inner position runs from 0 into the negative. Upright, it starts negative and
    // rises to 0: contents 1000 high in a list of 464 begin at -536, so 536 are left, and at 0 all
    // 536 are passed.
    const float passed = isWide ? -at.x : at.y + all.height - list->height();
    const float left = (isWide ? all.width - list->width() : all.height - list->height()) - passed;
    // An arrow hides within 4 of its end, so a list almost at rest there does not keep it visible.
    back.setVisible(passed > 4);
    on.setVisible(left > 4);
  };
  follow();
  // Run by the arrows' own node, so the polling ends when they are removed and never touches
  // arrows that are gone.
  more_->every(0.1, follow);
}

void ShopDlg::onBuySuccess(const Value& reward) {
  UIUtil::showObtains(toRewards(reward["data"]));
  audio::playSound(AudioUtil::sound.at(14));
}

ShopItemInfoDlg::ShopItemInfoDlg(const Goods& goods, float offsetX) {
  Node& layout = addChild(CsbLoader::createNode("ui2/ShopItemInfo.csb"));
  Node& content = UIUtil::bindWidget(layout, "contentnode");
  // The offset shifts the box from its place in the layout, to stand beside the tapped card.
  content.setX(content.x() + offsetX);
  UIUtil::setText(content, "name", goods.desc.substr(0, goods.desc.find("：")));
  const std::string days = std::to_string(goods.gift_days);
  UIUtil::setText(content, "title_1",
                  goods.gift_days > kForLife ? "每日可领取" : "连续" + days + "天每日可领取");
  int bar = 0;
  for (const Reward& gift : goods.gift_perday_data) {
    // Gifts without a positive count take no bar, and what comes after the sixth shown is left
    // out.
    if (gift.num <= 0 || bar == kInfoBars) continue;
    Node& line = UIUtil::bindWidget(content, "info_bar_" + std::to_string(++bar));
    UIUtil::setText(line, "info", UIUtil::getNameById(gift.id) + "x" + std::to_string(gift.num));
    Image& icon = UIUtil::bindWidget<Image>(line, "icon");
    icon.setPicture(UIUtil::getItemResPath(gift.id));
    UIUtil::fitInto(icon, 40);
  }
  // The height of the unused bars: 4 gifts leave 2 bars, so 108. Those bars are hidden and the box
  // is made lower by that much.
  const float less = kInfoBar * float(kInfoBars - bar);
  for (int spare = bar; spare < kInfoBars;)
    UIUtil::bindWidget(content, "info_bar_" + std::to_string(++spare)).setVisible(false);
  content.setSize({content.width(), content.height() - less});
  // Children are placed from the bottom edge, so they move down by the same amount to keep their
  // distance from the top.
  for (Node* line : content.children()) line->setY(line->y() - less);
  const auto close = [this] { removeFromParent(); };
  // The tap is passed on as well, so it closes the box and can still reach the shop beneath.
  UIUtil::bindTouchEvent<Panel>(layout, "swallowlayer", close).setSwallows(false);
  UIUtil::bindTouchEvent<Panel>(layout, "contentnode", close);
  listenBack(close);
}

}  // namespace game
