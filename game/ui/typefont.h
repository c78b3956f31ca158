// Writes a text letter by letter, as a storyteller speaks.
#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/draw/label.h"
#include "engine/scene/node.h"

namespace game {

class TypeFont : public engine::Node {
 public:
  struct Settings {
    std::string text = {};
    double time = 0.05;                   // seconds for a step; a Chinese character takes three
    std::function<void()> callback = {};  // the text is complete
    float size = 32;
    std::string name = "fonts/zur-zhongwen-max.ttf";
    engine::Color color = {};
    engine::Size dimensions{1200, 100};
  };
  explicit TypeFont(Settings settings);

  void start();
  void stop();  // shows all of it; the callback does not come
  void setString(std::string_view text);
  engine::Label& label() { return *text_; }

 private:
  void step();
  std::string inLines(std::string_view text) const;
  Settings settings_;
  std::string finnalText_;
  size_t currentTextIndex_ = 0;  // bytes shown
  engine::Label* text_ = nullptr;
  engine::Running typing_;
};

}  // namespace game
