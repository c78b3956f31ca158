// What lies on a field of battle besides its people: fences, traps, obstacles, zones.
#pragma once

namespace game {

class BaseScene;

void placeThings(BaseScene& scene);

}  // namespace game
