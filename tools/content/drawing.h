// SVG sheets: many drawings in one file, each a <g id="name" data-box="x y width height"> around its own 0,0.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/content/sheet.h"

namespace content {

// One drawing as a document of its own, with only the styles and definitions that it uses: so its text
// changes when, and only when, its picture may.
struct Sketch {
  std::string svg;
  std::array<double, 4> box{};  // x, y, width, height; the pivot is its 0,0
  std::optional<std::array<double, 4>> nine{};
  std::string file;
  int line = 0;
};

// Words on a drawing, in the middle and as large as fits; from top to bottom on a tall one.
struct Lettering {
  std::string words, ink = "#f4ead2", edge = "#2b2521";
  double size = 0;  // 0: what fits
};
void letter(Sketch& sketch, const Lettering& lettering);

class SvgSheet {
 public:
  // Throws a Fault for text that is no well-formed XML.
  SvgSheet(std::string file, const std::string& text);

  const std::vector<std::string>& names() const { return names_; }  // in the order of drawing
  bool has(const std::string& name) const { return parts_.count(name) != 0; }
  // `colors` gives classes another fill: {"red": "#3f7399"}.
  Sketch sketch(const std::string& name,
                const std::vector<std::pair<std::string, std::string>>& colors = {}) const;
  Sketch whole() const;  // the file as one drawing

 private:
  struct Part {
    std::string_view text;
    std::string box, nine;
  };
  void scan();
  int lineAt(std::string_view piece) const;

  std::string file_, text_;
  std::vector<std::string> names_;
  std::map<std::string, Part> parts_;
  std::map<std::string, std::string_view> byId_;             // every element with an id
  std::vector<std::pair<std::string, std::string>> styles_;  // selector, body
  std::array<double, 4> view_{};
};

// Draws with `zoom` pixels for each of the sheet's.
Drawing draw(const Sketch& sketch, const std::string& name, double zoom);

}  // namespace content
