// Likes in the rankings.
#pragma once
#include <string_view>

namespace game::UIUtil {

// Likes a player in a ranking, which earns a little premium money whatever the service makes of it. Once a
// day in each ranking.
void doThumbsUp(std::string_view userId, int ranking);

}  // namespace game::UIUtil
