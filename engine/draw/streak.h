// The trail behind a finger or a blade: a band that narrows and fades towards its end.
#pragma once
#include <string_view>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/scene/node.h"

namespace engine {

class Streak : public Node {
 public:
  // fade: seconds until a point has gone; shortest: a nearer point is not added.
  Streak(float fade = 0.5f, float shortest = 10, float width = 40, Color color = {},
         std::string_view picture = "");
  void addPoint(Vec2 at);  // in the node's own space
  void clear() { points_.clear(); }
  void motion(double seconds) override;
  void draw(Canvas& canvas) override;

 private:
  struct Point {
    Vec2 at;
    float age;
  };
  float fade_, shortest_, width_;
  FrameRef frame_;
  std::vector<Point> points_;
};

}  // namespace engine
