// Friends of the player's, as pictures have them: each in clothes of her own, some with a bowl of wine.
#pragma once
#include <string_view>

#include "game/ui/rolefigure.h"

namespace game {

inline constexpr std::string_view kFriendsClothes[] = {"220040310-1", "220030310-1", "220020110-1",
                                                       "220060410-1"};
// Without clothes she wears what the player does.
RoleFigure& addFriend(engine::Node& place, bool facesRight, float size, std::string_view clothes = {});
RoleFigure& addToast(engine::Node& place, bool facesRight, float size, std::string_view clothes = {});

}  // namespace game
