// Values of layout files as numbers, points and colours. Whatever makes no sense gives the fallback.
#pragma once
#include "engine/base/geometry.h"
#include "engine/base/value.h"

namespace engine::read {

inline constexpr float kMost = 1e6f;  // larger numbers are damage

float number(const Value& v, float fallback = 0);
Vec2 pair(const Value& v, Vec2 fallback = {});     // one number stands for both
Color color(const Value& v, Color fallback = {});  // "#rrggbb" or "#rrggbbaa"

}  // namespace engine::read
