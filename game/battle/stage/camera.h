// The camera follows somebody, softly, inside the field; it can be locked to one screen.
#pragma once
#include "engine/base/geometry.h"
#include "engine/base/owner.h"
#include "game/battle/world/field.h"

namespace game {

class Camera {
 public:
  explicit Camera(Field& field) : field_(field) {}
  void setFocusObject(engine::Node& node) { focusObj = node; }
  engine::Node* focus() const { return focusObj.get(); }
  void follow(double seconds);
  void lock(float width);  // on the present screen
  void unlock();
  void setFast(bool on);  // while a fall is shown closely

  engine::Vec2 cameraNode;          // the field's point at the screen's lower left
  engine::Vec2 offset{-500, -380};  // where the one it follows stands
  engine::Rect followRect{0, 0, engine::kScreen.width, engine::kScreen.height};

 private:
  Field& field_;
  engine::Weak<engine::Node> focusObj;
  double cameraSpeedX = 3, cameraSpeedY = 3;
};

}  // namespace game
