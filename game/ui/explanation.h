// A page that explains one thing the first time it is met: the controls of a fight, a tab of the forge, a
// trial. Whoever opens it keeps the mark that it was seen. "app.layer.GuideLayer" takes "id" and "closeback".
#pragma once
#include "game/ui/baselayer.h"
#include "game/ui/screens.h"

namespace game {

class GuiderLayer : public BaseLayer {
 public:
  explicit GuiderLayer(const ScreenArguments& options);

 private:
  void showPage(int id);
  void showControls();  // where they are in a fight
  void addButton(engine::Vec2 at);
  const ScreenArguments options_;
};

}  // namespace game
