// A skill that acts by itself, without animation or input: strikes and heals about its fighter for as long as
// the record's counts allow.
#pragma once
#include "game/battle/fighter/character.h"

namespace game {

class SkillRuntime : public SkillTimer {
 public:
  SkillRuntime(CharacterBase& c, SkillRef skill) : me(c), skill_(std::move(skill)) {}
  bool update(double seconds) override;

 private:
  // At most one beat a frame; the time beyond it is kept.
  struct Beat {
    double gathered = 0;
    int done = 0;
    bool isOver(int times) const { return times != -1 && done >= times; }
    bool pass(double seconds, double gap);
  };
  CharacterBase& me;
  SkillRef skill_;
  Beat hurt_, heal_;
};

}  // namespace game
