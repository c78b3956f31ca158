// An ink brush without paper: paints strokes, splashes, dust and fire of any age straight into a picture.
//
// Effects are frames of these recipes at growing age. Lengths are pixels of the screen, x to the right, y up,
// from the anchor; angles run against the clock from the right. The same seed gives the same shape.
#pragma once
#include <array>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/value.h"
#include "tools/content/picture.h"

namespace content::ink {

using engine::Value;

struct Point {
  double x = 0, y = 0;
};

struct Tone {
  double r = 0, g = 0, b = 0, a = 1;
};
// "#c23a22" or a name of the art guide: ink, red, dark-red, gold, paper, jade, ice, thunder, dust, smoke, ...
Tone tone(const std::string& name);

class Canvas {
 public:
  // A frame of width x height pixels of the screen whose anchor lies at the given fractions from left and
  // bottom.
  Canvas(double width, double height, double anchorX, double anchorY, double zoom);

  // Calls shade for every pixel of the box that the frame has and lays the colour over what is there.
  void paint(double left, double bottom, double right, double top,
             const std::function<Tone(double x, double y)>& shade);
  double soft() const { return 0.5 / zoom_; }  // half a stored pixel, for smooth edges

  Picture picture;

 private:
  double left_, top_, zoom_;
};

// Smooth random landscape, 0..1; `rounds` makes it repeat along x after that many units.
double noise(double x, double y, uint32_t seed, int rounds = 0);
double chance(uint32_t seed, uint32_t index);  // 0..1

// Paints one recipe ("arc", "thrust", "burst", ...) at an age from 0 to 1. Unknown ones throw.
void draw(Canvas& canvas, const std::string& recipe, const Value& how, double age, uint32_t seed);

}  // namespace content::ink
