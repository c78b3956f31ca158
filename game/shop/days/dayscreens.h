// Registers what waits for the player each day: sign-in, gifts, tasks, letters, the bells, friends.
#pragma once

namespace game {

void addDayScreens();

}  // namespace game
