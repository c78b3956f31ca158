// Offers to send a score to the old rankings: "text" asks, "type" is "jjc" or "tower".
#pragma once
#include "game/ui/baselayer.h"
#include "game/ui/screens.h"

namespace game {

class UploadLayer : public BaseLayer {
 public:
  explicit UploadLayer(const ScreenArguments& cfg);
  void init() override;

 private:
  void ask();  // whether this device is known there; a new one is registered first
  void upload();
  const bool isArena_;
};

}  // namespace game
