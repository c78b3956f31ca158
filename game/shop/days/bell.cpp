/*
 * Draws one bell and plays its stroke. A touch only reports to the callback given at construction;
 * the owner then decides about calling ring. ring starts the hammer at once and holds back tone,
 * tilt and light until the hammer has arrived. Bodies and glow tilt together because both hang
 * from body_, while hammer and waves are added to the bell itself and remove themselves when done.
 */
#include "game/shop/days/bell.h"

#include "engine/draw/sprite.h"
#include "game/core/audio.h"

namespace game {
using namespace engine;
namespace {

constexpr float kHeight = 272, kEar = 8;  // of the picture, and of what lies above the point it hangs from
constexpr float kWaist = -150;            // where the hammer meets it
constexpr double kSwing = 0.1;

}  // namespace

Bell::Bell(int number, std::function<void(Bell&)> struck)
    : number(number), size_(0.93f * (0.5f + float(number) / 14)) {
  setScale(size_);
  body_ = &add<Node>();
  glow_ = &body_->add<Sprite>("ui/bells/bell-glow.png");
  glow_->setY(-130);
  glow_->setOpacity(0);
  Sprite& picture = body_->add<Sprite>("ui/bells/bell.png");
  // Puts the turning point at the hanging point, 8 below the top edge of the picture, so that the
  // bell tilts around it.
  picture.setAnchor(0.5f, 1 - kEar / kHeight);
  auto& touch = add<Widget>();
  touch.setName("btn_bell_" + std::to_string(number));
  touch.setSize({190, 250});
  touch.setAnchor(0.5f, 1);
  // No click: its tone comes as the hammer meets it, and there would be one before each.
  touch.onTouch([this, struck = std::move(struck)](Widget&, Phase phase, const Touch&) {
    if (phase == Phase::Ended) struck(*this);
  });
}

// The waist lies in the bell's own measure and has to be scaled: for number 7 it is 139.5 below
// the parent. The bell needs a parent here.
Vec2 Bell::middle() const { return parent()->position() + Vec2{0, kWaist * size_}; }

void Bell::setGlowing(bool on) {
  // The pulse runs forever and would go on against the fade if it were not stopped first.
  glow_->stopActions();
  if (!on) return void(glow_->run(fadeTo(0.3, 0)));
  glow_->run(forever(sequence(fadeTo(0.5, 255), fadeTo(0.5, 150))));
}

void Bell::ring(bool golden) {
  swingHammer(golden);
  // Waits exactly as long as the hammer's way takes. Both use kSwing, so tone and blow stay
  // together.
  after(kSwing, [this] {
    audio::playSound(AudioUtil::ChimeSound(number));
    body_->stopActions();
    std::vector<Action> swings;  // it rings out
    for (const float tilt : {4.f, -3.f, 2.2f, -1.5f, 0.8f, 0.f})
      swings.push_back(ease(Ease::SineInOut, rotateTo(tilt == 4 ? 0.06 : 0.22, tilt)));
    body_->run(sequence(std::move(swings)));
    spread();
  });
}

void Bell::swingHammer(bool golden) {
  Sprite& hammer = add<Sprite>("ui/bells/hammer.png");
  if (!golden) hammer.setColor({205, 170, 140});
  constexpr float kHead = 62.f / 330;  // the head's middle, from the top
  hammer.setAnchor(0.5f, 1 - kHead);
  // Divides the bell's own scale out again, so the hammer has the same size at each bell.
  hammer.setScale(0.9f / size_);
  hammer.setZ(2);
  hammer.setPosition(150, kWaist - 90);
  hammer.setRotation(-10);
  hammer.run(sequence(
      ease(Ease::In, together(engine::moveTo(kSwing, {44, kWaist - 10}), rotateTo(kSwing, -52))), delay(0.12),
      ease(Ease::Out, together(moveBy(0.2, {80, -60}), rotateTo(0.2, -20), fadeOut(0.2))), removeSelf()));
}

void Bell::spread() {
  Sprite& burst = add<Sprite>("ui/bells/burst.png");
  burst.setPosition(0, kWaist);
  burst.setScale(0.5f);
  burst.run(sequence(scaleTo(0.05, 0.85f), delay(0.1), fadeOut(0.1), removeSelf()));
  // Two waves, the second 0.16 seconds later. They start unseen, or the late one would stand still
  // on the bell while it waits.
  for (const double wait : {0.0, 0.16}) {
    Sprite& sound = add<Sprite>("ui/bells/sound.png");
    sound.setPosition(0, kWaist);
    sound.setScale(0.3f);
    sound.setOpacity(0);
    sound.run(sequence(delay(wait), fadeTo(0.02, 230),
                       ease(Ease::Out, together(scaleTo(0.6, 1.5f), rotateBy(0.6, 50), fadeOut(0.6))),
                       removeSelf()));
  }
}

}  // namespace game
