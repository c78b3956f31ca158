#include "game/battle/stage/camera.h"

#include <algorithm>

#include "game/battle/fighter/character.h"

namespace game {
using namespace engine;
namespace {

constexpr double kFast = 20, kSlow = 2;  // shares of the way a second
constexpr double kFalling = -8;          // pixels a frame
constexpr float kInside = 60;            // her half, which a locked screen shows too

}  // namespace

double Camera::followSpeed = 3;

void Camera::setFast(bool on) { followSpeed = on ? kFast : kSlow; }

// What is seen beyond the field's ends is no room to fight in.
void Camera::lock(float width) {
  const float left = std::max(0.f, std::min(cameraNode.x, field_.sceneWidth - kScreen.width));
  field_.cameraMode = 2;
  field_.cameraMinMove = left;
  field_.cameraMaxMove = left + width;
}

void Camera::show(float left) { shown_ = std::min(left, followRect.width - kScreen.width); }

void Camera::followAgain() {
  if (shown_ && field_.isLocked()) lock(field_.cameraMaxMove - field_.cameraMinMove);
  shown_.reset();
}

void Camera::unlock() { field_.cameraMode = 1; }

Vec2 Camera::target(const Node& followed) const {
  float x = offset.x;
  const auto* actor = dynamic_cast<const Actor*>(&followed);
  if (actor && !actor->isRight()) x -= kScreen.width - 2 * std::abs(offset.x);  // as far from the other side
  x += followed.x();
  if (x < followRect.x)
    x = followRect.x;
  else if (x + kScreen.width > followRect.width)
    x = followRect.width - kScreen.width;
  float y = followed.y() + offset.y;
  if (y + kScreen.height > followRect.height)
    y = followRect.height - kScreen.height;
  else if (y < 0)
    y = 0;
  return {x, y};
}

void Camera::follow(double seconds) {
  CharacterBase* role = asFighter(field_.role.get());
  if (role && role->motion.vg0 < kFalling)
    cameraSpeedY += 1;
  else
    cameraSpeedX = cameraSpeedY = steadySpeed.value_or(followSpeed);
  if (!focusObj) return;
  const Vec2 to = shown_ ? Vec2{*shown_, 0} : target(*focusObj);
  const auto share = [seconds](double speed) { return float(std::clamp(speed * seconds, 0.0, 1.0)); };
  const float x = cameraNode.x + (to.x - cameraNode.x) * share(cameraSpeedX);
  cameraNode = {field_.isLocked() && !shown_ ? held(x, role) : x,
                cameraNode.y + (to.y - cameraNode.y) * share(cameraSpeedY)};
}

// On a locked screen the player's role stays in sight too, wherever her own blows carry her.
float Camera::held(float x, CharacterBase* role) const {
  const float left = field_.cameraMinMove, right = field_.cameraMaxMove;
  const auto keep = [role](float border, float out) {
    if (!role || (role->getPositionX() - border) * out <= 0) return;
    const bool isConfused = role->buffs.info[buff::hl] > 0;  // and runs the other way
    const bool comesBack = role->motion.moveLRTag == ((out > 0) != isConfused ? Way::left : Way::right);
    if (!comesBack) role->setBodyPosition({border, role->getPositionY()});
  };
  if (x < left) return keep(left + kInside, -1), left + 1;
  if (x > right) keep(right + kScreen.width - kInside, 1);
  return std::min(x, right + kThumb);
}

}  // namespace game
