// Things on a wheel that is spun with the finger and always comes to rest with one of them at the left.
#pragma once
#include <functional>
#include <vector>

#include "engine/widget/widget.h"

namespace game {

class CircleMenu : public engine::Node {
 public:
  // Items are as large as they are touchable; a tap brings one to the focus.
  CircleMenu(engine::Vec2 center, float radius, std::vector<engine::New<engine::Widget>> items);

  void init() override;

  void focus(int index, bool animate = true);  // from 1
  void setContentOffset(double degrees, bool animate = false);
  void setCanTouch(bool on);
  double angle(int index) const;  // degrees, counter-clockwise from the right
  int count() const { return int(childs_.size()); }

  std::function<void()> onTouchBeganCallback;  // a drag has begun
  std::function<void(engine::Node& item, int index)> onFocusCallback;

 private:
  struct Holder {
    engine::Node* node = nullptr;
    double rads = 0;  // degrees, as shown
  };
  bool began(const engine::Touch& touch);
  void moved(const engine::Touch& touch);
  void ended();
  void roll();
  void turn(double degrees);
  void place();
  void settle();
  int nearest() const;

  float radius_;
  engine::Node* center_ = nullptr;
  std::vector<Holder> childs_;
  std::vector<double> childRads_;  // the places where they may rest
  engine::Rect touchRect_;
  engine::Vec2 touchPoint_;
  double scrollRads_ = 0;  // the last step in degrees
  float travelled_ = 0;
  bool dragging_ = false, touchMoved_ = false;
  engine::Timer deceleration_;
  engine::Running turning_;
};

}  // namespace game
