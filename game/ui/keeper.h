// Somebody who stands beside a screen and keeps it: a merchant, a waiter, a storyteller.
#pragma once
#include <string_view>

#include "engine/figure/figure.h"

namespace game {

// Looks to the right. Says the words once, a moment after the screen has opened; none says nothing.
struct Keeper {
  std::string_view skeleton, words = {}, animation = "talk";
  float size = 2;
  engine::Vec2 wordsAt{12, 462};  // from his feet
};
engine::Figure& standKeeper(engine::Node& place, engine::Vec2 feet, const Keeper& keeper);

}  // namespace game
