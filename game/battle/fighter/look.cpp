/*
 * Builds a fighter's picture and keeps its parts in step. The main skeleton and the ink figures
 * hang in one holder, which is mirrored to turn him; the ground shadow, friend mark and bubble are
 * children of the fighter himself and stay unmirrored. Playing, queueing and pace go through
 * each(), which also reaches the figures added with playAlong. The main skeleton's callbacks are
 * handed on to the fighter. initShow has to come first, since it makes the holder that setSpineAni
 * and addFigure use.
 */
#include "game/battle/fighter/look.h"

#include <algorithm>

#include "engine/draw/label.h"
#include "engine/system/files.h"
#include "game/battle/fighter/character.h"
#include "game/battle/fighter/hud.h"
#include "game/battle/world/oneshot.h"
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/ui/talkframe.h"

namespace game {
using namespace engine;
namespace {

constexpr double kPace = 1.3;  // how much faster fighters play than authored
constexpr double kSoft = 0.08;
constexpr double kOneBirth = 0.1;  // those who come together are heard once
constexpr int kRedTag = 7101;

}  // namespace

AniNames::AniNames(const Character& row)
    : Stay(row.anistay),
      Run(row.anirun),
      PrepareJump(row.aniprejump),
      RunPrepareJump(row.anirunprejump),
      JumpUp(row.anijumpup),
      JumpDown(row.anijumpdown),
      JumpStand(row.anijumpland),
      JumpRun(row.anijumprunland),
      Hurt(row.anihurt),
      Dizzy(row.anidizzy),
      HurtFly(row.anihurtfly),
      HurtFall(row.anihurtfall),
      HurtLand(row.anihurtland),
      HurtStand(row.anihurtstand),
      StayToRun(row.anistaytorun),
      RunToStay(row.aniruntostay) {}

// --- what he is made of

Figure& Look::addFigure(const std::string& skeleton, int z) {
  Figure& figure = mAniHolder->addChild(Node::make<Figure>(skeleton), z);
  figure.setTimeScale(timeScale_ * kPace);
  return figure;
}

void Look::initShow(const SkeletonFiles& files) {
  mAniHolder = &me.addChild(Node::make<Node>(), 1);
  if (!files.json.empty()) setSpineAni(files);
  const Character& model = me.mModel;
  if (!model.eftspinedata.empty()) mEftAni = &addFigure(model.eftspinedata, 0);
  if (!model.eftbottom.empty()) mBottomEftAni = &addFigure(model.eftbottom, -1);
  showHue();
  setTimeScale(1);
  // setSpineAni started only the main skeleton; this starts the ink figures together with it.
  playAnimation(mAniName.Stay, true);

  auto& shadow = me.addChild(Node::make<Sprite>("shadow.png"), 0);
  shadow.setOpacity(150);
  shadow.setScale(me.mWidth / 70, me.mWidth / 70 * 0.3f);
  mShadow = shadow;
  // Only the skeletons are raised; the shadow hangs on the fighter and stays at his feet.
  if (model.movetype == 3) mAniHolder->setY(320);
}

void Look::setSpineAni(const SkeletonFiles& files) {
  // Callbacks, fades and pace belong to the figure, so each new main skeleton gets them again
  // below.
  if (mAni) mAni->removeFromParent();
  // The ink lies over the body, whichever came later.
  mAni = &mAniHolder->addChild(Node::make<Figure>(files.json, files.atlases()), 0);
  if (mEftAni) mEftAni->setZ(1);
  mAni->setTimeScale(timeScale_ * kPace);
  mAni->onStart([this](const std::string& name) { me.onAnimStart(name); });
  mAni->onComplete([this](const std::string& name) { me.onAnimComplete(name); });
  mAni->onEnd([this](const std::string& name) { me.onAnimEnd(name); });
  mAni->onEvent([this](const std::string& event, const std::string&) { me.onAnimEvent(event); });
  // Movements flow into one another; a hurt and a blow are there at once.
  const AniNames& n = mAniName;
  for (const std::string* to : {&n.Stay, &n.Run, &n.PrepareJump, &n.RunPrepareJump, &n.JumpUp, &n.JumpDown,
                                &n.JumpStand, &n.JumpRun, &n.StayToRun, &n.RunToStay, &n.Dizzy})
    flowInto(*to);
  mAni->setFade(n.Stay, n.JumpDown, 0.2);
  mAni->setFade(n.JumpUp, n.JumpDown, 0.15);
  mAni->setFade(n.Run, n.RunPrepareJump, 0.2);
  if (has(n.Stay)) mAni->setAnimation(n.Stay, true);
}

void Look::onEnterStage() {
  if (!mAni) return;
  // Who flies in just fades in over a second, without the appearing figure or the birth sounds.
  if (me.motion.mFlyMode) {
    mAni->setOpacity(0);
    mAni->run(fadeIn(1));
    return;
  }
  mAni->setVisible(false);
  play(me, {}, 10, SpineShow{"spine/MonstersAppear", "MonstersAppear"});
  me.after(0.5, [this] {
    appear();
    // The flag silences him but doesn't keep him hidden: he has appeared by now.
    if (noBornShound) return;
    AudioUtil::playSoundWidthGap("sound/s/23", kOneBirth);
    me.after(0.05, [this] { AudioUtil::playSoundList(me.mModel.sdborn); });
  });
}

void Look::appear() {
  // A visible fighter is left alone, so when a hit has shown him early, the timer of onEnterStage
  // doesn't fade him in again.
  if (!mAni || mAni->isVisible()) return;
  mAni->setVisible(true);
  mAni->setOpacity(0);
  mAni->run(fadeIn(0.12));
}

// --- animation

template <class F>
void Look::each(F f) {
  for (Figure* figure : {mAni, mEftAni, mBottomEftAni})
    if (figure) f(*figure);
  for (const Weak<Figure>& figure : along_)
    if (figure) f(*figure);
}

bool Look::has(std::string_view name) const { return mAni && mAni->hasAnimation(name); }

const std::string& Look::current() const {
  static const std::string none;
  return mAni ? mAni->animation() : none;
}

// A pending skip is stopped first, or it would end the new animation. When the main skeleton lacks
// the name, the skip waits for the next frame, so the caller's own steps are done by then;
// meanwhile that skeleton goes on with what it was playing.
void Look::playAnimation(std::string_view name, bool loop) {
  over_.stop();
  if (!has(name)) over_ = me.doNextFrame([this] { me.states.skipAnimation(); });
  each([&](Figure& figure) {
    const bool known = figure.hasAnimation(name);
    if (&figure != mAni) {  // ink of a blow that was broken off is gone with it
      if (!known) figure.clearTracks();
      figure.setToSetupPose();
    }
    if (known) figure.setAnimation(name, loop);
  });
}

void Look::addAnimation(std::string_view name, bool loop, double delay) {
  each([&](Figure& figure) {
    if (figure.hasAnimation(name)) figure.queueAnimation(name, loop, delay);
  });
}

void Look::clearAnimation() {
  each([](Figure& figure) { figure.clearTracks(); });
}

void Look::setToSetupPose() {
  each([](Figure& figure) { figure.setToSetupPose(); });
}

// An empty first name stands for whichever animation went before. Empty movements are left out,
// being ones he lacks.
void Look::flowInto(std::string_view movement) {
  if (mAni && !movement.empty()) mAni->setFade("", movement, kSoft);
}

void Look::setTimeScale(double scale) {
  // Kept for figures that come later. A scale of 0.5 plays at 0.65.
  timeScale_ = scale;
  each([scale](Figure& figure) { figure.setTimeScale(scale * kPace); });
}

void Look::playAlong(Figure& figure) {
  // Dead entries are dropped at each addition, which keeps the list from growing over a long
  // fight.
  std::erase_if(along_, [](const Weak<Figure>& f) { return !f; });
  along_.push_back(figure);
  figure.setTimeScale(timeScale_ * kPace);
}

// --- looks

void Look::setAlpha(double opacity) {
  each([opacity](Figure& figure) { figure.setOpacity(opacity); });
}

void Look::setVisible(bool on) {
  // Hiding and the shadow's own switch are kept apart, so a landing that turns the shadow on while
  // he is hidden doesn't show it.
  hidden_ = !on;
  if (mAniHolder) mAniHolder->setVisible(on);
  if (me.jyView) me.jyView->setVisible(on);
  showShadow();
}

void Look::setShadowVisible(bool on) {
  shadow_ = on;
  showShadow();
}

void Look::showShadow() {
  for (const Weak<Node>& mark : {mShadow, mFriendMark})
    if (mark) mark->setVisible(shadow_ && !hidden_);
}

void Look::flashRed(double hold) {
  if (!mAni) return;
  appear();  // whoever is struck as he comes
  // A new hit replaces the running flash. With the default hold one takes half a second.
  mAni->stopActions(kRedTag);
  mAni->run(sequence(tintTo(0.1, {255, 145, 125}), delay(hold), tintTo(0.1, {})), kRedTag);
}

void Look::showHue() {
  if (!mAni) return;
  if (!me.data.hue) return mAni->clearEffect();
  // The mask is optional; without its file the hue is set with an empty mask name.
  const std::string mask = me.mModel.spine + "_alpha.png";
  Util::changeSpriteHue(mAni, {.angle = float(*me.data.hue), .mask = files().exists(mask) ? mask : ""});
}

void Look::setRight(bool right) {
  if (mAniHolder) mAniHolder->setScaleX(right ? -1 : 1);  // drawn looking left
  if (!mTalkNode) return;
  // The bubble isn't in the mirrored holder, so its words stay readable, but it must be moved to
  // his other side here.
  mTalkNode->setX(right ? me.mWidth / 2 : -me.mWidth / 2);
  mTalkNode->setRight(right);
}

Node& Look::at(std::string_view bone) {
  if (!mAni) return me;
  Node* node = mAni->follow(bone);
  return node ? *node : *mAni;
}

// --- words and marks

void Look::talk(std::string_view text) {
  stopTalk();
  auto& bubble = me.addChild(Node::make<TalkFrame>(text, me.isRight()), 20);
  mTalkNode = bubble;
  bubble.setPosition(me.isRight() ? me.mWidth / 2 : -me.mWidth / 2, me.mHeight * 0.9f);
  bubble.setOpacity(0);
  bubble.run(sequence(fadeIn(0.5), delay(3), removeSelf()));
}

std::optional<Rect> Look::words() const {
  std::optional<Rect> balloon;
  if (mTalkNode)
    mTalkNode->walk([&](Node& part) {
      // The widest box among the bubble's parts stands for the whole; without a bubble the result
      // is empty.
      if (const Rect box = part.worldBox(); !balloon || box.width > balloon->width) balloon = box;
    });
  return balloon;
}

void Look::stopTalk() {
  if (mTalkNode) mTalkNode->removeFromParent();
}

void Look::showFriendMark() {
  if (mFriendMark) mFriendMark->removeFromParent();
  mFriendMark = play(me, {0, 36}, -1,
                     {.frames = "friendmark%02d.png",
                      .count = 11,
                      .each = 0.1,
                      .loop = true,
                      .sheet = "animateframes/friendmark"});
  // Brings the new mark into line with the shadow, in case he is hidden or in the air.
  showShadow();
}

void Look::showSkillName(std::string_view name) {
  auto& label = me.addChild(Node::make<Label>(name, 36.f), 10);
  label.setOutline();
  label.setPosition(me.isRight() ? 30 : -30, me.mHeight * 0.7f);
  label.run(sequence(delay(0.3), together(moveBy(0.4, {0, 120}), fadeOut(0.4)), removeSelf()));
}

void Look::bossQTEPrompt() {
  Node* screen = hud().layer();
  if (!screen) return;
  auto& label = screen->addChild(Node::make<Label>("Boss QTE", 50.f, "fonts/zur-zhongwen-max.ttf"), 20);
  label.setPosition(kScreen.width / 2, kScreen.height / 2);
  label.setScale(2);
  label.setOutline(5, {0, 0, 0, 178});
  label.setSpacing(-10);
  label.run(sequence(delay(2), removeSelf()));
}

void Look::standupAttackAni() {
  if (!mAni) return;
  play(*mAni, {0, 120}, 1,
       {.frames = "boss_standup_%02d.png", .count = 9, .each = 0.08, .sheet = "animateframes/boss_standup"});
}

// --- the shadow that stays below

void Look::showTraceShadow() {
  // It hangs beside him on his parent, since a child would rise with him.
  if (mTraceShadow || !me.parent()) return;
  auto& shadow = me.parent()->add<Sprite>("shadow.png");
  shadow.setPosition(me.getPositionX(), me.motion.isJump ? me.getGroundPos() : me.getPositionY());
  mTraceShadow = shadow;
  updateTraceShadow();
}

void Look::removeTraceShadow() {
  if (mTraceShadow) mTraceShadow->removeFromParent();
}

void Look::updateTraceShadow() {
  if (!mTraceShadow) return;
  const Vec2 at = me.getPosition();
  // Full size up to 100 above the ground, then shrinking to 0.6 at 700: at 400 it is 0.8, with an
  // opacity of 204. Its y was set at the start and isn't touched.
  const float height = at.y - mTraceShadow->y();
  const float size = 1 - std::clamp((height - 100) / 600, 0.f, 1.f) * 0.4f;
  mTraceShadow->setScale(me.mWidth / 70 * size, me.mWidth / 70 * size * 0.3f);
  mTraceShadow->setOpacity(255 * size);
  mTraceShadow->setX(at.x);
}

}  // namespace game
