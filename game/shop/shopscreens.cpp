#include "game/shop/shopscreens.h"

#include "game/ui/screens.h"

namespace game {

void addShopScreens() {}

}  // namespace game
