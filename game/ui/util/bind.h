// Finding the widgets of a layout, and what a touch on them does.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/log.h"
#include "engine/widget/layout.h"
#include "engine/widget/widget.h"

namespace game::UIUtil {

// The child of that name, or below it by path ("contentnode/btn_ok"). A layout that lacks it is logged, and a
// hidden stand-in takes its place: a screen may be incomplete, but it never fails.
template <class T = engine::Node>
T& bindWidget(engine::Node& root, std::string_view path) {
  if (T* found = root.find<T>(path)) return *found;
  engine::logOnce("no widget " + std::string(path) + " in " + root.name());
  T& spare = root.add<T>();
  spare.setVisible(false);
  return spare;
}
void setText(engine::Node& root, std::string_view path, std::string_view text);
// A button, and what a press on it does.
engine::Button& bindTouchEvent_CCBUTTON(engine::Node& root, std::string_view path,
                                        std::function<void()> handler);
// Anything else that can be touched.
template <class T = engine::Widget>
T& bindTouchEvent(engine::Node& root, std::string_view path, std::function<void()> handler) {
  T& widget = bindWidget<T>(root, path);
  widget.onClick(std::move(handler));
  return widget;
}

// A touch beside a window, on its layout's "swallowlayer", closes it. One that takes away what lay above it,
// such as the scroll about a thing, closes only that.
void closeBeside(engine::Node& window, engine::Node& layout, std::function<void()> close);

void setEnabled_CCBUTTON(engine::Button* button, bool state);
void setVisible_CCBUTTON(engine::Button* button, bool state);  // hidden ones can't be pressed either

}  // namespace game::UIUtil
