/*
 * Opens typefaces with FreeType and draws their letters as masks on shared texture pages. One
 * Letters object, made at first use, holds the open faces, the fonts and the pages. Font::get
 * finds or makes a font, Font::glyph picks a face that has the character and measures it, and
 * Glyph::stamp draws the picture when it is first asked for, once for each pair of edge and zoom.
 * prepareLetters has to run before a drawing; when it empties the pages it raises the epoch, and
 * stamps from an older epoch are dropped at their next use.
 */
#include "engine/draw/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_GLYPH_H

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <map>
#include <memory>

#include "engine/base/log.h"
#include "engine/draw/label.h"
#include "engine/draw/surface.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"

namespace engine {

// One is shared by all fonts of the same file, whatever their size, so the size has to be set
// again before a glyph is loaded.
struct Face {
  FT_Face face = nullptr;
  float size = 0;  // set now, in pixels

  bool has(char32_t c) const { return FT_Get_Char_Index(face, c) != 0; }
  void setSize(float pixels) {
    if (size == pixels) return;
    size = pixels;
    // FreeType takes 26.6 fixed point: 24 pixels become 1536. At 72 dots per inch a point is one
    // pixel.
    FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(pixels * 64)), 72, 72);
  }
};

namespace {

constexpr int kPage = 1024;
constexpr size_t kMostPages = 16;

struct Letters {
  FT_Library library = nullptr;
  FT_Stroker stroker = nullptr;
  std::map<std::string, std::unique_ptr<Face>, std::less<>> faces;  // by file; none where it can't be read
  std::map<std::pair<std::string, float>, std::unique_ptr<Font>> fonts;
  bool searched = false;
  Face* system = nullptr;

  std::vector<std::unique_ptr<Texture>> pages;
  int x = 0, y = 0, row = 0;  // the next free place on the last page, and how high its row is
  uint32_t epoch = 1, life = 0;
  float sharpness = 1;
  uint64_t frame = 0;  // of the game, at the last drawing
  bool single = true;

  Letters() {
    if (FT_Init_FreeType(&library) == 0) FT_Stroker_New(library, &stroker);
  }

  Face* open(const std::string& path) {
    if (path.empty() || !library) return nullptr;
    const auto found = faces.find(path);
    if (found != faces.end()) return found->second.get();
    FT_Face face = nullptr;
    if (FT_New_Face(library, path.c_str(), 0, &face) != 0 || !FT_IS_SCALABLE(face)) {
      if (face) FT_Done_Face(face);
      logOnce("typeface is damaged: " + path);
      // The failure is kept as an empty entry, so later calls return null without trying the file
      // again.
      return (faces[path] = nullptr).get();
    }
    auto kept = std::make_unique<Face>();
    kept->face = face;
    return (faces[path] = std::move(kept)).get();
  }

  Face* packaged() { return open(files().fullPath(Label::kFont)); }

  // Any typeface of the machine that can write a Chinese text; those known to be good first.
  Face* anyChinese() {
    if (searched) return system;
    searched = true;
    std::vector<std::pair<int, std::string>> found;
    std::error_code error;
    for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts"})
      for (auto it = std::filesystem::recursive_directory_iterator(folder, error);
           !error && it != std::filesystem::recursive_directory_iterator(); it.increment(error)) {
        const std::string path = it->path().string(), end = it->path().extension().string();
        if (end != ".ttf" && end != ".otf" && end != ".ttc") continue;
        int rank = 9;
        // The smallest rank wins: a path with "WenKai-Regular" also matches "WenKai" and still
        // gets 0. Files without a known word keep 9.
        for (const auto& [word, value] :
             {std::pair{"WenKai-Regular", 0}, {"WenKai", 1}, {"CJK", 2}, {"wqy", 3}, {"uming", 4}})
          if (path.find(word) != path.npos) rank = std::min(rank, value);
        found.emplace_back(rank, path);
      }
    // Sorted by rank and then by path, so the choice does not hang on the order in which folders
    // are listed.
    std::sort(found.begin(), found.end());
    for (const auto& [rank, path] : found) {
      Face* face = open(path);
      if (face && face->has(U'\u6b66') && face->has(U'\u4fa0')) return system = face;
    }
    logOnce("no typeface with Chinese letters on this machine");
    return nullptr;
  }

  // Stamps point straight at these textures. The new epoch is what makes Glyph::stamp discard them
  // before a page that is gone can be used.
  void forgetPages() {
    pages.clear();
    ++epoch;
    x = y = row = 0;
  }

  // Room for a picture with one free pixel round it.
  bool place(int width, int height, int& atX, int& atY) {
    if (width + 2 > kPage || height + 2 > kPage) return false;
    // Letters fill rows from left to right. On an empty page a picture of 20 by 30 lands at 1, 1;
    // the next one starts from x = 22, and the row is 32 high. A full row moves y on by that
    // height, a full page starts another.
    if (x + width + 2 > kPage) x = 0, y += row, row = 0;
    if (pages.empty() || y + height + 2 > kPage) {
      pages.push_back(std::make_unique<Texture>(kPage, kPage));
      pages.back()->makeMask();
      x = y = row = 0;
    }
    atX = x + 1, atY = y + 1;
    x += width + 2;
    row = std::max(row, height + 2);
    return true;
  }
};

Letters& letters() {
  static Letters letters;
  return letters;
}

// Thin strokes fall between the pixels of small letters and look grey; this gives them back some of their
// ink.
const std::array<uint8_t, 256>& ink() {
  static const auto ink = [] {
    std::array<uint8_t, 256> table{};
    // Lifts the middle and leaves the ends alone: 128 becomes 149, while 0 and 255 stay.
    for (size_t i = 0; i < 256; ++i) table[i] = uint8_t(std::lround(255 * std::pow(double(i) / 255, 0.78)));
    return table;
  }();
  return ink;
}

// Lays one bitmap over another, the stronger pixel wins.
void merge(std::vector<uint8_t>& into, int width, int height, int left, int top, const FT_Bitmap& bitmap) {
  for (int y = 0; y < int(bitmap.rows); ++y)
    for (int x = 0; x < int(bitmap.width); ++x) {
      const int toX = x + left, toY = y + top;
      if (toX < 0 || toY < 0 || toX >= width || toY >= height) continue;
      uint8_t& to = into[size_t(toY * width + toX)];
      to = std::max(to, ink()[bitmap.buffer[y * bitmap.pitch + x]]);
    }
}

// Each early return gives a stamp without a page. Glyph::stamp keeps that too, so a letter that
// fails is not tried again until the epoch changes.
Stamp drawStamp(const Glyph& glyph, float edge, float zoom) {
  Letters& all = letters();
  Stamp stamp;
  stamp.edge = edge;
  stamp.zoom = zoom;
  stamp.epoch = all.epoch;
  if (!glyph.face) return stamp;
  // FreeType works in pixels of the window, while place is divided by this again. At a sharpness
  // of 2 and zoom 1, a letter of size 24 is drawn at 48, and a bitmap 40 wide is placed as 20.
  const float sharp = all.sharpness * zoom;
  glyph.face->setSize(glyph.size * sharp);
  // Latin letters and digits are laid on the pixel grid. Chinese ones look the same without, in a quarter of
  // the time.
  const FT_Int32 how = glyph.latin ? FT_LOAD_TARGET_LIGHT : FT_LOAD_NO_HINTING;
  if (FT_Load_Glyph(glyph.face->face, glyph.number, how | FT_LOAD_NO_BITMAP) != 0) return stamp;
  FT_Glyph parts[2] = {};
  if (FT_Get_Glyph(glyph.face->face->glyph, &parts[0]) != 0) return stamp;
  if (edge > 0 && all.stroker) {
    FT_Stroker_Set(all.stroker, FT_Fixed(edge * sharp * 64), FT_STROKER_LINECAP_ROUND,
                   FT_STROKER_LINEJOIN_ROUND, 0);
    parts[1] = parts[0];
    // The stroker makes a new glyph and leaves the first alive. If it fails, the copied pointer
    // must go, or the loop at the end would free the same glyph twice.
    if (FT_Glyph_Stroke(&parts[1], all.stroker, false) != 0) parts[1] = nullptr;
  }
  // The bounds start inside out, so the first bitmap sets them. For a blank the width stays
  // negative and no room is taken.
  int left = 1 << 20, top = -left, right = -left, bottom = left;
  FT_BitmapGlyph bitmaps[2] = {};
  for (int i = 0; i < 2; ++i) {
    if (!parts[i] || FT_Glyph_To_Bitmap(&parts[i], FT_RENDER_MODE_NORMAL, nullptr, true) != 0) continue;
    // The conversion has replaced the outline in parts[i] by the bitmap; this is the same object,
    // freed through parts.
    bitmaps[i] = reinterpret_cast<FT_BitmapGlyph>(parts[i]);
    const FT_BitmapGlyph b = bitmaps[i];
    if (b->bitmap.rows == 0 || b->bitmap.width == 0) continue;
    left = std::min(left, b->left), right = std::max(right, b->left + int(b->bitmap.width));
    top = std::max(top, b->top), bottom = std::min(bottom, b->top - int(b->bitmap.rows));
  }
  const int width = right - left, height = top - bottom;
  int x = 0, y = 0;
  if (width > 0 && height > 0 && all.place(width, height, x, y)) {
    std::vector<uint8_t> pixels(size_t(width) * size_t(height));
    for (const FT_BitmapGlyph b : bitmaps)
      if (b) merge(pixels, width, height, b->left - left, top - b->top, b->bitmap);
    // Taken after place, which may have begun a new page.
    stamp.page = all.pages.back().get();
    stamp.page->write(x, y, width, height, pixels.data());
    stamp.place = {float(left) / sharp, float(bottom) / sharp, float(width) / sharp, float(height) / sharp};
    stamp.u0 = float(x) / kPage, stamp.u1 = float(x + width) / kPage;
    stamp.v0 = float(y) / kPage, stamp.v1 = float(y + height) / kPage;
  }
  for (const FT_Glyph part : parts)
    if (part) FT_Done_Glyph(part);
  return stamp;
}

}  // namespace

const Stamp& Glyph::stamp(float edge, float zoom) const {
  // Stamps of a glyph are cleared together, so the first one speaks for the rest.
  if (!stamps.empty() && stamps.front().epoch != letters().epoch) stamps.clear();
  for (const Stamp& stamp : stamps)
    if (stamp.edge == edge && stamp.zoom == zoom) return stamp;
  return stamps.emplace_back(drawStamp(*this, edge, zoom));
}

Font& Font::get(std::string_view file, float size) {
  Letters& all = letters();
  // The size is part of the map's key, and a NaN there would break its order; what is not finite
  // becomes 24.
  size = std::isfinite(size) ? std::clamp(size, 1.f, 400.f) : 24.f;
  auto& kept = all.fonts[{std::string(file), size}];
  if (kept) return *kept;
  kept = std::make_unique<Font>();
  kept->size_ = size;
  kept->face_ = all.open(files().fullPath(file));
  if (!kept->face_) kept->face_ = all.packaged();
  if (!kept->face_) kept->face_ = all.anyChinese();
  float up = 0.9f, down = 0.25f;
  if (kept->face_ && kept->face_->face->units_per_EM > 0) {
    const FT_Face face = kept->face_->face;
    // In font units, the descender being negative. With 880, -200 and 1000 units, size 24 gives an
    // ascent of 21.12 and a line of 26.
    up = float(face->ascender) / float(face->units_per_EM),
    down = -float(face->descender) / float(face->units_per_EM);
  }
  kept->ascent_ = up * size;
  kept->lineHeight_ = std::ceil((up + down) * size);
  return *kept;
}

const Glyph& Font::glyph(char32_t character) {
  const auto found = glyphs_.find(character);
  if (found != glyphs_.end()) return found->second;
  // The map does not move its elements when it grows, so references handed out earlier stay good.
  Glyph& glyph = glyphs_[character];
  glyph.size = size_;
  glyph.latin = character < 0x2e80;
  // A guess that remains if no typeface has the character, so that the text still keeps a gap for
  // it.
  glyph.advance = glyph.latin ? size_ / 2 : size_;
  Letters& all = letters();
  Face* face = face_;
  if (!face || !face->has(character)) face = all.packaged();
  if (!face || !face->has(character)) face = all.anyChinese();
  if (!face || !face->has(character)) return glyph;
  glyph.face = face;
  glyph.number = FT_Get_Char_Index(glyph.face->face, character);
  FT_Fixed advance = 0;
  // Unscaled, so the size now set on the shared face does not matter: 500 of 1000 units at size 24
  // are 12.
  if (FT_Get_Advance(glyph.face->face, glyph.number, FT_LOAD_NO_SCALE, &advance) == 0)
    glyph.advance = float(advance) * size_ / float(std::max<int>(1, glyph.face->face->units_per_EM));
  return glyph;
}

void prepareLetters(float pixelsPerPixel) {
  Letters& all = letters();
  const uint64_t frame = director().frames();
  // After a drawing at frame 100, one at 104 still belongs to a series, one at 105 stands alone.
  all.single = frame > all.frame + 4;
  all.frame = frame;
  // Pages are given up only here, before drawing starts. Within a frame their number may pass the
  // limit, since stamps already handed out point to them.
  if (all.life == drawingLife() && all.sharpness == pixelsPerPixel && all.pages.size() <= kMostPages) return;
  all.life = drawingLife();
  all.sharpness = pixelsPerPixel;
  all.forgetPages();
}

float letterSharpness() { return letters().sharpness; }
bool isSinglePicture() { return letters().single; }

}  // namespace engine
