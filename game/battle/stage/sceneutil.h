// Builds a field from its map and moves its scenery with the camera. The map is read only; what was built
// stands beside it. Scenery is made when it first comes near, and stays.
#pragma once
#include <vector>

#include "engine/scene/node.h"
#include "game/core/tables/maps.h"

namespace game {

class SceneUtil {
 public:
  SceneUtil(engine::Node& mainLayer, const SceneMap& map) : mainLayer_(mainLayer), map_(map) {}
  void update(engine::Vec2 camera);  // each frame: the two below
  void updateScene(engine::Vec2 camera);
  void updatePlatform(engine::Vec2 camera);
  void rebuild();              // the map has other layers and platforms now
  void addSceneEffect();       // petals and the like, fixed to the screen
  engine::Node* addCollect();  // life to pick up; its layer moves with the field. None where the map has none
  void createGround(engine::Node& parent);
  void setSceneryVisible(bool on);  // the black mask hides it

 private:
  struct Layer {
    engine::Node* lay = nullptr;
    engine::Vec2 origin, factors{1, 1};
    std::vector<engine::Node*> built;
    std::vector<size_t> waiting;  // items of the map that were never near
  };
  void buildLayers();
  void drift(const MapLayer& layer, Layer& built) const;
  engine::Node& mainLayer_;
  const SceneMap& map_;
  std::vector<Layer> layers_, platforms_;
  engine::Node* collect_ = nullptr;
};

}  // namespace game
