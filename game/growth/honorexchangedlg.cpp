/*
 * Lays out the honour offers as a grid of cards, sells them and lets the player pay for a new
 * draw. Exchange holds the offers and prices, while the dialog keeps just the card nodes and
 * builds them anew after a purchase, a due draw or a paid one. A card knows its offer by index
 * alone, so cards and list must stay in step: whatever changes the offers has to end in
 * refreshShopData.
 */
#include "game/growth/honorexchangedlg.h"

#include "engine/widget/widget.h"
#include "game/core/gametime.h"
#include "game/player/activities.h"
#include "game/player/currency.h"
#include "game/player/exchange.h"
#include "game/ui/colors.h"
#include "game/ui/goodscard.h"
#include "game/ui/iconequipitem.h"
#include "game/ui/screens.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr auto kHonour = Exchange::Who::Honour;
constexpr int kColumns = 3;
// Place of the first card and the step to the next; rows go down, so the y step is negative. Index
// 4 is column 1, row 1: x = 580 + 221 = 801, y = 470 - 198 = 272.
constexpr Vec2 kFirst{580, 470}, kStep{221, -198};
constexpr Size kCard{214, 192};

}  // namespace

// honor_ is looked up inside wrap_, so wrap_ has to stay declared before it in the class.
HonorExchangeDlg::HonorExchangeDlg()
    : BaseDlg("ui2/HonorExchange.csb"),
      wrap_(UIUtil::bindWidget(*contentnode, "wrapnode")),
      honor_(UIUtil::bindWidget<Text>(wrap_, "num_dball").label()) {
  setName("HonorExchangeDlg");
  for (const char* unused : {"title_bg", "imghelp", "helpnode"})
    UIUtil::bindWidget(wrap_, unused).setVisible(false);
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  Button& refresh = UIUtil::bindTouchEvent_CCBUTTON(wrap_, "btn_refresh", [this] { btn_refresh_handler(); });
  UIUtil::setText(refresh, "num", std::to_string(Exchange::redrawPrice(kHonour).num));

  Node& place = UIUtil::bindWidget(wrap_, "officer");
  officer_ = &place.add<Figure>("spine/xiaowei");
  officer_->setScale(-1.3f, 1.3f);  // looks to the goods
  officer_->setSlotPicture("weapon_1", "ui/merit/drumstick.png");
  officer_->setAnimation("daiji", true);
  refreshShopData();
}

void HonorExchangeDlg::onEnter() {
  BaseDlg::onEnter();
  every(1, [this] { tick(); });
  tick();  // not a second later, under her finger
}

// The cards are rebuilt only when a draw really took place; the countdown is written on every
// tick.
void HonorExchangeDlg::tick() {
  if (Exchange::drawWhenDue(kHonour)) refreshShopData();
  UIUtil::setText(wrap_, "txttime", Util::getTimeCountStr(GameDataMgr::getHonorRefreshRemainsTime()));
}

void HonorExchangeDlg::updateUI() {
  UIUtil::rollLabel(&honor_, GameDataMgr::getHonor());
  // Up to 7 digits keep full size; 10 digits shrink to 7 / 10 = 0.7.
  const float digits = float(std::to_string(GameDataMgr::getHonor()).size());
  UIUtil::bindWidget(wrap_, "num_dball").setScale(std::min(1.f, 7 / digits));  // up to the counter's edge
}

void HonorExchangeDlg::refreshShopData() {
  initShopItems();
  updateUI();
}

// The old cards leave the tree first and slots_ is emptied with them, so that it holds no card of
// an earlier draw.
void HonorExchangeDlg::initShopItems() {
  for (Node* slot : slots_) slot->removeFromParent();
  slots_.clear();
  const auto& offers = Exchange::offers(kHonour);
  const int64_t honor = GameDataMgr::getHonor();
  const ShopPart::Offered* dearest = nullptr;  // of those that she can pay: its card is red
  // Sold out offers and those above her honour are passed over, and of equal prices the first
  // wins. With 500 honour and prices 200, 450, 450 and 800 the first 450 is lit; if she can pay
  // none, no card is.
  for (const auto& offer : offers)
    if (offer.num > 0 && offer.price <= honor && (!dearest || offer.price > dearest->price)) dearest = &offer;

  for (size_t i = 0; i < offers.size(); ++i) {
    const auto& offer = offers[i];
    const bool isLeft = offer.num > 0;
    GoodsCard& card = wrap_.add<GoodsCard>(kCard);
    // Compares addresses, which works because offers is a reference and both loops see the same
    // elements.
    card.setLit(&offer == dearest);
    card.setPosition(kFirst.x + kStep.x * float(i % kColumns), kFirst.y + kStep.y * float(i / kColumns));
    slots_.push_back(&card);

    auto& icon = card.add<IconEquipItem>(IconEquipItem::Settings{
        .id = offer.id,
        .from = "PUBSHOP",
        .num = std::max<int64_t>(offer.num, 1),
        .isShowName = false,
        .callback = [](IconEquipItem& item) { UIUtil::showItemDetail(item, item.id.drop()); }});
    icon.setPosition(kCard.width / 2, 124);
    icon.setScale(0.78f);
    icon.setEnabled(isLeft);

    if (!isLeft) {
      Label& soldOut = UIUtil::write(card, "售罄", {kCard.width / 2, 32}, 28, kCream);
      soldOut.setName("sold_" + std::to_string(i + 1));
      soldOut.setOutline(3, kInk);
      continue;
    }
    card.tag().setName("btn_buy_" + std::to_string(i + 1));
    card.tag().setPrice({GameDataMgr::ID_GX, offer.price});
    // The index is captured by value and is the place in Exchange::offers, which buy_handler hands
    // on.
    card.tag().onClick([this, i] { buy_handler(i); });
  }
}

void HonorExchangeDlg::buy_handler(size_t index) {
  const Transaction::Outcome bought = Exchange::buy(kHonour, index);
  // A filled lacking means too little honour; other refusals bring their own text in why. Either
  // way the cards stay as they are.
  if (!bought) return UIUtil::toast(bought.lacking.empty() ? bought.why : "你的功勋不够哦!");
  UIUtil::toast("购买成功哦!");
  UIUtil::showObtains(bought.got);
  refreshShopData();
  beatDrum();
}

// He beats the drum for her, which jumps, and the medal with it.
void HonorExchangeDlg::beatDrum() {
  // The stroke plays once, and the idle loop is queued behind it so that he does not freeze on its
  // last frame.
  officer_->setAnimation("gongji_1", false);
  officer_->queueAnimation("daiji", true);
  for (const char* name : {"drum", "medal"}) {
    Node& part = UIUtil::bindWidget(wrap_, name);
    constexpr int kJump = 1;
    // A second purchase within the 0.56 seconds of a jump would find the part half grown, so the
    // old jump is stopped and the size reset before the new one starts.
    part.stopActions(kJump);
    part.setScale(1);
    part.run(sequence(delay(0.26), scaleTo(0.05, 1.06f), ease(Ease::BounceOut, scaleTo(0.25, 1))), kJump);
  }
}

void HonorExchangeDlg::btn_refresh_handler() {
  const Reward price = Exchange::redrawPrice(kHonour);
  GameDataMgr::consumeMoneyResure(
      price.num, "是否花费" + std::to_string(price.num) + "元宝刷新？",
      guarded(*this, [this, drawn = GameDataMgr::getHonorRefreshStartTime()](bool) {
        if (GameDataMgr::getHonorRefreshStartTime() != drawn) return;  // he has new ones meanwhile
        if (Exchange::payRedraw(kHonour)) return refreshShopData();
        UIUtil::toast("你的元宝不够哦!");
        // Over this one, to which she comes back.
        Screens::openOn(*parent(), z(), "app.layer.ShopDlg", {{"idx", UIUtil::kMoneyPage}});
      }));
}

}  // namespace game
