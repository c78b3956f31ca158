/*
 * Keeps hold of the running fight and answers where its edges are. Whoever calls field() gets the
 * fight last given to useField(), or an idle default once that one has ended, so there is no null
 * to check.
 */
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

std::optional<Field::Ends> Field::ends() const {
  if (!isLocked()) return sceneWidth > 0 ? std::optional(Ends{0, sceneWidth}) : std::nullopt;
  // The smaller of the two counts: a screen ending at 2100 on a field 2000 wide gives 2000.
  const float right = cameraMaxMove + kScreen.width;  // the last screen may reach beyond the field
  return Ends{cameraMinMove, sceneWidth > 0 ? std::min(right, sceneWidth) : right};
}

Vec2 Field::nearest(Vec2 p) const {
  const float half = isLocked() ? 40 : 0;  // of whoever is to be seen whole there
  // Locked between 1000 and 2000, x is kept within 1040 and 1960.
  if (const auto all = ends()) p.x = std::clamp(p.x, all->left + half, all->right - half);
  return {p.x, std::clamp(p.y, limitAreaBeginY, limitAreaEndY)};
}

std::vector<Actor*> Field::alive(const std::vector<Weak<Actor>>& list) {
  std::vector<Actor*> all;
  for (const Weak<Actor>& one : list)
    if (one) all.push_back(one.get());
  return all;
}

}  // namespace game
