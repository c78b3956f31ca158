#include "game/tavern/tavernscreens.h"

#include "game/ui/screens.h"

namespace game {

void addTavernScreens() {}

}  // namespace game
