// art/*.svg hold drawings; every art/*.json says which of them the game gets, and under which names:
//
//   {"sheets": {"ui/kit": {"zoom": 2, "from": ["ui-kit.svg"], "frames": {"gem-blue.png": DRAWING}}},
//    "folders": {"map/town": {"zoom": 1, "from": ["buildings.svg"]}},
//    "files": {"ui2/btn_close.png": DRAWING}}
//
// and "items" (art/items.json) gives every item of the tables its icon by the longest beginning of its id
// that is listed: the n-th item of a kind takes the n-th of its drawings, and the next of its palettes with
// every round.
//
// "from" takes all drawings of a file under their own ids. A DRAWING is "ui-kit.svg#btn-close", a whole
// "sky.svg", or
// {"draw": "icons.svg#gem", "zoom": 2, "scale": 1.3, "colors": {"red": "#3f7399"}}: zoom is for sharper
// pictures of the same size, scale for larger ones, and colors gives classes another fill. "write": "全部"
// puts words on it: light ones with a dark edge, or plain ones in the colour of "ink".
#include <algorithm>
#include <cmath>
#include <map>
#include <memory>
#include <unordered_set>

#include "tools/content/drawing.h"
#include "tools/content/names.h"
#include "tools/content/rule.h"
#include "tools/content/table/expand.h"

namespace content {

namespace {

// Plans how drawings in SVG files become single pictures and packed sheets. Pictures::read() hands
// each entry of a list to sheet(), folder(), picture() or items(), which turn it into a Wish: a
// sketch with its zoom, its scale and the layers above it. drawn() plans the step that renders a
// Wish and gives its number, and the steps that write a file or pack a sheet fetch the rendered
// picture by it. SVG files are read and names checked while planning; pixels are made in the
// steps.
constexpr int faintest = 4;  // alpha: what is less can't be seen

// Lives only while planPictures runs, so the steps capture copies and step numbers and must not
// touch its members.
class Pictures {
 public:
  explicit Pictures(Plan& plan) : plan_(plan) {}

  void read(const std::string& file) {
    file_ = file;
    Value list = plan_.json(file);
    for (const auto& [part, entries] : list.entries())
      for (const auto& [name, entry] : entries.entries()) {
        // Set before the entry is worked on, because svg() and take() throw with at_ and don't
        // know themselves whose drawing they fetch.
        at_ = {file, part + "/" + name};
        if (part == "sheets")
          sheet(name, entry);
        else if (part == "folders")
          folder(name, entry);
        else if (part == "files")
          picture(name, take(entry));
        else if (part == "items")
          items(name, entry);
        else
          throw Fault({file, part}, "\"" + part + "\" is none of sheets, folders, files, items");
      }
  }

 private:
  // Zoom and scale both make more pixels, but only zoom is told to the game, so only scale makes
  // the picture larger on the screen. A zoom of 2 with a scale of 1.3 gives 2.6 pixels a unit.
  struct Wish {
    Sketch sketch;
    double zoom = 1, scale = 1;
    std::vector<Wish> above = {};
    std::array<double, 2> at{};                     // when it lies on another
    double pixels() const { return zoom * scale; }  // stored, for each of the sheet's
  };

  // Reads an SVG file on first use and keeps it. The sheets lie behind pointers in a map, so a
  // reference stays good while others are opened; folder() and sheet() rely on this when they call
  // svg() again inside a loop over names().
  const SvgSheet& svg(const std::string& name) {
    std::unique_ptr<SvgSheet>& sheet = sheets_[name];
    std::string file = "art/" + name;
    if (!sheet) {
      if (!plan_.exists(file)) throw Fault(at_, "there is no " + file);
      sheet = std::make_unique<SvgSheet>(file, plan_.source(file));
    }
    return *sheet;
  }

  // The zoom passed in is what holds if the entry names none. In a list under "draw" the first
  // drawing is the base and the rest lie on it in order, each with its own "at". Beside such a
  // list only "zoom" is read; scale, colors and words belong to the drawings in it.
  Wish take(const Value& entry, double zoom = 1) {
    if (entry["draw"].isList()) {
      zoom = entry["zoom"].number(zoom);
      Wish base = take(entry["draw"].at(0), zoom);
      for (size_t i = 1; i < entry["draw"].size(); i++) {
        base.above.push_back(take(entry["draw"].at(i), zoom));
        base.above.back().at = {entry["draw"].at(i)["at"].at(0).number(),
                                entry["draw"].at(i)["at"].at(1).number()};
      }
      return base;
    }
    std::string name = entry.isText() ? entry.text() : entry["draw"].text();
    size_t hash = name.find('#');
    // Without a '#', hash is npos and substr gives the whole name. "icons.svg#gem" is split into
    // the file "icons.svg" and the id "gem".
    const SvgSheet& sheet = svg(name.substr(0, hash));
    zoom = entry["zoom"].number(zoom);
    // A whole file returns here, before "colors" and "write" are looked at, so these work for
    // single drawings only.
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
    Wish wish{sheet.sketch(id, colors), zoom, entry["scale"].number(1)};
    Lettering lettering{.words = entry["write"].text(), .size = entry["size"].number()};
    if (const std::string ink = entry["ink"].text(); !ink.empty())
      lettering.ink = ink, lettering.edge = "none";
    letter(wish.sketch, lettering);
    return wish;
  }

  // The key of drawn_ and the settings of a drawing's step. Whatever changes the pixels has to be
  // in this text, layers and their places included, or two different wishes would share one
  // picture.
  static std::string decides(const Wish& wish) {
    std::string text = std::to_string(wish.pixels()) + " " + wish.sketch.svg;
    for (const Wish& w : wish.above)
      text += "\n" + std::to_string(w.at[0]) + " " + std::to_string(w.at[1]) + " " + decides(w);
    return text;
  }

  // The same drawing at the same zoom is drawn once, whoever wants it.
  int drawn(const Wish& wish) {
    auto [known, fresh] = drawn_.try_emplace(decides(wish), 0);
    if (!fresh) return known->second;
    // A reference into a std::map, so it stays valid while the recursive calls below add entries
    // of their own.
    int& step = known->second;
    if (wish.above.empty()) {
      step = plan_.add({.name = wish.sketch.file, .settings = decides(wish), .make = [wish](Work& work) {
                          work.keep("picture", writePng(draw(wish.sketch, "", wish.pixels()).picture));
                        }});
      return step;
    }
    // The base is drawn for itself without its layers, which ends the recursion and lets others
    // share it.
    Wish base = wish;
    base.above.clear();
    std::vector<int> layers = {drawn(base)};
    std::vector<std::array<int, 2>> spots;
    std::string settings;
    for (const Wish& w : wish.above) {
      layers.push_back(drawn(w));
      std::array<int, 2> spot;
      // Both pictures begin at the corner of their box, not at the drawing's origin, so the
      // corners have to be reckoned in. At zoom 2 and scale 1, a layer at 10 whose box begins at
      // -8, on a base whose box begins at -16, lands at 20 - 16 + 32 = 36 pixels.
      for (size_t i : {0, 1})
        spot[i] = int(std::lround(w.at[i] * wish.zoom + w.sketch.box[i] * w.pixels() -
                                  wish.sketch.box[i] * wish.pixels()));
      spots.push_back(spot);
      settings += std::to_string(spot[0]) + " " + std::to_string(spot[1]) + "\n";
    }
    std::vector<int> needs = layers;
    step =
        plan_.add({.name = wish.sketch.file, .needs = needs, .settings = settings, .make = [=](Work& work) {
                     // layers[0] is the base, so layers[i + 1] belongs to spots[i]. A layer that
                     // can't be read is passed over; without the base nothing is kept.
                     std::optional<Picture> picture = readPng(work.needed(layers[0], "picture"));
                     for (size_t i = 0; picture && i < spots.size(); i++)
                       if (std::optional<Picture> layer = readPng(work.needed(layers[i + 1], "picture")))
                         picture->lay(*layer, spots[i][0], spots[i][1]);
                     if (picture) work.keep("picture", writePng(*picture));
                   }});
    return step;
  }

  // The borders are given in the drawing's units and have to be multiplied like the picture
  // itself.
  static Value nine(const Wish& wish) {
    Value list = Value::list();
    if (wish.sketch.nine)
      for (double n : *wish.sketch.nine) list.push(n * wish.pixels());
    return list;
  }

  // What is as large as the screen costs time where it is empty too.
  static void trim(std::string& png, Value& about) {
    constexpr int kLarge = 200000;  // pixels
    constexpr double kWorth = 0.9;
    const std::optional<Picture> whole = readPng(png);
    // A picture of 1280 x 720 has 921600 pixels and is looked at; one below 200000 stays as it is.
    if (!whole || whole->width * whole->height < kLarge) return;
    const Box box = inked(*whole, faintest);
    // If the visible box fills more than nine tenths of the picture, cutting gains too little. Of
    // 1280 x 720, a strip of 1280 x 300 is cut out.
    if (box.width * box.height > kWorth * whole->width * whole->height) return;
    Picture part(box.width, box.height);
    part.copy(*whole, box.x, box.y, box.width, box.height, 0, 0);
    png = writePng(part);
    // Full width and height, then where the cut piece lay, so that it can be put back in its
    // place.
    about.set("whole", Value::List{whole->width, whole->height, box.x, box.y});
  }

  // Writes one file from a drawing that other files may share: drawn() plans the rendering, and
  // the step here only names, trims and stores it.
  void picture(const std::string& name, const Wish& wish) {
    int step = drawn(wish);
    Value about = Value::map();
    if (wish.zoom != 1) about.set("zoom", wish.zoom);
    if (wish.sketch.nine) about.set("nine", nine(wish));
    plan_.add({.name = name,
               .needs = {step},
               .settings = name + about.write() + std::to_string(faintest),
               .make = [=](Work& work) {
                 work.define("picture", name);
                 std::string png = work.needed(step, "picture");
                 Value text = about;
                 // Borders are measured from the edges of the whole picture and would be wrong
                 // after a cut.
                 if (!wish.sketch.nine) trim(png, text);
                 work.write(name, png);
                 // A picture at zoom 1, without borders and untrimmed, has nothing to tell and
                 // gets no JSON beside it.
                 if (text.size()) work.write(name + ".json", text.write());
               }});
  }

  void folder(const std::string& name, const Value& entry) {
    for (const Value& from : entry["from"].items())
      for (const std::string& id : svg(from.text()).names())
        picture(name + "/" + id + ".png", {svg(from.text()).sketch(id), entry["zoom"].number(1)});
  }

  // Adds a frame "id.png" to the entry for every row of the named tables; souls have one for each of their
  // levels.
  void items(const std::string& name, Value entry) {
    const Value& kinds = entry["kinds"];
    Value frames = entry["frames"].isMap() ? entry["frames"] : Value::map();
    // Counts on over all tables of the entry, so the order of tables and rows decides the icons: a
    // new row in the middle moves the later ones of its kind on by one drawing.
    std::map<std::string, size_t> count;
    constexpr const char* formulaFile = "tables/formulas.json";
    const Formulas formulas(plan_.exists(formulaFile) ? plan_.json(formulaFile) : Value());
    for (const Value& table : entry["tables"].items()) {
      std::string file = "tables/" + table.text() + ".json";
      if (!plan_.exists(file)) continue;
      for (const std::string& id : rowIds(file, plan_.json(file), formulas)) {
        // Shortened from the end until a kind fits, so the longest one wins: "gem12" tries
        // "gem12", "gem1", then "gem".
        std::string kind = id;
        while (!kind.empty() && !kinds.has(kind)) kind.pop_back();
        if (kind.empty()) throw Fault({file, id}, "no icon for this item: art/items.json has no kind for it");
        const Value& look = kinds[kind];
        size_t number = count[kind]++, draws = look["draw"].size();
        if (!draws) throw Fault({file_, "items/" + name + "/kinds/" + kind}, "no drawings");
        // All drawings of the kind go to this one item, numbered from 1, and palettes play no
        // part.
        if (look["levels"].truth()) {
          for (size_t level = 0; level < draws; level++)
            frames.set(id + std::to_string(level + 1) + ".png", look["draw"].at(level));
          continue;
        }
        Value drawing = Value::map();
        drawing.set("draw", look["draw"].at(number % draws));
        const Value& palettes = entry["palettes"][look["palette"].text()];
        // With 3 drawings and 2 palettes, item 4 (counted from 0) takes drawing 1 in palette 1,
        // and item 7 takes drawing 1 in palette 0 again.
        if (palettes.size()) drawing.set("colors", palettes.at(number / draws % palettes.size()));
        // The kind's own colors come last and so replace the palette's.
        if (look.has("colors")) drawing.set("colors", look["colors"]);
        frames.set(id + ".png", drawing);
      }
    }
    entry.set("frames", std::move(frames));
    sheet(name, entry);
    // Some screens ask for the file, some for the frame.
    std::string folder = name.substr(0, name.rfind('/') + 1);
    // Each frame is written once more as a file in the sheet's folder, at zoom 2 unless its
    // drawing says otherwise. For a name without a slash, npos + 1 is 0 and the folder is empty.
    for (const auto& [frame, drawing] : entry["frames"].entries()) picture(folder + frame, take(drawing, 2));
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
      // A sheet has one zoom for all its frames, so whatever take() found is overwritten, in the
      // layers too; scale stays with the frame.
      wish.zoom = zoom;
      for (Wish& w : wish.above) w.zoom = zoom;
      double pixels = wish.pixels();
      // The pivot is the drawing's origin, in pixels from the corner of its picture: a box that
      // begins at -16 with 2 pixels a unit gives 32.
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
      // Frames with the same drawing share one need. The settings name its place among the needs,
      // so they don't depend on how the plan numbers its steps.
      auto index = std::find(step.needs.begin(), step.needs.end(), f.step) - step.needs.begin();
      step.settings += "\n" + f.name + " " + std::to_string(index) + " " + std::to_string(f.pivot[0]) + " " +
                       std::to_string(f.pivot[1]);
      if (f.nine)
        for (double n : *f.nine) step.settings += " " + std::to_string(n);
    }
    // at_ moves on with the next entry, so the step keeps the place as it is now.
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
  // From the text of decides() to the number of the step that draws it.
  std::map<std::string, int> drawn_;
};

}  // namespace

void planPictures(Plan& plan) {
  Pictures pictures(plan);
  // One object for all lists, so that they share opened files and drawings.
  for (const std::string& file : plan.list("art", ".json")) pictures.read(file);
}

}  // namespace content
