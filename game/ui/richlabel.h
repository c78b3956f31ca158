// A text of mixed fonts, colours and pictures, a label for each character, which can be revealed one by one.
//
//   [fontColor=c23a22 fontSize=28]沈青舟[/fontColor][image=icons/91000.png scale=0.5][/image]
//
// A run is "[" attributes "]" text "[/" name of the first attribute "]"; runs follow each other directly.
// Attributes: fontName, fontSize, fontColor (RRGGBB), image, scale. A text without runs is shown as it is.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/label.h"
#include "engine/scene/node.h"

namespace game {

class RichLabel : public engine::Node {
 public:
  struct Settings {
    std::string text = {};
    std::string fontName = engine::Label::kFont;
    float fontSize = 30;
    engine::Color fontColor = {};
    engine::Size dimensions = {};  // wraps at the width; 0: never
    bool outline = false;
  };
  explicit RichLabel(Settings settings);

  void setString(std::string_view markup);  // the same again changes nothing
  void setLabelString(std::string_view markup) { setString(markup); }
  void setDimensions(engine::Size size);
  engine::Size getLabelSize() const { return measured_; }
  void enableOutline(bool on) { settings_.outline = on; }  // of what is shown afterwards
  const std::vector<engine::Node*>& glyphs() const { return glyphs_; }

  void playFadeInAnim(double glyphsPerSecond = 15);
  void playEnded();  // all of it at once
  bool isRunningAmim() const { return status_ == Status::Revealing; }
  void update(double seconds) override;

 private:
  enum class Status { Ready, Revealing, Revealed };
  void place();
  Settings settings_;
  engine::Node* container_ = nullptr;
  std::vector<engine::Node*> glyphs_;
  engine::Size measured_;
  Status status_ = Status::Ready;
  double rate_ = 15, elapsed_ = 0;
  size_t started_ = 0;
};

}  // namespace game
