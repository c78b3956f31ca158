// What the first evening teaches: each guide leads through a few taps, told as steps. Whoever shows a screen
// that a guide needs names the button in question; the numbers are where it stood when the guide was written.
#pragma once
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "game/core/reward.h"

namespace game::GuideData {

struct Hole {
  enum Kind { Circle, Rect, Picture };
  Kind kind = Circle;
  engine::Vec2 at;
  engine::Size size;        // of a circle: across
  std::string click = {};   // told to everyone when it is tapped; without it the tap goes through
  std::string button = {};  // the node below it, "parent/name"; none: the hole stays where it is
  std::string path = {};    // of a picture
  bool noclick = false;     // shows without being touchable
};

struct Step {
  std::string dlg = {};  // a talk; its end ends the step
  std::vector<Hole> holes = {};
  std::string say = {}, remark = {};  // what 阿萝 says beside the holes
  bool high = false;                  // … at the upper edge, above a paper that one reads meanwhile
  bool anywhere = false;              // a tap anywhere ends it
  Rewards additem = {};               // given when the step is shown
  double delay = 0;                   // seconds after which it ends by itself
  double bgcolor = 200;               // how dark the rest is
  bool save = false;                  // on the last step: the guide is marked as done, and uploaded
  bool hide = false;                  // ends the guide in its place
};

const std::vector<Step>& steps(int guide);  // none for an unknown one
const Rewards& gifts(int stage);            // what the lesson after stages 1 to 3 of the first chapter gives

}  // namespace game::GuideData
