#include "game/ui/softly.h"

namespace game {
using namespace engine;

void openSoftly(Node& window) {
  window.setCascadeBelow(true);
  window.setOpacity(0);
  window.run(ease(Ease::ExpoOut, fadeIn(0.3)));  // there at once: what lies below must not shine through
  window.setY(window.y() - 20);
  window.run(ease(Ease::Out, moveBy(0.2, {0, 20})));
}

void closeSoftly(Node& window) {
  if (!window.isRunningScene()) return window.removeFromParent();
  window.walk([](Node& node) {
    if (TouchHandler* touch = node.touch()) touch->enabled = false;
  });
  window.setCascadeBelow(true);  // also what came after it was opened
  window.run(sequence(ease(Ease::Out, fadeOut(0.12)), call([](Node& node) { node.removeFromParent(); })));
}

}  // namespace game
