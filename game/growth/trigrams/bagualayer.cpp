/*
 * Runs a memory game in rounds. refreshBagua clears the signs, draws a new order and flashes it,
 * then opens all signs to touch. Each touch reaches selecItem, which compares it with clickList at
 * clickIndex. A wrong one costs the try and starts the next round, or ends the game after the
 * third; the last right one wins. The steps are timed by delayed actions on the layer.
 */
#include "game/growth/trigrams/bagualayer.h"

#include <numeric>

#include "engine/base/random.h"
#include "engine/figure/figure.h"
#include "engine/scene/director.h"
#include "game/core/switches.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/rolefigure.h"
#include "game/ui/util/placing.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kMiddle{640, 360}, kBesideSigns{1040, 590};
constexpr int kSigns = 8, kUsual = 4;
constexpr float kPipGap = 46;
constexpr Color kColors[] = {Color::hex(0xdba94e), Color::hex(0x5f9a52), Color::hex(0x3f7fb0),
                             Color::hex(0x8fa8b0), Color::hex(0xb0703c), Color::hex(0x8a5fa0),
                             Color::hex(0xd24b30), Color::hex(0x3fa08a)};  // of the signs

// A missing number or one outside 1 to 8 becomes 4, so totals can't exceed the signs there are to
// draw from.
int signsOf(const Value& number) {
  const int64_t n = number.integer(kUsual);
  return n >= 1 && n <= kSigns ? int(n) : kUsual;
}

}  // namespace

BaguaLayer::BaguaLayer(const ScreenArguments& arguments)
    : BaseLayer("", true), totals(signsOf(arguments["num"])), arguments_(arguments) {
  setName("BaguaLayer");
  add<ColorLayer>(Color{0, 0, 0}, 193.8);
  setOpacity(0);
  run(fadeIn(0.3));
}

void BaguaLayer::onEnter() {
  BaseLayer::onEnter();
  addPicture();
  initBagua();
  // Who looks elsewhere misses no sign.
  Node& watch = add<Node>();
  watch.onFrame([this, &watch](double) {
    director().isWatched() ? resumeBelow(&watch) : pauseBelow(&watch);
  });
}

void BaguaLayer::addPicture() {
  add<Sprite>("ui2/bagua/floor.png").setPosition(kMiddle.x, 60);
  auto& guard = add<Figure>("spine/shijiang");
  guard.setPosition(1060, 110);
  guard.setScale(1.35f);
  guard.setColor(Color::hex(0x6e665a));
  guard.setAnimation("daiji", true);
  she_ = &UIUtil::showRole(*this, {214, 88}, true, false, 1.8f);
  add<Sprite>("ui2/bagua/door.png").setPosition(kMiddle);
  if (LayoutNode* taiji = CsbLoader::playCsbEffect(*this, "sceneEffects/TaiJi.csb", kMiddle))
    taiji->run(forever(rotateBy(16, 360)));

  const auto write = [this](const char* text, float size, Vec2 at) -> Label& {
    Label& label = UIUtil::write(*this, text, at, size, kCream);
    label.setOutline(3, kInk);
    return label;
  };
  Label& title = write("请按照顺序点亮八卦：", 42, {0, 676});
  const float wide = title.width() + kPipGap * float(totals);
  // Title and pips are centred as one row, so the title moves left as totals grows.
  title.setX(kMiddle.x - wide / 2 + title.width() / 2);
  for (int i = 0; i < totals; ++i) {
    pips_.push_back(&add<Sprite>("ui2/bagua/pip.png"));
    pips_.back()->setPosition(kMiddle.x - wide / 2 + title.width() + kPipGap * (float(i) + 0.5f), 676);
  }
  times_ = &write("", 36, {kMiddle.x, 40});
  showTimes(maxTimes);
  hint_ = &write("", 32, {1089, 152});
  for (size_t i = 0; i < lamps_.size(); ++i) {
    lamps_[i] = &add<Sprite>("ui/stage/life-lamp.png");
    lamps_[i]->setPosition(995 + 94 * float(i), i == 1 ? 66 : 78);
  }
}

void BaguaLayer::initBagua() {
  for (int id = 1; id <= kSigns; ++id) {
    BaguaItem& item = add<BaguaItem>(id);
    item.setPosition(kMiddle);
    item.setSelectBack([this](int which) { selecItem(which); });
    baguaList[size_t(id - 1)] = &item;
  }
  // All signs flash once at 2 seconds. A flash takes 1.1, so it is over when the first round
  // starts at 4.
  doNextFrame(
      [this] {
        for (BaguaItem* item : baguaList) item->tips();
      },
      2);
  doNextFrame([this] { refreshBagua(); }, 4);
}

// The signs wait while news of the fight lie over them.
void BaguaLayer::refreshBagua() {
  // Looks again every half second while another window is on top. This comes before curTime is
  // raised, so waiting costs no try.
  if (director().running()->topWindow() != this) return doNextFrame([this] { refreshBagua(); }, 0.5);
  ++curTime;
  for (BaguaItem* item : baguaList) item->clear();
  for (Sprite* pip : pips_) pip->setPicture("ui2/bagua/pip.png"), pip->setColor({});

  std::array<int, kSigns> all;
  std::iota(all.begin(), all.end(), 1);
  // Shuffles all eight signs and then takes the first few, so no sign comes twice in an order.
  for (size_t i = 0; i < all.size(); ++i)
    std::swap(all[i], all[size_t(dice().whole(int64_t(i), kSigns - 1))]);
  clickList.assign(all.begin(), all.begin() + totals);
  clickIndex = 0;
  // The signs flash a second apart. With 4 of them that is at 1, 2, 3 and 4 seconds, and touches
  // open at 4, as the last begins to flash.
  for (int i = 0; i < totals; ++i)
    doNextFrame([item = baguaList[size_t(clickList[size_t(i)] - 1)]] { item->tips(); }, i + 1);
  doNextFrame([this] { setAllcanClick(); }, totals);

  if (!switches().DEBUG_USER) return;
  std::string answer;
  for (int id : clickList) answer += (answer.empty() ? "" : "-") + std::to_string(id);
  hint_->setText("提示：" + answer);
}

void BaguaLayer::showTimes(int left) { times_->setText("剩余" + std::to_string(left) + "次机会"); }

void BaguaLayer::setAllcanClick() {
  for (BaguaItem* item : baguaList) item->setcanClick();
}

void BaguaLayer::setNoneCanClick() {
  // The buttons stay enabled; it is canClick that makes a sign ignore the touch.
  for (BaguaItem* item : baguaList) item->canClick = false;
}

void BaguaLayer::selecItem(int id) {
  arguments_.call("tried");
  // clickIndex moves on with each touch. It can't pass the end of clickList, since a wrong sign or
  // the last right one shuts all signs.
  const bool fits = id == clickList[size_t(clickIndex++)];
  if (fits) {
    Sprite& pip = *pips_[size_t(clickIndex - 1)];
    pip.setPicture("ui2/bagua/pip-on.png");
    pip.setColor(kColors[id - 1]);
    if (clickIndex == totals) end(true);
    return;
  }
  setNoneCanClick();
  showTimes(maxTimes - curTime);
  // Lamps go out from the last to the first: try 1 puts out index 2, try 3 index 0. The same
  // number is the count of tries left.
  lamps_[size_t(maxTimes - curTime)]->setPicture("ui/stage/life-lamp-out.png");
  if (curTime >= maxTimes) return end(false);
  for (BaguaItem* item : baguaList) item->tips();
  UIUtil::toast("失误啦！请再来一次！", nullptr, kBesideSigns);
  // Longer than the 1.1 seconds of the flash above, which clear would otherwise cut short.
  doNextFrame([this] { refreshBagua(); }, 1.5);
}

void BaguaLayer::end(bool won) {
  setNoneCanClick();
  UIUtil::toast(won ? "恭喜正确点亮所有八卦！" : "很遗憾！你失败了！");
  if (won) she_->playAnimation("shengli", true);
  // The callback may remove this layer, so it is checked before anything of it is used again.
  const Weak<BaguaLayer> self(this);
  arguments_.call(won ? "sucess" : "fail");
  if (self) onClose();
}

void BaguaLayer::onClose() { fadeAway(0.2); }

void BaguaLayer::doNextFrame(std::function<void()> f, double seconds) {
  run(sequence(delay(seconds), call(std::move(f))));
}

}  // namespace game
