// contact OUT.png RES_FOLDER ZOOM LINE...
// Draws frames of animations side by side, so that a person can judge weight, arcs and silhouettes. A LINE is
//   "hero/sword/nvzhu hero/sword/hero,hero/sword/yifu1,hero/sword/wuqi + hero/sword/texiao daiji 10"
// skeleton, atlases, optionally "+" and an effect skeleton drawn over it, animation, number of frames. Reads
// the built files as the game does.
#include <cairo.h>

#include <cmath>
#include <cstdio>
#include <fstream>
#include <map>
#include <memory>
#include <sstream>

#include "engine/base/value.h"
#include "engine/figure/skeleton.h"
#include "engine/system/files.h"

using engine::Value;

namespace {

// A file that can't be opened gives an empty text; readJson then reports it as no JSON.
std::string readFile(const std::string& path) {
  std::ifstream in(path, std::ios::binary);
  std::stringstream all;
  all << in.rdbuf();
  return all.str();
}

// Complains and goes on with an empty value, so that one bad file doesn't stop the rest of the
// sheet.
Value readJson(const std::string& path) {
  auto value = Value::parse(readFile(path));
  if (!value) std::fprintf(stderr, "no JSON in %s\n", path.c_str());
  return value.value_or(Value());
}

struct Atlas {
  Value about;
  cairo_surface_t* picture = nullptr;
};

// Loads an atlas at its first use and keeps it to the end of the program. A std::map doesn't move
// its entries as it grows, so figures may hold pointers to them.
Atlas& atlas(const std::string& path) {
  static std::map<std::string, Atlas> all;
  auto [found, fresh] = all.try_emplace(path);
  if (fresh) {
    found->second.about = readJson(path + ".atlas");
    // The picture is named relative to the atlas: for "res/hero/sword/hero" the folder is
    // "res/hero/sword/", with its slash.
    const std::string folder = path.substr(0, path.rfind('/') + 1);
    found->second.picture =
        cairo_image_surface_create_from_png((folder + found->second.about["picture"].text()).c_str());
  }
  return found->second;
}

// The engine tells where the bones are, in the row of the animation that is nearest; here their pictures are
// only put there.
class Figure {
 public:
  // Only the atlases take `res` in front. The skeleton is found through the engine's search path,
  // which main sets before it makes a figure.
  Figure(const std::string& res, const std::string& skeleton, const std::vector<std::string>& atlases)
      : data_(engine::skeleton(skeleton + ".json")) {
    for (const std::string& name : atlases) atlases_.push_back(&atlas(res + name));
  }

  double length(const std::string& animation) const { return data_ ? data_->length(animation) : 0; }

  void draw(cairo_t* cr, const std::string& name, double time) const {
    const engine::Animation* animation = data_ ? data_->find(name) : nullptr;
    if (!animation) return;
    // The nearest row: at a rate of 30 a time of 0.51 gives 15.3, so row 15. Rounding near the end
    // could give a row past the last, hence the limit.
    const size_t row = std::min(size_t(std::lround(time * animation->rate)), size_t(animation->rows - 1));
    // Rows lie one after the other, each with kBone floats for every bone. With 10 bones, row 2
    // begins 20 bones in.
    const float* m = &animation->bones[row * data_->bones.size() * engine::Animation::kBone];
    std::vector<cairo_matrix_t> at;
    for (const engine::Bone& bone : data_->bones) {
      cairo_matrix_t local;  // y runs downwards here
      // Turning the y axis over changes the sign of the two mixed terms and of the y offset; the
      // others stay.
      cairo_matrix_init(&local, m[0], -m[1], -m[2], m[3], m[4], -m[5]);
      // The bone's own matrix works first, then its parent's. A parent must therefore stand before
      // its children in the list, or `at` doesn't hold it yet.
      if (bone.parent >= 0) cairo_matrix_multiply(&local, &local, &at[size_t(bone.parent)]);
      at.push_back(local);
      m += engine::Animation::kBone;
    }
    for (size_t i = 0; i < data_->slots.size(); ++i) {
      int picture = data_->slots[i].picture;
      // The last fitting key in the list wins, so the keys of a slot have to be in order of time.
      // The small allowance keeps a key that falls on this very time from being missed by
      // rounding. A negative picture leaves the slot empty.
      for (const auto& key : animation->pictures)
        if (key.slot == int(i) && key.time <= time + 1e-6) picture = key.picture;
      const auto& alphas = animation->alphas;
      const double alpha = alphas.empty() ? 1 : double(alphas[row * data_->slots.size() + i]);
      if (picture >= 0) put(cr, data_->pictures[size_t(picture)], at[size_t(data_->slots[i].bone)], alpha);
    }
  }

 private:
  void put(cairo_t* cr, const std::string& picture, const cairo_matrix_t& at, double alpha) const {
    // Searched from the back, so a later atlas covers an earlier one: with "hero,yifu1" a picture
    // that both have comes from yifu1. One that no atlas has is left out silently.
    for (auto atlas = atlases_.rbegin(); atlas != atlases_.rend(); ++atlas) {
      const Value& f = (*atlas)->about["frames"][picture];
      if (f.isNone()) continue;
      const double zoom = (*atlas)->about["zoom"].number(1);
      cairo_save(cr);
      cairo_transform(cr, &at);
      cairo_scale(cr, 1 / zoom, 1 / zoom);
      // Puts the pivot on the bone. `whole` tells how far the cut-out piece lies inside the
      // untrimmed picture: at an offset of 10 with a pivot at 50 the piece begins at -40.
      cairo_translate(cr, f["whole"].at(2).number() - f["pivot"].at(0).number(),
                      f["whole"].at(3).number() - f["pivot"].at(1).number());
      cairo_rectangle(cr, 0, 0, f["at"].at(2).number(), f["at"].at(3).number());
      // The paint below covers all that the clip allows, so without it the neighbours in the atlas
      // would show too.
      cairo_clip(cr);
      cairo_set_source_surface(cr, (*atlas)->picture, -f["at"].at(0).number(), -f["at"].at(1).number());
      cairo_paint_with_alpha(cr, alpha);
      return cairo_restore(cr);
    }
  }

  engine::SkeletonRef data_;
  std::vector<Atlas*> atlases_;
};

// "@animateframes/land_dust": all frames of a sheet in the order of their names, a row for each sequence.
int drawSheets(const char* out, const std::string& res, double zoom, int count, char** names) {
  // Drawn on a surface 4000 high, of which only the used part is saved at the end.
  const int width = 1900;
  cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, 4000);
  cairo_t* cr = cairo_create(surface);
  cairo_set_source_rgb(cr, .90, .84, .71);
  cairo_paint(cr);
  double x = 0, y = 0, row = 0;
  for (int i = 0; i < count; i++) {
    // Skips the "@" in front of the name.
    const std::string path = res + (names[i] + 1);
    const Value about = readJson(path + ".plist");
    cairo_surface_t* picture = cairo_image_surface_create_from_png((path + ".png").c_str());
    const double scale = zoom / about["zoom"].number(1);
    std::string last;
    for (const auto& [name, f] : about["frames"].entries()) {
      // Drops digits, dots and the letters p, n and g from the end: "land_dust_01.png" becomes
      // "land_dust_", which its whole sequence shares.
      const std::string kind = name.substr(0, name.find_last_not_of("0123456789.png") + 1);
      const double w = f["whole"].at(0).number() * scale, h = f["whole"].at(1).number() * scale;
      // A new sequence or a full line moves down by the tallest frame so far. `row` is cleared
      // last, because the step down needs it.
      if (kind != last || x + w > width) x = 0, y += row + 4, row = 0;
      last = kind;
      row = std::max(row, h);
      cairo_save(cr);
      cairo_translate(cr, x, y);
      cairo_set_source_rgba(cr, .6, .5, .35, .3);
      cairo_rectangle(cr, 0, 0, w - 1, h);
      cairo_stroke(cr);
      if (x == 0) cairo_move_to(cr, 2, 10), cairo_show_text(cr, name.c_str());
      cairo_scale(cr, scale, scale);
      cairo_translate(cr, f["whole"].at(2).number(), f["whole"].at(3).number());
      cairo_rectangle(cr, 0, 0, f["at"].at(2).number(), f["at"].at(3).number());
      cairo_clip(cr);
      cairo_set_source_surface(cr, picture, -f["at"].at(0).number(), -f["at"].at(1).number());
      cairo_paint(cr);
      cairo_restore(cr);
      x += w;
    }
  }
  cairo_surface_t* part =
      cairo_surface_create_for_rectangle(surface, 0, 0, width, std::min(4000.0, y + row + 4));
  cairo_surface_write_to_png(part, out);
  return 0;
}

// Empty parts are dropped, so several blanks in a row do no harm.
std::vector<std::string> split(const std::string& text, char by) {
  std::vector<std::string> out;
  std::stringstream in(text);
  for (std::string part; std::getline(in, part, by);)
    if (!part.empty()) out.push_back(part);
  return out;
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 5) {
    std::fprintf(
        stderr,
        "contact OUT.png RES_FOLDER ZOOM \"SKELETON ATLAS,ATLAS [+ EFFECT] ANIMATION FRAMES [WIDTH]\"...\n");
    return 2;
  }
  const std::string res = std::string(arguments[2]) + "/";
  const double zoom = std::atof(arguments[3]);
  engine::files().setSearchPath({arguments[2]});
  // An "@" on the first name decides for the whole run: all names after it are taken as sheets
  // too.
  if (arguments[4][0] == '@') return drawSheets(arguments[1], res, zoom, count - 4, arguments + 4);
  struct Line {
    std::unique_ptr<Figure> figure, effect;
    std::string name;
    int frames, row, column;
  };
  std::vector<Line> lines;
  int most = 1;
  // One width serves the whole picture; the last line that gives one wins.
  double wide = 230;
  for (int i = 4; i < count; i++) {
    auto words = split(arguments[i], ' ');
    if (words.size() < 4) continue;
    Line line;
    // A line that begins with "&" continues the row of the line before instead of opening a new
    // one.
    const bool beside = words[0] == "&" && !lines.empty();
    if (beside) words.erase(words.begin());
    line.row = lines.empty() ? 0 : lines.back().row + !beside;
    // Columns count frames: after a line at column 0 with 10 frames, the one beside it begins at
    // 10.
    line.column = beside ? lines.back().column + lines.back().frames : 0;
    line.figure = std::make_unique<Figure>(res, words[0], split(words[1], ','));
    size_t next = 2;
    if (words[2] == "+") {
      // An effect's atlas has the same name as its skeleton.
      line.effect = std::make_unique<Figure>(res, words[3], std::vector<std::string>{words[3]});
      next = 4;
    }
    line.name = words[next];
    line.frames = std::atoi(words[next + 1].c_str());
    if (words.size() > next + 2) wide = std::atof(words[next + 2].c_str());
    most = std::max(most, line.column + line.frames);
    lines.push_back(std::move(line));
  }
  // All cells together stay within 3000 pixels: at zoom 1 and the usual width 10 frames get 230
  // each, but 20 frames only 150.
  const int cell = std::min(int(wide * zoom), 3000 / most);
  const int cellHeight = int((wide >= 1000 ? 780 : 330) * zoom);  // room for what fills the screen
  cairo_surface_t* surface =
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, cell * most, cellHeight * (lines.back().row + 1));
  cairo_t* cr = cairo_create(surface);
  cairo_set_source_rgb(cr, .90, .84, .71);
  cairo_paint(cr);
  for (const Line& line : lines) {
    const double length = line.figure->length(line.name);
    if (length <= 0) std::fprintf(stderr, "no animation %s\n", line.name.c_str());
    // The ground lies 40 units above the lower edge of the row, which leaves room for the label 30
    // units below it.
    const double ground = cellHeight * (line.row + 1.0) - 40 * zoom;
    cairo_set_source_rgb(cr, .6, .52, .4);
    cairo_rectangle(cr, 0, ground, cell * most, 1);
    cairo_fill(cr);
    for (int i = 0; i < line.frames; i++) {
      // The end itself isn't drawn: 10 frames of one second show 0, 0.1 and so on to 0.9.
      const double time = length * i / std::max(1, line.frames);
      cairo_save(cr);
      cairo_translate(cr, cell * (line.column + i + .5), ground);
      cairo_scale(cr, zoom, zoom);
      line.figure->draw(cr, line.name, time);
      // The effect plays the animation of the same name at the same time, so both files must have
      // it.
      if (line.effect) line.effect->draw(cr, line.name, time);
      cairo_restore(cr);
      char text[64];
      // The name stands only under the first frame; the shorter format ignores the extra argument.
      std::snprintf(text, sizeof text, i ? "%.2f" : "%.2f %s", time, line.name.c_str());
      cairo_set_source_rgb(cr, .2, .15, .1);
      cairo_move_to(cr, cell * (line.column + i) + 4, ground + 30 * zoom);
      cairo_show_text(cr, text);
    }
  }
  cairo_surface_write_to_png(surface, arguments[1]);
  return 0;
}
