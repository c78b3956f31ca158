// What the player's rules ask of the web service and of the statistics.
#pragma once

namespace game {

void bindOnline();  // once, at start

}  // namespace game
