// What the stalls of the market share: the signs of their pages, the purse.
#pragma once
#include <string>
#include <vector>

#include "game/ui/radiomenu.h"

namespace game {

RadioMenu& hangSigns(engine::Node& content, const std::vector<std::string>& captions);  // below the eaves

// The player's money, for scenes without a top bar that shows it. To be called once the screen has entered.
void showPurse(engine::Node& place);

}  // namespace game
