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

using engine::Value;

namespace {

std::string readFile(const std::string& path) {
  std::ifstream in(path, std::ios::binary);
  std::stringstream all;
  all << in.rdbuf();
  return all.str();
}

Value readJson(const std::string& path) {
  auto value = Value::parse(readFile(path));
  if (!value) std::fprintf(stderr, "no JSON in %s\n", path.c_str());
  return value.value_or(Value());
}

struct Atlas {
  Value about;
  cairo_surface_t* picture = nullptr;
};

Atlas& atlas(const std::string& path) {
  static std::map<std::string, Atlas> all;
  auto [found, fresh] = all.try_emplace(path);
  if (fresh) {
    found->second.about = readJson(path + ".atlas");
    const std::string folder = path.substr(0, path.rfind('/') + 1);
    found->second.picture =
        cairo_image_surface_create_from_png((folder + found->second.about["picture"].text()).c_str());
  }
  return found->second;
}

double sample(const Value& list, double frame, double still) {
  if (list.size() == 0) return still;
  if (list.size() == 1) return list.at(0).number();
  const double f = std::min(frame, double(list.size() - 1));
  const size_t i = std::min(size_t(f), list.size() - 2);
  double k = f - double(i);
  if (still == 100 && list.at(i).number() * list.at(i + 1).number() < 0)
    k = std::round(k);  // mirroring jumps
  return list.at(i).number() * (1 - k) + list.at(i + 1).number() * k;
}

class Figure {
 public:
  Figure(const std::string& res, const std::string& skeleton, const std::vector<std::string>& atlases)
      : skeleton_(readJson(res + skeleton + ".json")) {
    for (const std::string& name : atlases) atlases_.push_back(&atlas(res + name));
    if (const std::string motion = skeleton_["motion"].text(); !motion.empty())
      motion_ = readJson(res + motion);
  }

  const Value& animation(const std::string& name) const {
    if (const Value& own = skeleton_["animations"][name]; !own.isNone()) return own;
    const std::string mapped = skeleton_["names"].has(name) ? skeleton_["names"][name].text() : name;
    return motion_[mapped].isNone() ? motion_["animations"][mapped] : motion_[mapped];
  }

  void draw(cairo_t* cr, const Value& animation, double time) const {
    const double frame = time * animation["rate"].number(30);
    std::vector<cairo_matrix_t> at;
    for (const Value& bone : skeleton_["bones"].items()) {
      const Value& track = animation["tracks"][bone.at(0).text()];
      cairo_matrix_t m;
      cairo_matrix_init_translate(&m, bone.at(2).number() + sample(track["x"], frame, 0) / 10,
                                  -bone.at(3).number() - sample(track["y"], frame, 0) / 10);
      cairo_matrix_rotate(&m, (bone.at(4).number() + sample(track["r"], frame, 0) / 10) * M_PI / 180);
      cairo_matrix_scale(&m, sample(track["sx"], frame, 100) / 100, sample(track["sy"], frame, 100) / 100);
      if (const int parent = int(bone.at(1).number()); parent >= 0)
        cairo_matrix_multiply(&m, &m, &at[size_t(parent)]);
      at.push_back(m);
    }
    for (const Value& slot : skeleton_["slots"].items()) {
      std::string picture = slot.at(2).text();
      for (const Value& change : animation["pictures"][slot.at(0).text()].items())
        if (change.at(0).number() <= time + 1e-6) picture = change.at(1).text();
      const double alpha = sample(animation["alpha"][slot.at(0).text()], frame, 255) / 255;
      for (auto atlas = atlases_.rbegin(); atlas != atlases_.rend(); ++atlas) {
        const Value& f = (*atlas)->about["frames"][picture];
        if (f.isNone()) continue;
        const double zoom = (*atlas)->about["zoom"].number(1);
        cairo_save(cr);
        cairo_transform(cr, &at[size_t(slot.at(1).number())]);
        cairo_scale(cr, 1 / zoom, 1 / zoom);
        cairo_translate(cr, f["whole"].at(2).number() - f["pivot"].at(0).number(),
                        f["whole"].at(3).number() - f["pivot"].at(1).number());
        cairo_rectangle(cr, 0, 0, f["at"].at(2).number(), f["at"].at(3).number());
        cairo_clip(cr);
        cairo_set_source_surface(cr, (*atlas)->picture, -f["at"].at(0).number(), -f["at"].at(1).number());
        cairo_paint_with_alpha(cr, alpha);
        cairo_restore(cr);
        break;
      }
    }
  }

 private:
  Value skeleton_, motion_;
  std::vector<Atlas*> atlases_;
};

// "@animateframes/land_dust": all frames of a sheet in the order of their names, a row for each sequence.
int drawSheets(const char* out, const std::string& res, double zoom, int count, char** names) {
  const int width = 1900;
  cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, 4000);
  cairo_t* cr = cairo_create(surface);
  cairo_set_source_rgb(cr, .90, .84, .71);
  cairo_paint(cr);
  double x = 0, y = 0, row = 0;
  for (int i = 0; i < count; i++) {
    const std::string path = res + (names[i] + 1);
    const Value about = readJson(path + ".plist");
    cairo_surface_t* picture = cairo_image_surface_create_from_png((path + ".png").c_str());
    const double scale = zoom / about["zoom"].number(1);
    std::string last;
    for (const auto& [name, f] : about["frames"].entries()) {
      const std::string kind = name.substr(0, name.find_last_not_of("0123456789.png") + 1);
      const double w = f["whole"].at(0).number() * scale, h = f["whole"].at(1).number() * scale;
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
  if (arguments[4][0] == '@') return drawSheets(arguments[1], res, zoom, count - 4, arguments + 4);
  struct Line {
    std::unique_ptr<Figure> figure, effect;
    std::string name;
    int frames, row, column;
  };
  std::vector<Line> lines;
  int most = 1;
  double wide = 230;
  for (int i = 4; i < count; i++) {
    auto words = split(arguments[i], ' ');
    if (words.size() < 4) continue;
    Line line;
    const bool beside = words[0] == "&" && !lines.empty();
    if (beside) words.erase(words.begin());
    line.row = lines.empty() ? 0 : lines.back().row + !beside;
    line.column = beside ? lines.back().column + lines.back().frames : 0;
    line.figure = std::make_unique<Figure>(res, words[0], split(words[1], ','));
    size_t next = 2;
    if (words[2] == "+") {
      line.effect = std::make_unique<Figure>(res, words[3], std::vector<std::string>{words[3]});
      next = 4;
    }
    line.name = words[next];
    line.frames = std::atoi(words[next + 1].c_str());
    if (words.size() > next + 2) wide = std::atof(words[next + 2].c_str());
    most = std::max(most, line.column + line.frames);
    lines.push_back(std::move(line));
  }
  const int cell = std::min(int(wide * zoom), 3000 / most);
  const int cellHeight = int((wide >= 1000 ? 780 : 330) * zoom);  // room for what fills the screen
  cairo_surface_t* surface =
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, cell * most, cellHeight * (lines.back().row + 1));
  cairo_t* cr = cairo_create(surface);
  cairo_set_source_rgb(cr, .90, .84, .71);
  cairo_paint(cr);
  for (const Line& line : lines) {
    const Value& animation = line.figure->animation(line.name);
    if (animation.isNone()) std::fprintf(stderr, "no animation %s\n", line.name.c_str());
    const double ground = cellHeight * (line.row + 1.0) - 40 * zoom;
    cairo_set_source_rgb(cr, .6, .52, .4);
    cairo_rectangle(cr, 0, ground, cell * most, 1);
    cairo_fill(cr);
    for (int i = 0; i < line.frames; i++) {
      const double time = animation["length"].number() * i / std::max(1, line.frames);
      cairo_save(cr);
      cairo_translate(cr, cell * (line.column + i + .5), ground);
      cairo_scale(cr, zoom, zoom);
      line.figure->draw(cr, animation, time);
      if (line.effect) line.effect->draw(cr, line.effect->animation(line.name), time);
      cairo_restore(cr);
      char text[64];
      std::snprintf(text, sizeof text, i ? "%.2f" : "%.2f %s", time, line.name.c_str());
      cairo_set_source_rgb(cr, .2, .15, .1);
      cairo_move_to(cr, cell * (line.column + i) + 4, ground + 30 * zoom);
      cairo_show_text(cr, text);
    }
  }
  cairo_surface_write_to_png(surface, arguments[1]);
  return 0;
}
