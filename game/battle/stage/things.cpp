#include "game/battle/stage/things.h"

#include "game/battle/stage/basescene.h"
#include "game/battle/world/ground.h"
#include "game/battle/world/obstacle.h"
#include "game/battle/world/traps.h"
#include "game/battle/world/trigger.h"

namespace game {
using namespace engine;
namespace {

void placeTraps(BaseScene& scene, const std::vector<MapPlace>& traps) {
  for (const MapPlace& place : traps) {
    auto trap = makeTrap(place);
    if (!trap) continue;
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
    if (!area.traps.empty()) traps = &area.traps;
    if (!area.zones.empty()) zones = &area.zones;
  }
  if (traps) placeTraps(scene, *traps);
  if (zones)
    for (const MapPlace& zone : *zones)
      layer.add<InstanceZoneTrigger>(zone.pos, int(Value(zone.id).integer()));
}

}  // namespace game
