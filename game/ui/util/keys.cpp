#include "game/ui/util/keys.h"

#include "engine/scene/director.h"

namespace game::UIUtil {
using namespace engine;

void goOnByKeys(Node& window, std::function<void()> goOn) {
  constexpr double kUp = 0.1;  // then the key is up again: in a fight it would be a blow as well
  window.listenKeys({.pressed = [&window, goOn = std::move(goOn)](const std::string& key) {
    if ((key == "j" || key == "space") && director().running()->topWindow() == &window)
      window.after(kUp, goOn);
  }});
}

}  // namespace game::UIUtil
