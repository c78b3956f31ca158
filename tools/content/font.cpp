/*
 * Cuts a TrueType font down to chosen characters and turns single characters into SVG paths.
 * cutFont splits the font into tables, gives the kept glyphs new numbers, rebuilds the tables that
 * depend on these numbers and joins everything again with fresh offsets and checksums. It works on
 * the bytes through number, put and add, and asks FreeType just for the glyph of a character.
 * outline leaves the parsing to FreeType and scales what comes back. The two share no state: each
 * opens its own Face for one call. Their Faults carry an empty place, since they see bytes and no
 * file name.
 */
#include "tools/content/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <cstdint>
#include <cstdio>
#include <map>
#include <vector>

#include "tools/content/fault.h"

namespace content {

namespace {

class Face {
 public:
  // FreeType reads the bytes in place and makes no copy, so the string must outlive the Face.
  explicit Face(const std::string& font) {
    if (FT_Init_FreeType(&library_) ||
        FT_New_Memory_Face(library_, reinterpret_cast<const FT_Byte*>(font.data()), FT_Long(font.size()), 0,
                           &face_))
      throw Fault({"", ""}, "no font");
  }
  ~Face() {
    // The face goes first: closing the library frees its faces too, and the handle would be dead
    // by then.
    FT_Done_Face(face_);
    FT_Done_FreeType(library_);
  }
  // A copy would free the same two handles a second time.
  Face(const Face&) = delete;
  Face& operator=(const Face&) = delete;
  FT_Face operator->() const { return face_; }
  operator FT_Face() const { return face_; }

 private:
  FT_Library library_ = nullptr;
  FT_Face face_ = nullptr;
};

// Numbers in a font stand with the high byte first.
uint32_t number(std::string_view bytes, size_t at, int size) {
  uint32_t n = 0;
  // Bytes past the end count as zero. So an empty font shows no tables, and the checksum of a
  // table whose length is no multiple of four comes out as if it were padded.
  for (int i = 0; i < size; i++)
    n = n << 8 | (at + size_t(i) < bytes.size() ? uint8_t(bytes[at + size_t(i)]) : 0);
  return n;
}
void put(std::string& bytes, size_t at, uint32_t n, int size) {
  for (int i = 0; i < size; i++) bytes[at + size_t(i)] = char(n >> 8 * (size - 1 - i));
}
void add(std::string& bytes, uint32_t n, int size) {
  bytes.resize(bytes.size() + size_t(size));
  put(bytes, bytes.size() - size_t(size), n, size);
}

// Where a glyph made of others names them.
std::vector<size_t> partsOf(std::string_view glyph) {
  std::vector<size_t> places;
  // A negative count of contours marks a glyph made of others. An empty glyph, such as a blank, is
  // shorter than 12 bytes and has no parts.
  if (glyph.size() < 12 || int16_t(number(glyph, 0, 2)) >= 0) return places;
  for (size_t at = 10;;) {
    uint32_t flags = number(glyph, at, 2);
    places.push_back(at + 2);
    // A record is flags and glyph number, then offsets and perhaps a scale, whose sizes hang on
    // the flags. With flags 0x21 the first record at 10 names its glyph at 12 and is 4 + 4 bytes
    // long, so the next one starts at 18; bit 0x20 says that there is one.
    at += 4 + (flags & 1 ? 4 : 2) + (flags & 8 ? 2 : flags & 0x40 ? 4 : flags & 0x80 ? 8 : 0);
    if (!(flags & 0x20) || at >= glyph.size()) return places;
  }
}

std::string characterMap(const std::map<char32_t, uint32_t>& glyphs) {
  std::string groups;
  uint32_t count = 0;
  for (auto i = glyphs.begin(); i != glyphs.end();) {
    auto first = i;
    char32_t last = i->first;
    // A group runs on while characters and glyphs both rise by one. With 65, 66 and 68 on glyphs
    // 1, 2 and 3 the groups are 65 to 66 from glyph 1, and 68 alone from glyph 3.
    while (++i != glyphs.end() && i->first == last + 1 &&
           i->second == first->second + (i->first - first->first))
      last = i->first;
    add(groups, first->first, 4), add(groups, last, 4), add(groups, first->second, 4);
    count++;
  }
  std::string map;
  add(map, 0, 2), add(map, 1, 2);                    // one table,
  add(map, 3, 2), add(map, 10, 2), add(map, 12, 4);  // all of Unicode, here
  add(map, 12, 2), add(map, 0, 2), add(map, uint32_t(16 + groups.size()), 4), add(map, 0, 4),
      add(map, count, 4);
  return map + groups;
}

}  // namespace

std::string cutFont(const std::string& font, const std::set<char32_t>& characters) {
  std::map<std::string, std::string> tables;
  for (uint32_t i = 0; i < number(font, 4, 2); i++) {
    size_t entry = 12 + 16 * size_t(i);
    size_t start = number(font, entry + 8, 4), size = number(font, entry + 12, 4);
    if (start + size > font.size()) throw Fault({"", ""}, "a broken font");
    tables[font.substr(entry, 4)] = font.substr(start, size);
  }
  if (!tables.count("glyf")) throw Fault({"", ""}, "a font without TrueType outlines");

  const std::string glyf = tables["glyf"], loca = tables["loca"], hmtx = tables["hmtx"];
  bool longPlaces = number(tables["head"], 50, 2);
  uint32_t wide = number(tables["hhea"], 34, 2);  // so many have a width of their own
  auto place = [&](uint32_t glyph) {
    return size_t(longPlaces ? number(loca, 4 * size_t(glyph), 4) : 2 * number(loca, 2 * size_t(glyph), 2));
  };
  // The place of the next glyph is the end of this one, which is why loca has one entry more than
  // there are glyphs.
  auto shape = [&](uint32_t glyph) { return glyf.substr(place(glyph), place(glyph + 1) - place(glyph)); };

  Face face(font);
  std::vector<uint32_t> kept = {0};  // the box for a missing character
  std::map<uint32_t, uint32_t> fresh = {{0, 0}};
  // Gives the new number of an old glyph, and a place in the queue on first sight. A part shared
  // by several glyphs is thus stored once.
  auto keep = [&](uint32_t glyph) {
    auto [at, isNew] = fresh.emplace(glyph, uint32_t(kept.size()));
    if (isNew) kept.push_back(glyph);
    return at->second;
  };
  std::map<char32_t, uint32_t> map;
  for (char32_t c : characters)
    if (uint32_t glyph = FT_Get_Char_Index(face, c)) map[c] = keep(glyph);

  std::string newGlyf, newLoca, newHmtx;
  // The size is read anew each round, so parts queued by keep are copied in later rounds, and
  // parts of parts after them.
  for (size_t i = 0; i < kept.size(); i++) {  // grows when a glyph is made of others
    std::string s = shape(kept[i]);
    for (size_t at : partsOf(s)) put(s, at, keep(number(s, at, 2)), 2);
    // Padding to four bytes keeps the next glyph aligned: 13 bytes become 16, and an empty glyph
    // stays empty.
    s.resize((s.size() + 3) / 4 * 4);
    add(newLoca, uint32_t(newGlyf.size()), 4);
    newGlyf += s;
    uint32_t g = kept[i];
    // Glyphs from `wide` on share the last width and store just a bearing. With wide = 3, glyph 5
    // takes its width from byte 8 and its bearing from byte 16. The new table writes both for each
    // glyph.
    add(newHmtx, number(hmtx, 4 * size_t(std::min(g, wide - 1)), 2), 2);
    add(newHmtx, number(hmtx, g < wide ? 4 * size_t(g) + 2 : 4 * size_t(wide) + 2 * size_t(g - wide), 2), 2);
  }
  add(newLoca, uint32_t(newGlyf.size()), 4);

  std::map<std::string, std::string> cut;
  for (const char* name : {"head", "hhea", "maxp", "OS/2", "name", "cvt ", "fpgm", "prep"})
    if (tables.count(name)) cut[name] = tables[name];
  // The checksum over the whole file lies inside this table and must be zero while the table's own
  // sum is taken.
  put(cut["head"], 8, 0, 4);
  // These fields must agree with the new tables: loca in four-byte places, and as many widths and
  // glyphs as were kept.
  put(cut["head"], 50, 1, 2);
  put(cut["hhea"], 34, uint32_t(kept.size()), 2);
  put(cut["maxp"], 4, uint32_t(kept.size()), 2);
  cut["cmap"] = characterMap(map);
  cut["glyf"] = newGlyf, cut["loca"] = newLoca, cut["hmtx"] = newHmtx;
  cut["post"] = std::string(32, '\0');
  // Version 3 of this table says that the glyphs have no names, so its 32 bytes are enough.
  put(cut["post"], 0, 0x30000, 4);

  // The header wants the largest power of two within the number of tables. For 13 tables that is
  // 8, so it gets 128, 3 and 13 * 16 - 128 = 80.
  uint32_t power = 1, log = 0;
  while (power * 2 <= cut.size()) power *= 2, log++;
  std::string out, body;
  add(out, 0x10000, 4), add(out, uint32_t(cut.size()), 2), add(out, power * 16, 2), add(out, log, 2);
  add(out, uint32_t(cut.size()) * 16 - power * 16, 2);
  size_t start = 12 + 16 * cut.size();
  // The map goes through the names in byte order, the order in which the directory of a font must
  // list them.
  for (const auto& [name, bytes] : cut) {
    uint32_t sum = 0;
    for (size_t at = 0; at < bytes.size(); at += 4) sum += number(bytes, at, 4);
    out += name;
    add(out, sum, 4), add(out, uint32_t(start + body.size()), 4), add(out, uint32_t(bytes.size()), 4);
    body += bytes;
    body.resize((body.size() + 3) / 4 * 4);
  }
  return out + body;
}

Outline outline(const std::string& font, char32_t character, double size) {
  Face face(font);
  if (FT_Load_Char(face, character, FT_LOAD_NO_SCALE)) throw Fault({"", ""}, "the font lacks a character");
  struct Pen {
    std::string path;
    double scale;
    void to(char what, std::initializer_list<const FT_Vector*> points) {
      path += what;
      for (const FT_Vector* p : points) {
        char text[64];
        std::snprintf(text, sizeof text, "%.2f %.2f ", double(p->x) * scale, -double(p->y) * scale);
        path += text;
      }
    }
  } pen{"", size / face->units_per_EM};
  // Shift and delta stay zero, so the points arrive in the font's own units.
  FT_Outline_Funcs funcs{};
  // Returning 0 tells FreeType to go on; the last argument of each call is the Pen handed over
  // below.
  funcs.move_to = [](const FT_Vector* a, void* p) { return static_cast<Pen*>(p)->to('M', {a}), 0; };
  funcs.line_to = [](const FT_Vector* a, void* p) { return static_cast<Pen*>(p)->to('L', {a}), 0; };
  funcs.conic_to = [](const FT_Vector* a, const FT_Vector* b, void* p) {
    return static_cast<Pen*>(p)->to('Q', {a, b}), 0;
  };
  funcs.cubic_to = [](const FT_Vector* a, const FT_Vector* b, const FT_Vector* c, void* p) {
    return static_cast<Pen*>(p)->to('C', {a, b, c}), 0;
  };
  // Font points have y upwards and SVG has it downwards, so Pen turns the sign. At size 48 with
  // 1000 units an em, the point 500, 700 is written as "24.00 -33.60 ".
  FT_Outline_Decompose(&face->glyph->outline, &funcs, &pen);
  return {pen.path, double(face->glyph->advance.x) * pen.scale};
}

}  // namespace content
