// Debug lines wait here and are printed one every 0.025 s, so that a burst never stops a frame.
#pragma once
#include <string_view>

namespace game::Util {

void log(std::string_view text);
void logLoop();  // starts the printing; a second start replaces the first

}  // namespace game::Util
