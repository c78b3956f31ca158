/*
 * Sets up the dream and leads through it. The first onEnter() starts the opening talk, the end of
 * the talk opens the merchant's goods or the lots, and leaving those calls wake(), which informs
 * the caller and fades the layer out. isShop_ decides the figures, the talk and the dialog
 * together. The two functions at the end serve both dialogs.
 */
#include "game/shop/dream/dreamlayer.h"

#include "game/shop/dream/dreamdivinationlayer.h"
#include "game/shop/dream/dreamshoplayer.h"
#include "game/ui/csbloader.h"
#include "game/ui/keeper.h"
#include "game/ui/npclayer.h"
#include "game/ui/rolefigure.h"
#include "game/ui/softly.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr float kWater = 176;  // where one stands
constexpr float kSize = 1.6f;
constexpr int kWork = 10, kDialogue = 20;  // what was said fades above the goods

}  // namespace

DreamLayer::DreamLayer(const ScreenArguments& arguments)
    : arguments_(arguments), isShop_(arguments["type"].integer(1) == 1) {
  if (Node* page = CsbLoader::playCsb(*this, "Sacrifice.csb", {.isloop = true, .pos = Vec2{0, 0}});
      page && isShop_) {
    Node& moon = UIUtil::bindWidget(*page, "moon");
    moon.setPosition(672, 402);
    moon.setScale(1.12f);
    for (const char* between : {"puff_1", "puff_2"}) UIUtil::bindWidget(*page, between).setVisible(false);
  }
  Node& sleeper = add<Node>();
  sleeper.setPosition(300, 690);
  // The negative height turns her upside down.
  sleeper.setScale(0.9f, -0.9f);
  RoleFigure& asleep = UIUtil::showRole(sleeper, {0, 0}, true);
  asleep.playAnimation("death_origin", false);

  Node& people = add<Node>();
  const float x = isShop_ ? 214 : 390;
  // The reflection is added first, so that the upright figures come after it. It is flipped,
  // flattened to 0.62 and made faint.
  for (const bool isImage : {true, false}) {
    Node& place = people.add<Node>();
    place.setPosition(x, kWater);
    if (isImage) place.setScale(1, -0.62f);
    UIUtil::showRole(place, {0, 0}, true, false, kSize);
    // The keeper is a child of the place, so the offset is relative: 214 plus 876 puts him at
    // 1090, where the second ripple is.
    if (isShop_)
      standKeeper(place, {1090 - x, 0},
                  {.skeleton = "spine/npc/shenmishangren", .animation = "daiji", .size = kSize})
          .setScaleX(1);
    if (isImage) place.setOpacity(70);
  }
  const auto ripple = [&](float at) {
    Sprite& ring = people.add<Sprite>("ui/dream/ripple.png");
    ring.setPosition(at, kWater + 2);
    // The ring widens and fades for 2.4 seconds; the steps of length zero then set it back at once
    // for the next round.
    ring.run(forever(sequence(together(scaleTo(2.4, 1.12f), fadeTo(2.4, 90)),
                              together(scaleTo(0, 0.9f), fadeTo(0, 255)))));
  };
  ripple(x);
  if (isShop_) ripple(1090);
}

void DreamLayer::onEnter() {
  BaseLayer::onEnter();
  // A layer can enter more than once, but the talk and the dialog after it may begin only once.
  if (std::exchange(hasBegun_, true)) return;
  showBeginTalk([this] { showWorkDlg(); });
}

void DreamLayer::showBeginTalk(std::function<void()> callback) {
  // talk_ is still null while this is built. It is read through the layer when the talk ends,
  // which must therefore not happen before addChild() below has returned.
  const auto end = [this, callback = std::move(callback)] {
    closeSoftly(*talk_);  // on top of the goods it would let a quick second tap through, which buys
    callback();
  };
  talk_ = &addChild(
      Node::make<NPCLayer>(NPCLayer::Options{.id = isShop_ ? "70001" : "70002", .endFunc = end}), kDialogue);
}

void DreamLayer::showWorkDlg() {
  const auto wakeUp = [this] { wake(); };
  if (isShop_)
    addChild(Node::make<DreamShopLayer>(wakeUp), kWork);
  else
    addChild(Node::make<DreamDivinationLayer>(wakeUp), kWork);
}

void DreamLayer::wake() {
  const ScreenArguments arguments = arguments_;
  arguments.call("closed");
  fadeAway(0.3);
}

void askToLeaveDream(Node& asker, std::function<void()> leave) {
  UIUtil::ask({.content = "确定退出？", .surefunc = guarded(asker, std::move(leave))}, nullptr,
              depth::kDetail);
}

void tellRefusal(const Transaction::Outcome& deal) {
  // Without a lacking currency there is only a reason to show. Otherwise the currency is named and
  // the shop opens at its page.
  if (deal.lacking.empty()) return UIUtil::toast(deal.why);
  UIUtil::toast("你的" + UIUtil::getNameById(deal.lacking) + "不够哦!");
  UIUtil::openShop(UIUtil::shopPageOf(deal.lacking));
}

}  // namespace game
