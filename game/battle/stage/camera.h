// The camera follows somebody, softly, inside the field; it can be locked to one screen.
#pragma once
#include <optional>

#include "engine/base/geometry.h"
#include "engine/base/owner.h"
#include "game/battle/world/field.h"

namespace game {

class CharacterBase;

class Camera {
 public:
  explicit Camera(Field& field) : field_(field) {}
  void setFocusObject(engine::Node& node) { focusObj = node; }
  engine::Node* focus() const { return focusObj.get(); }
  void follow(double seconds);
  void lock(float width);  // on the present screen and so much beyond it
  void unlock();
  void show(float left);  // its left edge glides there and stays, whatever is locked …
  void followAgain();     // … until now; a lock holds where it has been led
  void setFast(bool on);  // while a fall is shown closely; afterwards it is calmer than before

  engine::Vec2 cameraNode;          // the field's point at the screen's lower left
  engine::Vec2 offset{-500, -380};  // where the one it follows stands
  engine::Rect followRect{0, 0, engine::kScreen.width, engine::kScreen.height};

  static constexpr float kThumb = 200;  // seen beyond the right end of a fight: buttons and a hand lie there
  static constexpr float kStick = 300;  // … and beyond the left end, where wave after wave comes to one field
  static double followSpeed;            // shares of the way a second, in all battles of a run
  std::optional<double> steadySpeed;    // where nobody fights, whatever a battle has left

 private:
  engine::Vec2 target(const engine::Node& followed) const;
  float held(float x, CharacterBase* role) const;
  Field& field_;
  engine::Weak<engine::Node> focusObj;
  std::optional<float> shown_;
  double cameraSpeedX = 3, cameraSpeedY = 3;
};

}  // namespace game
