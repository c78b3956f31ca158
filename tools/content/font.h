// Cuts TrueType fonts down to the characters in use, and gives single characters as outlines to draw with.
#pragma once
#include <set>
#include <string>
#include <string_view>

namespace content {

// A font with only these characters (those it has); kerning and other extras are left out. A Fault when the
// bytes are no TrueType font.
std::string cutFont(const std::string& font, const std::set<char32_t>& characters);

// The character as an SVG path, `size` pixels an em, standing on the line y = 0 and beginning at x = 0.
struct Outline {
  std::string path;
  double advance = 0;
};
Outline outline(const std::string& font, char32_t character, double size);

}  // namespace content
