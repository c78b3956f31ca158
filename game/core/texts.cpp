/*
 * Cuts, cleans and shortens UTF-8 texts, writes numerals and ids, and does small sums on chances
 * and angles. The functions keep no state here and can be called in any order; calcAngle builds on
 * adjustAngle0To360. Lengths differ by function: stringsub measures display width, while oneLine
 * counts decoded characters.
 */
#include "game/core/texts.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "engine/base/utf8.h"

namespace game::Util {

std::vector<std::string> split(std::string_view text, std::string_view separators) {
  std::vector<std::string> pieces;
  // Without a further separator the end is the text's size, and the second min keeps remove_prefix
  // inside the text. "a,,b" gives "a" and "b".
  while (!text.empty()) {
    const size_t end = std::min(text.find_first_of(separators), text.size());
    if (end > 0) pieces.emplace_back(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return pieces;
}

// "a,,b" cut at "," gives "a", "" and "b", and a separator at the end adds a last empty piece. An
// empty text gives no piece at all.
std::vector<std::string> splitWidthEmpty(std::string_view text, std::string_view separator) {
  std::vector<std::string> pieces;
  if (text.empty() || separator.empty()) return pieces;
  while (true) {
    const size_t end = text.find(separator);
    pieces.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) return pieces;
    text.remove_prefix(end + separator.size());
  }
}

std::string trim(std::string_view text) {
  constexpr std::string_view blanks = " \t\r\n\v\f";
  const size_t first = text.find_first_not_of(blanks);
  if (first == std::string_view::npos) return {};
  return std::string(text.substr(first, text.find_last_not_of(blanks) - first + 1));
}

std::string stringsub(std::string_view text, int width) {
  if (engine::utf8::width(text) < width) return std::string(text);
  const size_t all = engine::utf8::length(text);
  std::string prefix;
  // Counting on characters at most two columns wide, a shorter prefix could not reach the width,
  // so the search skips it: width 5 starts with 3 characters.
  for (size_t count = size_t(std::max(0, (width + 1) / 2)); count <= all; ++count) {
    prefix = engine::utf8::part(text, 0, count);
    if (engine::utf8::width(prefix) >= width) break;
  }
  return prefix;
}

std::string oneLine(std::string_view text, size_t most) {
  const auto isBlank = [](char32_t c) {
    return c <= ' ' || (c >= 0x7f && c <= 0xa0) || (c >= 0x2000 && c <= 0x200a) ||
           std::u32string_view(U"\u00ad\u115f\u1160\u1680\u180e\u202f\u205f\u2800\u3000\u3164\ufeff\uffa0")
                   .find(c) != std::u32string_view::npos;
  };
  // Without width, new lines, and what changes the direction of reading.
  const auto isUnseen = [](char32_t c) {
    return (c >= 0x200b && c <= 0x200f) || (c >= 0x2028 && c <= 0x202e) || (c >= 0x2060 && c <= 0x206f);
  };
  std::string line;
  size_t count = 0;
  // A run of blanks only sets this flag. The space is written with the next visible character, so
  // none is left at either end.
  bool apart = false;
  for (const char32_t c : engine::utf8::decode(engine::utf8::valid(text))) {
    if (isBlank(c) || isUnseen(c)) {
      apart = count > 0;
      continue;
    }
    // The waiting space counts too: with a limit of 3, "ab cd" ends as "ab", not as "ab" and a
    // space.
    if (count + apart >= most) break;
    if (apart) line += ' ', ++count;
    line += engine::utf8::encode(c), ++count;
    apart = false;
  }
  return line;
}

// 15 becomes 十五 without a leading 一, 105 becomes 一百零五 and 110 becomes 一百一十.
std::string getCNNumber(int64_t n) {
  constexpr const char* digits[] = {"", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
  if (n < 1 || n > 999) return std::to_string(n);
  const int64_t h = n / 100, t = n / 10 % 10, u = n % 10;
  std::string text;
  if (h > 0) text += std::string(digits[h]) + "百";
  if (t > 0) text += (n < 20 ? std::string() : std::string(digits[t])) + "十";
  if (h > 0 && t == 0 && u > 0) text += "零";
  return text + digits[u];
}

std::string getNameFromPath(std::string_view path) {
  const size_t slash = path.rfind('/');
  if (slash == std::string_view::npos || slash == 0) return {};
  const std::string_view name = path.substr(slash + 1);
  return name.find('.') == std::string_view::npos ? std::string() : std::string(name);
}

std::string genID(int length) {
  constexpr std::string_view alphabet = "0123456789abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
  std::string id;
  // Some bytes are dropped, and a batch has only 64, so batches are drawn until the id is full.
  while (int(id.size()) < length)
    for (const char c : engine::secureBytes(64))
      // Bytes above the last full round would favour the first characters.
      if (uint8_t(c) < 248 && int(id.size()) < length) id += alphabet[uint8_t(c) % alphabet.size()];
  return id;
}

double randomF(double n, double m) {
  const auto [low, high] = std::minmax(n, m);
  return low + engine::dice().real() * (high - low);
}

// 0.25 is tried as 0.25, 2.5 and 25, which gives 100. The negated test also turns NaN into 0;
// after twelve tries the answer is 10^12.
int64_t getFloat2IntRate(double chance) {
  if (!(chance > 0)) return 0;
  int64_t rate = 1;
  for (int digits = 0; digits < 12; ++digits, rate *= 10) {
    const double scaled = chance * double(rate);
    if (scaled >= 1 && scaled == std::floor(scaled)) break;
  }
  return rate;
}

// fmod keeps the sign of its argument: -450 leaves -90, which becomes 270.
double adjustAngle0To360(double degrees) {
  const double rest = std::fmod(degrees, 360);
  return rest < 0 ? rest + 360 : rest;
}

double calcAngle(engine::Vec2 a, engine::Vec2 b) {
  return adjustAngle0To360(std::atan2(double(b.y) - a.y, double(b.x) - a.x) * 180 / 3.14159265358979323846);
}

}  // namespace game::Util
