#include "game/modes/modescreens.h"

#include "game/modes/challengelayer.h"
#include "game/modes/challengeregisterlayer.h"
#include "game/modes/sublevelselect.h"
#include "game/ui/screens.h"

namespace game {

void addModeScreens() {
  Screens::add<SubLevelSelect>("app.layer.SubLevelSelect");
  Screens::add<ChallengeLayer>("app.layer.ChallengeLayer");
  Screens::add<ChallengeRegisterLayer>("app.layer.ChallengeRegisterLayer");
}

}  // namespace game
