/*
 * Runs a draw on seven bells: draw books the result first, and all that follows only delays
 * showing it. Strikes or the countdown lead to doPrize, which sets a timer for showPrizes; the
 * skip button goes there directly. isBerActive is true while strikes count, and prizes_ stays
 * filled until the result page opens, so together they bar a second draw. Meanwhile the draw
 * buttons, the back button and the purse are held back, and leaving the layer lets the purse go
 * on.
 */
#include "game/shop/days/lotterylayer.h"

#include "engine/draw/particles.h"
#include "engine/figure/figure.h"
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/player/currency.h"
#include "game/player/lottery.h"
#include "game/player/profile.h"
#include "game/shop/days/lotteryobtainlayer.h"
#include "game/ui/csbloader.h"
#include "game/ui/rootscene.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr int kStrikes = 5, kSeconds = 10, kPatience = 5;  // golden draws that one visit watches to the end
constexpr Vec2 kPearl{640, 360};
constexpr float kHidden = 330;  // how far the draw buttons slide

}  // namespace

LotteryLayer::LotteryLayer()
    : content_(UIUtil::bindWidget(addChild(CsbLoader::createNode("ui2/LotteryLayer.csb")), "contentnode")) {
  // The nodes are numbered from 1, the array from 0.
  for (int i = 1; i <= 7; ++i)
    bells_[size_t(i - 1)] =
        &UIUtil::bindWidget(content_, "drum_" + std::to_string(i)).add<Bell>(i, [this](Bell& bell) {
          strike(bell);
        });
  addMusicians();
  for (const char* name : {"denglong_1", "denglong_2"}) {
    Node& lantern = UIUtil::bindWidget(content_, name);
    lantern.run(Util::toAndFro(rotateTo(1.6, 2), rotateTo(1.6, -2)));
  }
  auto petals = Node::make<Particles>("particles/flower.plist");
  petals->setPosition(640, 560);
  content_.addChild(std::move(petals), 6);
  auto pearl = Node::make<Sprite>("ui/bells/pearl.png");
  pearl->setPosition(kPearl);
  pearl->setScale(0);
  pearl_ = &content_.addChild(std::move(pearl), 6);

  // Button and gong of each kind start the same draw.
  for (const bool golden : {false, true}) {
    Node& place = UIUtil::bindWidget(content_, golden ? "do_lottery_node_2" : "do_lottery_node_1");
    UIUtil::bindTouchEvent_CCBUTTON(place, golden ? "btn_draw_2" : "btn_draw_1",
                                    [this, golden] { draw(golden); });
    UIUtil::bindTouchEvent<Image>(place, "gong", [this, golden] { draw(golden); });
  }
  UIUtil::bindTouchEvent_CCBUTTON(content_, "btn_skip", [this] { showPrizes(); });
  // The feast is over when no prizes are pending and the weak pointer to their page has emptied.
  // While it lasts, the back button is hidden anew on each frame in which this layer or that page
  // is on top; afterwards it is shown once, on the frame where isHeld_ still tells of the feast.
  onFrame([this](double) {  // each page that closes above it brings the button back
    const bool isOver = prizes_.empty() && !shown_;
    const Node* top = director().running()->topWindow();
    if (isOver ? isHeld_ : top == this || top == shown_.get()) setBackButton(isOver);
    isHeld_ = !isOver;
  });
  reFreshView();
  GameDataMgr::setCurBulletScreenId("choujiang");
  UIUtil::requestScreenDataFromServer(*this);
}

void LotteryLayer::onEnter() {
  MainEnterSceneLayer::onEnter();
  gameAddListener("UPDATE_CURRENCY", *this, [this](const Value&) {
    reFreshView();
    holdPurse(false);  // something was bought meanwhile
  });
}

// Who comes again by way of a task has left the bells below only now, and that turned the music up.
void LotteryLayer::onTransitionFinished() {
  MainEnterSceneLayer::onTransitionFinished();
  audio::setMusicVolume(0.1);
}

void LotteryLayer::onExit() {
  // Leaving in the middle of a draw must not leave the purse paused, as the bar belongs to the
  // scene and not to this layer.
  holdPurse(false);
  audio::setMusicVolume(1);
  MainEnterSceneLayer::onExit();
}

void LotteryLayer::addMusicians() {
  constexpr const char* dresses[] = {"spine/yueji1", "spine/yueji3", "spine/yueji1", "spine/yueji2"};
  for (int i = 0; i < 4; ++i) {
    auto& plays = UIUtil::bindWidget(content_, "ber_" + std::to_string(i + 1)).add<Figure>(dresses[i], 1.22f);
    // The first two are mirrored.
    if (i < 2) plays.setScaleX(-1);
    plays.setAnimation("daiji", true);
    // Speeds run from 0.85 to 1.15, so that the four do not move in step.
    plays.setTimeScale(0.85 + 0.3 * luck_.real());  // each in her own time
  }
}

void LotteryLayer::reFreshView() {
  UIUtil::setText(content_, "do_lottery_node_1/drum_0_num",
                  "x" + std::to_string(GameDataMgr::getLotteryMC()));
  UIUtil::setText(content_, "do_lottery_node_2/drum_1_num",
                  "x" + std::to_string(GameDataMgr::getLotteryJC()));
}

// --- a draw

void LotteryLayer::draw(bool golden) {
  // The second test covers the pause between the last strike and the page, when isBerActive is
  // false already but the prizes are still unseen.
  if (isBerActive || !prizes_.empty()) return;
  const Transaction::Outcome drawn = Lottery::strike(golden);
  // A failed draw has two causes: something lacking leads to the shop, while anything else is
  // treated as a full bag.
  if (!drawn && !drawn.lacking.empty()) {
    UIUtil::toast(golden ? "请先购买金锤" : "请先购买木槌");
    return void(Screens::open("app.layer.ShopDlg", {{"idx", 1}, {"showDrum", true}}));
  }
  if (!drawn) {
    UIUtil::toast("背包已满,先清理背包咯~");
    return UIUtil::askUpgradePackage();
  }
  prizes_ = drawn.got;
  golden_ = golden;
  // Adds 1 for a golden draw and 0 for a plain one.
  times_ += golden;
  strikes_ = 0;
  isBerActive = true;
  for (Bell* bell : bells_) bell->setGlowing(true);
  slideButtons(false);
  holdPurse(true);
  startCount();
  UIUtil::toast(golden ? "选择编钟抽奖" : "点击闪光的编钟");
}

// Limits the wait for strikes: when the count reaches zero, the prizes come without the rest of
// them.
void LotteryLayer::startCount() {
  left_ = kSeconds;
  Node& plate = UIUtil::bindWidget(content_, "countdown");
  Text& seconds = UIUtil::bindWidget<Text>(plate, "seconds");
  plate.setVisible(true);
  UIUtil::bindWidget(content_, "btn_skip").setVisible(true);
  seconds.setText("剩余10s");
  count_ = every(1, [this, &seconds] {
    seconds.setText("剩余" + std::to_string(--left_) + "s");
    if (left_ <= 0) doPrize(0);
  });
}

void LotteryLayer::strike(Bell& bell) {
  // Bells can be rung outside a draw too; such strikes stop at the next line and count for
  // nothing.
  bell.ring(golden_ || !isBerActive);
  if (!isBerActive) return;
  // Runs before strikes_ is raised, which is why gather adds 1 itself.
  gather(bell.middle());
  rainCoins(bell.middle());
  // The fifth strike ends the draw. The longer wait of 2 seconds is dropped from the fifth golden
  // draw on, since times_ was raised when that draw began; from then on plain draws are short too.
  if (++strikes_ == kStrikes) doPrize(times_ >= kPatience ? 0 : 2);
}

void LotteryLayer::gather(Vec2 from) {
  const Vec2 way = kPearl - from;
  auto made = Node::make<Sprite>("ui/bells/comet.png");
  Sprite& comet = content_.addChild(std::move(made), 6);
  comet.setAnchor(0.85f, 0.5f);  // its head
  comet.setPosition(from);
  // Turns the comet along its way: atan2 gives radians, which become degrees with the sign
  // reversed. A bell 100 left of the pearl and 100 below it gives -45.
  comet.setRotation(-std::atan2(way.y, way.x) * 180 / 3.14159265f);
  comet.setScale(0.2f, 0.8f);
  // The pearl grows evenly with the strikes, from 0.48 after the first to 1 after the fifth.
  const float size = 0.35f + 0.13f * float(strikes_ + 1);
  comet.run(sequence(delay(0.12), together(scaleTo(0.15, 0.9f), ease(Ease::In, engine::moveTo(0.45, kPearl))),
                     call([this, size] {
                       // Comets can land close together, so the earlier swelling is stopped before
                       // it pulls against this one.
                       pearl_->stopActions();
                       pearl_->run(
                           sequence(scaleTo(0.08, size * 1.25f), ease(Ease::BackOut, scaleTo(0.2, size))));
                     }),
                     removeSelf()));
}

void LotteryLayer::rainCoins(Vec2 from) {
  constexpr int kCoins = 7;
  for (int i = 0; i < kCoins; ++i) {
    // Coins 0, 3 and 6 get the second picture, the other four the first.
    auto made = Node::make<Sprite>(i % 3 ? "icons/91000.png" : "icons/92000.png");
    Sprite& coin = content_.addChild(std::move(made), 5);
    coin.setPosition(from);
    coin.setScale(0.4f + 0.4f * float(luck_.real()));
    coin.setOpacity(0);
    const double seconds = 0.9 + 0.5 * luck_.real();
    // Taking off from.y makes coins from any bell land at a height between 60 and 120: from 400, a
    // middling throw falls 310 and ends at 90. Sideways they scatter up to 210 either way.
    const Vec2 way{float(luck_.real() - 0.5) * 420, -from.y + 60 + 60 * float(luck_.real())};
    coin.run(
        sequence(delay(0.1), fadeIn(0.05),
                 together(jumpBy(seconds, way, 90, 1), rotateBy(seconds, 500 * float(luck_.real() - 0.5))),
                 fadeOut(0.3), removeSelf()));
  }
}

void LotteryLayer::doPrize(double wait) {
  // The fifth strike and the countdown can both lead here; the first one clears the flag and the
  // other does nothing.
  if (!isBerActive) return;
  isBerActive = false;
  count_.stop();
  UIUtil::bindWidget(content_, "countdown").setVisible(false);
  after(0.5, [] { audio::playSound("sound/s/kaijiang"); });
  if (wait > 0) pearl_->run(sequence(delay(0.7), shake(wait - 0.7, 5, 5)));  // it can hardly hold them
  // Kept in prize_ so that skipping can stop it. The page comes 0.3 seconds after a short ending
  // and 2.3 after a long one.
  prize_ = after(wait + 0.3, [this] { showPrizes(); });
}

void LotteryLayer::showPrizes() {
  // Nothing left to show means that the page has been opened already.
  if (prizes_.empty()) return;
  isBerActive = false;
  // Skipping can come during the count or the wait after it, so both timers are stopped.
  count_.stop();
  prize_.stop();
  for (const char* name : {"countdown", "btn_skip"}) UIUtil::bindWidget(content_, name).setVisible(false);
  pearl_->stopActions();
  // After bursting, the pearl is shrunk to nothing and then made opaque again, ready for the next
  // draw.
  pearl_->run(sequence(together(scaleTo(0.15, 3), fadeOut(0.15)), scaleTo(0, 0), fadeIn(0)));
  for (Bell* bell : bells_) bell->setGlowing(false);
  // The exchange hands the prizes over and empties prizes_, which permits the next draw.
  shown_ = addChild(Node::make<LotteryObtainLayer>(std::exchange(prizes_, {})), 10);
  slideButtons(true);
  holdPurse(false);
}

void LotteryLayer::slideButtons(bool up) {
  for (const char* name : {"do_lottery_node_1", "do_lottery_node_2"}) {
    Node& node = UIUtil::bindWidget(content_, name);
    // A new slide replaces one still under way. Down means y 132 - 330 = -198, below the edge.
    node.stopActions();
    node.run(ease(up ? Ease::BackOut : Ease::In, engine::moveTo(0.5, {node.x(), up ? 132 : 132 - kHidden})));
  }
}

// A draw is watched to its end, or skipped, and what it has brought is seen.
void LotteryLayer::setBackButton(bool on) {
  RootScene* scene = RootScene::running();
  if (Node* bar = scene ? scene->topBar() : nullptr)
    bar->walk([on](Node& node) {
      if (node.name() == "btn_back") node.setVisible(on);
    });
}

// What she has won is in it already, and it would tell before the bells do.
void LotteryLayer::holdPurse(bool on) {
  // Without a running scene or a top bar there is nothing to hold.
  RootScene* scene = RootScene::running();
  if (Node* bar = scene ? scene->topBar() : nullptr)
    bar->walk([on](Node& node) {
      if (node.name() == "moneynode") on ? node.pauseBelow() : node.resumeBelow();
    });
}

}  // namespace game
