// Two opponents before a match of the arena, while it is loaded: they slide in from both sides, then the
// title drops between them. "id" is the rival's row.
#pragma once
#include "engine/scene/node.h"
#include "game/ui/screens.h"

namespace game {

class JJCLoadLayer : public engine::Layer {
 public:
  explicit JJCLoadLayer(const ScreenArguments& arguments);

 private:
  void addFighter(engine::Node& figure, float from, float to);
  void addPlate(float x, const std::string& name);
};

}  // namespace game
