// The very first stage: a few bandits, a healing herb by the road, a bite of food; then the first chapter
// begins. It isn't won by fighting, and there is no way back: whatever she does in whatever order, the road
// goes on.
#pragma once
#include "engine/scene/node.h"

namespace game {

class BaseScene;

class Prologue : public engine::Node {
 public:
  explicit Prologue(BaseScene& scene) : scene_(scene) {}
  void init() override;
  void update(double seconds) override;

 private:
  void findHerb();
  void goOn();
  BaseScene& scene_;
  bool hasHerb_ = false, hasTalked_ = false, hasEaten_ = false, isOver_ = false;
};

}  // namespace game
