// The lots of the dream: for copper small luck and small harm, for premium money more of both.
#pragma once
#include "engine/widget/widget.h"
#include "game/player/merchants.h"

namespace game {

class DreamDivinationLayer : public engine::Layer {
 public:
  explicit DreamDivinationLayer(std::function<void()> endCallback);

 private:
  void doJob1();  // copper
  void doJob2();  // premium money
  void draw(const char* kind);
  void handleResult(const Merchants::Lot& lot);
  void btn_close_handler();
  engine::Node* layout_ = nullptr;
  std::function<void()> endCallback_;
};

}  // namespace game
