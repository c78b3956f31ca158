#include "game/growth/growthscreens.h"

#include "game/growth/bag/detailequipinfo.h"
#include "game/growth/bag/detailmatinfo.h"
#include "game/growth/bag/packageitemlayer.h"
#include "game/growth/character/detailinfolayer.h"
#include "game/growth/forge/old/oldforge.h"
#include "game/growth/forge/strengthalllayer.h"
#include "game/ui/screens.h"

namespace game {

void addGrowthScreens() {
  Screens::add<DetailInfoLayer>("app.layer.DetailInfoLayer");
  Screens::add<DetailEquipInfo>("app.item.DetailEquipInfo");
  Screens::add<DetailMatInfo>("app.item.DetailMatInfo");
  for (const char* name : {"app.item.PackageItemLayer", "app.layer.PackageItemLayer"})
    Screens::add<PackageItemLayer>(name);
  Screens::add<StrengthAllLayer>("app.layer.StrengthAllLayer");
  Screens::add<OldForge>("app.layer.StrengthAllLayer_orig");
}

}  // namespace game
