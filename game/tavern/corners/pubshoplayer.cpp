/*
 * Shows what Exchange offers for the tavern and sells it for shop coins. Each second tick() asks
 * whether a new draw is due; after one, or after a paid one, the goods are laid anew and served_
 * is emptied. A purchase puts its index into served_, which shows that slot as sold out until
 * then.
 */
#include "game/tavern/corners/pubshoplayer.h"

#include "engine/widget/widget.h"
#include "game/core/gametime.h"
#include "game/player/activities.h"
#include "game/player/currency.h"
#include "game/player/exchange.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr auto kPedlar = Exchange::Who::Tavern;

}  // namespace

PubShopLayer::PubShopLayer() : WareLayer("ui2/PubShopDlg.csb", "spine/npc/xingjiaoshang") {
  Button& refresh = UIUtil::bindTouchEvent_CCBUTTON(wrap(), "btn_refresh", [this] { btn_refresh_handler(); });
  UIUtil::setText(refresh, "num", std::to_string(Exchange::redrawPrice(kPedlar).num));
  UIUtil::bindTouchEvent_CCBUTTON(wrap(), "imghelp", [this] { help_handler(); });
  initShopItems();
  updateUI();
}

void PubShopLayer::onEnter() {
  PubBaseLayer::onEnter();
  every(1, [this] { tick(); });
  tick();  // not a second later, under her finger
}

void PubShopLayer::initShopItems() {
  std::vector<Ware> wares;
  // wares.size() is the index of the offer about to be added, the same one that buy() gets and
  // puts into served_.
  for (const auto& offer : Exchange::offers(kPedlar))
    wares.push_back({offer.id,
                     served_.contains(wares.size()) ? 0 : offer.num,
                     {ItemId(GameDataMgr::ID_DB), offer.price}});
  lay(UIUtil::bindWidget(wrap(), "goods"), wares, [](size_t i) {
    // Three to a row: index 4 is the second of the second row, at 553 + 221 = 774 and 362 - 189 =
    // 173.
    return Vec2{553 + 221 * float(i % 3), 362 - 189 * float(i / 3)};
  });
}

void PubShopLayer::refreshShopData() {
  served_.clear();
  initShopItems();
}

void PubShopLayer::updateUI() {
  UIUtil::rollLabel(&UIUtil::bindWidget<Text>(wrap(), "num_dball").label(), GameDataMgr::getShopDB());
}

void PubShopLayer::tick() {
  if (Exchange::drawWhenDue(kPedlar)) refreshShopData();
  UIUtil::setText(wrap(), "txttime", Util::getTimeCountStr(GameDataMgr::getPubShopRefreshRemainsTime()));
}

void PubShopLayer::buy(size_t index) {
  const Transaction::Outcome bought = Exchange::buy(kPedlar, index);
  if (!bought) return UIUtil::toast(bought.lacking.empty() ? bought.why : "你的代币不够哦!");
  UIUtil::toast("购买成功哦!");
  UIUtil::showObtains(bought.got);
  served_.insert(index);
  initShopItems();
  updateUI();
}

void PubShopLayer::btn_refresh_handler() {
  const Reward price = Exchange::redrawPrice(kPedlar);
  if (GameDataMgr::getMoney() < price.num) return UIUtil::askCharge(price.id);
  GameDataMgr::consumeMoneyResure(
      price.num, "是否花费" + std::to_string(price.num) + "元宝刷新？",
      guarded(*this, [this, drawn = GameDataMgr::getPubShopRefreshStartTime()](bool) {
        // The timer runs on while the question is open and may draw new goods. Then the start time
        // differs from the one noted when asking, and payRedraw() isn't reached.
        if (GameDataMgr::getPubShopRefreshStartTime() != drawn) return;  // new ones meanwhile
        if (Exchange::payRedraw(kPedlar)) refreshShopData();
      }));
}

void PubShopLayer::help_handler() {
  Node& note = UIUtil::bindWidget(wrap(), "helpnode");
  // A tap while the note is still showing starts it afresh; otherwise two sequences would pull at
  // its opacity.
  note.stopActions();
  note.setOpacity(0);
  note.run(sequence(show(), fadeIn(0.35), delay(3), fadeOut(0.15), hide()));
}

}  // namespace game
