/*
 * Turns loosely typed values into bounded numbers, pairs and colours, each with a fallback.
 */
#include "engine/widget/read.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine::read {

float number(const Value& v, float fallback) {
  const double n = v.number(fallback);
  return std::isfinite(n) ? float(std::clamp(n, double(-kMost), double(kMost))) : fallback;
}

Vec2 pair(const Value& v, Vec2 fallback) {
  if (v.isNone()) return fallback;
  if (!v.isList()) return {number(v, fallback.x), number(v, fallback.y)};
  return {number(v.at(0), fallback.x), number(v.at(1), fallback.y)};
}

Color color(const Value& v, Color fallback) {
  const std::string text = v.text();
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return fallback;
  uint32_t bits = 0;
  const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
  // Parsing stops at the first bad digit, so "#12345g" is caught by its end.
  if (error != std::errc() || end != text.data() + text.size()) return fallback;
  // With eight digits the lowest byte is split off: "#ff800040" gives ff8000 and 40.
  return text.size() == 7 ? Color::hex(bits) : Color::hex(bits >> 8, uint8_t(bits));
}

}  // namespace engine::read
