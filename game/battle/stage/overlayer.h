// How a story's stage ended: her grade and what she found, and the ways home, again and on.
#pragma once
#include "engine/scene/node.h"
#include "game/ui/screens.h"

namespace game {

class OverLayer : public engine::Layer {
 public:
  // "result", "main", "sub"; of a win "combo", "hp" (life lost) and "time" (seconds) too.
  explicit OverLayer(const ScreenArguments& arguments) : arguments_(arguments) {}
  void init() override;

 private:
  void showWin(engine::Node& sheet);
  void goOn();
  const ScreenArguments arguments_;
};

}  // namespace game
