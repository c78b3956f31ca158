// The fight as a picture, behind what is shown over it: out of focus once it is won, without colour where it
// only stands still.
#pragma once
#include "engine/scene/node.h"

namespace game {

void addBlurredFight(engine::Node& parent);
void addGreyFight(engine::Node& parent);

// The heroine where she fell, and the seven lamps that keep a life; one of them may still burn.
class FallenView {
 public:
  FallenView(engine::Node& layout, bool burns);  // has "role_node" and "lamps"
  void relight();                                // all seven

 private:
  std::vector<engine::Node*> lamps_;
};

}  // namespace game
