// How windows come and go: a short slide upwards into their place, and a quick fade out.
#pragma once
#include "engine/scene/node.h"

namespace game {

void openSoftly(engine::Node& window);
// Gone after a moment in which it takes no touch any more. At once when it is not on the screen.
void closeSoftly(engine::Node& window);

}  // namespace game
