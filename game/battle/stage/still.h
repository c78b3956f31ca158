// The fight as a picture, behind what is shown over it: out of focus once it is won, without colour where it
// only stands still.
#pragma once
#include "engine/scene/node.h"

namespace game {

void addBlurredFight(engine::Node& parent, double shade = 150);
void addGreyFight(engine::Node& parent);

// The seven lamps that keep a life, in a row round the node.
class Lamps {
 public:
  explicit Lamps(engine::Node& row, bool burns = false);  // the middle one
  void light(double wait = 0);                            // all seven, one after the other
  void putOut();

 private:
  std::vector<engine::Node*> flames_;
};

// The heroine where she fell, and the lamps; one of them may still burn.
class FallenView {
 public:
  // The layout has "role_node" and "lamps". She falls, unless the page before has shown it.
  FallenView(engine::Node& layout, bool burns, bool falls = true);
  void relight() { lamps_.light(); }
  void putOut() { lamps_.putOut(); }

 private:
  Lamps lamps_;
};

}  // namespace game
