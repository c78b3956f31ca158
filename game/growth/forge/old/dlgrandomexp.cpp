/*
 * Runs a hammer over a blade and turns the place where it is stopped into 1 or 2. init() builds
 * the layout and starts run(), which draws a new window and sets the parts moving; stop() halts
 * them and settles numexp, and show() fits the texts and the cat to randomtag. The tag goes from
 * running to stopped to confirmed, or from stopped back to running by a further, paid run. The
 * result leaves through the callback only on confirming.
 */
#include "game/growth/forge/old/dlgrandomexp.h"

#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "engine/scene/director.h"
#include "game/core/audio.h"
#include "game/player/forge.h"
#include "game/ui/csbloader.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr double kRun = 0.3;
constexpr float kGlow = 26;  // of the white-hot part, beyond it at each side
constexpr float kBlow = 32;

}  // namespace

DlgRandomExp::Window DlgRandomExp::Window::draw() {
  const auto length = dice().whole(5, 15);
  // The start leaves room for the length, so the window never reaches beyond the blade. With
  // length 10 and start 40 it runs from 438 + 0.4 * 338 = 573.2 to 607.
  const auto start = dice().whole(0, 100 - length);
  const auto at = [](int64_t percent) { return kStart + float(percent) / 100 * (kEnd - kStart); };
  return {at(start), at(start + length)};
}

void DlgRandomExp::init() {
  UIUtil::createAlphaBlackBackGround(this, true, 0.25);
  Node& layout = addChild(CsbLoader::createNode("ui2/DlgRandomExp.csb"));
  content_ = &UIUtil::bindWidget(layout, "contentnode");
  if (settings_.pos) content_->setPosition(*settings_.pos);
  dot_ = &UIUtil::bindWidget(*content_, "random_dot");
  UIUtil::setText(*content_, "btnreopen/ybnum", std::to_string(GameDataMgr::getRandomExpCost().num));
  UIUtil::bindTouchEvent_CCBUTTON(*content_, "btnopen", [this] { btnopen_handler(); });
  UIUtil::bindTouchEvent_CCBUTTON(*content_, "btnreopen", [this] { btnreopen_handler(); });
  Figure& smith = UIUtil::bindWidget(*content_, "smith").add<Figure>("spine/tiejiang");
  smith.setScale(1.62f);
  smith.setSlotVisible("weapon_1", false);
  smith.setAnimation("idle", true);
  listenBack({});  // the blow has to be seen
  run();
}

void DlgRandomExp::run() {
  window_ = Window::draw();
  Node& spot = UIUtil::bindWidget(*content_, "random_dec3");
  // The picture is wider than the part that counts: a window from 573.2 to 607 is drawn from 547.2
  // with a width of 33.8 + 52 = 85.8, but isHit() leaves out the glow.
  spot.setX(window_.from - kGlow);
  spot.setSize({window_.to - window_.from + 2 * kGlow, spot.height()});
  UIUtil::bindWidget(*content_, "double").setX((window_.from + window_.to) / 2);
  // A further run begins where the hammer was stopped, and moveBy() is relative: without this
  // reset it would swing beyond the ends of the blade.
  dot_->setX(Window::kStart);
  const float way = Window::kEnd - Window::kStart;
  dot_->run(forever(sequence(moveBy(kRun, {way, 0}), moveBy(kRun, {-way, 0}))));
  for (const char* cog : {"cog_1", "cog_2"})
    UIUtil::bindWidget(*content_, cog).run(forever(sequence(rotateBy(kRun, 70), rotateBy(kRun, -70))));
  // Lifts the hammer again, which the blow of the last run left 32 lower.
  UIUtil::bindWidget(*dot_, "hammer").setY(127);
  randomtag = kRunning;
  show();
}

void DlgRandomExp::stop() {
  dot_->stopActions();
  for (const char* cog : {"cog_1", "cog_2"}) UIUtil::bindWidget(*content_, cog).stopActions();
  randomtag = kStopped;
  director().skipSecondClick();  // it would take the result unseen
  // Read only after the actions are stopped, so the place that is judged is also the one where the
  // hammer is seen to stand.
  numexp = window_.isHit(dot_->x()) ? 2 : 1;
  audio::playSound(AudioUtil::UIEffect.at("qainghua"));
  UIUtil::bindWidget(*dot_, "hammer").run(moveBy(0.06, {0, -kBlow}));
  CsbLoader::playCsb(*content_, "EquipAdvanceEffect/EquipAdvanceEffect.csb",
                     {.pos = Vec2{dot_->x(), 316}, .scale = numexp == 2 ? 2.f : 0.8f, .stayT = 1});
  show();
}

void DlgRandomExp::show() {
  const bool isStopped = randomtag == kStopped;
  UIUtil::setText(*content_, "btnopen/btntxt", isStopped ? "打开" : "停止");
  UIUtil::bindWidget<Sprite>(*content_, "cat")
      .setPicture(isStopped ? "ui/forge/cat-awake.png" : "ui/forge/cat-asleep.png");
  Text& result = UIUtil::bindWidget<Text>(*content_, "result");
  result.setVisible(isStopped);
  result.setText(numexp == 2 ? "双倍!" : "一倍");
  if (!isStopped) return;
  result.setScale(0.3f);
  result.run(ease(Ease::BackOut, scaleTo(0.25, 1)));
}

// One button for two steps: the first press stops the hammer, the second confirms. The confirmed
// state keeps the callback from being called twice.
void DlgRandomExp::btnopen_handler() {
  if (randomtag == kRunning) return stop();
  if (randomtag == kConfirmed) return;
  randomtag = kConfirmed;
  const Weak<DlgRandomExp> self(this);
  // The callback is copied and the dialog watched weakly, since the call may remove the dialog,
  // and settings_ with it.
  if (const auto callback = settings_.callback) callback(numexp);
  if (self) removeFromParent();
}

void DlgRandomExp::btnreopen_handler() {
  if (randomtag != kStopped) return UIUtil::toast("正在运转中,请先打开哦!");
  const Reward price = GameDataMgr::getRandomExpCost();
  // run() is handed on as what follows the payment; until then the last result stays and can still
  // be confirmed.
  UIUtil::consumeGameCurrency(price.id, price.num, guarded(*this, [this] { run(); }), "randomexp");
}

}  // namespace game
