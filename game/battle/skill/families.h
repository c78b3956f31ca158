// The attack functions, one file a family. Each adds its own under the names that tables use; addSkills()
// calls them all.
#pragma once
#include "game/battle/fighter/effects.h"
#include "game/battle/skill/spawn.h"

namespace game::SkillBook {

void addCombos();    // the player's blows with each weapon
void addHitPaths();  // plain blows of enemies

// What several families use.
void onTamerDashAttack(CharacterBase& c);  // a rush, without its dust

}  // namespace game::SkillBook
