/*
 * Finds widgets by path through bindWidget and sets their text or handler, so a missing widget
 * costs no check here. The two setters for buttons take a pointer and do nothing on null.
 */
#include "game/ui/util/bind.h"

#include <memory>

#include "engine/scene/director.h"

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

void closeBeside(Node& window, Node& layout, std::function<void()> close) {
  // Both handlers share this flag and outlive the call. It is set when the touch begins, because
  // by the click the window above may already be gone and this one would look like the top.
  const auto isTop = std::make_shared<bool>();
  Panel& beside = bindWidget<Panel>(layout, "swallowlayer");
  beside.onTouch([&window, isTop](Widget&, Phase phase, const Touch&) {
    if (phase == Phase::Began) *isTop = director().running()->topWindow() == &window;
  });
  beside.onClick([isTop, close = std::move(close)] {
    *isTop ? close() : director().skipSecondClick();  // it would close this one, too
  });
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
