#include "game/ui/util/keys.h"

#include "engine/scene/director.h"

namespace game::UIUtil {
using namespace engine;

void goOnByKeys(Node& window, std::function<void()> goOn) {
  window.listenKeys({.pressed = [&window, goOn = std::move(goOn)](const std::string& key) {
    if ((key == "j" || key == "space") && director().running()->topWindow() == &window) goOn();
  }});
}

}  // namespace game::UIUtil
