#include "game/growth/growthscreens.h"

#include "game/growth/forge/strengthalllayer.h"
#include "game/ui/screens.h"

namespace game {

void addGrowthScreens() { Screens::add<StrengthAllLayer>("app.layer.StrengthAllLayer"); }

}  // namespace game
