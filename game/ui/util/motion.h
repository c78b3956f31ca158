// Numbers that count to their target, a window that grows, and things that fly somewhere.
#pragma once
#include <cstdint>
#include <functional>

#include "engine/widget/widget.h"

namespace game::UIUtil {

void rollLabel(engine::Label* label, int64_t target, double duration = 0.5);
void progressTo(engine::LoadingBar* bar, double duration, double target);
void dlgPopupAnimation(engine::Node& node);  // grows out of the middle of the screen
// Flies along a curve to the middle of the destination, or beside that; it may move or go.
void follow(engine::Node& node, engine::Node& destination, double duration,
            std::function<void()> done = nullptr, engine::Vec2 beside = {});

}  // namespace game::UIUtil
