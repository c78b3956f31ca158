// The fight as a picture, behind what is shown over it: out of focus once it is won, without colour where it
// only stands still.
#pragma once
#include "engine/scene/node.h"

namespace game {

void addBlurredFight(engine::Node& parent);
void addGreyFight(engine::Node& parent);

// The seven lamps that keep a life, in a row round the node.
class Lamps {
 public:
  explicit Lamps(engine::Node& row, bool burns = false);  // the middle one
  void light(double wait = 0);                            // all seven, one after the other

 private:
  std::vector<engine::Node*> flames_;
};

// The heroine where she fell, and the lamps; one of them may still burn.
class FallenView {
 public:
  FallenView(engine::Node& layout, bool burns);  // has "role_node" and "lamps"
  void relight() { lamps_.light(); }

 private:
  Lamps lamps_;
};

}  // namespace game
