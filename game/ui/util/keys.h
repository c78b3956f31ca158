// Who plays with the keyboard needs no mouse for what is only read.
#pragma once
#include <functional>

#include "engine/scene/node.h"

namespace game::UIUtil {

// J and space do what a tap does, as long as no other window lies above this one. What comes up while she
// still strikes is closed by nobody unread: there a key counts after half a second without one.
enum class Keys { AtOnce, Rested };
void goOnByKeys(engine::Node& window, std::function<void()> goOn, Keys keys = Keys::AtOnce);

// For a page that is only read and has one way on: the back key takes it, too. It may come up after a fight.
void onlyWayOn(engine::Node& page, std::function<void()> goOn);

}  // namespace game::UIUtil
