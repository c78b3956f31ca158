// What a fight is opened with, as the menus hand it to the loading screen.
#pragma once
#include <string>
#include <vector>

#include "engine/base/value.h"
#include "game/player/preload.h"

namespace game {

struct BattleConfig {
  int main = 0, sub = 0;  // of a story's stage
  Util::BattleType type = Util::BattleType::None;
  std::string offerid, treasureId, timeLimitId;
  std::string filename;  // of the map, below "scene/"
  std::string desc;
  std::vector<std::string> emids;  // to train against
  std::string bossId;              // model of a boss among those who come

  static BattleConfig read(const engine::Value& arguments);
  engine::Value write() const;  // to fight the same again
};

// Into a stage of the story, through the cut scene before it where there is one.
engine::Value wayToStage(int main, int sub);

}  // namespace game
