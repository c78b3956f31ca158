// The tavern's floors, panels and corners, by name. Plays have two words of their own there:
//
//   do quiet       nothing happens by chance on this visit; errands come back after the next talk
//   do event 1005  that does, if who tells it is on this floor
#pragma once

namespace game {

void addTavernScreens();  // once, at start

}  // namespace game
