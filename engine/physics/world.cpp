/*
 * Builds bodies with their fixtures, runs the physics step and tells handlers of the contacts it
 * found. A step first moves bodies to the nodes they follow, then lets the library run while
 * note() and putOff() fill one queue, then delivers that queue and moves nodes to their bodies.
 * The stepping flag steers this: while it is set, contacts and changes wait in events; otherwise
 * contacts that end go to ended and are told at once by deliverEnded(). The list of bodies owns
 * them, and each body knows its index in it.
 */
#include "engine/physics/world.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "engine/base/log.h"
#include "engine/physics/impl.h"
#include "engine/scene/director.h"

namespace engine {
namespace {

constexpr float kMostMetres = 1e5f;

b2BodyType typeOf(const FixtureOptions& o, bool dynamic) {
  return o.dynamic.value_or(dynamic) ? b2_dynamicBody : b2_staticBody;
}

b2PolygonShape boxShape(Vec2 center, Size half) {
  b2PolygonShape shape;
  const auto side = [](float pixels) {
    // Half sides of zero or less become the library's slop, 0.005 m or 0.16 pixels, as a box
    // without width would have sides of no length.
    return std::clamp(pixels / kPixelsPerMetre, b2_linearSlop, kMostMetres);
  };
  shape.SetAsBox(side(half.width), side(half.height), toMetres(center), 0);
  return shape;
}

// The library aborts on anything but 3 to 8 corners round a convex area.
bool polygonShape(const std::vector<Vec2>& corners, b2PolygonShape& shape) {
  std::vector<b2Vec2> points;
  for (const Vec2 c : corners) {
    if (!std::isfinite(c.x) || !std::isfinite(c.y)) return false;
    const b2Vec2 p = toMetres(c);
    // Corners that nearly coincide are dropped here, because the library welds them itself and
    // could end up with fewer than three after the count below was passed.
    if (points.empty() || b2Distance(points.back(), p) > b2_linearSlop) points.push_back(p);
  }
  // A closed list repeats its first corner at the end: a square given with five points goes on
  // with four.
  if (points.size() > 1 && b2Distance(points.front(), points.back()) <= b2_linearSlop) points.pop_back();
  const size_t n = points.size();
  if (n < 3 || n > b2_maxPolygonVertices) return false;
  float area = 0;
  int left = 0, right = 0,
      turns = 0;  // turns: how often the way goes back in x; a star's goes more than twice
  for (size_t i = 0; i < n; ++i) {
    const b2Vec2 p = points[i], q = points[(i + 1) % n], r = points[(i + 2) % n];
    // Sums triangles that fan out from the first corner; the sign depends on the direction, which
    // is why abs() is taken later. A square of 32 pixels is 1 by 1 metre and gives 0 + 0.5 + 0.5 +
    // 0 = 1.
    area += b2Cross(p - points[0], q - points[0]) / 2;
    // The bend at q: a convex way bends to one side only. Corners on a straight line count for
    // neither side and are tolerated.
    const float bend = b2Cross(q - p, r - q);
    if (bend > 1e-6f) ++left;
    if (bend < -1e-6f) ++right;
    if ((q.x > p.x) != (r.x > q.x)) ++turns;
  }
  if ((left && right) || turns > 2 || std::abs(area) < 1e-3f) return false;
  shape.Set(points.data(), int32(n));
  return true;
}

}  // namespace

// --- the wrapper's inside ---

BodyRef World::Impl::make(b2BodyType type, Vec2 at, bool bullet) {
  auto impl = std::make_unique<Body::Impl>();
  impl->world = this;
  // The constructor is private, so make_shared can't be used. Inside a step this handle is
  // returned without a library body: it answers as one that is gone, and attach() refuses it.
  BodyRef body(new Body(std::move(impl)));
  if (stepping) {
    logError("a body was asked for inside the physics step; use afterStep");
    return body;
  }
  b2BodyDef def;
  def.type = type;
  def.position = toMetres(at);
  def.allowSleep = false;  // who stands still goes on meeting traps
  def.bullet = bullet;
  def.userData.pointer = reinterpret_cast<uintptr_t>(body.get());
  body->impl_->b2 = b2.CreateBody(&def);
  body->impl_->index = bodies.size();
  bodies.push_back(body);
  return body;
}

bool World::Impl::attach(Body& body, const b2Shape& shape, const FixtureOptions& o) {
  b2Body* b = body.impl_->b2;
  if (!b || stepping) return false;
  b2FixtureDef def;
  def.shape = &shape;
  def.isSensor = o.sensor;
  if (o.friction) def.friction = *o.friction;
  def.filter.groupIndex = int16(o.group);
  def.filter.categoryBits = o.category;
  def.filter.maskBits = o.mask;
  // Going through intptr_t keeps negative tags: -1 comes back as -1 when note() casts to int.
  def.userData.pointer = uintptr_t(intptr_t(o.tag));
  b->CreateFixture(&def);
  if (b->GetType() == b2_dynamicBody) {
    // Without a mass it would never be pushed out of a wall, with inertia it would turn.
    const b2MassData mass{1, b2Vec2(0, 0), 0};
    b->SetMassData(&mass);
  }
  return true;
}

void World::Impl::destroy(Body& body) {
  // Cleared before the library is called, so that handlers told below already find the body gone.
  b2Body* b = std::exchange(body.impl_->b2, nullptr);
  // The list may hold the last reference, and note() still needs the body while DestroyBody ends
  // its contacts. The last body then fills the gap: removing B from A, B, C, D leaves A, D, C,
  // with D's index set to 1.
  const BodyRef kept = std::move(bodies[body.impl_->index]);
  if (body.impl_->index + 1 < bodies.size()) {
    bodies[body.impl_->index] = std::move(bodies.back());
    bodies[body.impl_->index]->impl_->index = body.impl_->index;
  }
  bodies.pop_back();
  b2.DestroyBody(b);
  deliverEnded();
}

// A node that was never added has no exit that would end its body.
void World::Impl::destroyOrphans() {
  for (size_t i = 0; i < bodies.size();)
    if (bodies[i]->impl_->bound && !bodies[i]->impl_->node)
      destroy(*bodies[i]);  // the last takes its place
    else
      ++i;
}

// Copies what handlers will need, since the library may have freed the contact by the time they
// are told; source is kept just to be compared. The references keep both handles alive until then.
void World::Impl::note(Event::Kind kind, b2Contact* contact) {
  b2Fixture *f = contact->GetFixtureA(), *g = contact->GetFixtureB();
  Event event{
      kind,   owner(f->GetBody())->shared_from_this(), owner(g->GetBody())->shared_from_this(), {}, {},
      contact};
  event.contact.myTag = int(f->GetUserData().pointer);
  event.contact.otherTag = int(g->GetUserData().pointer);
  event.contact.sensor = f->IsSensor() || g->IsSensor();
  if (!event.contact.sensor && kind == Event::Kind::Begin) {
    b2WorldManifold manifold;
    contact->GetWorldManifold(&manifold);
    event.contact.point = toPixels(manifold.points[0]);
    event.contact.normal = {manifold.normal.x, manifold.normal.y};
  }
  (stepping ? events : ended).push_back(std::move(event));
}

namespace {

Contact mirrored(const Contact& c) {
  return {c.otherTag, c.myTag, c.point, c.normal * -1, c.sensor, c.enabled};
}

void call(const std::function<void(Contact&, Body*)>& handler, Contact& contact, Body* other) {
  if (!handler) return;
  const auto f = handler;  // it may set another one in its place
  director().guarded([&] { f(contact, other); });
}

}  // namespace

void World::Impl::tell(Event& e) {
  if (e.kind == Event::Kind::None) return;
  if (e.kind == Event::Kind::Call) return director().guarded(e.call);
  const bool begin = e.kind == Event::Kind::Begin;
  // An earlier handler or queued call may have ended one of them since the step.
  if (begin && (!e.a->exists() || !e.b->exists())) return;
  // Made before A's handler runs, so what A changes in its contact doesn't reach B.
  Contact other = mirrored(e.contact);
  if (e.a->exists()) {
    call(begin ? e.a->impl_->handler.begin : e.a->impl_->handler.end, e.contact,
         begin || e.b->exists() ? e.b.get() : nullptr);
  }
  // B still hears of an A that has just taken itself away.
  if (e.b->exists()) {
    // Asked again after A's handler, which may have destroyed B.
    call(begin ? e.b->impl_->handler.begin : e.b->impl_->handler.end, other,
         begin || e.a->exists() ? e.a.get() : nullptr);
  }
}

void World::Impl::PreSolve(b2Contact* contact, const b2Manifold*) {
  b2Fixture *f = contact->GetFixtureA(), *g = contact->GetFixtureB();
  Body *a = owner(f->GetBody()), *b = owner(g->GetBody());
  // Comes for solid pairs in each step, so the manifold is worked out only if someone listens.
  if (!a->impl_->handler.preSolve && !b->impl_->handler.preSolve) return;
  b2WorldManifold manifold;
  contact->GetWorldManifold(&manifold);
  Contact c{int(f->GetUserData().pointer),
            int(g->GetUserData().pointer),
            toPixels(manifold.points[0]),
            {manifold.normal.x, manifold.normal.y},
            false,
            true};
  call(a->impl_->handler.preSolve, c, b);
  // A's answer goes along to B, who has the last word: if A says false and B has no handler, the
  // contact stays off for this step.
  c = mirrored(c);
  call(b->impl_->handler.preSolve, c, a);
  contact->SetEnabled(c.enabled);
}

void World::Impl::deliver() {
  while (told < events.size()) {
    // Moved out and counted before it is told: a handler may queue more, which can move the
    // vector's contents, and deliverEnded() must search only what still waits.
    Event e = std::move(events[told++]);
    tell(e);
  }
  events.clear();
  told = 0;
}

// Of a contact whose beginning still waits to be told, nobody hears at all: who counts them stays right.
void World::Impl::deliverEnded() {
  // The list is emptied first, because a handler may destroy another body and come back here. The
  // search runs from the newest event down to told: with five events and two told, it looks at
  // indexes 4, 3 and 2. A match there silences both the beginning and this end.
  for (Event& e : std::exchange(ended, {})) {
    size_t i = events.size();
    while (i > told && (events[i - 1].kind != Event::Kind::Begin || events[i - 1].source != e.source)) --i;
    if (i > told)
      events[i - 1].kind = Event::Kind::None;
    else
      tell(e);
  }
}

void World::Impl::follow(Body::Follow way) {
  for (const BodyRef& body : bodies) {
    if (body->follow != way) continue;
    Node* node = body->impl_->node.get();
    // A paused node and its body are not matched in either direction until it goes on.
    if (!node || node->isPaused()) continue;
    if (way == Body::Follow::NodeFollowsBody) {
      node->setPosition(body->position());
    } else {
      body->setPosition(node->position());
    }
  }
}

// --- what the game sees ---

World::World() : impl_(std::make_unique<Impl>()) { impl_->b2.SetContactListener(impl_.get()); }
// Ends the bodies while the library's world still stands. Handles that outlive it hold no library
// body, so their methods don't reach for the world.
World::~World() { clear(); }

World& world() {
  static World world;
  return world;
}

BodyRef World::edge(Vec2 from, Vec2 to, const FixtureOptions& o) { return ground({from, to}, o); }

BodyRef World::ground(const std::vector<Vec2>& points, const FixtureOptions& o) {
  const BodyRef body = impl_->make(b2_staticBody, {}, false);
  for (size_t i = 1; i < points.size(); ++i) {
    const b2Vec2 from = toMetres(points[i - 1]), to = toMetres(points[i]);
    // Written as a negation so that a distance that is not a number is skipped too.
    if (!(b2Distance(from, to) > b2_linearSlop)) continue;  // maps repeat points
    b2EdgeShape shape;
    shape.SetTwoSided(from, to);
    impl_->attach(*body, shape, o);
  }
  return body;
}

BodyRef World::polygon(const std::vector<Vec2>& corners, const FixtureOptions& o) {
  const BodyRef body = impl_->make(b2_staticBody, {}, false);
  b2PolygonShape shape;
  if (polygonShape(corners, shape)) {
    impl_->attach(*body, shape, o);
  } else {
    // The caller still gets a body that exists, but without a fixture it meets nobody.
    logOnce("a polygon of " + std::to_string(corners.size()) + " corners is not convex or has too many");
  }
  return body;
}

BodyRef World::circle(Vec2 center, float radius, const FixtureOptions& o) {
  const BodyRef body = impl_->make(typeOf(o, true), center, o.bullet);
  b2CircleShape shape;
  shape.m_radius = std::clamp(radius / kPixelsPerMetre, b2_linearSlop, kMostMetres);
  impl_->attach(*body, shape, o);
  return body;
}

BodyRef World::box(Vec2 at, Size size, const FixtureOptions& o) {
  const BodyRef body = impl_->make(typeOf(o, true), at, o.bullet);
  // The shape is shifted so that the anchor falls on the body's place: size 40 by 60 with anchor
  // (0.5, 0) puts the centre at (0, 30), and the box stands on its place.
  const Vec2 center{(0.5f - o.anchor.x) * size.width, (0.5f - o.anchor.y) * size.height};
  impl_->attach(*body, boxShape(center, {size.width / 2, size.height / 2}), o);
  return body;
}

BodyRef World::centredBox(Vec2 center, Size half, const FixtureOptions& o, Vec2 at) {
  const BodyRef body = impl_->make(typeOf(o, false), at, o.bullet);
  impl_->attach(*body, boxShape(center, half), o);
  return body;
}

BodyRef World::role(Vec2 at, Size size, const FixtureOptions& o) {
  // Dynamic whatever the options say; the anchor isn't read either, as the bottom's middle is the
  // body's place.
  const BodyRef body = impl_->make(b2_dynamicBody, at, o.bullet);
  impl_->attach(*body, boxShape({0, size.height / 2}, {size.width / 2, size.height / 2}), o);
  return body;
}

void World::step(double seconds, int velocityIterations, int positionIterations) {
  if (impl_->stepping) return logError("a physics step inside the physics step");
  impl_->destroyOrphans();
  // Before the step, so that contacts are found at the nodes' present places.
  impl_->follow(Body::Follow::BodyFollowsNode);
  impl_->stepping = true;
  // A negative time, or one that is not a number, counts as zero.
  impl_->b2.Step(seconds > 0 ? float(seconds) : 0, velocityIterations, positionIterations);
  // Must be cleared before delivery: a queued destroy() would otherwise find a step running and
  // queue itself again without end.
  impl_->stepping = false;
  impl_->deliver();
  impl_->follow(Body::Follow::NodeFollowsBody);
}

void World::afterStep(std::function<void()> f) {
  if (!impl_->stepping) return f();
  // Shares the queue with the contacts, so f runs after those noted before it and ahead of those
  // noted later.
  impl_->events.push_back({Impl::Event::Kind::Call, {}, {}, {}, std::move(f)});
}

void World::clear() {
  if (impl_->stepping) return afterStep([this] { clear(); });
  // A pass of its own before any body is destroyed, since the end of one body is also told to
  // those it touches.
  for (const BodyRef& body : impl_->bodies) {
    body->impl_->handler = {};  // nobody hears of this
    body->impl_->node.reset();
  }
  while (!impl_->bodies.empty()) impl_->destroy(*impl_->bodies.back());
}

void World::setGravity(Vec2 metres) { impl_->b2.SetGravity({metres.x, metres.y}); }

int World::bodies() const { return int(impl_->bodies.size()); }

// Takes the bits of the floats in the order of the list. Destroying a body moves the last one into
// its place, so the same bodies in another order give another number.
uint64_t World::hash() const {
  uint64_t hash = 0xcbf29ce484222325;
  const auto add = [&](float f) { hash = (hash ^ std::bit_cast<uint32_t>(f)) * 0x100000001b3; };
  for (const BodyRef& body : impl_->bodies) {
    const b2Body& b = *body->impl_->b2;
    for (const float f : {b.GetPosition().x, b.GetPosition().y, b.GetAngle(), b.GetLinearVelocity().x,
                          b.GetLinearVelocity().y}) {
      add(f);
    }
  }
  return hash;
}

}  // namespace engine
