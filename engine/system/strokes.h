// Tells which of some stored strokes a drawn one is most like. Place and size don't matter, a slight slant
// neither; the direction of drawing does.
#pragma once
#include <string>
#include <vector>

#include "engine/base/geometry.h"

namespace engine {

class Strokes {
 public:
  void add(const std::string& name, const std::vector<Vec2>& points);  // a known name is replaced
  // Name and likeness, at most 1: 0.8 is a fair copy. No name for a tap, or when none are stored.
  std::pair<std::string, double> match(const std::vector<Vec2>& points) const;

 private:
  std::vector<std::pair<std::string, std::vector<Vec2>>> known_;
};

}  // namespace engine
