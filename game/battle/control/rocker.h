// The stick on the screen: a touch near it claims it, and from then on it points where the finger is, always
// at full length.
#pragma once
#include <functional>

#include "engine/draw/sprite.h"
#include "engine/scene/node.h"

namespace game {

class CRocker : public engine::Node {
 public:
  enum class Status { zero, right, right_up, up, left_up, left, left_down, down, right_down };
  using Callback = std::function<void(Status, engine::Vec2 offset)>;

  void init() override;
  void setCallback(Callback f) { callback_ = std::move(f); }  // on every update; zero when it is let go
  void setEnabled(bool on) { enabled_ = on; }
  void cancel();  // lets go; the finger has to come anew
  static Status statusOf(engine::Vec2 offset);

 private:
  bool began(const engine::Touch& touch);
  void move(engine::Vec2 world);
  void update(engine::Vec2 offset);
  engine::Sprite *pad_ = nullptr, *stick_ = nullptr;
  float R_ = 0;
  int finger_ = kNone;  // that holds it
  static constexpr int kNone = -1;
  bool enabled_ = true;
  Status status_ = Status::zero;
  Callback callback_;
};

}  // namespace game
