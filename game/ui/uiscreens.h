// What this room brings at start: its dialogs and places, by name, and the common pictures.
#pragma once

namespace game {

void addUiScreens();  // once, at start
// The pictures that every screen is made of. After an update it forgets all that was kept of the old ones.
void loadKit();

}  // namespace game
