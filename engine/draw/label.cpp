/*
 * Turns a UTF-8 string into placed glyphs and draws them. The setters store a value and, where it
 * affects placement, call touchLayout(). layout() then wraps the text, fills letters_ and lines_
 * and sets the node's size. draw() and lineCount() call measure() before they read those results,
 * and draw() picks the scale at which the letters' stamps are made.
 */
#include "engine/draw/label.h"

#include <algorithm>
#include <cmath>

#include "engine/base/utf8.h"
#include "engine/draw/canvas.h"
#include "engine/draw/font.h"
#include "engine/draw/wrap.h"

namespace engine {

namespace {

// Control characters other than newline and tab are dropped here. The first and last of a TextLine
// count in this filtered list, so wrapping and glyph lookup must use the same one.
std::vector<char32_t> charactersOf(std::string_view text) {
  auto characters = utf8::decode(text);
  std::erase_if(characters, [](char32_t c) { return c < U' ' && c != U'\n' && c != U'\t'; });
  return characters;
}

}  // namespace

Label::Label(std::string_view text, float fontSize, std::string_view font)
    : text_(text), font_(font), fontSize_(fontSize) {
  setAnchor(0.5f, 0.5f);
  touchLayout();
}

void Label::setText(std::string_view text) {
  if (text == text_) return;
  text_ = text;
  touchLayout();
}

void Label::setFont(std::string_view font, float size) {
  font_ = font;
  fontSize_ = size;
  touchLayout();
}

void Label::setFontSize(float size) {
  fontSize_ = size;
  touchLayout();
}

void Label::setOutline(float width, Color color) {
  // Infinite or NaN widths become 0, and 60 becomes 40. No new layout is needed, since the outline
  // takes no part in placing letters.
  outline_ = std::isfinite(width) ? std::clamp(width, 0.f, 40.f) : 0;
  outlineColor_ = color;
}

void Label::setSpacing(float pixels) {
  spacing_ = pixels;
  touchLayout();
}

void Label::setLineHeight(float pixels) {
  lineHeight_ = pixels;
  touchLayout();
}

void Label::setBox(float width, float height) {
  // With 0 as the first argument std::max also turns NaN into 0, which means free.
  box_ = {std::max(0.f, width), std::max(0.f, height)};
  touchLayout();
}

void Label::setMaxWidth(float width) {
  maxWidth_ = std::max(0.f, width);
  touchLayout();
}

void Label::setAlign(Align x, AlignY y) {
  align_ = x;
  alignY_ = y;
  touchLayout();
}

Size Label::naturalSize() const {
  Font& font = Font::get(font_, fontSize_);
  const auto lines = wrapText(charactersOf(text_), font, spacing_, 0);
  Size size{0, float(lines.size()) * (lineHeight_ > 0 ? lineHeight_ : font.lineHeight())};
  for (const TextLine& line : lines) size.width = std::max(size.width, line.width);
  return size;
}

int Label::lineCount() const {
  measure();
  return lines_;
}

void Label::layout() {
  Font& font = Font::get(font_, fontSize_);
  const std::vector<char32_t> text = charactersOf(text_);
  // A fixed box width wins over maxWidth_.
  auto lines = wrapText(text, font, spacing_, box_.width > 0 ? box_.width : maxWidth_);
  const float height = lineHeight_ > 0 ? lineHeight_ : font.lineHeight();
  // A line that lacks up to a fifth of its height still counts: with lines of 30, a box of 55
  // gives floor(1.83 + 0.2) = 2 lines, one of 50 gives 1.
  if (box_.height > 0)  // whole lines only, but always one
    lines.resize(std::min(lines.size(), size_t(std::max(1.f, std::floor(box_.height / height + 0.2f)))));
  lines_ = int(lines.size());
  Size size = box_;
  if (size.width <= 0)
    for (const TextLine& line : lines) size.width = std::max(size.width, line.width);
  const float all = height * float(lines_);
  if (size.height <= 0) size.height = all;

  // 0, a half or 1 of the free room; relies on the order of the values in both enums.
  const auto share = [](auto align) { return float(int(align)) / 2; };
  letters_.clear();
  // Upper edge of the first line, as y grows upwards. A box of 100 with 60 of centered text gives
  // 100 - 40 * 0.5 = 80, so the text spans 80 to 20.
  float top = size.height - (size.height - all) * share(alignY_);
  for (const TextLine& line : lines) {
    Vec2 pen{(size.width - line.width) * share(align_),
             std::round(top - (height - font.lineHeight()) / 2 - font.ascent())};
    for (size_t i = line.first; i < line.last; ++i) {
      const Glyph& glyph = font.glyph(text[i]);
      // Blanks move the pen but leave no letter. The glyph is kept by address, so it must stay in
      // place until the next layout.
      if (text[i] > U' ') letters_.push_back({pen, &glyph});
      pen.x += glyph.advance + spacing_;
    }
    top -= height;
  }
  if (!(size == size_)) Node::setSize(size);
}

// All edges lie below all letters. Upright text stands on whole pixels, which keeps it crisp. One that keeps
// its scale gets letters of that size after a moment; while it grows or shrinks they are stretched.
void Label::draw(Canvas& canvas) {
  measure();
  const Affine place = canvas.toWorld;
  const Color tint = canvas.tint;
  // 0 stands for turned, mirrored, unevenly scaled or out of range; such text neither snaps nor
  // changes zoom_.
  const float scale =
      place.b == 0 && place.c == 0 && place.a == place.d && place.a > 0.3f && place.a < 4 ? place.a : 0;
  still_ = scale == scale_ ? still_ + 1 : 0;
  scale_ = scale;
  // The ninth drawing in a row at one scale brings still_ to 8, and new stamps are made only then,
  // not at each step of a zoom.
  if (scale > 0 && (still_ == 8 || isSinglePicture())) zoom_ = scale;
  const bool snaps = scale > 0 && scale == zoom_;
  const auto snap = [&](float v, float grid) { return snaps ? std::round(v * grid) / grid : v; };
  const float sharp = letterSharpness();
  canvas.toWorld.tx = snap(place.tx, sharp);
  canvas.toWorld.ty = snap(place.ty, sharp);
  const bool isLong =
      letters_.size() > 200;  // a chapter in a scroll view: letters out of sight are never drawn
  const auto all = [&](float edge) {
    for (const Letter& letter : letters_) {
      const float size = fontSize_ + edge;
      if (isLong && !canvas.sees({letter.at.x - size, letter.at.y - size, 3 * size, 3 * size})) continue;
      const Stamp& stamp = letter.glyph->stamp(edge, zoom_);
      if (!stamp.page) continue;
      // The canvas scales these places by zoom_, hence the finer grid here than for the
      // translation above; together they land on whole pixels.
      const Vec2 at{snap(letter.at.x, sharp * zoom_), snap(letter.at.y, sharp * zoom_)};
      canvas.letter(*stamp.page,
                    {at.x + stamp.place.x, at.y + stamp.place.y, stamp.place.width, stamp.place.height},
                    stamp.u0, stamp.v0, stamp.u1, stamp.v1);
    }
  };
  if (outline_ > 0) {
    canvas.tint = outlineColor_;
    // The outline takes only the tint's alpha, not its color: 128 and 128 give 64.
    canvas.tint.a = uint8_t(outlineColor_.a * tint.a / 255);
    all(outline_);
  }
  canvas.tint = tint;
  all(0);
  canvas.toWorld = place;
}

}  // namespace engine
