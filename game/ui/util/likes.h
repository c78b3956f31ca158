// Likes in the rankings.
#pragma once
#include <string_view>

namespace game::UIUtil {

// Likes a player in a ranking, which earns a little premium money whatever the service makes of it.
void doThumbsUp(std::string_view userId, int ranking);

}  // namespace game::UIUtil
