// The offer to rise again where she fell, for money. The fight stands still meanwhile.
#pragma once
#include "game/battle/stage/still.h"
#include "game/ui/baselayer.h"

namespace game {

class BaseScene;

class ReliveLayer : public BaseLayer {
 public:
  ReliveLayer();
  void onEnter() override;
  void onExit() override;

 private:
  void xuming();  // rise
  void fangqi();  // give up
  BaseScene& battle_;
  engine::Node& page_;
  FallenView view_;
  bool isDecided_ = false;
};

}  // namespace game
