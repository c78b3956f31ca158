/*
 * Leads her from one hidden spot to the next. Each call picks a spot if there is none, sets mark
 * and compass by the distance, and counts the time she stays near; a find clears the spot and is
 * reported by its number. While enemies are on the field the search rests, keeping its spot, so
 * the guards must fall before the next one is chosen.
 */
#include "game/battle/stage/treasurehunt.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/world/obstacle.h"

namespace game {
using namespace engine;
namespace {

constexpr float kNear = 100, kRim = 50;
constexpr double kDig = 2;

// Whole numbers only: fractions of the limits are cut off.
float anywhere(float from, float to) { return float(dice().whole(int64_t(from), int64_t(to))); }

}  // namespace

void TreasureHunt::findBaozang(double seconds) {
  Appearance& looks = scene.player->appearance;
  if (xunbaotimes >= kTreasures || !scene.enemysNow().empty()) {
    looks.hideBlink();
    looks.showFindMark(false);
    return;
  }
  // Her place on the ground, so a jump doesn't take her away from the spot.
  const Vec2 at{scene.player->getPositionX(), scene.player->getGroundPos()};
  if (!hasTarget_) {
    hasTarget_ = true;
    xunbaoPos = getRandomBZ(at);
    looks.addBlinkSprite();
  }
  const float way = std::hypot(xunbaoPos.x - at.x, xunbaoPos.y - at.y);
  const bool isNear = way < kNear;
  looks.showFindMark(isNear);
  isNear ? looks.hideBlink() : looks.showBlink();
  // At a distance of 400 the speed is 10, at 100 it is 40. Below about 67 it stays at 60, beyond
  // 8000 at 0.5.
  looks.compassSpeed = std::clamp(4000 / std::max(double(way), 1.0), 0.5, 60.0);
  // Stepping out of the circle loses the time gathered so far.
  baoTime = isNear ? baoTime + seconds : 0;
  if (baoTime <= kDig) return;
  baoTime = 0;
  hasTarget_ = false;
  if (++xunbaotimes == kTreasures) looks.stopBlink();
  // Last, when count and target are already up to date for whatever the callback asks.
  found_(xunbaotimes);
}

// In the other half of the field, and beside whatever lies there.
Vec2 TreasureHunt::getRandomBZ(Vec2 from) const {
  const float half = scene.sceneWidth / 2;
  // In a field 2000 wide, from x 1500 the spot lies between 50 and 950, from x 600 between 1050
  // and 1950.
  Vec2 at = from.x > half ? Vec2{anywhere(kRim, half - kRim), 0}
                          : Vec2{anywhere(half + kRim, scene.sceneWidth - kRim), 0};
  const float low = scene.limitAreaBeginY + kNear, high = scene.limitAreaEndY - kNear;
  // A field too narrow for both margins gets the middle lane.
  at.y = low < high ? anywhere(low, high) : (low + high) / 2;  // near for whoever passes, in any lane
  for (Node* thing : scene.enemyLayer()->children())
    if (const auto* obstacle = dynamic_cast<TrapObstacle*>(thing))
      while (obstacle->isInArea(at)) at.x -= 10;
  return at;
}

}  // namespace game
