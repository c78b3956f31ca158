// Fighters on an open field with all that they know: skills, buffs, wills and powers. The clock runs along.
#pragma once
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "tests/battle/onfield.h"

namespace game {

class InFight : public OnField {
 protected:
  void SetUp() override {
    OnField::SetUp();
    if (IsSkipped()) return;
    SkillBook::addSkills();
    addRoles();
  }
  void step() {
    engine::clock().advance(1.0 / 60);
    engine::director().frame();
  }
  void run(double seconds) {
    for (long left = std::lround(seconds * 60); left > 0; --left) step();
  }
};

}  // namespace game
