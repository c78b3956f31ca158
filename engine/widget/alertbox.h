// A question above everything: it blocks what lies below it until one of its buttons is pressed.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/widget/widget.h"

namespace engine {

class AlertBox : public Layer {
 public:
  AlertBox(const std::string& title, const std::string& text, const std::vector<std::string>& buttons,
           std::function<void(int)> answer);

  // Shown as soon as a scene runs, and again in the next one should the scene change before the answer, which
  // comes once: the number of the button, from 1.
  static void ask(std::string title, std::string text, std::vector<std::string> buttons,
                  std::function<void(int)> answer);

 private:
  std::function<void(int)> answer_;
};

}  // namespace engine
