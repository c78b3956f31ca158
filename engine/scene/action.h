// Timed changes of a node, as plain values put together by functions:
//
//   node.run(sequence(fadeIn(0.3), delay(1), call([] { … })));
//   node.run(ease(Ease::BackOut, scaleTo(0.25, 1)));
//
// An action describes; it can be run any number of times, on any node. It starts in the frame after run(),
// reads its starting values then, hands left-over time to the next step, and sets its end value exactly.
// Relative actions add only their own share, so that several of them on one node sum up.
#pragma once
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/geometry.h"

namespace engine {

class Node;
struct ActionSpec;  // action.cpp

class Action {
 public:
  Action() = default;  // does nothing, takes no time
  explicit Action(std::shared_ptr<const ActionSpec> spec) : spec_(std::move(spec)) {}
  const ActionSpec* spec() const { return spec_.get(); }
  const std::shared_ptr<const ActionSpec>& share() const { return spec_; }
  double length() const;  // seconds; endless: infinity

 private:
  std::shared_ptr<const ActionSpec> spec_;
};

// Timed
Action moveTo(double seconds, Vec2 to);
Action moveBy(double seconds, Vec2 by);
Action scaleTo(double seconds, float to);
Action scaleTo(double seconds, float toX, float toY);
Action rotateTo(double seconds, float degrees);
Action rotateBy(double seconds, float degrees);
Action fadeTo(double seconds, double opacity);
Action fadeIn(double seconds);   // to 255
Action fadeOut(double seconds);  // to 0
Action tintTo(double seconds, Color to);
Action jumpBy(double seconds, Vec2 by, float height, int hops);
Action bezierTo(double seconds, Vec2 control1, Vec2 control2, Vec2 end);
Action blink(double seconds, int times);
Action progress(double seconds, float from, float to);  // on a bar or a radial picture, 0 to 100
Action delay(double seconds);
Action shake(double seconds, float strengthX, float strengthY);  // puts the node back exactly
Action tween(double seconds,
             std::function<void(Node&, float)> step);  // 0 to 1, for whatever has no action of its own

// A picture sequence on a sprite: frames by sheet name, seconds each. Missing frames are left out.
struct Frames {
  std::vector<std::string> names;
  double secondsEach = 0.1;
  // "wind_%02d.png" or a prefix ("wind" gives wind01.png …); first number, count.
  static Frames numbered(const std::string& pattern, int first, int count, double secondsEach);
  Frames reversed() const;
};
Action animate(Frames frames);

// At once
Action call(std::function<void()> f);
Action call(std::function<void(Node&)> f);
Action show();
Action hide();
Action removeSelf();
Action fadeDescendants(double seconds, double opacity);  // starts a fade on every node below, ends at once

// Composition
Action sequence(std::vector<Action> steps);
Action together(std::vector<Action> parts);  // ends with its longest part
template <class... A>
Action sequence(Action first, A... rest) {
  return sequence(std::vector<Action>{std::move(first), std::move(rest)...});
}
template <class... A>
Action together(Action first, A... rest) {
  return together(std::vector<Action>{std::move(first), std::move(rest)...});
}
Action repeat(int times, Action what);
Action forever(Action what);

enum class Ease { In, Out, InOut, SineIn, SineOut, SineInOut, ExpoOut, BackOut, BounceOut };
Action ease(Ease kind, Action what, double rate = 2);  // rate: of In, Out and InOut
float eased(Ease kind, float t, double rate = 2);

// What run() gives back. Safe to keep for ever: an ended action answers "no" and stopping it does nothing.
class Running {
 public:
  bool isRunning() const;
  void stop() const;  // no later step runs; a shake is taken back

 private:
  friend class ActionList;
  uint64_t id_ = 0;
};

}  // namespace engine
