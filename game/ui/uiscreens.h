// What this room brings at start: its dialogs, by name, and the common pictures.
#pragma once

namespace game {

void addUiScreens();  // once, at start
void loadKit();  // the pictures that every screen is made of; again after an update, with all else that was
                 // kept

}  // namespace game
