/*
 * Turns the type of a battle into the object that plays it, and gives the default map and headline
 * out of the scene's cfg. That cfg has to be filled before makeMode() is called, since one of the
 * choices reads it.
 */
#include "game/battle/stage/mode.h"

#include "game/battle/stage/arenamode.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/stage/bountymode.h"
#include "game/battle/stage/storymode.h"
#include "game/battle/stage/towermode.h"
#include "game/battle/stage/trainmode.h"
#include "game/battle/stage/treasuremode.h"
#include "game/battle/stage/trialmode.h"

namespace game {

std::string BattleMode::map() const { return "scene/" + scene.cfg.filename; }
std::string BattleMode::headline() const { return scene.cfg.desc; }

std::unique_ptr<BattleMode> makeMode(BaseScene& scene, Util::BattleType type) {
  using Util::BattleType;
  switch (type) {
    case BattleType::None:
      // Two kinds share the type None: a cfg that lists emids is training, one without them is a
      // story stage.
      if (!scene.cfg.emids.empty()) return std::make_unique<TrainMode>(scene);
      return std::make_unique<StoryMode>(scene);
    case BattleType::Arena:
      return std::make_unique<ArenaMode>(scene);
    case BattleType::Tower:
      return std::make_unique<TowerMode>(scene);
    case BattleType::Bounty:
      return std::make_unique<BountyMode>(scene);
    case BattleType::TreasureMap:
      return std::make_unique<TreasureMode>(scene);
    case BattleType::TimeLimitMap:
      return std::make_unique<TrialMode>(scene);
  }
  // A type without a case above ends here and gives null.
  return nullptr;
}

}  // namespace game
