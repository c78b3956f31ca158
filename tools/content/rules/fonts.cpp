// fonts.json names the typefaces: {"fonts/x.ttf": {"from": "LXGWWenKai-(Bold|Medium).ttf"}}, as the package's
// versions call them. They come from the system's fonts, cut down to the common characters and those that the
// content uses.
//
// "numbers" are bitmap fonts: each character's outline takes the place of GLYPH in a drawing of
// art/numbers.svg.
#include <iconv.h>
#include <sys/stat.h>

#include <cmath>
#include <filesystem>
#include <regex>
#include <sstream>

#include "engine/base/utf8.h"
#include "tools/content/drawing.h"
#include "tools/content/font.h"
#include "tools/content/rule.h"
#include "tools/content/store.h"

namespace content {

namespace {

// Plans one step for each typeface and one for each bitmap font. Planning finds the font files and
// gathers the rarer characters of the content; the steps run later, so they hold copies of what
// they need. Font files are not declared as sources, which is why their path goes into the
// settings, for typefaces together with the file's size and the rare characters, so that a change
// in these makes the step run again.
constexpr const char* list = "fonts.json";

// Where Debian puts fonts; WUXIA_FONTS names another folder.
std::string findFont(const std::string& name) {
  const std::regex wanted(name);
  const char* own = getenv("WUXIA_FONTS");
  // The folder from the environment comes first and so wins. The pattern must fit the whole file
  // name, and a folder that can't be read is passed over without throwing.
  for (const std::string& folder : {std::string(own ? own : ""), std::string("/usr/share/fonts")}) {
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator i(folder, error), end; !error && i != end;
         i.increment(error))
      if (std::regex_match(i->path().filename().string(), wanted)) return i->path();
  }
  return "";
}

// The 6763 characters of the old national standard, which hold all that is in daily use, and every sign and
// letter.
std::set<char32_t> commonCharacters() {
  std::set<char32_t> all;
  for (auto [from, to] :
       {std::pair{0x20, 0x17f}, {0x370, 0x3ff}, {0x2000, 0x27ff}, {0x3000, 0x303f}, {0xff00, 0xffef}})
    for (int c = from; c <= to; c++) all.insert(char32_t(c));
  // If this fails, the loops are skipped and planFonts passes the content's ideographs on as rare
  // ones, so they still reach the typefaces.
  iconv_t convert = iconv_open("UTF-32LE", "GB2312");
  for (int row = 0xb0; row <= 0xf7 && convert != iconv_t(-1); row++)
    for (int cell = 0xa1; cell <= 0xfe; cell++) {
      char in[2] = {char(row), char(cell)};
      uint32_t out = 0;
      // iconv moves these pointers and counts, so each pair of bytes needs them anew. The bytes
      // 0xb0 0xa1 give 0x554a; unassigned pairs fail and are left out.
      char *from = in, *to = reinterpret_cast<char*>(&out);
      size_t inLeft = 2, outLeft = 4;
      if (iconv(convert, &from, &inLeft, &to, &outLeft) != size_t(-1) && out) all.insert(out);
    }
  if (convert != iconv_t(-1)) iconv_close(convert);
  return all;
}

}  // namespace

void planFonts(Plan& plan) {
  if (!plan.exists(list)) return;
  Value fonts = plan.json(list);
  // Only characters from 0x3400 up are gathered; lower ones get into a typeface through
  // commonCharacters alone.
  std::set<char32_t> rare;
  for (const char* folder : {"tables", "layouts", "texts"})
    for (const std::string& file : plan.list(folder, ""))
      for (char32_t c : engine::utf8::decode(plan.source(file)))
        if (c >= 0x3400) rare.insert(c);
  const std::set<char32_t> common = commonCharacters();
  // Decimal numbers parted by spaces, in the order of the set, so the same characters give the
  // same settings. The step reads them back from this text.
  std::string more;
  for (char32_t c : rare)
    if (!common.count(c)) more += std::to_string(uint32_t(c)) + " ";

  auto fontFile = [&](const std::string& entry, const Value& about) {
    std::string path = findFont(about["from"].text());
    if (path.empty())
      throw Fault({list, entry}, about["from"].text() + " isn't installed (package fonts-lxgw-wenkai)");
    return path;
  };
  for (const auto& [name, about] : fonts["fonts"].entries()) {
    std::string path = fontFile("fonts/" + name, about);
    struct stat state {};
    stat(path.c_str(), &state);
    plan.add({.name = name,
              .settings = path + std::to_string(state.st_size) + more,
              .make = [=, name = name](Work& work) {
                std::set<char32_t> characters = common;
                std::istringstream extra(more);
                for (uint32_t c; extra >> c;) characters.insert(c);
                work.define("font", name);
                work.write(name, cutFont(readFile(path).value_or(""), characters));
              }});
  }

  for (const auto& [name, about] : fonts["numbers"].entries()) {
    std::string path = fontFile("numbers/" + name, about), art = "art/numbers.svg";
    std::string drawing = about["draw"].text(), characters = about["characters"].text();
    double size = about["size"].number(60), tight = about["tight"].number(0);
    Place at{list, "numbers/" + name};
    plan.add({.name = name,
              .sources = {art},
              .settings = path + about.write(),
              .make = [=, name = name](Work& work) {
                SvgSheet sheet(art, work.source(art));
                if (!sheet.has(drawing)) work.fail(at, "there is no drawing " + drawing + " in " + art);
                const std::string font = readFile(path).value_or("");
                const Sketch form = sheet.sketch(drawing);
                std::vector<Drawing> drawings;
                std::vector<double> advances;
                for (char32_t c : engine::utf8::decode(characters)) {
                  Outline shape = outline(font, c, size);
                  Sketch sketch = form;
                  // The search starts from the front each time until no GLYPH is left, so the path
                  // put in must not hold that word itself.
                  for (size_t i; (i = sketch.svg.find("GLYPH")) != std::string::npos;)
                    sketch.svg.replace(i, 5, shape.path);
                  // The character's number in decimal is the name, "48" for a zero: it is the key
                  // in the packed frames and the id in the text. advances must keep the same order
                  // as drawings.
                  drawings.push_back(draw(sketch, std::to_string(uint32_t(c)), 1));
                  advances.push_back(shape.advance);
                }
                std::optional<Sheet> packed = pack(drawings);
                if (!packed) work.fail(at, "the sheet is too large");
                // The line reaches from the top of the drawing to its foot.
                std::ostringstream text;
                // The drawing's origin lies on the base line: a box that begins at -50 and is 64
                // high gives base 50 and lineHeight 64.
                int height = int(form.box[3]), base = int(-form.box[1]);
                text << "info face=\"" << drawing << "\" size=" << size << "\ncommon lineHeight=" << height
                     << " base=" << base << " scaleW=" << packed->picture.width
                     << " scaleH=" << packed->picture.height << " pages=1\npage id=0 file=\"" << stem(name)
                     << ".png\"\nchars count=" << drawings.size() << "\n";
                for (size_t i = 0; i < drawings.size(); i++) {
                  const Value& frame = packed->frames[drawings[i].name];
                  // box is where the picture lies in the sheet; numbers 2 and 3 of whole say how
                  // far inside its drawing it begins. With 3 there and a drawing that starts at
                  // -5, xoffset is -2. yoffset needs no such sum, as it counts from the top of the
                  // line.
                  const Value &box = frame["at"], &whole = frame["whole"];
                  text << "char id=" << drawings[i].name << " x=" << box.at(0).integer()
                       << " y=" << box.at(1).integer() << " width=" << box.at(2).integer()
                       << " height=" << box.at(3).integer()
                       << " xoffset=" << whole.at(2).integer() + int(form.box[0])
                       << " yoffset=" << whole.at(3).integer()
                       << " xadvance=" << std::lround(advances[i] + tight) << " page=0\n";
                }
                work.define("font", name);
                // The text names its page without a folder, so both files must lie side by side
                // and share one stem.
                work.write(name, text.str());
                work.write(withoutEnding(name) + ".png", writePng(packed->picture));
              }});
  }
}

}  // namespace content
