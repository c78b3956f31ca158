// The one body plan that every fighter shares: bones, how limbs reach, and what hangs loose.
//
// Units and directions are those of the drawn parts: the figure looks left, y runs down, angles are degrees
// clockwise, so a hanging limb swings forward when its angle grows. Ground is y = 0 and the figure stands at
// x = 0.
#pragma once
#include <string>
#include <vector>

#include "engine/base/value.h"

namespace content::rig {

using engine::Value;

struct Point {
  double x = 0, y = 0;
  friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
  friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
  friend Point operator*(Point a, double k) { return {a.x * k, a.y * k}; }
};

Point turned(Point p, double degrees);
double length(Point p);
// The angle of a part that hangs from a to b.
double hanging(Point a, Point b);

inline constexpr double kSole = 11;  // below the ankle

struct Bone {
  std::string name;
  int parent = -1;
  Point at;  // joint in the parent's part
  double rest = 0;
};

// Cloth or hair: a row of bones that swings by itself.
struct Chain {
  std::string name;
  std::vector<int> bones;
  std::vector<double> lengths;
  double drag = 4;                  // how much the air holds it
  double weight = 1;                // share of gravity
  double stiff = 0;                 // how much it wants to keep its rest angle
  double rest = 0;                  // that angle, measured from straight down
  double wide = 8;                  // half of it: how high above the ground its middle lies
  double bend = 40;                 // largest angle between two pieces
  double least = -180, most = 180;  // limits of the first piece against its parent, degrees
  std::string follows;              // "front" or "back": a skirt that the legs push
};

struct Body {
  double blade = 0;  // how far the weapon reaches below the hand when it hangs
  double scale = 1;  // pixels of the screen for one unit of the parts
  std::vector<Bone> bones;
  std::vector<Chain> chains;

  int find(std::string_view name) const;  // -1 when there is none
};

// build: proportions of one fighter, {"legs": 1.1, "trunk": 1.2, "arms": 1, "shoulders": 1.3, "scale": 1.2}
Body readBody(const Value& plan, const Value& build);

// Where the bones stand once they are turned.
struct Frame {
  std::vector<double> angle;  // added to the rest
  std::vector<Point> shift;   // added to the joint
  std::vector<Point> stretch;
  explicit Frame(size_t bones = 0) : angle(bones), shift(bones), stretch(bones, Point{1, 1}) {}
};
struct Placed {
  std::vector<Point> at;
  std::vector<double> angle;
};
Placed place(const Body& body, const Frame& frame);

}  // namespace content::rig
