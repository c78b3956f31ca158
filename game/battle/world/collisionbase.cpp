/*
 * Ties a node on the field to its physics body. init() asks the class for a body, setBody() links
 * the two both ways, and the world's contacts then arrive at the virtual handlers with the other
 * body already turned into its object. After that update() copies the place one way or the other,
 * as the mode says.
 */
#include "game/battle/world/collisionbase.h"

#include <cmath>
#include <utility>

namespace game {
using namespace engine;
namespace {

// Also of one that has just taken itself away: who was struck by it still hears by what.
CollisionBaseEx* objectOf(const Body* body) {
  return body ? static_cast<CollisionBaseEx*>(body->user) : nullptr;
}

}  // namespace

CollisionBaseEx::~CollisionBaseEx() { destroyBody(); }

void CollisionBaseEx::init() {
  setBody(onCreateBody());
  setUpdates(true);
}

void CollisionBaseEx::update(double) {
  if (!hasBody()) return;
  if (mUpdateMode == UPDATE_MODE_BODY_TO_NODE) setPosition(mBody->position());
  if (mUpdateMode == UPDATE_MODE_NODE_TO_BODY) setBodyPosition(position());
}

void CollisionBaseEx::setBody(BodyRef body) {
  if (body == mBody) return;
  destroyBody();
  mBody = std::move(body);
  if (!mBody) return;
  // objectOf() reads this pointer back, so whatever is stored here has to be a CollisionBaseEx.
  mBody->user = this;
  mBody->setNode(this);
  mBody->setHandler({[this](Contact& contact, Body* other) { onContactBegin(contact, objectOf(other)); },
                     [this](Contact& contact, Body* other) { onContactEnd(contact, objectOf(other)); },
                     [this](Contact& contact, Body* other) { onPreSolve(contact, objectOf(other)); }});
}

BodyRef CollisionBaseEx::floatingBox(Vec2 center, Size half, const BodyKind& kind, Vec2 at) {
  FixtureOptions options = kind.options();
  options.dynamic = true;
  BodyRef body = world().centredBox(center, half, options, at);
  body->setGravityScale(0);
  return body;
}

void CollisionBaseEx::reCreateBody() {
  doNextFrame([this] {
    if (!hasBody()) return;
    mBody->setActive(false);
    mBody->setActive(true);
  });
}

void CollisionBaseEx::destroyBody() {
  // mBody is emptied before destroy() runs, so hasBody() is already false by then and a second
  // call does nothing.
  if (const BodyRef body = std::exchange(mBody, nullptr)) body->destroy();
}

void CollisionBaseEx::setBodyPosition(Vec2 point) {
  if (hasBody()) mBody->setPosition(point);
}

void CollisionBaseEx::setBodyAngle(float radians) {
  if (hasBody()) mBody->setAngle(radians);
}

void CollisionBaseEx::setGroundPos(float v) {
  groundPos = v;
  // Ground 100 gives z 899 and ground 200 gives 799, so the lower one covers the higher.
  setZ(999 - v);
}

bool isDepthContact(const CollisionBaseEx& a, const CollisionBaseEx& b) {
  // With the default areas of 1, grounds 10 and 12 still meet, while 10 and 13 don't.
  return std::abs(a.getGroundPos() - b.getGroundPos()) <= a.getGroundArea() + b.getGroundArea();
}

}  // namespace game
