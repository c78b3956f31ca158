// The battles beside the story for a developer: what would open a menu that isn't there yet begins one at
// once.
#pragma once

namespace game {

void addTryBattles();  // after all screens

}  // namespace game
