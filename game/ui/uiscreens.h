// The dialogs of this room that others open by name.
#pragma once

namespace game {

void addUiScreens();  // once, at start

}  // namespace game
