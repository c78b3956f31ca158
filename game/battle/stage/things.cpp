/*
 * Fills the enemy layer from scene.sceneData: fences and the death line first, then traps with the
 * mission's box among them, and the zones last. It only adds and clears nothing, so whoever
 * changes rooms replaces sceneData and removes the old traps before calling it, as the tower does.
 */
#include "game/battle/stage/things.h"

#include "game/battle/stage/basescene.h"
#include "game/battle/world/find.h"
#include "game/battle/world/ground.h"
#include "game/battle/world/obstacle.h"
#include "game/battle/world/traps.h"
#include "game/battle/world/trigger.h"
#include "game/player/rewards.h"
#include "game/player/session.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kBox = "10000";  // the same in the table of rewards

// Each mission's is opened once.
void placeBox(BaseScene& scene, Vec2 at) {
  // No box stands here once this mission's is taken, nor when the rewards come out empty; of
  // several rewards the box gets just the first.
  if (GameDataMgr::isGetBox(scene.getMissionName())) return;
  if (const Rewards found = GameDataMgr::getRewards(6); !found.empty())
    scene.enemyLayer()->add<Box>(found[0], at);
}

void placeTraps(BaseScene& scene, const std::vector<MapPlace>& traps) {
  for (const MapPlace& place : traps) {
    if (place.id == kBox) placeBox(scene, place.pos);
    auto trap = makeTrap(place);
    if (!trap) continue;
    // Counted while trap still owns the thing, since the move below leaves it empty. Harmful and
    // harmless obstacles have separate counters.
    if (const auto* obstacle = dynamic_cast<const TrapObstacle*>(trap.get()))
      ++(obstacle->canHurt ? scene.obstacCanHits : scene.obstacNoHits);
    scene.enemyLayer()->addChild(std::move(trap));
  }
}

}  // namespace

void placeThings(BaseScene& scene) {
  Node& layer = *scene.enemyLayer();
  for (const MapSegment& fence : scene.sceneData.prison) layer.add<Prison>(fence);
  if (scene.sceneData.death) layer.add<DeathLine>(*scene.sceneData.death);
  // Of several areas that have such a list the last one counts.
  const std::vector<MapPlace>*traps = nullptr, *zones = nullptr;
  for (const MapArea& area : scene.sceneData.enemy) {
    // Traps and zones are chosen apart, so they may come from different areas. Both pointers look
    // into sceneData and hold only while it isn't replaced.
    if (!area.traps.empty()) traps = &area.traps;
    if (!area.zones.empty()) zones = &area.zones;
  }
  if (traps) placeTraps(scene, *traps);
  if (zones)
    for (const MapPlace& zone : *zones)
      layer.add<InstanceZoneTrigger>(zone.pos, int(Value(zone.id).integer()));
}

}  // namespace game
