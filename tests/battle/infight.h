// Fighters on an open field with all that they know: skills, buffs, wills and powers. The clock runs along.
#pragma once
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "tests/battle/onfield.h"
#include "tests/engine/byhand.h"

namespace game {

class InFight : public OnField, protected ByHand {
 protected:
  void SetUp() override {
    OnField::SetUp();
    if (IsSkipped()) return;
    SkillBook::addSkills();
    addRoles();
  }
  using ByHand::run, ByHand::step;
};

}  // namespace game
