/*
 * Draws a line of text with letters cut from pictures. readFont() turns a font's text file into
 * letters with frames on its page pictures, and bitmapFont() keeps each font for the rest of the
 * run. Changed text or spacing calls touchLayout(); layout() puts the placed frames into quads_
 * and sets the node's size, and draw() hands them to the canvas.
 */
#include <algorithm>
#include <charconv>
#include <map>
#include <sstream>

#include "engine/base/log.h"
#include "engine/base/utf8.h"
#include "engine/draw/canvas.h"
#include "engine/draw/label.h"
#include "engine/system/files.h"

namespace engine {
namespace {

struct BitmapFont {
  struct Letter {
    FrameRef frame;
    Vec2 offset;  // of its upper left corner from the pen at the line's top
    float advance = 0;
  };
  float lineHeight = 0;
  std::map<char32_t, Letter> letters;
  std::map<std::pair<char32_t, char32_t>, float> kerning;
};

// "char id=48 x=2 …": the values of one line by name.
struct Words {
  std::map<std::string, std::string, std::less<>> values;
  explicit Words(const std::string& line) {
    std::istringstream in(line);
    std::string word;
    while (in >> word) {
      const size_t equals = word.find('=');
      // Skips words without a value, such as the kind that starts the line. A value ends at the
      // first blank, even within quotes.
      if (equals == word.npos) continue;
      std::string value = word.substr(equals + 1);
      std::erase(value, '"');
      values[word.substr(0, equals)] = value;
    }
  }
  float number(std::string_view key, float fallback = 0) const {
    const auto found = values.find(key);
    if (found == values.end()) return fallback;
    int n = 0;
    const std::string& text = found->second;
    // Reads up to the first character that is no digit, so "12.5" counts as 12.
    if (std::from_chars(text.data(), text.data() + text.size(), n).ec != std::errc()) return fallback;
    return float(std::clamp(n, -100000, 100000));
  }
};

// A file that can't be read gives a font without letters and with line height 0, so its labels are
// empty rather than failing.
std::shared_ptr<const BitmapFont> readFont(const std::string& file) {
  auto font = std::make_shared<BitmapFont>();
  const auto text = files().tryRead(file);
  if (!text) {
    logOnce("number font is missing: " + file);
    return font;
  }
  std::map<int, FrameRef> pages;
  std::istringstream lines(*text);
  std::string line;
  while (std::getline(lines, line)) {
    const Words words(line);
    const std::string kind = line.substr(0, line.find(' '));
    if (kind == "common") {
      font->lineHeight = std::clamp(words.number("lineHeight"), 0.f, 2000.f);
    } else if (kind == "page") {
      // The page picture is looked up beside the font file: "fonts/a.fnt" gives "fonts/". Without
      // a slash npos + 1 is 0, and the folder is empty.
      const auto name = words.values.find("file");
      if (name != words.values.end())
        pages[int(words.number("id"))] =
            pictures().find(file.substr(0, file.find_last_of('/') + 1) + name->second);
    } else if (kind == "char") {
      // Page lines must come before the letters that use them; an unknown page gives a null frame.
      const FrameRef page = pages[int(words.number("page"))];
      const Rect r{words.number("x"), words.number("y"), words.number("width"), words.number("height")};
      BitmapFont::Letter letter;
      letter.offset = {words.number("xoffset"), words.number("yoffset")};
      letter.advance = words.number("xadvance");
      // A letter with an empty rectangle, or one reaching outside its page, gets no frame but
      // keeps its advance, as a blank needs.
      if (page && r.x >= 0 && r.y >= 0 && r.width > 0 && r.height > 0 && r.right() <= page->size.width &&
          r.top() <= page->size.height) {
        auto frame = std::make_shared<Frame>();
        frame->texture = page->texture;
        frame->size = {r.width, r.height};
        frame->part = {0, 0, r.width, r.height};
        // On a page 256 wide, x 64 and width 32 give 0.25 to 0.375. This takes the page picture to
        // fill its whole texture.
        frame->u0 = r.x / page->size.width, frame->u1 = r.right() / page->size.width;
        frame->v0 = r.y / page->size.height, frame->v1 = r.top() / page->size.height;
        letter.frame = std::move(frame);
      }
      font->letters[char32_t(words.number("id"))] = std::move(letter);
    } else if (kind == "kerning") {
      font->kerning[{char32_t(words.number("first")), char32_t(words.number("second"))}] =
          words.number("amount");
    }
  }
  if (font->letters.empty()) logOnce("number font is damaged: " + file);
  return font;
}

const BitmapFont& bitmapFont(const std::string& file) {
  static std::map<std::string, std::shared_ptr<const BitmapFont>> fonts;
  // A font that couldn't be read is kept too, so its file isn't tried again for each label.
  auto& font = fonts[file];
  if (!font) font = readFont(file);
  return *font;
}

}  // namespace

BitmapLabel::BitmapLabel(std::string_view text, std::string_view font) : text_(text), font_(font) {
  setAnchor(0.5f, 0.5f);
  touchLayout();
}

void BitmapLabel::setText(std::string_view text) {
  if (text == text_) return;
  text_ = text;
  touchLayout();
}

void BitmapLabel::setSpacing(float pixels) {
  spacing_ = pixels;
  touchLayout();
}

void BitmapLabel::layout() {
  const BitmapFont& font = bitmapFont(font_);
  quads_.clear();
  float pen = 0;
  char32_t before = 0;
  for (const char32_t c : utf8::decode(text_)) {
    const auto found = font.letters.find(c);
    // Characters the font lacks take no room and leave before as it is, so kerning applies between
    // the letters really placed.
    if (found == font.letters.end()) continue;
    const auto& letter = found->second;
    if (before) {
      const auto closer = font.kerning.find({before, c});
      // Advance 20, spacing -2 and kerning -1 put the next letter 17 after the last one. The first
      // letter gets neither spacing nor kerning.
      pen += spacing_ + (closer == font.kerning.end() ? 0 : closer->second);
    }
    // The font measures downwards from the line's top, the node upwards: line height 40, offset 5
    // and letter height 30 put the lower edge at 5.
    if (letter.frame)
      quads_.emplace_back(
          Vec2{pen + letter.offset.x, font.lineHeight - letter.offset.y - letter.frame->size.height},
          letter.frame);
    pen += letter.advance;
    before = c;
  }
  // Strongly negative spacing can take the pen below 0, which would be no width.
  const Size size{std::max(0.f, pen), font.lineHeight};
  if (!(size == size_)) Node::setSize(size);
}

void BitmapLabel::draw(Canvas& canvas) {
  // quads_ is filled by layout(), so measuring comes before reading it.
  measure();
  for (const auto& [at, frame] : quads_)
    canvas.frame(*frame, {at.x, at.y, frame->size.width, frame->size.height});
}

}  // namespace engine
