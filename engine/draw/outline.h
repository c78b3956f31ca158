// Convex outlines that show only what lies within them, and the cutting of quads by them.
#pragma once
#include <vector>

#include "engine/draw/canvas.h"

namespace engine {

struct Outline {
  std::vector<Vec2> corners;  // counter-clockwise
  Rect bounds;                // say for most quads that nothing need be cut
  bool upright = true;        // the bounds are all there is to it

  void set(const Affine& toWorld, Size size);
  void cutBy(const Outline& other);  // the common part stays

  enum Part { None, Some, All };
  Part holds(float left, float bottom, float right, float top) const {
    const Rect& b = bounds;
    if (left >= b.right() || right <= b.left() || bottom >= b.top() || top <= b.bottom()) return None;
    return upright && left >= b.left() && right <= b.right() && bottom >= b.bottom() && top <= b.top() ? All
                                                                                                       : Some;
  }
};

// An upright quad stays one, and opposite sides keep exactly the same values. False when it is turned.
bool cutUpright(Vertex (&corners)[4], const Rect& bounds);
void cut(std::vector<Vertex>& polygon, const Outline& outline);

}  // namespace engine
