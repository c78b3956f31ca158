// Lets the items of the game fall onto the field. Once at start.
#pragma once

namespace game {

void bindBattleThings();

}  // namespace game
