/*
 * Joins the sheets of parts into one SVG document, looks up parts in it by style, and cuts
 * drawings of swinging parts into pieces with round joints. partSheets puts the base sheet first
 * because the Wardrobe keeps the style blocks of the first sheet only. The cuts that cutsOf
 * measures along the plan's chains tie the rest together: cutUp names its pieces by them, and
 * cutFrom leads such a name back to its part.
 */
#include "tools/content/rig/wardrobe.h"

#include <algorithm>
#include <cmath>

#include "tools/content/fault.h"

namespace content::rig {

namespace {

// What stands inside <svg>, without the sheet's own colours unless it leads.
std::string inside(const std::string& file, const std::string& text, bool leads) {
  // Without an opening tag begin wraps round to 0, but the check below throws before it is used.
  const size_t open = text.find("<svg"), begin = text.find('>', open) + 1, end = text.rfind("</svg>");
  if (open == std::string::npos || end == std::string::npos)
    throw Fault({file, "", 1}, "this is no SVG sheet");
  std::string body = text.substr(begin, end - begin);
  // In the joined document a style block would reach into every sheet. The 8 takes the closing tag
  // along.
  for (size_t at; !leads && (at = body.find("<style>")) != std::string::npos;)
    body.erase(at, body.find("</style>", at) + 8 - at);
  return body;
}

// Parts are painted with the brush unless they say otherwise.
std::string brushed(std::string text) {
  for (size_t at = 0; (at = text.find("data-box=", at)) != std::string::npos;) {
    const size_t tag = text.rfind('<', at), end = text.find('>', at);
    const std::string_view whole = std::string_view(text).substr(tag, end - tag);
    if (whole.find("filter=") == std::string_view::npos) {
      const std::string add = whole.find("data-hard") == std::string_view::npos ? "filter=\"url(#cut)\" "
                                                                                : "filter=\"url(#edge)\" ";
      text.insert(at, add);
      at += add.size();
    }
    // Steps over the 9 letters of the attribute, or the same one would be found again without end.
    at += 9;
  }
  return text;
}

}  // namespace

std::vector<std::pair<std::string, std::string>> partSheets(Plan& plan) {
  const std::string base = "rigs/parts/base.svg";
  std::vector<std::pair<std::string, std::string>> sheets = {{base, plan.source(base)}};
  for (const std::string& file : plan.list("rigs/parts", ".svg"))
    if (file != base) sheets.emplace_back(file, plan.source(file));
  return sheets;
}

std::vector<std::string> texts(const Value& list) {
  std::vector<std::string> out;
  if (list.isText()) out.push_back(list.text());
  for (const Value& one : list.items()) out.push_back(one.text());
  return out;
}

Cuts cutsOf(const Value& plan) {
  Cuts out;
  for (const auto& [name, chain] : plan["chains"].entries()) {
    double at = 0;
    // The end of the last bone is no cut: lengths 10, 12 and 8 give cuts at 10 and 22. A chain of
    // one bone gets no entry, so cutUp leaves its part whole.
    for (size_t i = 0; i + 1 < chain["bones"].size(); i++)
      out[name].push_back(at += chain["bones"].at(i).at(1).number());
  }
  return out;
}

std::string cutFrom(const Cuts& cuts, const std::string& picture) {
  for (const auto& [part, at] : cuts)
    for (size_t i = 0; i < at.size(); i++)
      if (picture == part + "-" + std::to_string(i + 2)) return part;
  return picture;
}

std::string slotPicture(const Cuts& cuts, const Value& entry, const Value& slot) {
  const std::string name = slot.at(0).text();
  const std::string picture = entry["slots"].has(name) ? entry["slots"][name].text() : slot.at(2).text();
  // Being without "hair" also empties the slots that show its pieces, since a piece is looked up
  // by the part it was cut from.
  const std::vector<std::string> without = texts(entry["without"]);
  return std::count(without.begin(), without.end(), cutFrom(cuts, picture)) ? "" : picture;
}

Wardrobe::Wardrobe(const std::vector<std::pair<std::string, std::string>>& sheets) {
  std::string text =
      "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\" viewBox=\"0 0 "
      "1 1\">";
  // The first sheet is known by its address, so the loop must take references, not copies.
  for (const auto& [file, sheet] : sheets) text += inside(file, sheet, &sheet == &sheets[0].second);
  all_ = std::make_unique<SvgSheet>(sheets.empty() ? "" : sheets[0].first, brushed(text) + "</svg>");
}

std::unique_ptr<Sketch> Wardrobe::find(const std::string& part, const std::vector<std::string>& styles,
                                       const std::vector<std::pair<std::string, std::string>>& colors) const {
  // The first style that has a drawing wins. The plain part is tried only where the list holds an
  // empty style.
  for (const std::string& style : styles)
    if (const std::string own = style.empty() ? part : style + "-" + part; all_->has(own))
      return std::make_unique<Sketch>(all_->sketch(own, colors));
  return nullptr;
}

std::vector<Drawing> cutUp(const Cuts& cuts, Drawing drawing) {
  const auto cut = cuts.find(drawing.name);
  std::vector<Drawing> out;
  if (cut == cuts.end()) {
    out.push_back(std::move(drawing));
    return out;
  }
  // Both sides of a cut end round, with the joint in the middle: so a bend shows neither gap nor corner.
  struct Joint {
    double y, middle, half;
  };
  const Picture& whole = drawing.picture;
  std::vector<Joint> joints;
  for (const double at : cut->second) {
    const double y = at * drawing.zoom + drawing.pivot[1];
    // Measures the solid width of the row at the cut: pixels 10 to 19 give middle 15 and half 5. A
    // row without ink leaves half at 0, which makes a straight cut.
    int left = whole.width, right = -1;
    for (int x = 0, row = std::clamp(int(y), 0, whole.height - 1); x < whole.width; x++)
      if (whole.at(x, row)[3] > 100) left = std::min(left, x), right = std::max(right, x);
    joints.push_back({y, (left + right + 1) / 2.0, std::max(0.0, (right - left + 1) / 2.0)});
  }
  for (size_t i = 0; i <= joints.size(); i++) {
    const Joint* above = i > 0 ? &joints[i - 1] : nullptr;
    const Joint* below = i < joints.size() ? &joints[i] : nullptr;
    // Neighbours overlap by half the joint's width to each side: with y 40 and half 5 the upper
    // piece ends with row 45 and the lower one begins at row 35.
    const int top = above ? std::max(0, int(above->y - above->half)) : 0;
    const int end = below ? std::min(whole.height, int(below->y + below->half) + 1) : whole.height;
    if (end <= top) continue;
    Drawing piece;
    // The number follows the cut even when an earlier piece was skipped, so that cutFrom still
    // knows the name.
    piece.name = i == 0 ? drawing.name : drawing.name + "-" + std::to_string(i + 1);
    piece.zoom = drawing.zoom;
    piece.picture = Picture(whole.width, end - top);
    piece.picture.copy(whole, 0, top, whole.width, end - top, 0, 0);
    piece.pivot = {drawing.pivot[0], (above ? above->y : drawing.pivot[1]) - top};
    for (int y = top; y < end; y++)
      for (const Joint* joint : {above, below}) {
        if (!joint || (joint == above ? y + 0.5 >= joint->y : y + 0.5 <= joint->y)) continue;
        for (int x = 0; x < whole.width; x++) {
          const double far = std::hypot(x + 0.5 - joint->middle, y + 0.5 - joint->y);
          // Full inside the circle and fading over its last pixel: with half 5, a distance of 4.6
          // keeps 0.4 of the pixel.
          const double share = std::clamp(joint->half - far, 0.0, 1.0);
          uint8_t* pixel = piece.picture.at(x, y - top);
          for (int c = 0; c < 4; c++) pixel[c] = uint8_t(pixel[c] * share);
        }
      }
    if (const Box box = inked(piece.picture); box.width > 1 || box.height > 1)
      out.push_back(std::move(piece));
  }
  return out;
}

}  // namespace content::rig
