#include "game/modes/modescreens.h"

#include "game/modes/sublevelselect.h"
#include "game/ui/screens.h"

namespace game {

void addModeScreens() { Screens::add<SubLevelSelect>("app.layer.SubLevelSelect"); }

}  // namespace game
