// Who touches whom, and what keeps fighters on the ground. Everything in pixels; speeds in metres a second
// (32 px).
//
// Begin and end of contacts are queued during the step and delivered right after it: handlers may do
// anything. Pre-solve comes inside the step; it only reads, sets fields and answers, and puts everything else
// off with afterStep().
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/scene/node.h"

namespace engine {

class Body;

struct Contact {
  int myTag = 0, otherTag = 0;  // of the fixtures
  Vec2 point, normal;           // the normal points to the other; zero for sensors
  bool sensor = false;
  bool enabled = true;  // pre-solve: false lets them pass for this step
};

// What a physical object hears.
struct ContactHandler {
  std::function<void(Contact&, Body*other)> begin, end;  // other: none when it has gone
  std::function<void(Contact&, Body* other)> preSolve;   // solid pairs only, each step
};

struct FixtureOptions {
  bool sensor = false;
  std::optional<float> friction;
  int group = 0;  // equal and positive: always meet; negative: never
  uint16_t category = 1, mask = 0xFFFF;
  std::optional<bool> dynamic;
  bool bullet = false;
  Vec2 anchor{0.5f, 0.5f};
  int tag = 0;
};

// A handle that is safe to keep: after the end of its body it answers "gone" and does nothing. The world
// keeps a body until it is destroyed, whoever else holds the handle.
class Body : public std::enable_shared_from_this<Body> {
 public:
  ~Body();
  bool exists() const;
  void destroy();  // its contacts end at once
  Vec2 position() const;
  void setPosition(Vec2 p);  // keeps angle and speed; not swept
  float angle() const;       // radians
  void setAngle(float radians);
  Vec2 velocity() const;
  void setVelocity(Vec2 metresPerSecond);
  void setGravityScale(float scale);
  bool isActive() const;
  void setActive(bool on);
  void setHandler(ContactHandler handler);
  Node* node() const;        // whom it belongs to
  void setNode(Node* node);  // the body ends when the node leaves the tree
  int tag = 0;
  void* user = nullptr;
  // As the world steps, the node is put where the body is (place only), or the body where the node is.
  enum class Follow { No, NodeFollowsBody, BodyFollowsNode };
  Follow follow = Follow::No;

 private:
  friend class World;
  friend class DebugShapes;
  struct Impl;  // impl.h
  std::unique_ptr<Impl> impl_;
  explicit Body(std::unique_ptr<Impl> impl);
};
using BodyRef = std::shared_ptr<Body>;

class World {
 public:
  World();
  ~World();
  // Edges, grounds and polygons are static; circles and role bodies dynamic; boxes given by centre and half
  // sizes static.
  BodyRef edge(Vec2 from, Vec2 to, const FixtureOptions& o = {});
  BodyRef ground(const std::vector<Vec2>& points, const FixtureOptions& o = {});  // n points give n - 1 edges
  BodyRef polygon(const std::vector<Vec2>& corners, const FixtureOptions& o = {});
  BodyRef circle(Vec2 center, float radius, const FixtureOptions& o = {});
  BodyRef box(Vec2 at, Size size, const FixtureOptions& o = {});  // dynamic unless told otherwise
  // The box's centre from the body's place; static unless told otherwise.
  BodyRef centredBox(Vec2 center, Size half, const FixtureOptions& o = {}, Vec2 at = {});
  BodyRef role(Vec2 at, Size size, const FixtureOptions& o = {});  // dynamic, stands on its place

  void step(double seconds, int velocityIterations = 3, int positionIterations = 6);
  void afterStep(std::function<void()> f);  // at once when no step runs
  void clear();                             // all bodies; handles that are still held are harmless
  void setGravity(Vec2 metres);
  int bodies() const;
  uint64_t hash() const;  // of every place and speed: the same run, the same number

 private:
  friend class Body;
  friend class DebugShapes;
  struct Impl;  // impl.h
  std::unique_ptr<Impl> impl_;
};
World& world();

// Draws the outline of every fixture; sensors in another colour.
class DebugShapes : public Node {
 public:
  void draw(Canvas& canvas) override;
};

}  // namespace engine
