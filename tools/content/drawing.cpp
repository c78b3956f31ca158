/*
 * Cuts single drawings out of an SVG sheet and renders them as pictures. The constructor scans the
 * sheet once and notes its elements by id, its drawings and its style rules. From these notes
 * sketch() builds a small SVG that stands alone, while whole() takes the sheet as it is. letter()
 * can then write words over a sketch, and has to come before draw(), which renders the result with
 * librsvg. The notes point into text_, and lines and file order are worked out from those
 * addresses, so text_ must not change after the scan.
 */
#include "tools/content/drawing.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <set>
#include <sstream>

#include "engine/base/utf8.h"
#include "tools/content/fault.h"

namespace content {

namespace {

// Stops at the first thing that isn't a number, so "4,4 x 4" gives two numbers. Callers find a
// broken list by its size.
std::vector<double> numbers(std::string text) {
  std::replace(text.begin(), text.end(), ',', ' ');
  std::istringstream in(text);
  std::vector<double> all;
  for (double n; in >> n;) all.push_back(n);
  return all;
}

// A missing attribute and an empty one both give an empty text.
std::string attribute(std::string_view tag, std::string_view name) {
  for (size_t at = 0; (at = tag.find(name, at)) != std::string_view::npos; at += name.size()) {
    size_t equals = at + name.size();
    // The name must follow a space: in <g data-id="a" id="b"> the first "id" comes after a hyphen
    // and is passed over, and "b" is found.
    if (at == 0 || !isspace(static_cast<unsigned char>(tag[at - 1])) || equals + 1 >= tag.size()) continue;
    if (tag[equals] != '=') continue;
    char quote = tag[equals + 1];
    size_t end = tag.find(quote, equals + 2);
    if (end != std::string_view::npos) return std::string(tag.substr(equals + 2, end - equals - 2));
  }
  return "";
}

// "#name" in href="#name" and url(#name)
void references(std::string_view text, std::set<std::string>& found) {
  for (std::string_view before : {std::string_view("href=\"#"), std::string_view("url(#")})
    for (size_t at = 0; (at = text.find(before, at)) != std::string_view::npos;) {
      at += before.size();
      // Either sign ends the name, so one search serves both forms.
      size_t end = text.find_first_of("\")", at);
      found.insert(std::string(text.substr(at, end - at)));
    }
}

void classes(std::string_view text, std::set<std::string>& found) {
  constexpr std::string_view before = "class=\"";
  for (size_t at = 0; (at = text.find(before, at)) != std::string_view::npos;) {
    at += before.size();
    std::istringstream words(std::string(text.substr(at, text.find('"', at) - at)));
    for (std::string word; words >> word;) found.insert(word);
  }
}

}  // namespace

SvgSheet::SvgSheet(std::string file, const std::string& text) : file_(std::move(file)), text_(text) {
  scan();
}

// The piece must be a view into text_, as the newlines are counted between the two addresses.
// After two newlines the line is 3.
int SvgSheet::lineAt(std::string_view piece) const {
  return 1 + int(std::count(text_.data(), piece.data(), '\n'));
}

void SvgSheet::scan() {
  // What the opening tag said, kept until the closing tag shows where the element ends.
  struct Open {
    std::string name, id, box, nine;
    size_t start;
  };
  std::vector<Open> open;
  std::string_view text = text_;
  // Never returns, and the steps after each call rely on that: open.back() below would otherwise
  // meet an empty stack.
  auto fail = [&](size_t at, const std::string& what) {
    throw Fault({file_, "", lineAt(text.substr(at))}, what);
  };
  for (size_t at = 0; (at = text.find('<', at)) != std::string_view::npos;) {
    // Skipped as a whole, so that tags inside a comment don't upset the stack.
    if (text.substr(at, 4) == "<!--") {
      size_t end = text.find("-->", at);
      if (end == std::string_view::npos) fail(at, "the comment has no end");
      at = end + 3;
      continue;
    }
    size_t end = text.find('>', at);
    if (end == std::string_view::npos) fail(at, "the tag has no end");
    std::string_view tag = text.substr(at, end + 1 - at);
    if (tag[1] == '?' || tag[1] == '!') {
      at = end + 1;
      continue;
    }
    // The search begins at 2 to step over the slash of a closing tag: "</g>" and "<g>" both give
    // "g".
    size_t nameEnd = tag.find_first_of(" \t\r\n/>", 2);
    if (tag[1] != '/') {
      std::string name(tag.substr(1, nameEnd - 1));
      if (open.empty()) {
        std::vector<double> view = numbers(attribute(tag, "viewBox"));
        if (view.size() == 4) std::copy(view.begin(), view.end(), view_.begin());
      }
      open.push_back(
          {name, attribute(tag, "id"), attribute(tag, "data-box"), attribute(tag, "data-nine"), at});
      // A tag that ends in "/>" goes on to the closing steps below at once, as it is its own end.
      if (tag[tag.size() - 2] != '/') {
        at = end + 1;
        continue;
      }
    } else if (open.empty() || open.back().name != tag.substr(2, nameEnd - 2)) {
      fail(at, "</" + std::string(tag.substr(2, nameEnd - 2)) + "> closes " +
                   (open.empty() ? "nothing" : "<" + open.back().name + ">"));
    }
    Open done = std::move(open.back());
    open.pop_back();
    std::string_view whole = text.substr(done.start, end + 1 - done.start);
    if (!done.id.empty() && !byId_.emplace(done.id, whole).second)
      fail(done.start, "the id \"" + done.id + "\" stands twice");
    if (!done.box.empty()) {
      if (done.id.empty()) fail(done.start, "a drawing without an id");
      if (numbers(done.box).size() != 4) fail(done.start, "data-box wants x, y, width and height");
      if (!done.nine.empty() && numbers(done.nine).size() != 4)
        fail(done.start, "data-nine wants four margins");
      names_.push_back(done.id);
      parts_[done.id] = {whole, done.box, done.nine};
    }
    if (done.name == "style") {
      std::string_view inside = whole.substr(whole.find('>') + 1);
      inside = inside.substr(0, inside.rfind("</"));
      for (size_t brace; (brace = inside.find('{')) != std::string_view::npos;) {
        size_t close = inside.find('}', brace);
        std::string_view selector = inside.substr(0, brace);
        size_t first = selector.find_first_not_of(" \t\r\n");
        size_t last = selector.find_last_not_of(" \t\r\n");
        if (close == std::string_view::npos || first == std::string_view::npos)
          fail(done.start, "the style is broken");
        // The body keeps its braces, so that selector and body can later be joined into a rule
        // again.
        styles_.emplace_back(selector.substr(first, last + 1 - first),
                             inside.substr(brace, close + 1 - brace));
        inside = inside.substr(close + 1);
      }
    }
    at = end + 1;
  }
  if (!open.empty()) fail(open.back().start, "<" + open.back().name + "> has no end");
  // Elements are noted when they close, inner before outer; sorting by address brings back the
  // order of the file.
  std::sort(names_.begin(), names_.end(), [&](const std::string& a, const std::string& b) {
    return parts_.at(a).text.data() < parts_.at(b).text.data();
  });
}

Sketch SvgSheet::sketch(const std::string& name,
                        const std::vector<std::pair<std::string, std::string>>& colors) const {
  const Part& part = parts_.at(name);
  Sketch sketch;
  sketch.file = file_;
  sketch.line = lineAt(part.text);
  std::vector<double> box = numbers(part.box), nine = numbers(part.nine);
  std::copy(box.begin(), box.end(), sketch.box.begin());
  if (nine.size() == 4) sketch.nine = {nine[0], nine[1], nine[2], nine[3]};

  // All that the drawing leads to, in the order of the file.
  std::set<std::string> wanted, known;
  std::set<std::string> used;
  std::vector<std::string_view> pieces = {part.text};
  std::string css;
  std::vector<bool> taken(styles_.size());
  // By index, because pieces grows in the loop. Each new piece may name further ids and classes,
  // which may bring in further rules, until nothing new turns up.
  for (size_t i = 0; i < pieces.size(); i++) {
    references(pieces[i], wanted);
    classes(pieces[i], used);
    for (size_t s = 0; s < styles_.size(); s++) {
      const auto& [selector, body] = styles_[s];
      // A rule that starts with a class waits until a piece uses that class; others, such as one
      // for "path", are taken at once.
      if (taken[s] || (selector[0] == '.' && !used.count(selector.substr(1)))) continue;
      taken[s] = true;
      references(body, wanted);
    }
    for (const std::string& id : wanted) {
      if (!known.insert(id).second) continue;
      auto found = byId_.find(id);
      if (found == byId_.end())
        throw Fault({file_, "", lineAt(pieces[i])}, name + " uses \"#" + id + "\", which isn't there");
      std::string_view piece = found->second;
      // A piece that lies within one already taken would be written twice, with its id doubled.
      bool inside = std::any_of(pieces.begin(), pieces.end(), [&](std::string_view p) {
        return piece.data() >= p.data() && piece.data() < p.data() + p.size();
      });
      if (!inside) pieces.push_back(piece);
    }
  }
  // In the order of the sheet, not that of taking, because a later rule wins over an equal one.
  // The colors follow last for the same reason.
  for (size_t s = 0; s < styles_.size(); s++)
    if (taken[s]) css += styles_[s].first + styles_[s].second;
  for (const auto& [what, color] : colors) css += "." + what + "{fill:" + color + "}";
  // The drawing itself stays first: it is drawn, while the rest goes into defs and shows only
  // where it is used.
  std::sort(pieces.begin() + 1, pieces.end(), [](auto a, auto b) { return a.data() < b.data(); });
  std::ostringstream out;
  out << R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" viewBox=")"
      << part.box << "\"><style>" << css << "</style><defs>";
  for (size_t i = 1; i < pieces.size(); i++) out << pieces[i];
  out << "</defs>" << part.text << "</svg>";
  sketch.svg = out.str();
  return sketch;
}

Sketch SvgSheet::whole() const {
  Sketch sketch;
  sketch.svg = text_;
  sketch.box = view_;
  sketch.file = file_;
  sketch.line = 1;
  return sketch;
}

void letter(Sketch& sketch, const Lettering& lettering) {
  const std::vector<char32_t> letters = engine::utf8::decode(lettering.words);
  if (letters.empty()) return;
  const auto [left, top, width, height] = sketch.box;
  const double count = double(letters.size());
  // Tall boxes get their letters one below the other: 100 by 150 does, 100 by 120 doesn't.
  const bool falls = height > 1.4 * width;
  double size = lettering.size;
  if (size <= 0)
    size =
        falls ? std::min(width * 0.52, height * 0.84 / count) : std::min(height * 0.5, width * 0.76 / count);
  std::ostringstream out;
  out << R"(<g font-family="LXGW WenKai" font-weight="600" text-anchor="middle" font-size=")" << size
      << "\" fill=\"" << lettering.ink << "\" stroke=\"" << lettering.edge << "\" stroke-width=\""
      << size * 0.11 << R"(" stroke-linejoin="round" paint-order="stroke">)";
  for (size_t i = 0; i < letters.size(); i++) {
    // Steps from the middle: four letters of size 30 stand at -45.9, -15.3, 15.3 and 45.9.
    const double along = (double(i) - (count - 1) / 2) * size * 1.02;
    out << "<text x=\"" << left + width / 2 + (falls ? 0 : along) << "\" y=\""
        << top + height / 2 + size * 0.35 + (falls ? along : 0) << "\">" << engine::utf8::encode(letters[i])
        << "</text>";
  }
  // Before the last closing tag, so that the words lie on top of the drawing.
  sketch.svg.insert(sketch.svg.rfind("</svg>"), out.str() + "</g>");
}

Drawing draw(const Sketch& sketch, const std::string& name, double zoom) {
  // At least one pixel, however small the zoom.
  int width = std::max(1, int(std::lround(sketch.box[2] * zoom)));
  int height = std::max(1, int(std::lround(sketch.box[3] * zoom)));
  GError* error = nullptr;
  auto fail = [&] {
    // The message is copied before the error that owns it is freed.
    std::string what = error ? error->message : "can't be drawn";
    g_clear_error(&error);
    throw Fault({sketch.file, "", sketch.line}, name + ": " + what);
  };
  RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(sketch.svg.data()),
                                                 sketch.svg.size(), &error);
  if (!handle) fail();
  cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
  cairo_t* cairo = cairo_create(surface);
  RsvgRectangle view{0, 0, double(width), double(height)};
  bool drawn = rsvg_handle_render_document(handle, cairo, &view, &error);
  cairo_destroy(cairo);
  cairo_surface_flush(surface);

  Drawing result;
  result.name = name;
  result.zoom = zoom;
  result.picture = Picture(width, height);
  const unsigned char* data = cairo_image_surface_get_data(surface);
  int stride = cairo_image_surface_get_stride(surface);
  for (int y = 0; drawn && y < height; y++)
    for (int x = 0; x < width; x++) {
      // Cairo keeps a pixel as one number with alpha in the top byte and the colors already
      // multiplied by it; they are passed on that way. Rows are stride bytes apart, which needn't
      // be four times the width.
      uint32_t argb = reinterpret_cast<const uint32_t*>(data + y * stride)[x];
      uint8_t* to = result.picture.at(x, y);
      to[0] = uint8_t(argb >> 16), to[1] = uint8_t(argb >> 8), to[2] = uint8_t(argb),
      to[3] = uint8_t(argb >> 24);
    }
  cairo_surface_destroy(surface);
  g_object_unref(handle);
  // Only now, after surface and handle are released, since fail() throws.
  if (!drawn) fail();
  // Where the sheet's point 0, 0 falls in the picture: a box from -32, -64 at zoom 2 gives 64,
  // 128.
  result.pivot = {-sketch.box[0] * zoom, -sketch.box[1] * zoom};
  if (sketch.nine) {
    result.nine = *sketch.nine;
    for (double& n : *result.nine) n *= zoom;
  }
  return result;
}

}  // namespace content
