/*
 * Shows one chapter and keeps its look in step with three things: whether it is selected, whether
 * it is locked, and the game mode, which is global and read afresh from GameDataMgr. updateLook(),
 * updateLock() and updateDots() each redraw one side of this and can be called again at will.
 * Opening is played in two steps: a prepare method first puts the closed look back, then
 * lightAnimation() or unlockAnimate() plays the change and calls back at its end.
 */
#include "game/modes/stageitem.h"

#include <algorithm>

#include "engine/draw/texture.h"
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/core/switches.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/ui/csbloader.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr int kDots = 6, kNormal = 1, kHard = 2;
constexpr float kSmall = 0.8f;
constexpr const char *kOpenDot = "ui/main/zur-dian-1.png", *kClosedDot = "ui/main/zur-dian-3.png",
                     *kUnknown = "mission_name/zur-weizhijuqing.png";
constexpr const char* kChapters[][2] = {
    {"level_shancun", "name_shancun"},         {"level_changancheng", "name_changancheng"},
    {"level_sichouzhilu", "name_sichouzhilu"}, {"level_dilao", "name_xiyumijing"},
    {"level_tujuecheng", "name_tujuecheng"},   {"level_yanmenguan", "name_yanmenguan"},
    {"level_miwusengling", "name_miwu"},       {"level_weijiesuo", "name_lock"}};

std::string pictureOf(int main, int which) {
  // Anything past the table ends at its last row: chapter 12 gets "level_weijiesuo" and
  // "name_lock". 0 becomes chapter 1.
  const auto& chapter = kChapters[size_t(std::clamp(main, 1, int(std::size(kChapters))) - 1)];
  return "ui2/mainenter/" + std::string(chapter[which]) + ".png";
}

// Up and back takes twice the given time, and it never ends: whoever stops it must also set the
// scale back.
Action pulse(double half) { return forever(sequence(scaleTo(half, 1.2f), scaleTo(half, 1))); }

}  // namespace

StageItem::StageItem(int main)
    : main_(main),
      page_(addChild(CsbLoader::createNode("ui/main/pveStage.csb"))),
      icon_(UIUtil::bindWidget<Image>(page_, "icon")),
      btn_mode_(UIUtil::bindWidget<Button>(page_, "btn_mode")) {
  page_.setScale(kSmall);
  icon_.setPicture(pictureOf(main_, 0));
  UIUtil::bindWidget<Sprite>(page_, "name").setPicture(pictureOf(main_, 1));
  // The icon is paler while pressed and full again in any other phase, so a touch that is broken
  // off leaves no trace. Only a finished one is sent on.
  icon_.onTouch([this](Widget&, Phase phase, const Touch&) {
    icon_.setOpacity(phase == Phase::Began || phase == Phase::Moved ? 180 : 255);
    if (phase == Phase::Ended && isVisible())
      dispatcher_.send(EVENT_CLICKED, Value(Value::Map{{"stage", main_}}));
  });
  btn_mode_.setZ(1);
  btn_mode_.onClick([this] { switchMode(); });
  part("specialStage").run(pulse(0.5));
  part("bg1").run(forever(rotateBy(60, -360)));
  updateLook();
  // A new page has no grey to take off, so an open chapter is left as it is.
  updateLock(true);
  updateDots();
}

Node& StageItem::part(const char* name) { return UIUtil::bindWidget(page_, name); }
Sprite& StageItem::dot(int stage) { return UIUtil::bindWidget<Sprite>(page_, "s" + std::to_string(stage)); }

bool StageItem::isLock() const {
  // In the hard mode a chapter is as open as its first hard stage; in the normal mode the chapter
  // has a lock of its own.
  return GameDataMgr::getGameMode() == kHard ? StageMgr::isSubLock(main_, 1, kHard)
                                             : StageMgr::isMainLock(main_, kNormal);
}

void StageItem::setSelected(bool selected) {
  selected_ = selected;
  updateLook();
}

void StageItem::setEnabled(bool enabled) { icon_.setTouchable(enabled); }

void StageItem::changeMode(bool unSelected) {
  // The lock depends on the mode, so it is worked out again here, and the dots below for the same
  // reason.
  if (unSelected) updateLock(false);
  btn_mode_.setVisible(!unSelected);
  updateDots();
}

void StageItem::updateLightColor() {
  const bool isHard = GameDataMgr::getGameMode() == kHard;
  Util::changeSpriteHue(&part("light"), {.angle = isHard ? 1.5f : 0});
  btn_mode_.setPictures(isHard ? "ui/main/zur-kunnan.png" : "ui/main/zur-putong.png");
}

void StageItem::showModeButtonMark() { UIUtil::addMark(btn_mode_); }
void StageItem::setspecialStage(int index) { part("specialStage").setVisible(index != -1); }

void StageItem::updateLook() {
  const bool isHard = GameDataMgr::getGameMode() == kHard;
  // In the normal mode the switch appears once the hard mode's very first stage is open: chapter 3
  // asks about chapter 1. In the hard mode it asks about this chapter itself.
  const bool canSwitch = !StageMgr::isSubLock(isHard ? main_ : 1, 1, kHard) || switches().DEBUG_USER;
  btn_mode_.setVisible(selected_ && canSwitch);
  const bool isLit = selected_ && !isLock();
  page_.run(scaleTo(0.5, isLit ? 1 : kSmall));
  for (const char* name : {"wave", "light"}) {
    part(name).stopActions();
    part(name).setVisible(isLit);
  }
  Node& wave = part("wave");
  // Stopped halfway, the wave would stay large and faint, so it starts again from its own size and
  // full opacity.
  wave.setScale(1);
  wave.setOpacity(255);
  if (isLit) {
    // It grows to 2.5 while fading for two seconds, then the steps of no length put it back at
    // once for the next round.
    wave.run(forever(sequence(together(scaleTo(2, 2.5f), fadeOut(2)), together(scaleTo(0, 1), fadeIn(0)))));
    part("light").run(forever(rotateBy(2, -360)));
  }
  updateLightColor();
}

void StageItem::updateLock(bool isNew) {
  Node& lock = part("lock");
  lock.setVisible(isLock());
  // The filter singles out the lock, so that it is not treated like the page around it.
  if (isLock())
    Util::grayCascade(&page_, [&lock](Node& node) { return &node == &lock; });
  else if (!isNew)
    Util::unGrayCascade(&page_);
}

void StageItem::updateDots() {
  const int mode = GameDataMgr::getGameMode();
  for (int stage = 1; stage <= kDots; ++stage) {
    Sprite& one = dot(stage);
    one.setPicture(StageMgr::isSubLock(main_, stage, mode) ? kClosedDot : kOpenDot);
    // The dot may have been the newest until now: its beat ends and its size returns before the
    // new one is chosen.
    one.stopActions();
    one.setScale(1);
    if (StageMgr::isNewest(main_, stage)) one.run(pulse(1));
  }
}

void StageItem::switchMode() {
  audio::playSound("sound/s/9");
  UIUtil::removeMark(btn_mode_);
  UIUtil::showBigSwordAnimation();
  // The mode changes before the light is coloured and the message goes out, since both this item
  // and those who listen may read it from GameDataMgr.
  GameDataMgr::setGameMode(GameDataMgr::getGameMode() == kHard ? kNormal : kHard);
  updateLightColor();
  Notification::postNotification("CHANGE_GAMEMODE", Value::Map{{"mainStage", main_}});
}

// --- what has just been opened

void StageItem::prepareUnlockSubAnimate(int) {
  for (int stage = 1; stage <= kDots; ++stage) {
    Sprite& below = dot(stage);
    below.setPicture(kClosedDot);
    // A lit dot, larger and still invisible, lies exactly over each closed one, at the same angle,
    // until lightAnimation() brings it out.
    Sprite& lit = page_.add<Sprite>(kOpenDot);
    lit.setPosition(below.position());
    lit.setRotation(below.rotation());
    lit.setOpacity(0);
    lit.setScale(1.5f);
    overlays_.push_back(&lit);
  }
}

void StageItem::lightAnimation(std::function<void()> callback) {
  double wait = 0;
  // Taking the list out means that a second call does not play the same dots again. Six dots start
  // at 0, 0.4 and so on up to 2.0 seconds, and the callback follows at 2.4, when the last is lit.
  // Without prepared dots it follows after no wait.
  for (Sprite* lit : std::exchange(overlays_, {})) {
    lit->run(sequence(delay(wait), together(scaleTo(0.4, 1), fadeIn(0.4))));
    wait += 0.4;
  }
  after(wait, std::move(callback));
}

// The chapter counts as open already, so the closed look is put back by hand: lock, dark dot,
// unknown name and grey icon. The coloured picture waits above the icon, invisible.
void StageItem::prepareUnlockMainAnimate() {
  part("lock").setVisible(true);
  dot(1).stopActions();
  dot(1).setPicture(kClosedDot);
  UIUtil::bindWidget<Sprite>(page_, "name").setPicture(kUnknown);
  // Raised above the coloured picture, which is added later and would otherwise be drawn over it.
  part("name").setZ(1);
  Util::graySprite(&icon_.sprite());
  Sprite& bright = page_.add<Sprite>(pictureOf(main_, 0));
  bright.setPosition(icon_.position());
  bright.setOpacity(0);
  colours_ = &bright;
}

void StageItem::unlockAnimate(std::function<void()> callback) {
  // Without prepareUnlockMainAnimate() there is no picture to fade in, and the rest still plays.
  if (colours_) colours_->run(fadeIn(0.5));
  pictures().loadSheet("animateframes/lock.plist");
  Sprite& pieces = page_.add<Sprite>("#lock00.png");
  pieces.setPosition(part("lock").position());
  pieces.run(sequence(animate(Frames::numbered("lock%02d.png", 0, 10, 0.1)), removeSelf()));
  part("lock").run(sequence(shake(0.8, 5, 5), engine::hide()));
  Sprite& name = UIUtil::bindWidget<Sprite>(page_, "name");
  // The name waits for the 0.8 seconds in which the lock shakes, is swapped at the top of its hop
  // at 0.9, and lands at 1.0, when the first dot lights up. The callback comes at 1.2.
  name.run(sequence(delay(0.8), together(moveBy(0.1, {0, 10}), scaleTo(0.1, 1.5f)),
                    call([this, &name] { name.setPicture(pictureOf(main_, 1)); }),
                    together(moveBy(0.1, {0, -10}), scaleTo(0.1, 1)), call([this] {
                      dot(1).setPicture(kOpenDot);
                      dot(1).run(pulse(1));
                    }),
                    delay(0.2), call(std::move(callback))));
}

}  // namespace game
