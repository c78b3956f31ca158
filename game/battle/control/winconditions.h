// A stage's goal with its two conditions: large over the field at first, then small in the corner.
#pragma once
#include <functional>
#include <optional>
#include <string_view>

#include "engine/widget/widget.h"

namespace game {

struct Stage;

class WinConditions : public engine::Node {
 public:
  explicit WinConditions(const Stage* row) : row_(row) {}  // none: no words
  void init() override;
  void settle(std::function<engine::Vec2()> corner, std::function<void()> settled);
  void setGoal(std::string_view text);
  void mark(int which, bool holds);  // 1, 2
  bool isSettled() const { return settled_; }

 private:
  const Stage* row_;
  engine::Sprite* stroke_ = nullptr;
  engine::Label* goal_ = nullptr;
  engine::Node* conditions_[2] = {};
  std::optional<bool> marks_[2];
  bool settled_ = false;
};

}  // namespace game
