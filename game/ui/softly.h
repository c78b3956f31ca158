// How windows come and go: a short slide upwards into their place, and a quick fade out.
#pragma once
#include "engine/scene/node.h"

namespace game {

void openSoftly(engine::Node& window);
void closeSoftly(engine::Node& window);  // it is gone at once; what fades is only its picture

}  // namespace game
