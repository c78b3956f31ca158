// People of the market: whoever keeps the stall stands in its bay, others behind their wares. They have a
// word for everyone who comes.
#pragma once
#include <string_view>

#include "engine/figure/figure.h"

namespace game {

// Looks to the right. Says the words once, a moment after the screen has opened; none says nothing.
struct Keeper {
  std::string_view skeleton, words = {}, animation = "talk";
  float size = 2, wordsAt = 462;  // height of the words above his feet
};
engine::Figure& standKeeper(engine::Node& place, engine::Vec2 feet, const Keeper& keeper);

}  // namespace game
