#pragma once
#include <functional>

#include "engine/draw/sprite.h"
namespace game::Effect {
void onTrapHurted(engine::Node& trap, engine::Vec2 pos);
engine::Sprite& onOpenningBoxEffect(engine::Node& box, std::function<void()> then = nullptr);
}  // namespace game::Effect
