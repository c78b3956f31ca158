/*
 * Cuts convex polygons down to what lies inside a convex outline. Outline::set makes the outline
 * from a transformed rectangle, and cutBy narrows it by another. Quads whose sides follow the axes
 * can take the cheaper cutUpright, while cut handles any convex polygon edge by edge.
 */
#include "engine/draw/outline.h"

#include <algorithm>

namespace engine {
namespace {

Vertex between(const Vertex& p, const Vertex& q, float t) {
  // The added 0.5 rounds to nearest: from 10 to 20 at 0.25 gives 13.
  const auto mix = [t](uint8_t a, uint8_t b) { return uint8_t(float(a) + (float(b) - float(a)) * t + 0.5f); };
  return {p.x + (q.x - p.x) * t, p.y + (q.y - p.y) * t, p.u + (q.u - p.u) * t, p.v + (q.v - p.v) * t,
          mix(p.r, q.r),         mix(p.g, q.g),         mix(p.b, q.b),         mix(p.a, q.a)};
}
Vec2 between(Vec2 p, Vec2 q, float t) { return p + (q - p) * t; }

// One edge after the other.
template <class Point>
void cutByEdges(std::vector<Point>& polygon, const std::vector<Vec2>& edges) {
  // Kept between calls to reuse its memory, and swapped with the polygon's own after each edge;
  // calls for one point type must not overlap.
  static std::vector<Point> rest;
  for (size_t i = 0; i < edges.size() && !polygon.empty(); ++i) {
    const Vec2 from = edges[i], along = edges[(i + 1) % edges.size()] - from;
    // Cross product: positive to the left of the edge, which is inside only while the outline runs
    // counter-clockwise.
    const auto inside = [&](const Point& p) { return along.x * (p.y - from.y) - along.y * (p.x - from.x); };
    rest.clear();
    for (size_t k = 0; k < polygon.size(); ++k) {
      const Point &p = polygon[k], &q = polygon[(k + 1) % polygon.size()];
      const float a = inside(p), b = inside(q);
      if (a >= 0) rest.push_back(p);
      // A point exactly on the edge was already kept above, so the strict signs avoid a duplicate.
      // With a = 3 and b = -1 the crossing lies at 0.75.
      if ((a > 0 && b < 0) || (a < 0 && b > 0)) rest.push_back(between(p, q, a / (a - b)));
    }
    polygon.swap(rest);
  }
}

Rect boundsOf(const std::vector<Vec2>& points) {
  if (points.empty()) return {};
  float left = 1e9f, right = -1e9f, bottom = 1e9f, top = -1e9f;
  for (const Vec2 p : points) {
    left = std::min(left, p.x), right = std::max(right, p.x);
    bottom = std::min(bottom, p.y), top = std::max(top, p.y);
  }
  return {left, bottom, right - left, top - bottom};
}

}  // namespace

void Outline::set(const Affine& t, Size size) {
  corners = {t.apply({0, 0}), t.apply({size.width, 0}), t.apply({size.width, size.height}),
             t.apply({0, size.height})};
  // A mirroring transform turns the order clockwise, which would swap inside and outside.
  if (t.a * t.d - t.b * t.c < 0) std::reverse(corners.begin(), corners.end());
  // Quarter turns count as upright too.
  upright = (t.b == 0 && t.c == 0) || (t.a == 0 && t.d == 0);
  bounds = boundsOf(corners);
}

void Outline::cutBy(const Outline& other) {
  cutByEdges(corners, other.corners);
  upright = upright && other.upright;
  bounds = boundsOf(corners);
}

bool cutUpright(Vertex (&c)[4], const Rect& b) {
  if (c[0].x != c[2].x || c[1].x != c[3].x || c[0].y != c[1].y || c[2].y != c[3].y) return false;
  const auto along = [&](float Vertex::*axis, size_t near, size_t far, size_t near2, size_t far2, float low,
                         float high) {
    // Copies, because moving the near corner must not change the line on which the far one is
    // interpolated.
    const Vertex p = c[near], q = c[far], p2 = c[near2], q2 = c[far2];
    for (const auto& [corner, other] : {std::pair{near, near2}, {far, far2}}) {
      const float place = std::clamp(c[corner].*axis, low, high);
      if (place == c[corner].*axis) continue;
      const float t = (place - p.*axis) / (q.*axis - p.*axis);
      c[corner] = between(p, q, t), c[other] = between(p2, q2, t);
      // Written directly, as interpolation may be off by a rounding error and both corners must
      // share exactly the same value.
      c[corner].*axis = c[other].*axis = place;
    }
  };
  along(&Vertex::x, 0, 1, 2, 3, b.left(), b.right());
  along(&Vertex::y, 0, 2, 1, 3, b.bottom(), b.top());
  return true;
}

void cut(std::vector<Vertex>& polygon, const Outline& outline) { cutByEdges(polygon, outline.corners); }

}  // namespace engine
