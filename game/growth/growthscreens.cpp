#include "game/growth/growthscreens.h"

#include "game/ui/screens.h"

namespace game {

void addGrowthScreens() {}

}  // namespace game
