#include "engine/draw/wrap.h"

#include <algorithm>

namespace engine {
namespace {

constexpr std::u32string_view kClosing = U"，。、！？；：）》」』”’…—·,.!?;:)]%～";
constexpr std::u32string_view kOpening = U"（《「『“‘([";

bool isBlank(char32_t c) { return c == U' ' || c == U'\t' || c == U'\u3000'; }
bool isWide(char32_t c) { return c >= 0x2e80; }

bool mayBreak(char32_t before, char32_t after) {
  if (isBlank(after)) return false;
  if (isBlank(before)) return true;
  if (kClosing.find(after) != kClosing.npos || kOpening.find(before) != kOpening.npos) return false;
  return isWide(before) || isWide(after);
}

// One paragraph, from first to end.
std::vector<TextLine> fill(const std::vector<char32_t>& text, size_t first, size_t end, Font& font,
                           float spacing, float limit) {
  std::vector<TextLine> lines;
  const auto advance = [&](size_t i) { return font.glyph(text[i]).advance; };
  const auto close = [&](size_t last, bool wrapped) {
    size_t seen = last;
    while (wrapped && seen > first && isBlank(text[seen - 1])) --seen;
    float width = 0;
    for (size_t i = first; i < seen; ++i) width += advance(i) + (i > first ? spacing : 0);
    lines.push_back({first, last, width});
    first = last;
  };
  size_t chance = first;  // the last place in the line where it may break
  float width = 0;
  for (size_t i = first; i < end; ++i) {
    if (i > first && mayBreak(text[i - 1], text[i])) chance = i;
    const float step = advance(i) + (i > first ? spacing : 0);
    if (limit > 0 && i > first && width + step > limit + 0.01f && !isBlank(text[i])) {
      close(chance > first ? chance : i, true);
      chance = first;
      width = 0;
      for (size_t k = first; k < i; ++k) width += advance(k) + (k > first ? spacing : 0);
      width += advance(i) + (i > first ? spacing : 0);
      continue;
    }
    width += step;
  }
  close(end, false);
  return lines;
}

// A single letter, with or without the marks that close its sentence.
bool isLonely(const std::vector<char32_t>& text, const TextLine& line) {
  return std::count_if(text.begin() + line.first, text.begin() + line.last,
                       [](char32_t c) { return kClosing.find(c) == kClosing.npos; }) < 2;
}

}  // namespace

std::vector<TextLine> wrapText(const std::vector<char32_t>& text, Font& font, float spacing, float limit) {
  constexpr size_t kFew = 4;
  const bool isPage = !text.empty() && (text[0] == U'\u3000' || std::ranges::count(text, U'\n') > 0);
  std::vector<TextLine> lines;
  for (size_t first = 0;;) {
    const size_t end = std::find(text.begin() + first, text.end(), U'\n') - text.begin();
    std::vector<TextLine> part = fill(text, first, end, font, spacing, limit);
    // No letter stands alone on a last line: two lines share the text evenly instead, more give a little. So
    // do those on a page of paragraphs, where half a line would look like the end of one.
    if (part.size() > 1 && part.size() <= kFew && isLonely(text, part.back()))
      for (float narrower = limit - font.size(); narrower > 0; narrower -= font.size()) {
        std::vector<TextLine> even = fill(text, first, end, font, spacing, narrower);
        if (even.size() > part.size()) break;
        part = std::move(even);
        if ((isPage || part.size() > 2) && !isLonely(text, part.back())) break;
      }
    lines.insert(lines.end(), part.begin(), part.end());
    if (end == text.size()) return lines;
    first = end + 1;
  }
}

}  // namespace engine
