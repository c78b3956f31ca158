// What players see and do of one another through the web service.
#pragma once
#include <string_view>

#include "engine/scene/node.h"

namespace game::UIUtil {

// Fetches the words of the screen that is open (GameDataMgr::setCurBulletScreenId) and lets them fly over the
// target.
void requestScreenDataFromServer(engine::Node& target);
// Likes a player in a ranking, which earns a little premium money whatever the service makes of it.
void doThumbsUp(std::string_view userId, int ranking);

}  // namespace game::UIUtil
