/*
 * Recognises a drawn stroke by comparing it with known ones. normal() brings each stroke to 32
 * points free of place and size, add() stores that form, and match() takes the known stroke with
 * the highest likeness(). Points are compared in the order they were drawn, so direction matters.
 */
#include "engine/system/strokes.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr size_t kPoints = 32;
constexpr float kSmallest = 20;  // pixels: less is a tap
constexpr double kApart = 0.5;   // mean distance, in sizes of the stroke, at which two have nothing in common

// The same number of points at even distances, about their middle, the longer side 1. Empty for a tap.
std::vector<Vec2> normal(const std::vector<Vec2>& points) {
  float length = 0;
  for (size_t i = 1; i < points.size(); ++i) length += (points[i] - points[i - 1]).length();
  if (!std::isfinite(length) || length < kSmallest) return {};
  std::vector<Vec2> even{points[0]};
  // 32 points have 31 gaps: a stroke of 620 pixels gets a point every 20.
  const float step = length / float(kPoints - 1);
  float left = step;
  for (size_t i = 1; i < points.size(); ++i) {
    Vec2 from = points[i - 1];
    float piece = (points[i] - from).length();
    while (piece >= left && even.size() < kPoints) {
      // With 30 pixels of the piece ahead and 20 left to go, the point lies two thirds along; the
      // remaining 10 count toward the next.
      from += (points[i] - from) * (left / piece);
      even.push_back(from);
      piece -= left;
      left = step;
    }
    left -= piece;
  }
  while (even.size() < kPoints) even.push_back(points.back());

  Vec2 middle, low = even[0], high = even[0];
  for (const Vec2 p : even) {
    middle += p * (1.f / float(kPoints));
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  }
  const float size = std::max(high.x - low.x, high.y - low.y);
  for (Vec2& p : even) p = (p - middle) * (1 / size);
  return even;
}

double likeness(const std::vector<Vec2>& a, const std::vector<Vec2>& b) {
  double best = 0;
  // Tries seven small turns and keeps the best, so a slightly tilted stroke still fits.
  for (int degrees = -15; degrees <= 15; degrees += 5) {
    const float angle = float(degrees) * 0.0174533f, c = std::cos(angle), s = std::sin(angle);
    double apart = 0;
    for (size_t i = 0; i < kPoints; ++i)
      apart += (Vec2{a[i].x * c - a[i].y * s, a[i].x * s + a[i].y * c} - b[i]).length();
    // A mean distance of 0.1 gives 0.8; from 0.5 on it is 0.
    best = std::max(best, 1 - apart / kPoints / kApart);
  }
  return best;
}

}  // namespace

void Strokes::add(const std::string& name, const std::vector<Vec2>& points) {
  // An older stroke of this name goes even when the new one is a mere tap and isn't stored.
  std::erase_if(known_, [&](const auto& stroke) { return stroke.first == name; });
  if (auto even = normal(points); !even.empty()) known_.emplace_back(name, std::move(even));
}

std::pair<std::string, double> Strokes::match(const std::vector<Vec2>& points) const {
  std::pair<std::string, double> best;
  const auto drawn = normal(points);
  if (drawn.empty()) return best;
  for (const auto& [name, stroke] : known_)
    if (const double fit = likeness(drawn, stroke); best.first.empty() || fit > best.second)
      best = {name, fit};
  return best;
}

}  // namespace engine
