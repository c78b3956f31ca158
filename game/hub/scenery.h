// What lies behind the hub: the town at dusk. Near layers follow the finger further than far ones, lanterns
// sway, petals drift.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/node.h"

namespace game {

class Scenery : public engine::Layer {
 public:
  void init() override;
  void update(double seconds) override;
  // Goes above all that can be touched: it sees where the finger is. Lives no longer than this.
  engine::New<engine::Node> makeEyes();

 private:
  struct Layer {
    engine::Weak<engine::Node> node;
    engine::Vec2 rest;
    float depth;  // pixels that it goes at most
  };
  std::vector<Layer> layers_;
  engine::Vec2 looks_, wanted_;  // -1 to 1 from the middle
  bool isHeld_ = false;
  double time_ = 0;
};

}  // namespace game
