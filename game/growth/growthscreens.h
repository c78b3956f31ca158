// The screens of growing, by name: character, bag, forge, skills, achievements.
#pragma once

namespace game {

void addGrowthScreens();  // once, at start

}  // namespace game
