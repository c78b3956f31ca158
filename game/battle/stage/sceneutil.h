// Builds a field from its map and moves its scenery with the camera. The map is read only; what was built
// stands beside it.
#pragma once
#include <map>
#include <vector>

#include "engine/scene/node.h"
#include "game/core/tables/maps.h"

namespace game {

class SceneUtil {
 public:
  SceneUtil(engine::Node& mainLayer, const SceneMap& map) : mainLayer_(mainLayer), map_(map) {}
  void updateScene(engine::Vec2 camera);  // scenery: what comes near is built, all is put in its place
  void updatePlatform(engine::Vec2 camera);
  void addSceneEffect();       // petals and the like, fixed to the screen
  engine::Node* addCollect();  // life to pick up; its layer moves with the field
  void createGround(engine::Node& parent);
  void setSceneryVisible(bool on);  // the black mask hides it

  // Taverns.
  engine::Node* createAnimationFront();
  engine::Node* createAnimationBack();

 private:
  struct Layer {
    engine::Node* lay = nullptr;
    std::vector<engine::Node*> items;  // by their place in the map; none until built
    size_t left = 0;                   // still to build
  };
  engine::Node* build(const MapItem& item, size_t index, engine::Node& layer);
  void addRainEffect(engine::Node& layer, std::string_view kind);
  engine::Node& mainLayer_;
  const SceneMap& map_;
  std::vector<Layer> layers_;
  std::vector<engine::Node*> platforms_;
};

}  // namespace game
