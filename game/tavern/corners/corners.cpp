#include "game/tavern/corners/corners.h"

#include "game/tavern/corners/musicenjoylayer.h"
#include "game/tavern/corners/pubbxslayer.h"
#include "game/tavern/corners/pubeatloverlayer.h"
#include "game/tavern/corners/pubshoplayer.h"
#include "game/tavern/corners/readerlayer.h"
#include "game/ui/screens.h"

namespace game {

void addCorners() {
  Screens::add<PubShopLayer>("app.layer.PubShopLayer");
  Screens::add<MusicEnjoyLayer>("app.layer.MusicEnjoyLayer");
  Screens::add<PubBXSLayer>("app.layer.PubBXSLayer");
  Screens::add<PubEatLoverLayer>("app.layer.PubEatLoverLayer");
  Screens::add<ReaderLayer>("app.layer.ReaderLayer");
}

}  // namespace game
