// Lets the heroine of a screen perform a skill as she would in a fight, with her ink and the skill's effects.
#pragma once
#include <string>

#include "engine/scene/node.h"
#include "game/core/tables/skills.h"
#include "game/ui/rolefigure.h"

namespace game {

class SkillShow : public engine::Node {
 public:
  SkillShow(RoleFigure& role, float size) : role_(role), size_(size) {}
  void perform(const std::string& id);  // once its pictures are there; one at a time
  void levelUp();
  void dress();  // in what is worn now
  bool isPerforming() const { return mIsSkillAttack; }

 private:
  void begin(const Skill& skill);
  void addEffects(const Skill& skill, size_t strike);  // from 1
  void addEffect(const std::vector<std::string>& frames, engine::Vec2 at, engine::Vec2 flight);
  engine::Node& stage();
  RoleFigure& role_;
  const float size_;  // of the figure
  engine::Weak<engine::Node> stage_;
  bool mIsSkillAttack = false, isLoading_ = false;
};

}  // namespace game
