// How a player's day begins: when he comes into the game, and again when the date changes while he is in it.
// Whatever is daily hangs here, in one order; nobody else begins any part of it.
#pragma once

namespace game::NewDay {

// Makes a record that was just loaded, or is still empty, ready for play and begins today. The second time on
// one day changes nothing.
void begin();

// For a game that is played over midnight or was left open until the morning: begins the day that has come
// meanwhile. False while it is still the same one.
bool beginIfDue();

}  // namespace game::NewDay
