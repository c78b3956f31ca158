// A treasure dug up: the map's halves slide apart, and a tap opens the chest that lay there. "data" is a list
// of {id, num}, already given; "callback" comes when it is closed.
#pragma once
#include "engine/widget/widget.h"
#include "game/core/reward.h"
#include "game/ui/baselayer.h"
#include "game/ui/screens.h"

namespace game {

class TreasureResultLayer : public BaseLayer {
 public:
  explicit TreasureResultLayer(const ScreenArguments& arguments);

  // Where the k-th of n things ends that fly out of the chest.
  static engine::Vec2 place(size_t k, size_t n);

 private:
  void openBox();
  void showRewards();
  const ScreenArguments arguments_;
  engine::Node& page_;
  engine::Node* chest_ = nullptr;
  bool isOpen_ = false;
};

}  // namespace game
