/*
 * Shows the merchant's offers as floating bubbles and sells them. A tap on a price tag goes to
 * buy_handler(), which asks first if the price is in premium money, then to buy(), which makes the
 * deal, and on success to buySuccs(), which shows the gains and puts a sold mark where the bubble
 * was. A refused deal leaves the bubble in place, so it can be tried again.
 */
#include "game/shop/dream/dreamshoplayer.h"

#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/online/dataeye.h"
#include "game/player/buffs.h"
#include "game/player/currency.h"
#include "game/shop/dream/dreamlayer.h"
#include "game/shop/stall.h"
#include "game/ui/colors.h"
#include "game/ui/goodscard.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr int kColumns = 3;
constexpr Size kPitch{197, 222};
constexpr float kLift[] = {0, 14, -4, 0, 0, -16};  // they don't float in rank and file
constexpr Vec2 kSky{570, 656};                     // where a message hides no bubble

}  // namespace

DreamShopLayer::DreamShopLayer(std::function<void()> endCallback)
    : PubBaseLayer("ui2/DreamShopLayer.csb"), endCallback_(std::move(endCallback)) {
  DataEye::eventStat("触发神秘商人");
  UIUtil::bindTouchEvent<Panel>(*layout, "swallowlayer", nullptr)
      .setTouchable(true);  // a tap beside does nothing
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "close_btn", [this] { close_btn_handler(); });
  listenBack([this] { close_btn_handler(); });
  showPurse(UIUtil::bindWidget(*contentnode, "money_node"));
  initShopItems();
  UIUtil::toastsAt(*this, kSky);
}

void DreamShopLayer::initShopItems() {
  Node& wrap = UIUtil::bindWidget(*contentnode, "wrapnode");
  const std::vector<Merchants::Offer> offers = Merchants::drawDream();
  // Three to a row, with whole-number division giving the row. The sixth offer, i = 5, is in
  // column 2 and row 1: x is 394 and y is -16 - 222 = -238.
  for (size_t i = 0; i < offers.size(); ++i)
    addBubble(wrap, offers[i],
              {kPitch.width * float(i % kColumns),
               kLift[i % std::size(kLift)] - kPitch.height * float(i / kColumns)});
}

void DreamShopLayer::addBubble(Node& wrap, const Merchants::Offer& offer, Vec2 at) {
  Widget& bubble = wrap.add<Widget>();
  const auto layer = [&bubble](std::string_view picture) -> Sprite& { return bubble.add<Sprite>(picture); };
  layer("ui/dream/bubble.png");
  Sprite& thing = layer(UIUtil::getItemResPath(offer.item.id));
  UIUtil::fitInto(thing, 92);
  // The grade counts from 1 and the colors from 0, so a grade below 1 must not come in here.
  layer("ui/dream/bubble-ring.png").setColor(kGradeColors[UIUtil::getGrades(offer.item.id).limit - 1]);
  if (offer.item.num > 1) {
    Label& count = bubble.add<Label>("x" + std::to_string(offer.item.num), 24);
    count.setPosition(44, -48);
    UIUtil::outline(count);
  }
  bubble.setName("bubble");
  bubble.setPosition(at);
  // Each column takes a tenth of a second longer per move, 1.6, 1.7 and 1.8, so that neighbours
  // drift out of step.
  bubble.run(Util::toAndFro(moveBy(1.6 + 0.1 * at.x / kPitch.width, {0, 7}),
                            moveBy(1.6 + 0.1 * at.x / kPitch.width, {0, -7})));

  Widget& touch = bubble.add<Widget>();
  touch.setSize({140, 140});
  touch.setAnchor(0.5f, 0.5f);
  touch.onClick([&touch, id = offer.item.id] { UIUtil::showItemDetail(touch, id); });

  PriceTag& tag = bubble.add<PriceTag>(Size{152, 50});
  const bool isStrength = !Merchants::strengthOf(offer.item.id).empty();
  tag.setName("price_" + (isStrength ? "strength" : offer.price.id.text()));
  tag.setPosition(4, -102);
  tag.setPrice(offer.price);
  // An offer with a count of zero can still be looked at, but not bought.
  tag.setEnabled(offer.item.num > 0);
  // The offer is copied, as the list it comes from ends with initShopItems(). The bubble can be
  // held by reference because it is the parent of the tag.
  tag.onClick([this, offer, &bubble] { buy_handler(offer, bubble); });
}

void DreamShopLayer::buy_handler(const Merchants::Offer& offer, Node& bubble) {
  // Only premium money needs a confirmation; for any other currency one tap buys.
  if (offer.price.id != ItemId(GameDataMgr::ID_YB)) return buy(offer, bubble);
  // The answer comes after this call has returned, so it carries its own copy of the offer. It is
  // guarded by the bubble because it goes on to use it.
  GameDataMgr::consumeMoneyResure(
      offer.price.num,
      "是否花费" + std::to_string(offer.price.num) + "元宝购买" + UIUtil::getNameById(offer.item.id),
      guarded(bubble, [this, offer, &bubble](bool) { buy(offer, bubble); }));
}

void DreamShopLayer::buy(const Merchants::Offer& offer, Node& bubble) {
  const Transaction::Outcome deal = Merchants::buyDream(offer);
  if (!deal) return tellRefusal(deal);
  buySuccs(deal, bubble);
}

void DreamShopLayer::buySuccs(const Transaction::Outcome& deal, Node& bubble) {
  UIUtil::toast("购买成功哦!");
  audio::playSound(AudioUtil::sound.at(14));
  // Only the first gain decides: a buff is told by name, anything else goes to the list of gains.
  // The check for empty must stay in front of front().
  if (!deal.got.empty() && deal.got.front().id.isBuff())
    UIUtil::toast("获得 [" + UIUtil::getNameById(deal.got.front().id) + "]");
  else
    UIUtil::showObtains(deal.got);
  // The burst and the sold mark hang on the wrap, since children of the bubble would vanish with
  // it.
  Node& wrap = *bubble.parent();
  Sprite& burst = wrap.add<Sprite>("ui/dream/bubble-burst.png");
  burst.setPosition(bubble.position());
  burst.setScale(0.8f);
  burst.run(ease(Ease::Out, scaleTo(0.2, 1)));
  UIUtil::outline(UIUtil::write(wrap, "售罄", bubble.position(), 30, kCream), 0, 4, Color::hex(0x57507f));
  // This comes last: the tag and its click handler, which may still be running with its copy of
  // the offer, go with the bubble. Nothing after this may use either.
  bubble.removeFromParent();
}

void DreamShopLayer::close_btn_handler() { askToLeaveDream(*this, endCallback_); }

}  // namespace game
