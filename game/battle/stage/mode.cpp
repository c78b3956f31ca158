#include "game/battle/stage/mode.h"

#include "game/battle/stage/storymode.h"

namespace game {

std::unique_ptr<BattleMode> makeMode(BaseScene& scene, Util::BattleType type) {
  using Util::BattleType;
  switch (type) {
    case BattleType::None:
      return std::make_unique<StoryMode>(scene);
    default:
      return nullptr;
  }
}

}  // namespace game
