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
  void stepForward(double seconds);  // before the papers of the page, which would hide the stroke
  void addEffects(const Skill& skill);
  engine::Node& stage();
  RoleFigure& role_;
  const float size_;  // of the figure
  engine::Weak<engine::Node> stage_;
  bool mIsSkillAttack = false, isLoading_ = false;
  int forward_ = 0;  // so many movements and effects want her there
};

}  // namespace game
