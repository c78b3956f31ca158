// A sheet on which the player writes to who made the game. It is kept until the service has it.
#pragma once
#include "engine/widget/field.h"
#include "game/ui/pubbaselayer.h"

namespace game {

class PubFeedBackLayer : public PubBaseLayer {
 public:
  PubFeedBackLayer();

 private:
  void btn_go_handler();
  engine::TextField* txtedit = nullptr;
  bool isWriting_ = false;  // still true for the tap that ends it
};

}  // namespace game
