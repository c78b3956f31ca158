/*
 * Fades a band of text in, holds it, then lifts and fades it out and removes it. The constructor
 * leaves the parts invisible; onEnter runs the sequence, in which isGoing_ turns true just before
 * the fade out.
 */
#include "game/ui/toast.h"

#include <algorithm>

#include "game/core/nodeeffects.h"

namespace game {
using namespace engine;
namespace {
constexpr float kMargin = 100;  // the band thins out at both ends
constexpr double kFade = 0.5;
}  // namespace

Toast::Toast(std::string_view text, std::function<void()> onExitCallback, double duration, float leastWidth)
    : onExitCallback_(std::move(onExitCallback)), duration_(std::max(0.0, duration)) {
  band_ = &add<Sprite>("#toast.png");
  textLabel_ = &add<Label>(text, 26, Label::kTextFont);
  textLabel_->setMaxWidth(900);
  textLabel_->setAlign(Align::Center);
  const Size size = textLabel_->size();
  // A text 300 wide gives a band of 500; one of 100 would give 300 and gets leastWidth.
  band_->setSize({std::max(leastWidth, size.width + 2 * kMargin), size.height + 46});
  for (Node* part : children()) part->setOpacity(0);
}

void Toast::onEnter() {
  run(sequence(Util::fadeInCascade(kFade), delay(duration_), call([this] { isGoing_ = true; }),
               together(ease(Ease::In, moveBy(kFade, {0, 20})), Util::fadeOutCascade(kFade)), call([this] {
                 // Moved into a local, which outlives the toast if the callback removes it.
                 if (const auto f = std::move(onExitCallback_)) f();
               }),
               removeSelf()));
}

}  // namespace game
