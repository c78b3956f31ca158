/*
 * Turns the map's layers, platforms and effects into nodes under the main layer and shifts the
 * layers against the camera, each by its own factors. Layers and platforms are built by the first
 * update that finds their lists empty, so rebuild() only has to clear them. Scenery waits as
 * indexes into the map's items until the camera is near. This needs layers_ to keep the order of
 * map_.layers, and a map that changes its layers needs rebuild() before the next update.
 */
#include "game/battle/stage/sceneutil.h"

#include <algorithm>

#include "engine/draw/particles.h"
#include "game/battle/stage/scenery.h"
#include "game/battle/world/find.h"
#include "game/battle/world/ground.h"

namespace game {
using namespace engine;
namespace {

constexpr int kFlowers = 1;

// A factor of 1 moves a layer fully against the camera, 0 leaves it fixed on the screen. With
// origin 100, camera 400 and factor 0.5, x is 100 - 200 = -100.
Vec2 placed(Vec2 origin, Vec2 camera, Vec2 factors) {
  return {origin.x - camera.x * factors.x, origin.y - camera.y * factors.y};
}

}  // namespace

void SceneUtil::update(Vec2 camera) {
  updateScene(camera);
  updatePlatform(camera);
}

void SceneUtil::buildLayers() {
  for (const MapLayer& layer : map_.layers) {
    Layer& made = layers_.emplace_back();
    made.lay = &mainLayer_.addChild(Node::make<Node>(), layer.zOrder);
    // The layer's own place counts only together with its factors; without them both keep their
    // defaults.
    if (layer.so) made.origin = layer.pos, made.factors = *layer.so;
    for (size_t i = 0; i < layer.items.size(); ++i) made.waiting.push_back(i);
    if (layer.effect) addRainEffect(*made.lay, layer.userdata);
  }
}

void SceneUtil::rebuild() {
  for (std::vector<Layer>* group : {&layers_, &platforms_}) {
    for (Layer& layer : *group) layer.lay->removeFromParent();
    group->clear();
  }
}

void SceneUtil::updateScene(Vec2 camera) {
  if (layers_.empty()) buildLayers();
  // Reaches four screens to either side of the camera's position and two up and down. Items are
  // compared by their plain map position, without the origin and factors of their layer.
  const Rect near{camera.x - 4 * kScreen.width, camera.y - 2 * kScreen.height, 8 * kScreen.width,
                  4 * kScreen.height};
  for (size_t i = 0; i < layers_.size(); ++i) {
    const MapLayer& layer = map_.layers[i];
    Layer& made = layers_[i];
    made.lay->setPosition(placed(made.origin, camera, made.factors));
    std::erase_if(made.waiting, [&](size_t item) {
      if (!near.contains(layer.items[item].pos)) return false;
      // The item's index is its depth, so things keep the order of the map however late they are
      // made. An item that gives no node leaves the list as well, and isn't tried again each
      // frame.
      if (New<Node> thing = makeScenery(layer.items[item], int(item)))
        made.built.push_back(&made.lay->addChild(std::move(thing)));
      return true;
    });
    if (!(layer.ss == Vec2())) drift(layer, made);
  }
}

void SceneUtil::drift(const MapLayer& layer, Layer& made) const {
  const float way = std::max(map_.size.width, 2 * kScreen.width);  // so that nobody sees it come back
  for (Node* thing : made.built) {
    // The step is added once per call, not per second. Only what leaves at the left comes round
    // again.
    Vec2 at = thing->position() + layer.ss;
    if (at.x < -kScreen.width / 2) at.x += way;
    thing->setPosition(at);
  }
}

void SceneUtil::updatePlatform(Vec2 camera) {
  // Unlike scenery, platforms are all made at once, however far away they are.
  if (platforms_.empty())
    for (const MapPlatforms& group : map_.platform) {
      Layer& made = platforms_.emplace_back();
      made.lay = &mainLayer_.addChild(Node::make<Node>(), group.zOrder);
      made.factors = group.speedOffset;
      for (const MapPlatform& platform : group.children) made.lay->add<GroundPlatform>(platform);
    }
  for (Layer& group : platforms_) group.lay->setPosition(placed({}, camera, group.factors));
}

void SceneUtil::addSceneEffect() {
  for (const MapEffects& group : map_.effect) {
    Node& layer = mainLayer_.addChild(Node::make<Node>(), group.zOrder);
    for (const MapPlace& place : group.children)
      if (Value(place.id).integer() == kFlowers)
        layer.add<Particles>("particles/flower.plist").setPosition(place.pos);
  }
}

Node* SceneUtil::addCollect() {
  if (map_.collect.empty()) return nullptr;
  collect_ = &mainLayer_.addChild(Node::make<Node>(), map_.collectOrder - 1);
  for (const MapPlace& place : map_.collect) collect_->add<LifeGas>(place.pos);
  return collect_;
}

void SceneUtil::createGround(Node& parent) {
  for (const MapGround& piece : map_.extCollider) parent.add<Ground>(piece);
}

// Reaches only the layers that are already built.
void SceneUtil::setSceneryVisible(bool on) {
  for (std::vector<Layer>* group : {&layers_, &platforms_})
    for (Layer& layer : *group) layer.lay->setVisible(on);
  if (collect_) collect_->setVisible(on);
}

}  // namespace game
