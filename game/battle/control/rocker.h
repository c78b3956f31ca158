// The stick on the screen: a touch near it claims it, and from then on it points where the finger is, always
// at full length. A finger that is there when a break ends, or when the fight begins, steers from then on.
#pragma once
#include <functional>

#include "engine/draw/sprite.h"
#include "engine/scene/node.h"

namespace game {

class CRocker : public engine::Node {
 public:
  enum class Status { zero, right, right_up, up, left_up, left, left_down, down, right_down };
  using Callback = std::function<void(Status, engine::Vec2 offset)>;

  explicit CRocker(engine::Vec2 place) : place_(place) {}
  void init() override;
  void setCallback(Callback f) { callback_ = std::move(f); }  // on every update; zero when it is let go
  void setEnabled(bool on);
  void cancel();  // lets go until the finger moves
  static Status statusOf(engine::Vec2 offset);

 private:
  bool began(const engine::Touch& touch);
  void hold();
  engine::Vec2 offsetOf(engine::Vec2 world) const;
  void update(engine::Vec2 offset);
  engine::Sprite *pad_ = nullptr, *stick_ = nullptr;
  const engine::Vec2 place_;  // where it rests: fingers are measured from there also while it slides in
  float R_ = 0;
  int finger_ = kNone;  // that has claimed it, and where it is
  engine::Vec2 point_;
  static constexpr int kNone = -1;
  bool held_ = false, enabled_ = true;
  Status status_ = Status::zero;
  Callback callback_;
};

}  // namespace game
