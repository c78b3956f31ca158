// art/*.svg hold drawings; every art/*.json says which of them the game gets, and under which names:
//
//   {"sheets": {"ui/kit": {"zoom": 2, "from": ["ui-kit.svg"], "frames": {"gem-blue.png": DRAWING}}},
//    "folders": {"map/town": {"zoom": 1, "from": ["buildings.svg"]}},
//    "files": {"ui2/btn_close.png": DRAWING}}
//
// "from" takes all drawings of a file under their own ids. A DRAWING is "ui-kit.svg#btn-close", a whole
// "sky.svg", or
// {"draw": "icons.svg#gem", "zoom": 2, "scale": 1.3, "colors": {"red": "#3f7399"}}: zoom is for sharper
// pictures of the same size, scale for larger ones, and colors gives classes another fill.
#include <algorithm>
#include <map>
#include <memory>
#include <unordered_set>

#include "tools/content/drawing.h"
#include "tools/content/names.h"
#include "tools/content/rule.h"

namespace content {

namespace {

class Pictures {
 public:
  explicit Pictures(Plan& plan) : plan_(plan) {}

  void read(const std::string& file) {
    file_ = file;
    Value list = plan_.json(file);
    for (const auto& [part, entries] : list.entries())
      for (const auto& [name, entry] : entries.entries()) {
        at_ = {file, part + "/" + name};
        if (part == "sheets")
          sheet(name, entry);
        else if (part == "folders")
          folder(name, entry);
        else if (part == "files")
          picture(name, take(entry));
        else
          throw Fault({file, part}, "\"" + part + "\" is none of sheets, folders, files");
      }
  }

 private:
  struct Wish {
    Sketch sketch;
    double zoom = 1, scale = 1;
    double pixels() const { return zoom * scale; }  // stored, for each of the sheet's
  };

  const SvgSheet& svg(const std::string& name) {
    std::unique_ptr<SvgSheet>& sheet = sheets_[name];
    std::string file = "art/" + name;
    if (!sheet) {
      if (!plan_.exists(file)) throw Fault(at_, "there is no " + file);
      sheet = std::make_unique<SvgSheet>(file, plan_.source(file));
    }
    return *sheet;
  }

  Wish take(const Value& entry, double zoom = 1) {
    std::string name = entry.isText() ? entry.text() : entry["draw"].text();
    size_t hash = name.find('#');
    const SvgSheet& sheet = svg(name.substr(0, hash));
    zoom = entry["zoom"].number(zoom);
    if (hash == std::string::npos) return {sheet.whole(), zoom, entry["scale"].number(1)};
    std::string id = name.substr(hash + 1);
    if (!sheet.has(id)) {
      std::unordered_set<std::string> known(sheet.names().begin(), sheet.names().end());
      std::string near;
      for (const std::string& n : closest(id, known)) near += (near.empty() ? "; close to it: " : ", ") + n;
      throw Fault(at_, "there is no drawing " + name + near);
    }
    std::vector<std::pair<std::string, std::string>> colors;
    for (const auto& [what, color] : entry["colors"].entries()) colors.emplace_back(what, color.text());
    return {sheet.sketch(id, colors), zoom, entry["scale"].number(1)};
  }

  static std::string decides(const Wish& wish) {
    return std::to_string(wish.pixels()) + " " + wish.sketch.svg;
  }

  // The same drawing at the same zoom is drawn once, whoever wants it.
  int drawn(const Wish& wish) {
    auto [known, fresh] = drawn_.try_emplace(decides(wish), 0);
    if (fresh)
      known->second =
          plan_.add({.name = wish.sketch.file, .settings = decides(wish), .make = [wish](Work& work) {
                       work.keep("picture", writePng(draw(wish.sketch, "", wish.pixels()).picture));
                     }});
    return known->second;
  }

  static Value nine(const Wish& wish) {
    Value list = Value::list();
    if (wish.sketch.nine)
      for (double n : *wish.sketch.nine) list.push(n * wish.pixels());
    return list;
  }

  void picture(const std::string& name, const Wish& wish) {
    int step = drawn(wish);
    Value about = Value::map();
    if (wish.zoom != 1) about.set("zoom", wish.zoom);
    if (wish.sketch.nine) about.set("nine", nine(wish));
    std::string text = about.size() ? about.write() : "";
    plan_.add({.name = name, .needs = {step}, .settings = name + text, .make = [=](Work& work) {
                 work.define("picture", name);
                 work.write(name, work.needed(step, "picture"));
                 if (!text.empty()) work.write(name + ".json", text);
               }});
  }

  void folder(const std::string& name, const Value& entry) {
    for (const Value& from : entry["from"].items())
      for (const std::string& id : svg(from.text()).names())
        picture(name + "/" + id + ".png", {svg(from.text()).sketch(id), entry["zoom"].number(1)});
  }

  void sheet(const std::string& name, const Value& entry) {
    double zoom = entry["zoom"].number(1);
    struct Frame {
      std::string name;
      int step;
      std::array<double, 2> pivot;
      std::optional<std::array<double, 4>> nine;
    };
    std::vector<Frame> frames;
    auto add = [&](const std::string& frame, Wish wish) {
      wish.zoom = zoom;
      double pixels = wish.pixels();
      Frame f{
          frame, drawn(wish), {-wish.sketch.box[0] * pixels, -wish.sketch.box[1] * pixels}, wish.sketch.nine};
      if (f.nine)
        for (double& n : *f.nine) n *= pixels;
      frames.push_back(std::move(f));
    };
    for (const Value& from : entry["from"].items())
      for (const std::string& id : svg(from.text()).names())
        add(id + ".png", {svg(from.text()).sketch(id), zoom});
    for (const auto& [frame, drawing] : entry["frames"].entries()) {
      at_.path = "sheets/" + name + "/frames/" + frame;
      add(frame, take(drawing));
    }

    Step step{.name = name, .settings = name + " " + std::to_string(zoom), .make = {}};
    std::unordered_set<int> needs;
    for (const Frame& f : frames) {
      if (needs.insert(f.step).second) step.needs.push_back(f.step);
      auto index = std::find(step.needs.begin(), step.needs.end(), f.step) - step.needs.begin();
      step.settings += "\n" + f.name + " " + std::to_string(index) + " " + std::to_string(f.pivot[0]) + " " +
                       std::to_string(f.pivot[1]);
      if (f.nine)
        for (double n : *f.nine) step.settings += " " + std::to_string(n);
    }
    step.make = [=, at = at_](Work& work) {
      std::vector<Drawing> drawings;
      for (const Frame& f : frames) {
        std::optional<Picture> picture = readPng(work.needed(f.step, "picture"));
        if (!picture) work.fail(at, "the drawing of " + f.name + " is lost");
        drawings.push_back({f.name, std::move(*picture), f.pivot, f.nine, zoom});
        work.define("frame", f.name);
      }
      std::optional<Sheet> sheet = pack(drawings);
      if (!sheet) work.fail(at, "the sheet is too large");
      work.define("sheet", name);
      work.write(name + ".png", writePng(sheet->picture));
      work.write(name + ".plist", describe(*sheet, stem(name) + ".png", zoom));
    };
    plan_.add(std::move(step));
  }

  Plan& plan_;
  std::string file_;
  Place at_;
  std::map<std::string, std::unique_ptr<SvgSheet>> sheets_;
  std::map<std::string, int> drawn_;
};

}  // namespace

void planPictures(Plan& plan) {
  Pictures pictures(plan);
  for (const std::string& file : plan.list("art", ".json")) pictures.read(file);
}

}  // namespace content
