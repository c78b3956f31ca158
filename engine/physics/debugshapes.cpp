/*
 * Draws the fixtures of the world's bodies as thin outlines. A fixture becomes a row of points in
 * its body's own metres; outline moves them to the body's place and hands them on in pairs, and
 * line makes a filled bar in pixels of each pair.
 */
#include "engine/draw/canvas.h"
#include "engine/physics/impl.h"

namespace engine {
namespace {

constexpr Color kSolid = Color::hex(0x2e7d4f), kSensor = Color::hex(0xc0392b, 160);

// Turns the canvas so that its x axis runs along the line: from (0, 0) to (30, 40) pixels the
// length is 50, the direction (0.6, 0.8) and the bar 50 by 2.
void line(Canvas& canvas, b2Vec2 from, b2Vec2 to, Color color) {
  const Vec2 p = toPixels(from), way = toPixels(to) - p;
  const float length = way.length();
  // A line of no length has no direction and would divide by zero.
  if (length <= 0) return;
  const Affine before = canvas.toWorld;
  canvas.toWorld = before * Affine{way.x / length, way.y / length, -way.y / length, way.x / length, p.x, p.y};
  canvas.fill({0, -1, length, 2}, color);
  canvas.toWorld = before;
}

void outline(Canvas& canvas, const b2Fixture& fixture, const b2Transform& place) {
  const Color color = fixture.IsSensor() ? kSensor : kSolid;
  std::vector<b2Vec2> points;
  switch (fixture.GetType()) {
    case b2Shape::e_circle: {
      const auto* circle = static_cast<const b2CircleShape*>(fixture.GetShape());
      // Steps of 22.5 degrees; the seventeenth point meets the first and closes the ring.
      for (int i = 0; i <= 16; ++i) {
        const float angle = float(i) * b2_pi / 8;
        points.push_back(circle->m_p + circle->m_radius * b2Vec2(std::cos(angle), std::sin(angle)));
      }
      break;
    }
    case b2Shape::e_edge: {
      const auto* edge = static_cast<const b2EdgeShape*>(fixture.GetShape());
      points = {edge->m_vertex1, edge->m_vertex2};
      break;
    }
    case b2Shape::e_polygon: {
      const auto* polygon = static_cast<const b2PolygonShape*>(fixture.GetShape());
      points.assign(polygon->m_vertices, polygon->m_vertices + polygon->m_count);
      // The library doesn't repeat the first corner, so the last side would be missing.
      points.push_back(points.front());
      break;
    }
    default:
      return;
  }
  for (size_t i = 1; i < points.size(); ++i)
    line(canvas, b2Mul(place, points[i - 1]), b2Mul(place, points[i]), color);
}

}  // namespace

void DebugShapes::draw(Canvas& canvas) {
  for (const BodyRef& body : world().impl_->bodies) {
    const b2Body* b = body->impl_->b2;
    for (const b2Fixture* f = b->GetFixtureList(); f; f = f->GetNext())
      outline(canvas, *f, b->GetTransform());
  }
}

}  // namespace engine
