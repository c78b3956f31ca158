// Plays a movement at build time and writes down what every bone does.
//
// Muscles are springs: each value is pulled towards what the keys ask, so a limb lags a little, swings past
// and settles. Hair, scarf and skirts hang from the moving bones as rows of weights in moving air. A loop is
// played until its rounds are alike.
#pragma once
#include "tools/content/rig/move.h"

namespace content::rig {

// One chain as weights on strings.
struct Strand {
  const Chain* chain;
  std::vector<Point> at, before;
  std::vector<double> angles;  // of the pieces, in the world
  bool settled = false;
};

struct Film {
  std::string name;
  double length = 0;
  bool loop = false;
  std::vector<Frame> frames;  // at kRate, the last one at the end
  const Move* move = nullptr;
  std::vector<Strand> strands;  // as they hang at the end
};

inline constexpr int kRate = 30;

class Studio {
 public:
  Studio(const Body& body, Moves& moves) : body_(body), moves_(moves) {}
  const Film& film(const std::string& name);

 private:
  const Body& body_;
  Moves& moves_;
  std::map<std::string, Film> films_;
};

// The built form of an animation (see content/README.md): pixels, y upwards.
Value written(const Body& body, const Film& film);

// Strokes of ink have a skeleton of their own, drawn over the fighter's: a bone and a slot for each that can
// be seen at once. The pictures are called "cut-0" to "cut-5" and so on.
inline constexpr int kStrokes = 8, kStrokeFrames = 6;
Value strokeBones();
Value strokeSlots();
Value writtenStrokes(const Body& body, const Film& film, bool warns = false);

}  // namespace content::rig
