// A label that counts down to a moment of the game's clock: "04:59", hours only when there are any.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/draw/label.h"

namespace game {

class Countdown : public engine::Label {
 public:
  explicit Countdown(float fontSize = 24);
  // Shows text before the time; the callback comes once, when the moment is reached.
  void runTo(double moment, std::string_view before = "", std::function<void()> done = nullptr);
  void stop();
  double remaining() const;
  std::function<std::string(double)> format;  // says the time in another way

 private:
  void show();
  void write(double left);
  double moment_ = 0;
  std::string before_;
  std::function<void()> done_;
  engine::Timer timer_;
};

}  // namespace game
