// How windows come and go: a short slide upwards into their place, and a quick fade out.
#pragma once
#include "engine/draw/sprite.h"

namespace game {

// Darkens all of the screen, wherever the window stands or slides. To be added before what it shows.
engine::ColorLayer& dimBelow(engine::Node& window, double opacity = 100);
void openSoftly(engine::Node& window);
void closeSoftly(engine::Node& window);  // it is gone at once; what fades is only its picture

}  // namespace game
