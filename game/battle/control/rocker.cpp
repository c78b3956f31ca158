/*
 * Turns one finger's place into one of eight directions and hands it, with an offset, to the
 * callback. A touch near the pad claims the stick; from then on the moves of that finger go
 * through hold() to update(), and letting go passes through cancel(), which reports zero. The
 * finger and its last point are kept while the stick is disabled, so enabling it again can steer
 * without a new touch.
 */
#include "game/battle/control/rocker.h"

#include <cmath>
#include <utility>

#include "game/ui/rootscene.h"

namespace game {
using namespace engine;
namespace {

constexpr float kRest = 0.75f, kHeld = 0.8f;  // size of the pad
constexpr double kRestOpacity = 102;
constexpr float kInward = 60;  // how far the stick stays inside the pad's radius
constexpr float kReach = 3;    // in a fight a touch so many radii away still takes it

}  // namespace

void CRocker::init() {
  pad_ = &add<Sprite>("#rocker_bg.png");
  stick_ = &add<Sprite>("#rocker_stick.png");
  pad_->setScale(kRest);
  R_ = 0.4f * pad_->width();
  setOpacity(kRestOpacity);
  const auto letGo = [this](const Touch& touch) {
    if (touch.finger != finger_) return;
    cancel();
    finger_ = kNone;
  };
  listenTouch({.began = [this](const Touch& touch) { return began(touch); },
               .moved =
                   [this](const Touch& touch) {
                     if (touch.finger != finger_) return;
                     point_ = touch.point;
                     hold();
                   },
               .ended = letGo,
               .cancelled = letGo,
               .anywhere = true,
               .stays = true});
}

bool CRocker::began(const Touch& touch) {
  const RootScene* scene = RootScene::running();
  const float reach = scene && scene->isInPub() ? R_ : kReach * R_;
  if (finger_ != kNone || !isVisible() || offsetOf(touch.point).length() > reach) return false;
  finger_ = touch.finger;
  point_ = touch.point;
  hold();
  return true;
}

void CRocker::setEnabled(bool on) {
  enabled_ = on;
  touch()->swallows = on;  // a thumb that waits for the start takes nothing from what lies below
  on ? hold() : cancel();
}

void CRocker::hold() {
  if (finger_ == kNone || !enabled_) return;
  held_ = true;
  setOpacity(255);
  pad_->setScale(kHeld);
  const Vec2 offset = offsetOf(point_);
  const float length = offset.length();
  // The direction stays, the length becomes R_ - 60: with R_ at 100, (3, 4) turns into (24, 32). A
  // finger exactly on the middle gives zero, since its length can't be divided by.
  update(length > 0 ? offset * ((R_ - kInward) / length) : Vec2{});
}

void CRocker::cancel() {
  // Without a hold there is nothing to undo, and the callback doesn't hear zero a second time.
  if (!std::exchange(held_, false)) return;
  setOpacity(kRestOpacity);
  pad_->setScale(kRest);
  update({});
}

Vec2 CRocker::offsetOf(Vec2 world) const { return (parent() ? parent()->toLocal(world) : world) - place_; }

CRocker::Status CRocker::statusOf(Vec2 offset) {
  using enum Status;
  if (offset == Vec2{}) return zero;
  constexpr Status above[] = {right, right_up, up, left_up, left},
                   below[] = {right, right_down, down, left_down, left};
  // The angle from the right, 0 to 180 on either side; the sign of y then picks the row. (1, 1)
  // gives 45, which is past 22.5 but not past 67.5, so sector 1: right_up.
  const double degrees = std::acos(double(offset.x) / offset.length()) * 57.29577951;
  int sector = 0;  // a border belongs to the one before it
  while (sector < 4 && degrees > 22.5 + 45 * sector) ++sector;
  return offset.y > 0 ? above[sector] : below[sector];
}

void CRocker::update(Vec2 offset) {
  const Status before = std::exchange(status_, statusOf(offset));
  stick_->stopActions();
  // The stick glides when it leaves the middle or returns to it; between directions it jumps, to
  // keep up with the finger.
  if (status_ != before && (status_ == Status::zero || before == Status::zero))
    stick_->run(engine::moveTo(0.1, offset));
  else
    stick_->setPosition(offset);
  if (callback_) callback_(status_, offset);
}

}  // namespace game
