#include "engine/draw/wrap.h"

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

}  // namespace

std::vector<TextLine> wrapText(const std::vector<char32_t>& text, Font& font, float spacing, float limit) {
  std::vector<TextLine> lines;
  const auto advance = [&](size_t i) { return font.glyph(text[i]).advance; };
  const auto close = [&](size_t first, size_t last, bool wrapped) {
    size_t seen = last;
    while (wrapped && seen > first && isBlank(text[seen - 1])) --seen;
    float width = 0;
    for (size_t i = first; i < seen; ++i) width += advance(i) + (i > first ? spacing : 0);
    lines.push_back({first, last, width});
  };
  size_t first = 0, chance = 0;  // the line's begin, and the last place in it where it may break
  float width = 0;
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] == U'\n') {
      close(first, i, false);
      first = chance = i + 1;
      width = 0;
      continue;
    }
    if (i > first && mayBreak(text[i - 1], text[i])) chance = i;
    const float step = advance(i) + (i > first ? spacing : 0);
    if (limit > 0 && i > first && width + step > limit + 0.01f && !isBlank(text[i])) {
      const size_t next = chance > first ? chance : i;
      close(first, next, true);
      first = chance = next;
      width = 0;
      for (size_t k = first; k < i; ++k) width += advance(k) + (k > first ? spacing : 0);
      width += advance(i) + (i > first ? spacing : 0);
      continue;
    }
    width += step;
  }
  close(first, text.size(), false);
  return lines;
}

}  // namespace engine
