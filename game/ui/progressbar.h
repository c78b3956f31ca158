// A bar with a paler one behind it that follows more slowly.
#pragma once
#include <string>

#include "engine/widget/widget.h"

namespace game {

class ProgressBar : public engine::Node {
 public:
  struct Settings {
    int dir = 0;           // 0: upright, as the layout is turned; else it lies
    bool reverse = false;  // fills from the other end
    std::string progress = {}, subProgress = {},
                bg = {};  // pictures; without bg nothing lies behind the bars
  };
  explicit ProgressBar(const Settings& settings);

  void setUI(const Settings& settings);
  void setpercent(double percent);
  double getpercent() const { return progress_->percent(); }
  engine::Size getContentSize() const;
  engine::Vec2 getPercentPos() const;  // of the end of the bar, in the picture

 private:
  Settings settings_;
  engine::Node* layout_ = nullptr;
  engine::Node* bg_ = nullptr;
  engine::LoadingBar *progress_ = nullptr, *subProgress_ = nullptr;
};

}  // namespace game
