// Text in any size. Its size is known at once after every change, before the first drawing.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/scene/node.h"

namespace engine {

enum class Align { Left, Center, Right };
enum class AlignY { Top, Center, Bottom };

class Label : public Node {
 public:
  static constexpr const char *kFont = "fonts/velkor_font2.ttf",  // titles, buttons and numbers
      *kTextFont = "fonts/velkor_font5.ttf";                      // thinner: sentences
  explicit Label(std::string_view text = "", float fontSize = 24, std::string_view font = kFont);

  void setText(std::string_view text);
  const std::string& text() const { return text_; }
  void setFont(std::string_view font, float size);
  void setFontSize(float size);
  float fontSize() const { return fontSize_; }
  void setOutline(float width = 2, Color color = {0, 0, 0, 255});  // grows outwards; 0: none
  void setSpacing(float pixels);                                   // between letters, negative too
  void setLineHeight(float pixels);                                // 0: the font's
  // 0 is free. Wraps at the width, also between any two Chinese characters; a fixed height cuts off the
  // surplus. A box one character wide gives text running downwards.
  void setBox(float width, float height = 0);
  void setMaxWidth(float width);  // wraps only beyond it
  void setAlign(Align x, AlignY y = AlignY::Top);
  Size naturalSize() const;  // unwrapped
  int lineCount() const;
  void draw(Canvas& canvas) override;
  void layout() override;

 private:
  std::string text_, font_;
  float fontSize_, outline_ = 0, spacing_ = 0, lineHeight_ = 0, maxWidth_ = 0;
  Size box_;
  Color outlineColor_{0, 0, 0, 255};
  Align align_ = Align::Left;
  AlignY alignY_ = AlignY::Top;
  struct Letter {
    Vec2 at;  // of the pen on the base line
    const struct Glyph* glyph;
  };
  std::vector<Letter> letters_;
  int lines_ = 0;
  float scale_ = 1, zoom_ = 1;  // as it was drawn last, and what its letters were drawn for
  int still_ = 0;               // drawings since the scale changed
};

// Text from a bitmap font (".fnt"); characters that the font lacks are skipped.
class BitmapLabel : public Node {
 public:
  BitmapLabel(std::string_view text, std::string_view font);
  void setText(std::string_view text);
  const std::string& text() const { return text_; }
  void setSpacing(float pixels);
  void draw(Canvas& canvas) override;
  void layout() override;

 private:
  std::string text_, font_;
  float spacing_ = 0;
  std::vector<std::pair<Vec2, FrameRef>> quads_;
};

}  // namespace engine
