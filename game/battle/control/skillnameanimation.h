// Spells out the name of the skill that is being cast, word by word on a stroke of ink. It goes by itself.
#pragma once
#include "engine/scene/node.h"

namespace game {

class SkillNameAnimation : public engine::Layer {
 public:
  explicit SkillNameAnimation(int skill) : skill_(skill) {}
  void init() override;

 private:
  const int skill_;
};

}  // namespace game
