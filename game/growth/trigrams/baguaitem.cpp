/*
 * Draws one sign and takes its touch, with the state of a single round: canClick opens it,
 * hasClick lets it report once, and clear resets both for the next round. The owner places it at
 * the door's middle.
 */
#include "game/growth/trigrams/baguaitem.h"

#include <cmath>
#include <numbers>

namespace game {
using namespace engine;
namespace {

constexpr double kRadius = 190, kInner = 105, kOuter = 277;

// All of a sign's field on the door is its button.
class Field : public ControlButton {
 public:
  using ControlButton::ControlButton;
  bool hit(Vec2 world) const override {
    const Vec2 at = parent()->toLocal(world);  // from the middle of the door
    // along is the touch's distance in the sign's own direction. The field reaches 22.5 degrees to
    // each side: at distance 190 and 30 degrees off, along is 164.5, less than 175.5, so it
    // misses.
    const double far = std::hypot(at.x, at.y), along = (at.x * x() + at.y * y()) / kRadius;
    return far > kInner && far < kOuter && along > far * std::cos(std::numbers::pi / 8);
  }
};

}  // namespace

BaguaItem::BaguaItem(int id) : id(id) {
  button_ = &add<Field>(
      ControlButton::Settings{.background = "ui2/bagua/btn.png", .scale = 1.1f, .releaseSound = true});
  button_->setName("sign_" + std::to_string(id));
  const double angle = (90 - 45.0 * (id - 1)) * std::numbers::pi / 180;
  button_->setPosition(float(kRadius * std::cos(angle)), float(kRadius * std::sin(angle)));
  button_->onButtonRelease([this] { onClickHander(); });
  sprite_ = &add<Sprite>("ui2/bagua/BaGua" + std::to_string(id) + ".png");
  clear();
}

void BaguaItem::tips() {
  sprite_->stopActions();
  sprite_->run(sequence(fadeOut(0.1), fadeIn(0.5), fadeOut(0.5)));
}

void BaguaItem::light() {
  sprite_->stopActions();
  sprite_->run(sequence(fadeIn(0.5), forever(sequence(fadeTo(0.8, 153), fadeIn(0.8)))));
}

void BaguaItem::clear() {
  canClick = hasClick = false;
  button_->setEnabled(false);
  sprite_->stopActions();
  sprite_->setOpacity(0);
}

void BaguaItem::setcanClick() {
  canClick = true;
  button_->setEnabled(true);
}

void BaguaItem::onClickHander() {
  if (!canClick || hasClick) return;
  hasClick = true;
  // Lit before the callback, which may replace the glow with another action.
  light();
  if (selectBack) selectBack(id);
}

}  // namespace game
