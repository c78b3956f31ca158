// A boss is announced: his picture and his name over the whole screen.
#pragma once
#include <functional>
#include <string_view>

#include "engine/scene/node.h"

namespace game {

// Calls back when it is over; at once for whom there is no banner.
void showBossComing(engine::Node& scene, std::string_view boss, std::function<void()> end);

}  // namespace game
