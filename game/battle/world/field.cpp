#include "game/battle/world/field.h"

#include <algorithm>

namespace game {
using namespace engine;
namespace {

Weak<Field>& running() {
  static Weak<Field> running;
  return running;
}

}  // namespace

Field& field() {
  static Field nobody;
  Field* now = running().get();
  return now ? *now : nobody;
}

void useField(Weak<Field> field) { running() = std::move(field); }

bool Field::isOnScreen(Vec2 fieldPoint) const {
  constexpr float kRim = 10;
  const Vec2 p = toScreen(fieldPoint);
  return p.x > kRim && p.x <= kScreen.width - kRim && p.y >= kRim && p.y <= kScreen.height - kRim;
}

Vec2 Field::nearest(Vec2 p) const {
  constexpr float kHalf = 40;  // of whoever is to be seen whole on a locked screen
  const bool isLocked = cameraMode == 2;
  const float left = isLocked ? cameraMinMove + kHalf : 0,
              right = isLocked ? cameraMaxMove + kScreen.width - kHalf : sceneWidth;
  return {right > 0 ? std::clamp(p.x, left, right) : p.x, std::clamp(p.y, limitAreaBeginY, limitAreaEndY)};
}

std::vector<Actor*> Field::alive(const std::vector<Weak<Actor>>& list) {
  std::vector<Actor*> all;
  for (const Weak<Actor>& one : list)
    if (one) all.push_back(one.get());
  return all;
}

}  // namespace game
