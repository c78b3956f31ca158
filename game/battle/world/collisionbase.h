// Base of everything on the field that owns a body: ground, triggers, fighters, hit areas, things, traps.
//
// Contacts are told after the world has stepped, first to one body's object, then to the other's: a handler
// may do anything. Only the pre-solve answer comes inside the step; it may not touch bodies.
#pragma once
#include <functional>

#include "engine/physics/world.h"
#include "engine/scene/node.h"
#include "game/battle/world/tags.h"

namespace game {

class CollisionBaseEx : public engine::Node {
 public:
  ~CollisionBaseEx() override;
  enum UpdateMode { UPDATE_MODE_NONE = 1, UPDATE_MODE_BODY_TO_NODE = 2, UPDATE_MODE_NODE_TO_BODY = 3 };

  // Builds the body; a class sets what its body needs in its constructor, and overrides with this call first.
  void init() override;
  void update(double seconds) override;  // node and body follow each other

  virtual engine::BodyRef onCreateBody() { return nullptr; }  // for init(); or none
  // For it: a box that no gravity takes, since it goes where its object goes.
  static engine::BodyRef floatingBox(engine::Vec2 center, engine::Size half, const BodyKind& kind,
                                     engine::Vec2 at);
  void setBody(engine::BodyRef body);  // takes a new body over; the old one ends
  void reCreateBody();  // in the next frame all its contacts begin anew, with whoever stands in it
  void destroyBody();
  const engine::BodyRef& body() const { return mBody; }
  bool hasBody() const { return mBody && mBody->exists(); }

  // `other` is the object of the other body, or none.
  virtual void onContactBegin(engine::Contact&, CollisionBaseEx* /*other*/) {}
  virtual void onContactEnd(engine::Contact&, CollisionBaseEx* /*other*/) {}
  virtual void onPreSolve(engine::Contact&, CollisionBaseEx* /*other*/) {}

  UpdateMode GetUpdateMode() const { return mUpdateMode; }
  void SetUpdateMode(UpdateMode mode) { mUpdateMode = mode; }
  virtual void setBodyPosition(engine::Vec2 point);
  void setBodyAngle(float radians);
  // On this node, so it is lost with it. Without a delay: in the next frame.
  engine::Timer doNextFrame(std::function<void()> f, double delay = 0) { return after(delay, std::move(f)); }

  // The line on which it stands in the depth of the field: what stands lower on the screen is drawn in front.
  void setGroundPos(float v);
  float getGroundPos() const { return groundPos; }
  void setGroundArea(float v) { groundArea = v; }  // half its thickness
  float getGroundArea() const { return groundArea; }

  // Whose side it is on; CAMP_NONE for what takes no side.
  virtual Camp getCamp() const { return CAMP_NONE; }
  virtual bool isDead() const { return false; }
  // A blow that counts: by a friend for a planted spear, by the player's role for an obstacle's sensor.
  virtual void struck() {}

  Tag mTag = TAG_NONE;
  bool qteHide = false;  // not seen while the ultimate runs

 protected:
  engine::BodyRef mBody;
  UpdateMode mUpdateMode = UPDATE_MODE_NONE;
  float groundPos = 0, groundArea = 1;
};

// Whether two objects meet in depth, which their bodies know nothing of.
bool isDepthContact(const CollisionBaseEx& a, const CollisionBaseEx& b);

}  // namespace game
