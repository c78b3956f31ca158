// Letters of one typeface in one size. How wide they are is known at once; their pictures are drawn when
// first shown, and lie together on pages that all texts share.
#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/geometry.h"

namespace engine {

class Texture;
class Font;
struct Face;

// The picture of a letter, with or without an edge round it.
struct Stamp {
  const Texture* page = nullptr;  // none: nothing to see, like a blank
  Rect place;                     // from the pen on the base line
  float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
  float edge = 0, zoom = 1;
  uint32_t epoch = 0;  // of the pages
};

struct Glyph {
  float advance = 0;
  Face* face = nullptr;  // none: no typeface has it
  uint32_t number = 0;
  float size = 0;
  bool latin = false;
  mutable std::vector<Stamp> stamps;

  // edge: how far it grows outwards; zoom: how much larger it will be shown. Good until the next call.
  const Stamp& stamp(float edge, float zoom) const;
};

class Font {
 public:
  // Missing files and single missing letters are taken from the packaged typeface, then from any Chinese one
  // of the system. Never fails; lives for the whole run.
  static Font& get(std::string_view file, float size);

  const Glyph& glyph(char32_t character);
  float size() const { return size_; }
  float ascent() const { return ascent_; }  // above the base line
  float lineHeight() const { return lineHeight_; }

 private:
  Face* face_ = nullptr;
  float size_ = 0, ascent_ = 0, lineHeight_ = 0;
  std::unordered_map<char32_t, Glyph> glyphs_;
};

// Before each drawing: how many pixels of the window make one of the picture. Also empties the pages when
// there are too many of them.
void prepareLetters(float pixelsPerPixel);
float letterSharpness();
bool isSinglePicture();  // not one of many that follow each other: all must be at its best at once

}  // namespace engine
