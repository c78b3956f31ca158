/*
 * Runs a merchant's stall of up to six wares, which the player can buy, pay to exchange, or walk
 * away from. Opening it marks the chapter as visited and unfolds the panel; only then are wares
 * drawn and laid out one slot after another. A paid refresh draws again and fills the slots at
 * once. The two paths share the slot loader, and its filled flag keeps a refresh from starting
 * while the slots are still being laid out. Each card sells its own ware and turns itself into a
 * sold one.
 */
#include "game/shop/mysteryshop.h"

#include "game/core/audio.h"
#include "game/core/constants.h"
#include "game/core/tables/shops.h"
#include "game/player/stages.h"
#include "game/shop/stall.h"
#include "game/ui/colors.h"
#include "game/ui/keeper.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr int kSlots = 6, kVisited = 2;
constexpr float kBorder = 100;

}  // namespace

// The ware must hold at least one item, as name, picture and details come from the first. With
// needAction the card fades in over a second while its tag drops into place; without it the card
// stands ready at once.
MysteryShopItem::MysteryShopItem(const Goods& ware, bool needAction, std::function<void()> bought)
    : ware_(ware), bought_(std::move(bought)) {
  const Reward& thing = ware.items.front();
  setName("ware_" + ware.id);
  setTitle(UIUtil::getNameById(thing.id) + (thing.num > 1 ? "x" + std::to_string(thing.num) : ""));
  setPicture(UIUtil::getItemResPath(thing.id), 84);
  onClick([this, id = thing.id] { UIUtil::showItemDetail(*this, id); });
  const Label& before =  // struck through
      UIUtil::write(*this, std::to_string(int64_t(ware.price)), {width() - 18, kBoard + 16}, 20, kGrey, 1);
  Panel& stroke = add<Panel>();
  // The label is anchored at its right end, so its middle lies half a width to the left. The
  // stroke reaches 4 beyond the text on either side.
  stroke.setSize({before.width() + 8, 2});
  stroke.setBackground(kVermilion);
  stroke.setAnchor(0.5f, 0.5f);
  stroke.setPosition(before.x() - before.width() / 2, before.y());
  tag().setPrice(Merchants::warePrice(ware));
  tag().onClick([this] { buy(); });
  if (!needAction) return;
  setOpacity(0);
  tag().setTouchable(false);  // as large as the whole stall, it would sell itself to who taps beside it
  run(sequence(fadeIn(1), call([this] { tag().setTouchable(true); })));
  tag().setScale(6);
  // Raised by the same 40 that the move below takes back, so the tag lands where the card had put
  // it.
  tag().setY(tag().y() + 40);
  tag().run(together(scaleTo(0.2, 1), moveBy(0.2, {0, -40})));
}

void MysteryShopItem::buy() {
  audio::playSound(AudioUtil::sound.at(14));
  const Transaction::Outcome deal = Merchants::buyWare(ware_);
  // A failed deal leaves the card as it was, still for sale. When something is lacking the player
  // is told to top up; otherwise the deal's own reason is shown.
  if (!deal) return UIUtil::toast(deal.lacking.empty() ? deal.why : "余额不足，请及时充值！");
  showSoldOut();
  if (bought_) bought_();
}

void MysteryShopItem::showSoldOut() {
  // Hidden and disabled, so that the same card cannot be bought a second time.
  tag().setVisible(false);
  tag().setEnabled(false);
  UIUtil::write(*this, "售罄", {width() / 2, 34}, 28, kGold);
}

MysteryShopLayer::MysteryShopLayer(const ScreenArguments& arguments)
    : BaseLayer("ui/main/MysteryShopLayer.csb", true), arguments_(arguments) {
  using namespace UIUtil;
  const int64_t chapter = arguments["main"].integer(StageMgr::getCurrent().main);
  const std::string mode = StageMgr::genStageKey(int(chapter), 1).substr(0, 1);
  // The key is the first character of the stage key followed by the chapter number. It is set on
  // opening, so leaving without a purchase counts as a visit too.
  StageMgr::setMysteryShopStatus(mode + std::to_string(chapter), kVisited);
  audio::playSound(AudioUtil::UIEffect.at("shenmi"));
  showPurse(UIUtil::bindWidget(*rootNode, "money_node"));
  price_ = &bindWidget(*rootNode, "refresh_price").add<PriceRow>(Merchants::newWaresPrice(0), 26.f);
  price_->setInk(kGold);
  bindTouchEvent_CCBUTTON(*rootNode, "refresh_btn", [this] { refresh(); });
  bindTouchEvent_CCBUTTON(*rootNode, "back_btn", [this] { leave("back"); });
  bindTouchEvent_CCBUTTON(*rootNode, "go_btn", [this] { leave("go"); });
  standKeeper(
      *rootNode, {190, 60},
      {.skeleton = "spine/npc/shenmishangren", .words = "江湖路远，带点什么？", .animation = "daiji"});

  // Lifted out of place here; the slot loader brings them down by the same distance when it
  // reaches slot 2.
  for (const char* border : {"top_border", "bottom_border"})
    bindWidget(*rootNode, border).setY(bindWidget(*rootNode, border).y() + kBorder);
  for (const char* button : {"back_btn", "go_btn"}) bindWidget(*rootNode, button).setOpacity(0);
  Node& panel = bindWidget(*rootNode, "bg");
  panel.setScale(0);
  panel.setOpacity(0);
  // Until this call has led to a full stall the filled flag stays false, so the refresh button
  // does nothing during the unfolding.
  panel.run(sequence(together(scaleTo(0.5, 1), fadeIn(0.5)), call([this] { updateItems(false); })));
}

void MysteryShopLayer::updateItems(bool fresh) {
  wares_ = Merchants::drawWares();
  price_->setPrice(Merchants::newWaresPrice(refreshes_));
  // Old cards go first, since the loader only adds and would lay new ones over them.
  for (int i = 1; i <= kSlots; ++i)
    UIUtil::bindWidget(*rootNode, "bg/item" + std::to_string(i)).removeChildren();
  loadItem(1, fresh);
}

// Calls itself with the next slot until the index passes 6, which marks the stall as filled. A
// fresh load runs through in one go; the first one waits 0.1 seconds between slots, about 0.6 in
// all. With fewer wares than slots the rest stay empty, but the count still goes on to the end.
void MysteryShopLayer::loadItem(int index, bool fresh) {
  isFilled_ = index > kSlots;
  if (isFilled_) return;
  if (size_t(index) <= wares_.size())
    UIUtil::bindWidget(*rootNode, "bg/item" + std::to_string(index))
        .add<MysteryShopItem>(*wares_[size_t(index - 1)], !fresh, [] { UIUtil::toast("购买成功！"); });
  if (fresh) return loadItem(index + 1, fresh);
  // Reached only in the slow load. The borders move by a relative amount, so a second slow load
  // would push them down another 100.
  if (index == 2) {
    for (const char* border : {"top_border", "bottom_border"})
      UIUtil::bindWidget(*rootNode, border).run(ease(Ease::Out, moveBy(1, {0, -kBorder})));
    for (const char* button : {"back_btn", "go_btn"})
      UIUtil::bindWidget(*rootNode, button).run(sequence(delay(1), fadeIn(0.5)));
  }
  after(0.1, [this, index] { loadItem(index + 1, false); });
}

void MysteryShopLayer::refresh() {
  if (!isFilled_) return;  // he is still unpacking
  audio::playSound(AudioUtil::sound.at(25));
  // Charged by the number of refreshes before this one. The count rises only after payment, so the
  // price row then shows what the next refresh costs.
  if (!Merchants::payNewWares(refreshes_)) return UIUtil::toast("余额不足，请及时充值！");
  ++refreshes_;
  updateItems(true);
}

void MysteryShopLayer::leave(const char* way) {
  const StageMgr::Place next = StageMgr::getNewestStageMainSub();
  // The callback or the new screen may destroy this layer, so it is closed only if it still
  // exists. The callback is held in a local for the same reason.
  const Weak<MysteryShopLayer> self(this);
  if (const std::function<void()> own = arguments_.callback(way))
    own();
  else if (std::string_view(way) == "back")
    Screens::open("app.scenes.LoadScene", {{"scene", SCENE_ID_MISSION}});
  else
    Screens::open("app.scenes.LoadScene",
                  {{"scene", SCENE_ID_BATTLE}, {"main", next.main}, {"sub", next.sub}});
  if (self) close();
}

}  // namespace game
