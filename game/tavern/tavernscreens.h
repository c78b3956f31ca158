// The tavern's floors, panels and corners, by name.
#pragma once

namespace game {

void addTavernScreens();  // once, at start

}  // namespace game
