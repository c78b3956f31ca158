// A line of text that floats up over the scene and goes by itself. UIUtil::toast places it.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/scene/node.h"

namespace game {

class Toast : public engine::Node {
 public:
  static constexpr float kLeast = 400;  // hides the title of a dialog, on which it often falls

  // The callback comes once, before the toast is removed.
  explicit Toast(std::string_view text, std::function<void()> onExitCallback = nullptr, double duration = 1.5,
                 float leastWidth = kLeast);
  const std::string& getString() const { return textLabel_->text(); }
  bool isGoing() const { return isGoing_; }  // it fades already
  void onEnter() override;

 private:
  engine::Sprite* band_ = nullptr;
  engine::Label* textLabel_ = nullptr;
  std::function<void()> onExitCallback_;
  double duration_;
  bool isGoing_ = false;
};

}  // namespace game
