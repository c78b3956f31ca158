// What the stalls of the market share: the people who keep them, the signs of their pages, the purse.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/figure/figure.h"
#include "game/ui/radiomenu.h"

namespace game {

// Looks to the right. Says the words once, a moment after the screen has opened; none says nothing.
struct Keeper {
  std::string_view skeleton, words = {}, animation = "talk";
  float size = 2;
  engine::Vec2 wordsAt{12, 462};  // from his feet
};
engine::Figure& standKeeper(engine::Node& place, engine::Vec2 feet, const Keeper& keeper);

RadioMenu& hangSigns(engine::Node& content, const std::vector<std::string>& captions);  // below the eaves

// The player's money, for scenes without a top bar that shows it. To be called once the screen has entered.
void showPurse(engine::Node& place);

}  // namespace game
