/*
 * Carries out the effects on a field's view: shaking, slowed time, the close look at a fall,
 * darkness, the blind window and the figures that fill the screen. Two kinds of slowness exist
 * side by side: slowAct acts on the world through worldTime and on each fighter through his
 * status, while scaleGameTimeEx changes the global time scale. Masks and figures are held weakly,
 * as the scene's main layer owns them.
 */
#include "game/battle/stage/picture.h"

#include <algorithm>

#include "engine/draw/clip.h"
#include "engine/figure/figure.h"
#include "game/battle/fighter/character.h"
#include "game/battle/stage/fieldscene.h"
#include "game/battle/world/oneshot.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kMiddle{kScreen.width / 2, kScreen.height / 2};
constexpr double kCloseUp = 1;    // seconds of slowed time
constexpr int kBlind = 10000;     // above the fighters
constexpr float kCloser = 0.05f;  // at most, of the picture while it shakes
constexpr double kBack = 0.1;
constexpr const char* kDark = "dark";

// Visits whom she escorts and whom she defends, as far as they are there.
template <class F>
void eachPartner(F f) {
  for (CharacterBase* one : {globalConvoy(), globalDefend()})
    if (one) f(*one);
}

}  // namespace

Node& Picture::layer() const { return *scene.mainLayer(); }

// A little larger meanwhile, so that nobody sees behind its edges.
void Picture::shakeScene(double seconds, float range) {
  stopShakeScene();
  // Enlarging by this share leaves a margin as wide as the shake. Were the screen 600 high, a
  // range of 10 would give 20/600, and 300 times that is 10 again. A range of 30 would ask for
  // 0.1, is held to 0.05, and shakes by 15 at most upright.
  const float more = std::min(2 * range / kScreen.height, kCloser);
  const Vec2 room = kMiddle * more;
  layer().setScale(1 + more);
  shake_ = layer().run(
      sequence(shake(seconds, std::min(range, room.x), std::min(range, room.y)), scaleTo(kBack, 1)));
}

// The scale is set back by hand, since a shake cut short never reaches its own last step.
void Picture::stopShakeScene() {
  shake_.stop();
  layer().setScale(1);
}

void Picture::slowAct(double rate, double seconds) {
  // The longer time wins, but the newest rate counts: with 2 seconds left at 0.5, a call with 0.2
  // for 1 second leaves 2 seconds at 0.2 for the world.
  mSlowActTime = std::max(mSlowActTime, seconds);
  mSlowActRate = rate;
  if (mSlowActTime <= 0) return;
  const auto slow = [=](CharacterBase& one) { one.status.slowAct(rate, seconds); };
  if (CharacterBase* role = globalRole()) slow(*role);
  eachPartner(slow);
  for (CharacterBase* enemy : enemysOfField()) slow(*enemy);
}

// The remaining time runs down by unslowed seconds. At rate 0.2 a frame of 0.05 becomes 0.01; this
// is worked out before stopSlowAct clears the rate, so the last frame is slowed as a whole.
double Picture::worldTime(double seconds) {
  if (mSlowActTime <= 0) return seconds;
  const double slowed = seconds * mSlowActRate;
  if ((mSlowActTime -= seconds) <= 0) stopSlowAct();
  return slowed;
}

void Picture::scaleGameTimeEx(double scale, double seconds) {
  // An earlier call's return to 1 is cancelled, or it would end the new slowness too soon.
  scaled_.stop();
  setTimeScale(scale);
  scaled_ = scene.run(sequence(delay(seconds), call([] { setTimeScale(1); })));
}

void Picture::focusViewWidthScaleGap(Node& fallen) {
  if (std::exchange(isFocusing_, true)) return;
  scene.camera_.setFast(true);
  scene.camera_.setFocusObject(fallen);
  scaleGameTimeEx(0.2, 0.4);
  play(layer(), kMiddle, 100,
       {.frames = "speed_line_%02d.png",
        .count = 2,
        .each = 0.04,
        .scale = {2, 2},
        .opacity = 150,
        .loop = true})
      .run(sequence(delay(8 * 0.04), removeSelf()));
  scene.run(sequence(delay(kCloseUp), call([this] {
                       isFocusing_ = false;
                       scene.camera_.setFast(false);
                       if (Actor* role = scene.role.get()) scene.camera_.setFocusObject(*role);
                     })));
}

// --- the dark

void Picture::addBlackMask() {
  if (blackMask) return;
  scene.setNPCActive(false, kDark);
  eachPartner([](CharacterBase& one) { one.setVisible(false); });
  for (CharacterBase* enemy : enemysOfField()) enemy->motion.setFixed();
  if (CharacterBase* role = globalRole()) role->motion.setFixed();
  // One step below the enemy layer, so that whatever stands on that layer is still seen before the
  // dark.
  blackMask = layer().addChild(Node::make<ColorLayer>(Color{0, 0, 0, 255}), scene.enemyLayer()->z() - 1);
  scene.scenery->setSceneryVisible(false);
}

void Picture::removeBlackMask() {
  // Her, her partners and the hidden things come back even if no mask is up, so a call too many
  // does no harm to them.
  if (CharacterBase* role = globalRole()) role->setVisible(true);
  eachPartner([](CharacterBase& one) { one.setVisible(true); });
  showHidden(true);
  if (!blackMask) return;
  scene.scenery->setSceneryVisible(true);
  blackMask->run(sequence(fadeOut(1), call([this] {
                            if (!blackMask) scene.setNPCActive(true, kDark);  // else it is dark again
                          }),
                          removeSelf()));
  // Let go of at once, while the old mask still fades, so that a new one can be laid meanwhile.
  // The end of the fade then finds blackMask set and leaves the people inactive.
  blackMask.reset();
}

// Looks only at direct children of the enemy layer that carry qteHide.
void Picture::showHidden(bool on) {
  for (Node* thing : scene.enemyLayer()->children())
    if (auto* one = dynamic_cast<CollisionBaseEx*>(thing); one && one->qteHide) {
      one->setVisible(on);
      on ? one->resumeBelow() : one->pauseBelow();
    }
}

void Picture::addBlindEffct() {
  if (blindMask) return;
  auto& mask = layer().addChild(Node::make<ClipHoles>(), scene.enemyLayer()->z() + kBlind);
  mask.add<ColorLayer>(Color::hex(0x1c1a19), 235.0);
  auto& lit = mask.stencil().add<Sprite>("spine/dipi/blind_lit.png");
  lit.setScale(1.9f);
  blindMask = mask, blindLit = lit;
}

void Picture::removeBlindEffct() {
  if (blindMask) blindMask->removeFromParent();
}

// --- the skill that fills the screen

void Picture::playSkillAni(std::string_view animation, bool loop) {
  constexpr const char* kParts[] = {"hero/sword/41009Down", "hero/sword/41009Up"};
  for (int i = 0; i < 2; ++i) {
    // Each figure is made at its first use and again if it has gone; the first lies behind the
    // fighters, the second before them.
    if (!mSkillAnis[i]) {
      const std::string file = kParts[i];
      auto& made = layer().addChild(Node::make<Figure>(file), scene.enemyLayer()->z() + (i ? 1 : -1));
      made.setPosition(kMiddle);
      made.setScale(1.3f);
      made.setTimeScale(1.3);
      mSkillAnis[i] = made;
    }
    // Clears what the previous animation left changed in the pose.
    mSkillAnis[i]->setToSetupPose();
    mSkillAnis[i]->setAnimation(animation, loop);
  }
}

void Picture::addSkillAni(std::string_view animation, bool loop) {
  for (const Weak<Figure>& one : mSkillAnis)
    if (one) one->queueAnimation(animation, loop);
}

// Keeps the window on her as she moves, 110 above her position on the screen. The lit picture lies
// in the mask's stencil, so testing the mask serves for both.
void Picture::update() {
  if (!blindMask || !scene.role) return;
  blindLit->setPosition(scene.toScreen(scene.role->getPosition()) + Vec2{0, 110});
}

// The time scale is global and outlives the scene, whose pending return to 1 may never run.
void Picture::reset() {
  setTimeScale(1);
  if (isFocusing_) scene.camera_.setFast(false);
}

}  // namespace game
