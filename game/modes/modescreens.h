// The menus that choose a fight, and the rankings, by name.
#pragma once

namespace game {

void addModeScreens();  // once, at start

}  // namespace game
