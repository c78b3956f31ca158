/*
 * Walks through UTF-8 one character at a time by next(), which needs at least one byte. Broken
 * bytes are stepped over singly. length and part count each of them as a character, decode puts
 * U+FFFD for it, and valid leaves it out.
 */
#include "engine/base/utf8.h"

#include <algorithm>
#include <cstdint>

namespace engine::utf8 {
namespace {

struct Step {
  char32_t character;
  size_t bytes;  // 0 when the text ends inside a character
  // Tells a real U+FFFD in the text from one that stands for a broken byte.
  bool whole;
};

Step next(std::string_view s) {
  const uint8_t lead = uint8_t(s[0]);
  if (lead < 0x80) return {lead, 1, true};
  // C0 and C1 could only begin overlong forms, and F5 upwards lies beyond Unicode.
  const size_t count = lead >= 0xC2 && lead < 0xE0   ? 2
                       : lead >= 0xE0 && lead < 0xF0 ? 3
                       : lead >= 0xF0 && lead < 0xF5 ? 4
                                                     : 0;
  if (count == 0) return {0xFFFD, 1, false};
  // The longer the character, the fewer bits its first byte gives. E2 82 AC: 2, then 2 * 64 + 2 =
  // 130, then 130 * 64 + 44 = 8364, the euro sign.
  char32_t c = lead & (0x7F >> count);
  for (size_t i = 1; i < count; ++i) {
    if (i >= s.size()) return {0xFFFD, 0, false};
    // Skips only the first byte, so in E2 41 the A survives.
    if ((uint8_t(s[i]) & 0xC0) != 0x80) return {0xFFFD, 1, false};
    c = (c << 6) | (uint8_t(s[i]) & 0x3F);
  }
  const bool bad = (count == 3 && (c < 0x800 || (c >= 0xD800 && c < 0xE000))) ||
                   (count == 4 && (c < 0x10000 || c > 0x10FFFF));
  if (bad) return {0xFFFD, 1, false};
  return {c, count, true};
}

}  // namespace

size_t length(std::string_view text) {
  size_t n = 0;
  // A character cut off at the end reports 0 bytes; without the 1 this loop would never end.
  for (; !text.empty(); ++n) text.remove_prefix(std::max<size_t>(1, next(text).bytes));
  return n;
}

std::string part(std::string_view text, size_t first, size_t count) {
  std::string out;
  for (size_t n = 0; !text.empty() && n < first + count; ++n) {
    const size_t bytes = std::max<size_t>(1, next(text).bytes);
    if (n >= first) out.append(text.substr(0, bytes));
    text.remove_prefix(bytes);
  }
  return out;
}

int width(std::string_view text) {
  int w = 0;
  while (!text.empty()) {
    const Step step = next(text);
    // Whatever isn't ASCII counts as two columns, é as well.
    w += step.character < 0x80 ? 1 : 2;
    text.remove_prefix(std::max<size_t>(1, step.bytes));
  }
  return w;
}

std::vector<char32_t> decode(std::string_view text) {
  std::vector<char32_t> out;
  out.reserve(text.size());
  while (!text.empty()) {
    const Step step = next(text);
    // A character cut off at the end is left out, unlike broken bytes before it.
    if (step.bytes == 0) break;
    out.push_back(step.character);
    text.remove_prefix(step.bytes);
  }
  return out;
}

std::string encode(char32_t c) {
  std::string out;
  if (c < 0x80) {
    out += char(c);
  } else if (c < 0x800) {
    out += char(0xC0 | (c >> 6));
    out += char(0x80 | (c & 0x3F));
  } else if (c < 0x10000) {
    out += char(0xE0 | (c >> 12));
    out += char(0x80 | ((c >> 6) & 0x3F));
    out += char(0x80 | (c & 0x3F));
  } else {
    out += char(0xF0 | (c >> 18));
    out += char(0x80 | ((c >> 12) & 0x3F));
    out += char(0x80 | ((c >> 6) & 0x3F));
    out += char(0x80 | (c & 0x3F));
  }
  return out;
}

std::string valid(std::string_view text) {
  std::string out;
  while (!text.empty()) {
    const Step step = next(text);
    const size_t bytes = std::max<size_t>(1, step.bytes);
    if (step.whole) out.append(text.substr(0, bytes));
    text.remove_prefix(bytes);
  }
  return out;
}

}  // namespace engine::utf8
