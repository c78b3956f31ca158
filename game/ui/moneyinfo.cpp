/*
 * Shows both sums in a loaded layout and keeps them up to date: at once when the node enters the
 * scene, rolling to the new sum upon "UPDATE_CURRENCY". The same refresh reports the sums to the
 * achievements, unless a subclass declines, as the battle version does. That one also slides in
 * and out; its moves and its wait share one action tag, so a new slide cancels what was still
 * pending.
 */
#include "game/ui/moneyinfo.h"

#include <algorithm>

#include "game/core/notification.h"
#include "game/player/currency.h"
#include "game/player/deeds.h"
#include "game/ui/csbloader.h"
#include "game/ui/rootscene.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/motion.h"
#include "game/ui/util/prompts.h"

namespace game {
using namespace engine;
namespace {
constexpr float kOut = 0, kIn = -350, kHeight = 456;
constexpr int kSlideTag = 1;

// Closed while a guide leads the player.
void goShopping(int page) {
  const RootScene* scene = RootScene::running();
  if (!scene || !scene->isGuiding()) UIUtil::openShop(page);
}

// Very much money is written smaller, so that it doesn't run into its coin.
void writeSum(Text& text, int64_t sum, float digits, bool atOnce) {
  // Up to the given number of digits the size stays full; with 9, a sum of 12 digits is drawn at
  // 0.75.
  text.setScale(std::min(1.f, digits / float(std::to_string(sum).size())));
  atOnce ? text.setText(std::to_string(sum)) : UIUtil::rollLabel(&text.label(), sum);
}

}  // namespace

MoneyInfo::MoneyInfo(std::string_view file, float digits) : digits_(digits) {
  layout_ = &addChild(CsbLoader::createNode(file));
  setSize(layout_->size());
  setAnchor(0.5f, 0.5f);
  coinNum_ = &UIUtil::bindWidget<Text>(*layout_, "coinNum");
  moneyNum_ = &UIUtil::bindWidget<Text>(*layout_, "moneyNum");
  UIUtil::bindTouchEvent(*layout_, "bg1", [] { goShopping(UIUtil::kMoneyPage); });
  UIUtil::bindTouchEvent(*layout_, "bg2", [] { goShopping(UIUtil::kCopperPage); });
  gameAddListener("UPDATE_CURRENCY", *this, [this](const Value&) { updateUI(); });
}

void MoneyInfo::onEnter() { updateCoinAndMoney(true); }

void MoneyInfo::setCoinNum(bool dotroll) {
  const int64_t coin = GameDataMgr::getCoin();
  writeSum(*coinNum_, coin, digits_, dotroll);
  if (countsForAchievements()) reached(Feat::Copper, coin);
}

void MoneyInfo::setMoneyNum(bool dotroll) {
  const int64_t money = GameDataMgr::getMoney();
  writeSum(*moneyNum_, money, digits_, dotroll);
  if (countsForAchievements()) reached(Feat::Money, money);
}

void MoneyInfo::updateCoinAndMoney(bool dotroll) {
  setMoneyNum(dotroll);
  setCoinNum(dotroll);
}

MoneyInfo2::MoneyInfo2() : MoneyInfo("ui2/moneyInfo2_vk2.csb", 7.5f) {
  setAnchor(0, 0.5f);
  toggle_ = &UIUtil::bindTouchEvent_CCBUTTON(*layout_, "Button_1", [this] { isShow ? hide() : show(); });
}

// The wait must start after slide, which stops whatever has the tag; a second show thereby begins
// the two seconds anew. As the wait runs along with the slide of 0.2 seconds, the counters rest
// for about 1.8.
void MoneyInfo2::show() {
  slide(kOut, true);
  run(sequence(delay(2), call([this] { hide(); })), kSlideTag);
}

void MoneyInfo2::hide() { slide(kIn, false); }

// A slide cut short doesn't get to the call that frees the button, but the one that replaces it
// ends with the same call.
void MoneyInfo2::slide(float x, bool out) {
  stopActions(kSlideTag);
  isShow = out;
  toggle_->setTouchable(false);
  run(sequence(ease(Ease::Out, engine::moveTo(0.2, Vec2{x, kHeight})), call([this, out] {
                 toggle_->setTouchable(true);
                 toggle_->background().setFlip(!out, false);
               })),
      kSlideTag);
}

}  // namespace game
