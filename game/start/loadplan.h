// What the loading screen has to fetch for the scene it leads to.
#pragma once
#include <string>
#include <vector>

#include "engine/base/value.h"
#include "game/core/resourcemgr.h"

namespace game {

struct LoadPlan {
  std::vector<SkeletonFiles> skeletons;
  std::vector<std::string> sheets, textures;  // each texture once
  std::vector<std::string> ahead;             // pictures that nobody waits for
  std::string bossId;                         // the model of a boss among the enemies
  size_t total() const { return skeletons.size() + sheets.size() + textures.size(); }
};

// `scene` is a SceneId; `cfg` holds what the target is opened with:
//   main, sub          the story's chapter and stage
//   type               1 arena, 2 tower, 3 bounty, 4 treasure map, 5 trial; none: the story
//   filename           the map of types 3 to 5, in "scene/"
//   offerid, treasureId, timeLimitId   their rows
//   part               a floor of the tavern
//   id                 a cut scene
//   emids              enemies of the training
LoadPlan planLoading(int scene, const engine::Value& cfg);

}  // namespace game
