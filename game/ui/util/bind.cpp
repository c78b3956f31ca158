#include "game/ui/util/bind.h"

#include <memory>

#include "engine/base/clock.h"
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
  constexpr double kDouble = 0.3;  // the second click of a double one is meant for what lay above, too
  struct Touched {
    double now = 0, above = -kDouble;
  };
  const auto touched = std::make_shared<Touched>();
  Panel& beside = bindWidget<Panel>(layout, "swallowlayer");
  beside.onTouch([&window, touched](Widget&, Phase phase, const Touch&) {
    if (phase != Phase::Began) return;
    touched->now = engine::clock().monotonic();
    if (director().running()->topWindow() != &window) touched->above = touched->now;
  });
  beside.onClick([touched, close = std::move(close)] {
    if (touched->now - touched->above >= kDouble) close();
  });
}

void skipSecondClick(Widget& button) {
  button.setTouchable(false);
  button.after(0.2, [&button] { button.setTouchable(true); });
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
