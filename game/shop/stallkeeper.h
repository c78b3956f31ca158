// Whoever keeps the stall stands in its bay and has a word for everyone who comes.
#pragma once
#include <string_view>

#include "engine/figure/figure.h"

namespace game {

// Looks to the goods at the right. Says the words once, a moment after the stall has opened.
engine::Figure& standInBay(engine::Node& content, std::string_view skeleton, engine::Vec2 feet,
                           std::string_view words, float size = 2);

}  // namespace game
