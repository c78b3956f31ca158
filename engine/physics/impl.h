// The physics library behind the wrapper; no other folder sees it.
#pragma once
#include <box2d/box2d.h>

#include <vector>

#include "engine/physics/world.h"

namespace engine {

inline constexpr float kPixelsPerMetre = 32;
inline b2Vec2 toMetres(Vec2 p) { return {p.x / kPixelsPerMetre, p.y / kPixelsPerMetre}; }
inline Vec2 toPixels(b2Vec2 v) { return {v.x * kPixelsPerMetre, v.y * kPixelsPerMetre}; }
inline Body* owner(b2Body* b) { return reinterpret_cast<Body*>(b->GetUserData().pointer); }

struct Body::Impl {
  World::Impl* world = nullptr;
  b2Body* b2 = nullptr;  // none once it is gone
  size_t index = 0;      // in the world's list
  ContactHandler handler;
  Weak<Node> node;
  int binding = 0;     // counts the nodes that it had
  bool bound = false;  // has one now
};

struct World::Impl : b2ContactListener {
  struct Event {
    enum class Kind { None, Begin, End, Call } kind;
    BodyRef a, b;
    Contact contact;  // as A sees it
    std::function<void()> call;
    const b2Contact* source = nullptr;
  };

  b2World b2{b2Vec2(0, -15)};
  std::vector<BodyRef> bodies;
  std::vector<Event> events;  // what the step has found, told in this order when it is over
  size_t told = 0;            // of them
  std::vector<Event> ended;   // contacts of a body that has just gone, told at once
  bool stepping = false;

  BodyRef make(b2BodyType type, Vec2 at, bool bullet);
  bool attach(Body& body, const b2Shape& shape, const FixtureOptions& o);
  void destroy(Body& body);
  void destroyOrphans();
  void deliver();
  void deliverEnded();
  // The library moves and ends nothing inside a step: false when none runs, else f comes after it.
  template <class F>
  bool putOff(Body& body, F f) {
    if (stepping) {
      events.push_back({Event::Kind::Call, {}, {}, {}, [self = body.shared_from_this(), f] { f(*self); }});
    }
    return stepping;
  }
  void follow(Body::Follow way);

  void BeginContact(b2Contact* contact) override { note(Event::Kind::Begin, contact); }
  void EndContact(b2Contact* contact) override { note(Event::Kind::End, contact); }
  void PreSolve(b2Contact* contact, const b2Manifold* old) override;

 private:
  void note(Event::Kind kind, b2Contact* contact);
  void tell(Event& event);
};

}  // namespace engine
