// Who plays with the keyboard needs no mouse for what is only read.
#pragma once
#include <functional>

#include "engine/scene/node.h"

namespace game::UIUtil {

// J and space do what a tap does, as long as no other window lies above this one.
void goOnByKeys(engine::Node& window, std::function<void()> goOn);

}  // namespace game::UIUtil
