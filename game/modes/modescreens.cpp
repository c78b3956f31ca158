/*
 * Ties the names of the menus to the classes that build them, so that other code can open one by
 * name without knowing its class. Most need no more than their type; the stage item is put
 * together by hand, since it takes its settings and its click from the arguments.
 */
#include "game/modes/modescreens.h"

#include <algorithm>

#include "game/modes/challengelayer.h"
#include "game/modes/challengeregisterlayer.h"
#include "game/modes/offerlayer.h"
#include "game/modes/oldstagechoice.h"
#include "game/modes/ranks/ranklayer.h"
#include "game/modes/stageitem.h"
#include "game/modes/sublevelselect.h"
#include "game/modes/timelimitmaplayer.h"
#include "game/modes/towerlayer.h"
#include "game/modes/treasuremaplayer.h"
#include "game/ui/screens.h"

namespace game {

void addModeScreens() {
  Screens::add<SubLevelSelect>("app.layer.SubLevelSelect");
  Screens::add<OldStageChoice>("app.layer.SubLevelSelect_backup");
  Screens::add("app.items.Stage", [](const ScreenArguments& arguments) -> engine::New<engine::Node> {
    // A chapter that is absent or below 1 becomes the first.
    auto item = engine::Node::make<StageItem>(std::max(1, int(arguments["main"].integer())));
    item->setPosition(engine::kScreen.width / 2, engine::kScreen.height / 2);
    item->setSelected(arguments["selected"].truth());
    // The item is handed to the caller below, so the listener keeps a plain reference to it and is
    // registered with the item as its owner. The arguments are copied, because the click comes
    // long after this function has returned.
    item->dispatcher().add(
        StageItem::EVENT_CLICKED,
        [&item = *item, arguments](const engine::Event&) {
          item.setSelected(true);
          arguments.call("clicked");
        },
        *item);
    return item;
  });
  Screens::add<ChallengeLayer>("app.layer.ChallengeLayer");
  Screens::add<ChallengeRegisterLayer>("app.layer.ChallengeRegisterLayer");
  Screens::add<TowerLayer>("app.layer.TowerLayer");
  Screens::add<OfferLayer>("app.layer.OfferLayer");
  Screens::add<TreasureMapLayer>("app.layer.TreasureMapLayer");
  Screens::add<TimeLimitMapLayer>("app.layer.TimeLimitMapLayer");
  Screens::add<RankLayer>("app.layer.RankLayer");
}

}  // namespace game
