/*
 * Keeps a list of points, oldest first, that age until they are dropped, and draws a band of quads
 * through them with a pointed tip at the newest. Age against fade_ sets both width and alpha, so
 * the band thins out towards its old end.
 */
#include "engine/draw/streak.h"

#include <algorithm>

#include "engine/draw/canvas.h"

namespace engine {

// fade is kept above zero because ages are divided by it.
Streak::Streak(float fade, float shortest, float width, Color color, std::string_view picture)
    : fade_(std::max(0.01f, fade)), shortest_(shortest), width_(width) {
  setColor(color);
  if (!picture.empty()) frame_ = pictures().find(picture);
  setMoves(true);
}

void Streak::addPoint(Vec2 at) {
  // Measured from the last point kept, so slow movement still adds one once it has come far
  // enough.
  if (points_.empty() || (at - points_.back().at).length() >= shortest_) points_.push_back({at, 0});
}

void Streak::motion(double seconds) {
  for (Point& point : points_) point.age += float(seconds);
  std::erase_if(points_, [&](const Point& point) { return point.age >= fade_; });
}

void Streak::draw(Canvas& canvas) {
  const size_t count = points_.size();
  if (count < 2) return;
  const Frame plain;
  const Frame& frame = frame_ ? *frame_ : plain;
  const Color tint = canvas.tint;
  // The band's two edges: across the way from the point before to the next one.
  const auto edge = [&](size_t i, float side) {
    // At either end the missing neighbour is replaced by the point itself.
    const Vec2 along = points_[std::min(i + 1, count - 1)].at - points_[i ? i - 1 : 0].at;
    const float length = std::max(0.001f, along.length()),
                half = width_ / 2 * (1 - points_[i].age / fade_) * side;
    return points_[i].at + Vec2{-along.y, along.x} * (half / length);
  };
  for (size_t i = 0; i + 1 < count; ++i) {
    const auto vertex = [&](size_t k, float side) {
      canvas.tint.a = uint8_t(float(tint.a) * (1 - points_[k].age / fade_));
      return canvas.corner(frame, edge(k, side), {float(k) / float(count - 1), side > 0 ? 1.f : 0.f});
    };
    canvas.quad(frame.texture.get(), {vertex(i, -1), vertex(i + 1, -1), vertex(i, 1), vertex(i + 1, 1)});
  }
  canvas.tint = tint;
  // The brush's point runs ahead.
  const Vec2 left = edge(count - 1, 1), right = edge(count - 1, -1), across = left - right;
  // across turned a quarter points forward, so the tip lies 0.9 of the band's present width ahead.
  // Using it twice below folds the quad into a triangle.
  const Vec2 tip = points_.back().at + Vec2{across.y, -across.x} * 0.9f;
  const Vertex last = canvas.corner(frame, tip, {1, 0.5f});
  canvas.quad(frame.texture.get(),
              {canvas.corner(frame, right, {1, 0}), last, canvas.corner(frame, left, {1, 1}), last});
}

}  // namespace engine
