// Offers to send a score to the old rankings: "text" asks, "type" is "jjc" or "tower". It stays until the
// score is there.
#pragma once
#include "game/ui/dialogsurelayer.h"
#include "game/ui/screens.h"

namespace game {

class UploadLayer : public DialogSureLayer {
 public:
  explicit UploadLayer(const ScreenArguments& cfg);

 private:
  void ask();  // whether this device is known there; a new one is registered first
  void upload();
  const bool isArena_;
};

}  // namespace game
