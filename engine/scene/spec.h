// What an action is made of, as the functions of action.h build it and the loop plays it.
#pragma once
#include <functional>
#include <vector>

#include "engine/scene/action.h"

namespace engine {

struct ActionSpec {
  enum class Kind : uint8_t {
    // timed, each moving one property
    MoveTo,
    MoveBy,
    ScaleTo,
    RotateTo,
    RotateBy,
    FadeTo,
    TintTo,
    JumpBy,
    BezierTo,
    Blink,
    Progress,
    Delay,
    Shake,
    Tween,
    // at once
    Call,
    CallNode,
    Show,
    Hide,
    RemoveSelf,
    FadeDescendants,
    // made of others
    Sequence,
    Together,
    Repeat,
    Warp
  };
  Kind kind = Kind::Delay;
  bool eased = false;
  Ease ease = Ease::In;
  float rate = 2;
  double seconds = 0;  // of the whole; endless: infinity
  float v[6] = {};
  int times = 0;  // below 0: for ever
  std::function<void()> call;
  std::function<void(Node&)> callNode;
  std::function<void(Node&, float)> step;
  std::vector<Action> parts;

  bool isTimed() const { return kind <= Kind::Tween; }
};

}  // namespace engine
