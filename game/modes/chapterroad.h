// A chapter seen from above: its road with ten stages on it, from the lower left to the place before the sun.
// The heroine stands at the chosen one, and runs along the road when another is chosen.
#pragma once
#include <functional>
#include <vector>

#include "engine/widget/widget.h"

namespace game {

class RoleFigure;

class ChapterRoad : public engine::Layer {
 public:
  ChapterRoad(int chapter, std::function<void(int sub)> tapped);
  void choose(int sub, bool runs = true);
  static std::string nameOf(int chapter);

 private:
  void addLand();
  void addMarker(int sub);
  void show(int sub, bool chosen);
  const int chapter_;
  const std::function<void(int)> tapped_;
  std::vector<engine::Widget*> markers_;
  engine::Sprite* halo_ = nullptr;
  RoleFigure* she_ = nullptr;
  int chosen_ = 0;
};

}  // namespace game
