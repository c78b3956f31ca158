#include "game/shop/shopdlg.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/skills.h"
#include "game/player/activities.h"
#include "game/player/buffs.h"
#include "game/player/goods.h"
#include "game/shop/goods/goodsitem.h"
#include "game/shop/stallkeeper.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/moneyinfo.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

struct Page {
  const char* caption;
  int page;  // of the mall
  GoodsLook look;
  bool isForYuan = false;
};
constexpr Page kPages[] = {{"道具", 20, GoodsLook::ShopPropItem},
                           {"元宝", 3, GoodsLook::ShopGoldItem, true},
                           {"铜钱", 4, GoodsLook::ShopCoinItem},
                           {"福利卡", 5, GoodsLook::ShopGiftpkgItem, true}};
constexpr size_t kColumns = 4;
constexpr Rect kShelf{264, 48, 940, 464};
constexpr float kCardGap = 12;
constexpr int kInfoBars = 6, kForLife = 365;

// The daily gifts of these are told beside their card.
float infoOffset(std::string_view goods) {
  return goods == "1014" ? -60 : goods == "1017" ? 250 : goods == "1019" ? 50 : 0;
}

}  // namespace

ShopDlg::ShopDlg(const ScreenArguments& arguments) : BaseDlg("ui2/ShopDlg.csb"), arguments_(arguments) {
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  standKeeper(*contentnode, {150, 4}, {.skeleton = "spine/zhanggui", .words = "客官，里边请！"});

  tabs_ = &contentnode->add<RadioMenu>();
  tabs_->setPosition(256, 502);
  std::vector<std::string> captions;
  for (const Page& page : kPages) captions.emplace_back(page.caption);
  tabs_->addTabs(captions, {172, 84}, -8, "ui/stall/sign");
  for (int i = 1; i <= tabs_->count(); ++i)  // below the cords
    for (Node* caption : tabs_->getItem(i)->children()) caption->setY(caption->y() - 6);
  tabs_->onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    const size_t shown = size_t(menu.getCurIndex() - 1);
    if (!views_[shown]) views_[shown] = &createView(menu.getCurIndex());
    for (Node* view : views_)
      if (view) view->setVisible(view == views_[shown]);
    showMore(*views_[shown]);
  };
  const int64_t first = arguments["idx"].integer();
  changTab(first >= 1 && first <= int64_t(std::size(kPages)) ? int(first) : 1);
  Notification::addListener(*this, GB_EVENT_ON_BUY_SUCCESS,
                            [this](const Value& reward) { onBuySuccess(reward); });
  arguments_.call("startback");
}

void ShopDlg::onEnter() {
  BaseDlg::onEnter();
  Node* scene = parent();
  while (scene && scene->parent()) scene = scene->parent();
  Node& purse = UIUtil::bindWidget(*contentnode, "money_node");
  if (purse.children().empty() && scene && !scene->child("topbar")) purse.add<MoneyInfo>();
  after(0, [this] { UIUtil::popAchievement(nullptr, this, UIUtil::Place::Shop); });
}

void ShopDlg::onExit() {
  BaseDlg::onExit();
  const ScreenArguments arguments = std::move(arguments_);
  arguments.call("endback");
}

void ShopDlg::changTab(int index) { tabs_->select(index); }

Node& ShopDlg::createView(int index) {
  const Page& page = kPages[index - 1];
  Node& view = contentnode->add<Node>();
  view.setName("view_layout_" + std::to_string(index));
  if (page.isForYuan && !GameDataMgr::isShowRMBPay()) {
    Label& hint = view.add<Label>("测试阶段购买暂未开放", 40);
    hint.setPosition(kShelf.x + kShelf.width / 2, kShelf.y + kShelf.height / 2);
    hint.setAnchor(0.5f, 0.5f);
    UIUtil::outline(hint);
    return view;
  }

  const std::vector<const Goods*> goods = GameDataMgr::getMallPage(page.page);
  const bool isCards = page.look == GoodsLook::ShopGiftpkgItem;
  const size_t columns = isCards ? 1 : kColumns, rows = (goods.size() + columns - 1) / columns;
  Size card = GoodsItem::sizeOf(page.look);
  if (!isCards && rows == 1) card.height *= 2;  // few goods take the whole shelf
  const Size cell = isCards ? Size{card.width + kCardGap, kShelf.height} : Size{kShelf.width, card.height};
  const auto make = [this, &page, isCards, card](const Goods& row) {
    const auto turn = [self = Weak<ShopDlg>(this)](int tab) {
      if (self) self->changTab(tab);
    };
    auto item = Node::make<GoodsItem>(page.look, page.page, row, turn, card);
    if (isCards && !row.gift_perday_data.empty())
      item->onClick([this, &row] { add<ShopItemInfoDlg>(row, infoOffset(row.id)); });
    return item;
  };
  if (!isCards) {
    Sprite& cabinet = view.add<Sprite>("ui/stall/cabinet.png");
    cabinet.setSize({952, 484});
    cabinet.setPosition(kShelf.x + kShelf.width / 2, 272);
  }
  ListView& list = view.add<ListView>(isCards ? ScrollView::Way::Horizontal : ScrollView::Way::Vertical);
  list.setName("list");
  list.setPosition(kShelf.x, kShelf.y);
  list.setSize({kShelf.width, kShelf.height});
  list.setClips(true);

  list.setRows(rows, cell, [goods, make, cell, columns](size_t row) {
    auto line = Node::make<Node>();
    line->setSize(cell);
    for (size_t i = 0; i < columns && row * columns + i < goods.size(); ++i)
      line->addChild(make(*goods[row * columns + i]))
          .setPosition(cell.width / float(columns) * (float(i) + 0.5f), cell.height / 2);
    return line;
  });
  list.setBounce(!isCards);
  return view;
}

// An arrow before the stall tells that there is more to see.
void ShopDlg::showMore(Node& view) {
  if (more_) more_->removeFromParent();
  more_ = nullptr;
  auto* list = view.find<ListView>("list");
  if (!list) return;
  const bool isWide = list->innerSize().width > list->width() + 1;
  if (!isWide && list->innerSize().height <= list->height() + 1) return;
  more_ = &contentnode->add<Sprite>(isWide ? "#arrow-right.png" : "#arrow-down.png");
  more_->setPosition(isWide ? Vec2{1200, 284} : Vec2{742, 28});
  more_->setZ(6);
  const Vec2 way = isWide ? Vec2{8, 0} : Vec2{0, -6};
  more_->run(forever(sequence(ease(Ease::SineInOut, moveBy(0.5, way)),
                              ease(Ease::SineInOut, moveBy(0.5, Vec2{-way.x, -way.y})))));
}

void ShopDlg::onBuySuccess(const Value& reward) {
  UIUtil::showObtains(toRewards(reward["data"]));
  audio::playSound(AudioUtil::sound.at(14));
}

ShopItemInfoDlg::ShopItemInfoDlg(const Goods& goods, float offsetX) {
  Node& layout = addChild(CsbLoader::createNode("ui2/ShopItemInfo.csb"));
  Node& content = UIUtil::bindWidget(layout, "contentnode");
  content.setX(content.x() + offsetX);
  const std::string days = std::to_string(goods.gift_days);
  UIUtil::bindWidget<Text>(content, "title_1")
      .setText(goods.gift_days > kForLife ? "每日可领取" : "连续" + days + "天每日可领取");
  int bar = 0;
  for (const Reward& gift : goods.gift_perday_data) {
    if (gift.num <= 0 || bar == kInfoBars) continue;
    Node& line = UIUtil::bindWidget(content, "info_bar_" + std::to_string(++bar));
    UIUtil::bindWidget<Text>(line, "info")
        .setText(UIUtil::getNameById(gift.id) + "x" + std::to_string(gift.num));
    Image& icon = UIUtil::bindWidget<Image>(line, "icon");
    icon.setPicture(UIUtil::getItemResPath(gift.id));
    icon.setScale(40 / std::max({icon.width(), icon.height(), 1.f}));
  }
  while (bar < kInfoBars) UIUtil::bindWidget(content, "info_bar_" + std::to_string(++bar)).setVisible(false);
  const auto close = [this] { removeFromParent(); };
  UIUtil::bindTouchEvent<Panel>(layout, "swallowlayer", close).setSwallows(false);
  listenBack(close);
}

}  // namespace game
