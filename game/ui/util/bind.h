// Finding a layout's widgets, how buttons look, numbers that count to their target, and placing.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/log.h"
#include "engine/widget/layout.h"
#include "engine/widget/widget.h"

namespace game {

class MoneyInfo;

namespace UIUtil {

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

void setEnabled_CCBUTTON(engine::Button* button, bool state);
void setVisible_CCBUTTON(engine::Button* button, bool state);  // hidden ones can't be pressed either

void outline(engine::Label& label, float spacing = 0, float width = 2, engine::Color color = {0, 0, 0, 255});
void rollLabel(engine::Label* label, int64_t target, double duration = 0.5);
void progressTo(engine::LoadingBar* bar, double duration, double target);

struct AttrRow {
  std::string name;
  double val = 0;
};
struct Attr {
  double gj = 0, fx = 0, bj = 0, qx = 0;
};
std::vector<AttrRow> parseAttr(const Attr& attr);  // those above 0

std::vector<float> layoutPos(int count, float centerX, float gap);  // side by side round the centre
void mid2Node(engine::Node& left, engine::Node& right,
              const engine::Node& middle);  // as one, centred on the third
void left2Node(engine::Node& first, engine::Node& second, const engine::Node& start);

engine::Node& addMark(engine::Node& node);  // a red dot at the icon's upper right; one at most
void removeMark(engine::Node& node);
MoneyInfo& addCoinMoney(engine::Node& parent, engine::Vec2 at);
struct VerticalText {
  std::string text = {};
  float gap = 0, fontsize = 20;
  engine::Color color = {};
  float height = 200;
};
engine::Node& addVerticalText(engine::Node& parent, engine::Vec2 at, const VerticalText& settings);
void dlgPopupAnimation(engine::Node& node);  // grows out of the middle of the screen
// Flies along a curve to the middle of the destination, which may move or go.
void follow(engine::Node& node, engine::Node& destination, double duration,
            std::function<void()> done = nullptr);

}  // namespace UIUtil
}  // namespace game
