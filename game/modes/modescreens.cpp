#include "game/modes/modescreens.h"

#include "game/modes/challengelayer.h"
#include "game/modes/challengeregisterlayer.h"
#include "game/modes/offerlayer.h"
#include "game/modes/sublevelselect.h"
#include "game/modes/timelimitmaplayer.h"
#include "game/modes/towerlayer.h"
#include "game/modes/treasuremaplayer.h"
#include "game/ui/screens.h"

namespace game {

void addModeScreens() {
  Screens::add<SubLevelSelect>("app.layer.SubLevelSelect");
  Screens::add<ChallengeLayer>("app.layer.ChallengeLayer");
  Screens::add<ChallengeRegisterLayer>("app.layer.ChallengeRegisterLayer");
  Screens::add<TowerLayer>("app.layer.TowerLayer");
  Screens::add<OfferLayer>("app.layer.OfferLayer");
  Screens::add<TreasureMapLayer>("app.layer.TreasureMapLayer");
  Screens::add<TimeLimitMapLayer>("app.layer.TimeLimitMapLayer");
}

}  // namespace game
