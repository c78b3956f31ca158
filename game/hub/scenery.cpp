/*
 * Moves the layers of a layout behind the hub so that near ones shift more than far ones. The
 * touch layer from makeEyes writes the finger's place to wanted_; update eases looks_ toward it
 * and places each layer by its own depth. Without a finger, update writes wanted_ itself, a slow
 * drift to and fro.
 */
#include "game/hub/scenery.h"

#include <algorithm>
#include <cmath>

#include "game/core/nodeeffects.h"
#include "game/player/stages.h"
#include "game/ui/csbloader.h"

namespace game {
using namespace engine;
namespace {

// Of the layout, from far to near.
constexpr std::pair<const char*, float> kDepths[] = {{"sky", 0},   {"sun", 5},     {"mountains", 10},
                                                     {"town", 18}, {"ground", 26}, {"near", 40}};
constexpr float kIdle = 0.35f;  // how far the view wanders by itself
constexpr double kWander = 14;  // seconds there and back

}  // namespace

void Scenery::init() {
  LayoutNode& view = addChild(CsbLoader::createNode("ui2/scenery.csb"));
  for (const auto& [name, depth] : kDepths)
    if (Node* layer = view.child(name)) layers_.push_back({layer, layer->position(), depth});
  if (Node* tower = view.find("mountains/seven_lights"))  // she had them lit at the story's end
    tower->setVisible(StageMgr::getNewestStageMainSub().main > StageMgr::kLastChapter);
  float phase = 0;
  view.walk([&](Node& node) {
    if (!node.name().starts_with("lantern")) return;
    // Swings last 1.5, 1.75 or 2 seconds in turn, and each lantern starts 0.37 seconds after the
    // one before, so they don't move in step.
    const double swing = 1.5 + 0.25 * std::fmod(phase, 3);
    node.setRotation(-5);
    node.run(sequence(delay(phase * 0.37), Util::toAndFro(rotateTo(swing, 5), rotateTo(swing, -5))));
    phase += 1;
  });

  setUpdates(true);
}

// Above everything, and taking nothing away from it.
New<Node> Scenery::makeEyes() {
  auto eyes = Node::make<engine::Layer>();
  eyes->setName("eyes");
  const auto look = [this](const Touch& touch) {
    wanted_ = {touch.point.x / kScreen.width * 2 - 1, touch.point.y / kScreen.height * 2 - 1};
  };
  eyes->listenTouch({.began = [this, look](const Touch& touch) { return look(touch), isHeld_ = true; },
                     .moved = look,
                     .ended = [this](const Touch&) { isHeld_ = false; },
                     .cancelled = [this](const Touch&) { isHeld_ = false; },
                     .swallows = false});
  return eyes;
}

void Scenery::update(double seconds) {
  time_ += seconds;
  if (!isHeld_) wanted_ = {kIdle * float(std::sin(time_ * 2 * M_PI / kWander)), 0};
  // Exponential easing doesn't depend on the frame rate: with a finger held still, 0.2 seconds
  // close about 63 percent of the gap.
  const float share = float(1 - std::exp(-seconds * (isHeld_ ? 5 : 1.2)));
  looks_ += (wanted_ - looks_) * share;
  // Offsets count from the resting place, so they don't add up; at full right the nearest layer
  // lies 40 pixels left of it.
  for (const Layer& layer : layers_)
    if (layer.node) layer.node->setPosition(layer.rest - Vec2{looks_.x, looks_.y * 0.3f} * layer.depth);
}

}  // namespace game
