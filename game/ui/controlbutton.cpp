/*
 * Turns touches and key presses into a press callback and a release callback, with the look and
 * the cool-down that go with them. A touch and press() both start in began(), which checks that
 * the button is shown and may answer. A callback that returns true leads to beginCD(), and
 * answers() then refuses input until the sweep ends. What the game allows (enabled), how it looks
 * (looksUsable_) and whether it cools (iscding) are kept apart, so a skill can be forbidden and
 * allowed again in the middle of a cool-down.
 */
#include "game/ui/controlbutton.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/resourcemgr.h"

namespace game {
using namespace engine;
namespace {

constexpr Color kInk = Color::hex(0x643509), kDark{0, 0, 0, 255}, kPlain;
constexpr double kDarkOpacity = 209;
constexpr float kTitleRise = 2, kPressedDrop = 3;
constexpr int kSweepTag = 1, kPulseTag = 2;

// A hidden parent hides the button while its own flag stays true, so the whole way up is asked.
bool isShown(const Node* node) {
  for (; node; node = node->parent())
    if (!node->isVisible()) return false;
  return true;
}

}  // namespace

ControlButton::ControlButton(Settings settings) : cd(settings.cd), settings_(std::move(settings)) {
  const Settings& s = settings_;
  setAnchor(0.5f, 0.5f);
  setScale(s.originalscaleX, s.originalscaleY);
  const auto picture = [this](const std::string& name) {
    return name.empty() ? nullptr : &add<Sprite>(name);
  };
  backSprite = picture(s.background);
  if (backSprite) backSprite->setFlip(s.flipBackground, false);
  buttonSprite = picture(s.normal);
  selectedImg = picture(s.pressed);
  if (selectedImg) selectedImg->setVisible(false);
  // The background decides the size, or the normal picture without one. This has to come before
  // anything is put in the middle.
  if (const Sprite* area = backSprite ? backSprite : buttonSprite) setSize(area->size());
  for (Sprite* sprite : {backSprite, buttonSprite, selectedImg})
    if (sprite) sprite->setPosition(width() / 2, height() / 2);
  if (!s.cdimage.empty()) createCD(s.cdimage);
  if (!s.text.empty()) setText(s.text);

  listenTouch({.began = [this](const Touch& touch) { return began(&touch); },
               .moved = [this](const Touch& touch) { moved(touch); },
               .ended = [this](const Touch& touch) { ended(touch); },
               .cancelled =
                   [this](const Touch&) {
                     if (!answers()) return;
                     unselected();
                     if (settings_.outCallback) releaseActive();  // a list has taken the finger
                   },
               .anywhere = true});
}

void ControlButton::setText(std::string_view text) {
  if (!titleText) {
    titleText = &add<Label>("", settings_.textsize);
    titleText->setColor(settings_.textcolor.value_or(kInk));
    titleText->setPosition(width() / 2, height() / 2 + kTitleRise);
  }
  titleText->setText(text);
}

// In the space around the button, so that the area doesn't grow with the pressed look. A name below it
// belongs to it.
bool ControlButton::hit(Vec2 world) const {
  const Vec2 off = (parent() ? parent()->toLocal(world) : world) - home.value_or(position());
  if (std::abs(off.x) <= width() / 2 && std::abs(off.y) <= height() / 2) return true;
  const Vec2 local = toLocal(world);
  return std::ranges::any_of(children(), [&](const Node* child) {
    return child->isVisible() && dynamic_cast<const Label*>(child) && child->box().contains(local);
  });
}

void ControlButton::selected() {
  const Settings& s = settings_;
  if (s.scale) setScale(*s.scale);
  if (s.scaleX) setScaleX(*s.scaleX);
  if (s.scaleY) setScaleY(*s.scaleY);
  if (s.bloom) Util::bloomEffect(backSprite), Util::bloomEffect(buttonSprite);
  showPlate(true);
}

void ControlButton::unselected() {
  const Settings& s = settings_;
  // Takes back only what selected() has set. With scale given, the button returns to
  // originalscale, not to the X and Y scales that the constructor used.
  if (s.scale) setScale(s.originalscale);
  if (s.scaleX) setScaleX(s.originalscaleX);
  if (s.scaleY) setScaleY(s.originalscaleY);
  if (s.bloom) Util::removeShader(backSprite), Util::removeShader(buttonSprite);
  showPlate(false);
}

// A plate pushed in lies lower, and the text with it.
void ControlButton::showPlate(bool pressed) {
  if (!selectedImg) return;
  selectedImg->setVisible(pressed);
  if (buttonSprite) buttonSprite->setVisible(!pressed);
  if (titleText) titleText->setY(height() / 2 + kTitleRise - (pressed ? kPressedDrop : 0));
}

void ControlButton::pressedActive() {
  const Callback f = m_touchCallBack;  // it may set another one
  if (f && f(*this)) beginCD();
}

void ControlButton::releaseActive() {
  if (settings_.releaseSound) audio::playSound(AudioUtil::sound.at(25));
  const Callback f = m_touchCallEnd;
  if (f && f(*this)) beginCD();
}

bool ControlButton::began(const Touch* touch) {
  if (touch && !hit(touch->point)) return false;
  if (!isShown(this) || !answers() || (gate && !*gate)) return false;
  selected();
  pressedActive();
  return true;
}

void ControlButton::moved(const Touch& touch) {
  // Nothing remembers where the finger was: each further move outside releases again with
  // outCallback, and each one inside presses again with captureMove, as long as answers() is true.
  if (!answers()) return;
  if (!hit(touch.point)) {
    unselected();
    if (settings_.outCallback) releaseActive();
  } else if (settings_.captureMove) {
    selected();
    pressedActive();
  }
}

void ControlButton::ended(const Touch& touch) {
  // While a cool-down runs that the press began, answers() is false, so lifting the finger calls
  // no release and leaves the pressed look.
  if (!answers() || !hit(touch.point)) return;
  unselected();
  releaseActive();
}

bool ControlButton::press() { return began(nullptr); }

void ControlButton::release() {
  if (!answers()) return;
  unselected();
  releaseActive();
}

// Asks for neither enabled nor iscding, so the release callback runs even during a cool-down; an
// answer of true changes nothing then.
void ControlButton::cancel() { releaseActive(); }

void ControlButton::setGray(bool on) {
  for (Sprite* sprite : {buttonSprite, selectedImg})
    on ? Util::grayCascade(sprite) : Util::unGrayCascade(sprite);
}

void ControlButton::changeBg(std::string_view picture) {
  if (backSprite) backSprite->setPicture(picture);
}

// --- the cool-down: a dark copy of the icon, over which a bright one sweeps clockwise

void ControlButton::createCD(const std::string& picture) {
  cdbg = &add<Sprite>(picture);
  cdpro = &add<ProgressSprite>(picture);
  // 100 means finished, so isCDing() is false before the first use.
  cdpro->setProgress(100);
  cdpro->setVisible(false);
  for (Node* node : {(Node*)cdbg, (Node*)cdpro}) node->setPosition(width() / 2, height() / 2);
}

void ControlButton::beginCD() {
  if (iscding || !cdpro || cd <= 0) return;  // one who spends his last magic on it finds it disabled by now
  // Has to be set before showUsable(), which shows the sweep only while this is true.
  iscding = true;
  cdpro->setProgress(0);
  cdbg->setOpacity(kDarkOpacity);
  showUsable(looksUsable_);
  cdpro->run(sequence(progress(cd, 0, 100), call([this] {
                        iscding = false;
                        showUsable(looksUsable_);
                        // No flash for a skill that is forbidden by now; setSkillEnable(true)
                        // makes up for it later.
                        if (enabled) showReady();
                      })),
             kSweepTag);
}

void ControlButton::stopCD() {
  if (!cdpro) return;
  if (iscding) enabled = false;
  iscding = false;
  // The closing call of the sequence goes with it. The progress stays where it was, say at 40, so
  // isCDing() is true until reset() or a new sweep brings it to 100.
  cdpro->stopActions(kSweepTag);
  showUsable(looksUsable_);
}

void ControlButton::reset() {
  if (!cdpro) return;
  stopCD();
  unselected();  // a press that began a cool-down was never released
  // Must follow stopCD(), which has just disabled a button that was cooling.
  enabled = true;
  showUsable(true);
  cdpro->setProgress(100);
}

bool ControlButton::isCDing() const { return cdpro && cdpro->percent() < 100; }

void ControlButton::setSkillEnable(bool on) {
  // Both are compared, because setEnabled() changes enabled without the look. A repeated call
  // doesn't flash again.
  if (enabled == on && looksUsable_ == on) return;
  enabled = on;
  if (!cdpro) return;
  showUsable(on);
  if (on && !iscding) showReady();
}

// Uses cdbg and cdpro unchecked, so callers must have made sure that they exist. The icon is grey
// when not usable, dark under the bright sweep while it cools, and plain otherwise.
void ControlButton::showUsable(bool on) {
  looksUsable_ = on;
  on ? Util::removeShader(cdbg) : Util::grayCascade(cdbg);
  cdpro->setVisible(on && iscding);
  cdbg->setColor(on && iscding ? kDark : kPlain);
}

void ControlButton::showReady() {
  stopActions(kPulseTag);
  run(sequence(scaleTo(0.1, 1.2f), scaleTo(0.1, 1)), kPulseTag);
  showCDAni();
}

void ControlButton::showCDAni() {
  // The shine is added once the frames have arrived, and removes itself after one run.
  ResourceMgr::loadFramesAsync(
      {"animateframes/button_tips.plist"}, *this, [this](const std::string&, bool good) {
        if (!good) return;
        auto& shine = add<Sprite>("#button_tips00.png");
        shine.setPosition(width() / 2, height() / 2);
        shine.setScale(2);
        shine.run(sequence(animate(Frames::numbered("button_tips%02d.png", 0, 6, 0.06)), removeSelf()));
      });
}

}  // namespace game
