// A soul that circles near where it was set free, until it is called to its place and vanishes there.
#pragma once
#include <optional>

#include "engine/draw/particles.h"

namespace game {

class FlyEffectNode : public engine::Node {
 public:
  // Points of the parent, which holds it at its own 0,0.
  explicit FlyEffectNode(engine::Vec2 startPos, std::optional<engine::Vec2> endPos = {})
      : startPos_(startPos), endPos_(endPos) {}
  void init() override;
  void collect();  // nothing where it has no place to go to

 private:
  const engine::Vec2 startPos_;
  const std::optional<engine::Vec2> endPos_;
  engine::Node* anchor_ = nullptr;
  engine::Particles* soul_ = nullptr;
};

}  // namespace game
