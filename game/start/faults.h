// Errors that nothing caught: the game goes on, the log keeps them, and who develops or tests it is told.
#pragma once

namespace game {

void bindFaults();  // once, at start

}  // namespace game
