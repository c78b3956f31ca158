// A place on a map: a picture to tap, with a ring that pulses while it is the selected one.
#pragma once
#include <functional>
#include <string_view>

#include "engine/widget/widget.h"

namespace game {

class Country : public engine::Node {
 public:
  explicit Country(int main, std::string_view icon = "");
  void seticon(std::string_view picture);  // below "ui/main/"
  void setSelected(bool on);
  void setTouchEnabled(bool on);
  bool isSelected() const { return selected_; }
  std::function<void(int stage)> onClicked;
  const int main;

 private:
  engine::Image* icon_ = nullptr;
  engine::Node* wave_ = nullptr;
  bool selected_ = false;
};

}  // namespace game
