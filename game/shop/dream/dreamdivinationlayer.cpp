/*
 * Lets the player draw a lot for copper or for premium money and tells what came of it. Both
 * buttons lead to draw(), the one for premium money by way of a question about the price. draw()
 * settles the deal first and shakes the tube afterwards, so handleResult() only reports what has
 * already happened.
 */
#include "game/shop/dream/dreamdivinationlayer.h"

#include "engine/system/files.h"
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/texts.h"
#include "game/online/dataeye.h"
#include "game/player/currency.h"
#include "game/shop/dream/dreamlayer.h"
#include "game/shop/stall.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/pricerow.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kMoneyLot = "1", *kCopperLot = "2";
// The tag that the shake runs under, by which draw() can tell whether it is still going on.
constexpr int kShake = 1;

}  // namespace

DreamDivinationLayer::DreamDivinationLayer(std::function<void()> endCallback)
    : layout_(&addChild(CsbLoader::createNode("ui2/DreamdivinationDlg.csb"))),
      endCallback_(std::move(endCallback)) {
  DataEye::eventStat("触发占卜");
  UIUtil::bindWidget<Panel>(*layout_, "swallowlayer").setTouchable(true);
  Node& content = UIUtil::bindWidget(*layout_, "contentnode");
  UIUtil::setText(content, "center_info", Util::trim(files().read("info/tips_divenation.txt")));
  showPurse(UIUtil::bindWidget(content, "money_node"));
  UIUtil::bindTouchEvent_CCBUTTON(content, "bottombtn", [this] { doJob1(); });
  UIUtil::bindTouchEvent_CCBUTTON(content, "bottombtn_Copy", [this] { doJob2(); });
  UIUtil::bindTouchEvent_CCBUTTON(content, "btn_close", [this] { btn_close_handler(); });
  listenBack([this] { btn_close_handler(); });
  const auto price = [this](const char* at, const char* kind, Color ink) {
    UIUtil::bindWidget(*layout_, at).add<PriceRow>(Merchants::lotPrice(kind), 26.f).setInk(ink);
  };
  price("num_1", kMoneyLot, kGold);
  price("num_2", kCopperLot, kCream);
  Node& carp = UIUtil::bindWidget(content, "carp");
  // The second move undoes the first, so the carp comes back to where it began and doesn't drift
  // away.
  carp.run(Util::toAndFro(moveBy(3, {-36, 10}), moveBy(3, {36, -10})));
}

void DreamDivinationLayer::doJob1() { draw(kCopperLot); }

void DreamDivinationLayer::doJob2() {
  const Reward price = Merchants::lotPrice(kMoneyLot);
  GameDataMgr::consumeMoneyResure(price.num, "是否花费" + std::to_string(price.num) + "元宝占卜？",
                                  guarded(*this, [this](bool) { draw(kMoneyLot); }));
}

// The tube is shaken while the lot has long been drawn and paid. Until it shows, nobody pays for another.
void DreamDivinationLayer::draw(const char* kind) {
  Node& tube = UIUtil::bindWidget(*layout_, std::string("contentnode/lots_") + kind);
  if (tube.isRunning(kShake)) return;
  const Merchants::Lot lot = Merchants::drawLot(kind);
  // A refused deal ends before the sound and the shake, so the tube is free for another try.
  if (!lot.deal) return tellRefusal(lot.deal);
  audio::playSound("sound/s/8");
  // Three swings of 0.12 seconds and 0.05 to come upright make 0.41 seconds. The lot is captured
  // by value because draw() has returned long before the result is shown.
  tube.run(sequence(repeat(3, sequence(rotateTo(0.06, -9), rotateTo(0.06, 9))), rotateTo(0.05, 0),
                    call([this, lot] { handleResult(lot); })),
           kShake);
}

void DreamDivinationLayer::handleResult(const Merchants::Lot& lot) {
  const ItemId& id = lot.drawn.id;
  // An empty id stands for a blank lot, so it must be caught before a name is looked up.
  if (id.empty()) return UIUtil::toast("手气不佳,你什么都没有获得！！！");
  const std::string name = UIUtil::getNameById(id);
  const bool isStrength = !Merchants::strengthOf(id).empty();
  if (lot.drawn.num > 0) {
    // A strength is told by its name alone, equipment both in the list of gains and by name,
    // anything else only in the list.
    if (!isStrength) UIUtil::showObtains(lot.deal.got);
    if (isStrength || id.isEquip()) UIUtil::toast("获得 [" + name + "]");
  } else if (lot.lost > 0) {
    // What has a currency entry is told with the amount lost, other things only by name.
    const bool isCounted = !UIUtil::getCurrencyIconInfo(id).name.empty();
    UIUtil::toast(isCounted ? "失去 " + std::to_string(lot.lost) + " " + name : "失去 [" + name + "]");
  }
}

void DreamDivinationLayer::btn_close_handler() { askToLeaveDream(*this, endCallback_); }

}  // namespace game
