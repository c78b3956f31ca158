// Breaks text into lines.
#pragma once
#include <string_view>
#include <vector>

#include "engine/draw/font.h"

namespace engine {

struct TextLine {
  size_t first = 0, last = 0;  // letters, the last not included
  float width = 0;             // without the blanks at a wrapped line's end
};

// Between any two Chinese characters and at blanks in other scripts; a longer word is broken. A mark that
// closes a sentence doesn't begin a line where the one before can go with it. Limit 0: only "\n" breaks.
std::vector<TextLine> wrapText(const std::vector<char32_t>& text, Font& font, float spacing, float limit);

}  // namespace engine
