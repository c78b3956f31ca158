// A floor of the tower is cleared: its reward is given and the next floor open as soon as this is seen.
#pragma once
#include "game/ui/baselayer.h"

namespace game {

class TowerClearingLayer : public BaseLayer {
 public:
  TowerClearingLayer();
  void onEnter() override;
};

}  // namespace game
