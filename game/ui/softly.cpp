#include "game/ui/softly.h"

namespace game {
using namespace engine;

ColorLayer& dimBelow(Node& window, double opacity) {
  auto& veil = window.add<ColorLayer>(Color{0, 0, 0, 255}, opacity);
  veil.setScale(5);
  return veil;
}

void openSoftly(Node& window) {
  window.setOpacity(0);
  window.run(ease(Ease::ExpoOut, fadeIn(0.3)));  // there at once: what lies below must not shine through
  window.setY(window.y() - 20);
  window.run(ease(Ease::Out, moveBy(0.2, {0, 20})));
}

void closeSoftly(Node& window) { window.fadeAway(0.12); }

}  // namespace game
