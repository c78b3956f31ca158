#include "game/ui/util/bind.h"

namespace game::UIUtil {
using namespace engine;

void setText(Node& root, std::string_view path, std::string_view text) {
  bindWidget<Text>(root, path).setText(text);
}

Button& bindTouchEvent_CCBUTTON(Node& root, std::string_view path, std::function<void()> handler) {
  Button& button = bindWidget<Button>(root, path);
  button.onClick(std::move(handler));
  return button;
}

void setEnabled_CCBUTTON(Button* button, bool state) {
  if (button) button->setEnabled(state);
}

void setVisible_CCBUTTON(Button* button, bool state) {
  if (!button) return;
  button->setVisible(state);
  button->setEnabled(state);
}

}  // namespace game::UIUtil
