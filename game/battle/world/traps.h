// All kinds of traps, as a map names them.
#pragma once
#include "game/battle/world/trap.h"
#include "game/core/tables/maps.h"

namespace game {

// 16001 spikes, 16011 poison water, 16021 fissure, 16041 plank, 16051 lion. Any other code is an obstacle:
// five digits of its row, a 1 when it can be broken, and the chance in percent that it leaves a portal. None
// when there is no such row.
engine::New<Trap> makeTrap(const MapPlace& place);

}  // namespace game
