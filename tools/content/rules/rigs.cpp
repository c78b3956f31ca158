// Fighters. rigs/body.json is the body plan, rigs/moves/*.json how it moves, rigs/parts/*.svg what is drawn
// on it, and rigs/fighters.json who there is:
//
//   "spine/shanzei": {"moves": ["common", "sabre"], "styles": ["bandit"], "colors": {"robe": "#7a5538"},
//                     "without": ["scarf"], "build": {"trunk": 1.1}, "zoom": 1.5}
//
// A fighter is one skeleton, one atlas and the motion of its moves and build. "figures" have everything in
// one atlas; "heroes" leave clothes and weapons to the "wear", atlases of their own that are changed in play.
#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "tools/content/ink/sequence.h"
#include "tools/content/rig/bake.h"
#include "tools/content/rig/wardrobe.h"
#include "tools/content/rule.h"

namespace content {

namespace {

using rig::texts;
using rig::Wardrobe;

constexpr double kRaised = 0.5, kOpen = 1.2;  // seconds that a master's art takes longer than written

// A fault of the rig's own functions has no place; the step knows the file.
template <class F>
auto placed(const std::string& file, F&& f) {
  try {
    return f();
  } catch (const Fault&) {
    // A Fault already has its place and passes unchanged. This catch has to come first, so that
    // the next one can't put the bare file in its stead.
    throw;
  } catch (const std::runtime_error& e) {
    throw Fault({file, ""}, e.what());
  }
}

// Plans the steps for the cast. Figures and heroes get an atlas and a skeleton, which leans on the
// steps of motion() and inks(); wear gets an atlas alone. The maps at the end remember what is
// already planned, so equal drawings, motions and colours become one step. planRigs() drops the
// object right after run(), so the steps hold copies and no pointer to it.
class Rigs {
 public:
  explicit Rigs(Plan& plan)
      : plan_(plan),
        body_(plan.json("rigs/body.json")),
        cast_(plan.json(kCast)),
        cuts_(rig::cutsOf(body_)),
        wardrobe_(rig::partSheets(plan)) {}

  void run() {
    for (const auto& [path, entry] : cast_["figures"].entries()) {
      const std::set<std::string> drawn = atlas(path, path, entry, slotParts(path, entry));
      skeleton(path, entry, &drawn);
    }
    for (const auto& [path, entry] : cast_["heroes"].entries()) {
      atlas(path, path, entry, slotParts(path, entry));  // for where nothing is changed in play
      skeleton(path, entry, nullptr);
    }
    for (const auto& [path, entry] : cast_["wear"].entries()) atlas(path, path, entry, texts(entry["parts"]));
  }

 private:
  static constexpr const char* kCast = "rigs/fighters.json";

  // The pictures that a figure's slots and animations want.
  std::vector<std::string> slotParts(const std::string& path, const Value& entry) {
    // A set, so a part wanted by several slots or moves is there once and in a fixed order. Slots
    // go through cutFrom because atlas() draws whole parts and cuts them up afterwards; an empty
    // name wants no picture.
    std::set<std::string> parts;
    for (const Value& slot : body_["slots"].items()) {
      const std::string part = rig::cutFrom(cuts_, rig::slotPicture(cuts_, entry, slot));
      if (!part.empty()) parts.insert(part);
    }
    for (const std::string& book : texts(entry["moves"]))
      for (const auto& move : moves(path, book)["moves"].entries())
        for (const auto& slot : move.second["pictures"].entries())
          for (const Value& change : slot.second.items())
            if (const std::string part = change.at(1).text(); !part.empty()) parts.insert(part);
    return {parts.begin(), parts.end()};
  }

  // Plans one atlas and gives back the names of its pictures, pieces of cut parts included. The
  // drawings are steps of their own, planned by drawn(); the atlas step names, cuts and packs
  // them.
  std::set<std::string> atlas(const std::string& path, const std::string& name, const Value& entry,
                              const std::vector<std::string>& parts) {
    std::vector<std::string> styles = texts(entry["styles"]);
    styles.push_back("");
    std::vector<std::pair<std::string, std::string>> colors;
    for (const auto& [what, color] : entry["colors"].entries()) colors.emplace_back(what, color.text());
    const double scale = body_["scale"].number(1) * entry["build"]["scale"].number(1);
    const double zoom = entry["zoom"].number(1.5);
    Step step{.name = path,
              .settings = path + " " + std::to_string(zoom) + " " + std::to_string(scale),
              .make = {}};
    std::vector<std::pair<std::string, size_t>> pictures;
    std::set<std::string> names;
    struct Pivot {
      double x, y;
    };
    std::vector<Pivot> pivots;
    for (const std::string& part : parts) {
      const auto sketch = wardrobe_.find(part, styles, colors);
      if (!sketch) {
        // An entry that lists its parts itself must get them all. A figure or hero may lack some;
        // they stay out of names, so skeleton() can blank a figure's slot.
        if (!entry["parts"].isNone()) throw Fault({kCast, name}, "there is no drawing for the part " + part);
        continue;
      }
      const int drawing = drawn(*sketch, scale * zoom);
      const auto at = std::find(step.needs.begin(), step.needs.end(), drawing);
      // The index is taken before the push: a new drawing finds the end, and that is where it will
      // be stored. With needs {7, 9}, drawing 9 gets 1 and drawing 12 gets 2. After the push, at
      // is no longer valid.
      pictures.emplace_back(part, at - step.needs.begin());
      if (at == step.needs.end()) step.needs.push_back(drawing);
      // The drawing's origin in pixels from the corner of its box: a box from -10, -20 at scale 1
      // and zoom 1.5 gives 15, 30.
      pivots.push_back({-sketch->box[0] * scale * zoom, -sketch->box[1] * scale * zoom});
      step.settings += "\n" + part + " " + std::to_string(pictures.back().second);
      names.insert(part);
      // Further pieces count from 2: two cuts of "arm" give arm, arm-2 and arm-3. These must be
      // the names that cutUp gives.
      if (const auto cut = cuts_.find(part); cut != cuts_.end())
        for (size_t i = 0; i < cut->second.size(); i++) names.insert(part + "-" + std::to_string(i + 2));
    }
    step.make = [=, needs = step.needs, cuts = cuts_](Work& work) {
      std::vector<Drawing> drawings;
      for (size_t i = 0; i < pictures.size(); i++) {
        const auto picture = readPng(work.needed(needs[pictures[i].second], "picture"));
        if (!picture) work.fail({kCast, name}, "the drawing of " + pictures[i].first + " is lost");
        // What drawn() keeps is the bare picture; name and pivot are added here, so two parts can
        // use one drawing under different names.
        Drawing drawing{pictures[i].first, *picture, {pivots[i].x, pivots[i].y}, {}, scale * zoom};
        for (Drawing& piece : rig::cutUp(cuts, std::move(drawing))) drawings.push_back(std::move(piece));
      }
      const auto sheet = pack(drawings);
      if (!sheet) work.fail({kCast, name}, "the atlas is too large");
      work.define("atlas", path);
      work.write(path + ".png", writePng(sheet->picture));
      work.write(path + ".atlas", describe(*sheet, stem(path) + ".png", zoom));
    };
    plan_.add(std::move(step));
    return names;
  }

  int drawn(const Sketch& sketch, double zoom) {
    // Size and svg decide, not the part or the fighter, so all who want the same picture share its
    // step.
    const std::string decides = std::to_string(zoom) + " " + sketch.svg;
    const auto [known, fresh] = drawn_.try_emplace(decides, 0);
    if (fresh)
      known->second =
          plan_.add({.name = sketch.file, .settings = decides, .make = [sketch, zoom](Work& work) {
                       work.keep("picture", writePng(draw(sketch, "part", zoom).picture));
                     }});
    return known->second;
  }

  static std::string moveFile(const std::string& book) { return "rigs/moves/" + book + ".json"; }

  const Value& moves(const std::string& path, const std::string& book) {
    // Each book is read once. The reference given back stays good while more books are added, as a
    // map doesn't move its values.
    const auto [known, fresh] = books_.try_emplace(book);
    if (fresh) {
      if (!plan_.exists(moveFile(book)))
        throw Fault({kCast, path + "/moves"}, "there is no " + moveFile(book));
      known->second = plan_.json(moveFile(book));
    }
    return known->second;
  }

  struct Motion {
    std::string file;
    int step;
  };
  // Motion is made once for all who have the same moves and build.
  Motion motion(const std::string& path, const Value& entry) {
    std::vector<std::string> files;
    for (const std::string& book : texts(entry["moves"])) files.push_back(moveFile(book));
    std::string key = entry["build"].write() + entry["ink"].text();
    // The great ones can't be interrupted: their weapon glints before an art of theirs strikes.
    const bool great = entry["rank"].text() == "elite" || entry["rank"].text() == "boss";
    const bool master = entry["rank"].text() == "boss";
    if (great) key += master ? " master" : " great";
    for (const std::string& file : files) key += " " + file;
    // The first fighter with this key gives the file its name; later ones get the same file and
    // step back. The step is 0 only until the plan has given its number below.
    const auto [known, fresh] = motions_.try_emplace(key, Motion{path + ".motion", 0});
    if (!fresh) return known->second;
    const std::string out = known->second.file;
    Step step{.name = out, .sources = files, .settings = out + key, .make = {}};
    step.sources.push_back("rigs/body.json");
    step.make = [files, out, great, master, names = namesOf(path, entry),
                 build = entry["build"]](Work& work) {
      const rig::Body bare =
          placed("rigs/body.json", [&] { return rig::readBody(work.json("rigs/body.json"), build); });
      std::vector<Value> books;
      std::vector<const Value*> pointers;
      for (const std::string& file : files) books.push_back(work.json(file));
      // A loop of its own, because books may move its values while it grows, and pointers taken
      // earlier would dangle.
      for (const Value& book : books) pointers.push_back(&book);
      Value strokes = Value::map();
      // Faults without a place are laid to the last book, so a fighter needs at least one book for
      // back() to work.
      const Value all = placed(files.back(), [&] {
        rig::Moves moves(pointers);
        // Done before anything is filmed, so that the motion and the strokes both have the longer
        // arts.
        if (master)
          for (const auto& [name, move] : names.entries())
            if (name.starts_with("jineng")) moves.announce(move.text(), kRaised, kOpen);
        rig::Body body = bare;
        // The blade comes from the books, not from the body plan, and has to be set before the
        // studio takes the body.
        body.blade = moves.blade();
        rig::Studio studio(body, moves);
        Value animations = Value::map();
        for (const std::string& name : moves.names())
          animations.set(name, rig::written(body, studio.film(name)));
        // Strokes are filed under the names of the tables, motion under those of the movements. A
        // movement with two names is thus there once in the motion and twice here.
        for (const auto& [name, move] : names.entries())
          strokes.set(
              name, rig::writtenStrokes(body, studio.film(move.text()), great && name.starts_with("jineng")));
        return animations;
      });
      Value built = Value::map();
      built.set("animations", all);
      work.write(out, built.write());
      Value ink = Value::map();
      ink.set("bones", rig::strokeBones());
      ink.set("slots", rig::strokeSlots());
      ink.set("animations", strokes);
      work.keep("ink", ink.write());
    };
    known->second.step = plan_.add(std::move(step));
    return known->second;
  }

  // What the tables call the movements.
  Value namesOf(const std::string& path, const Value& entry) {
    std::set<std::string> known;
    for (const std::string& book : texts(entry["moves"]))
      for (const auto& move : moves(path, book)["moves"].entries()) known.insert(move.first);
    Value names = Value::map();
    // A body name counts only if its movement is in the books and no movement has that very name:
    // "hit" for "flinch" is dropped when the books have a "hit" themselves.
    for (const auto& [name, move] : body_["names"].entries())
      if (known.count(move.text()) && !known.count(name)) names.set(name, move);
    // The fighter's own names replace those of the body and may even take the name of a movement;
    // one that leads to no movement is a fault.
    for (const auto& [name, move] : entry["names"].entries()) {
      if (!known.count(move.text()))
        throw Fault({kCast, path + "/names/" + name}, "no movement " + move.text());
      names.set(name, move);
    }
    for (const std::string& name : known)
      if (!names.has(name)) names.set(name, name);
    return names;
  }

  // The pictures of all strokes in one set of colours.
  int inks(const std::string& set) {
    const auto [known, fresh] = inks_.try_emplace(set, 0);
    if (!fresh) return known->second;
    const std::string file = "rigs/strokes.json";
    return known->second = plan_.add(
               {.name = "ink of " + set, .sources = {file}, .settings = set, .make = [file, set](Work& work) {
                  const Value list = work.json(file);
                  std::vector<Drawing> drawings;
                  for (const auto& [pattern, frames] : list["frames"].entries()) {
                    Value entry = frames;
                    // Layers other than "puffs" get the tones of this set, unless they bring their
                    // own. This is done in the copy, as frames can't be changed.
                    for (Value& layer : entry.set("draw", frames["draw"]).mutableItems())
                      if (layer.at(0).text() != "puffs" && !layer.at(1).has("tones"))
                        layer.mutableItems()[1].set("tones", list["tones"][set]);
                    ink::paint(work, {file, "frames/" + pattern}, pattern, entry, list["zoom"].number(1),
                               drawings);
                  }
                  const auto sheet = pack(drawings);
                  if (!sheet) work.fail({file, "frames"}, "the sheet is too large");
                  // The picture is written once for the set, but the atlas is only kept: each
                  // skeleton step writes it beside its own ink, and all of them name this one
                  // picture.
                  work.write("spine/ink/" + set + ".png", writePng(sheet->picture));
                  work.keep("atlas", describe(*sheet, set + ".png", list["zoom"].number(1)));
                }});
  }

  void skeleton(const std::string& path, const Value& entry, const std::set<std::string>* pictures) {
    const rig::Body body = placed("rigs/body.json", [&] { return rig::readBody(body_, entry["build"]); });
    Value bones = Value::list(), slots = Value::list();
    const Value names = namesOf(path, entry);
    // Rounds to hundredths: 12.3456 becomes 12.35.
    const auto tenth = [](double v) { return std::round(v * 100) / 100; };
    // y changes its sign on the way: 20 in the body plan becomes -20 in the skeleton at scale 1.
    for (const rig::Bone& bone : body.bones)
      bones.push(Value::List{bone.name, bone.parent, tenth(bone.at.x * body.scale),
                             tenth(-bone.at.y * body.scale), bone.rest});
    for (const Value& slot : body_["slots"].items()) {
      std::string picture = rig::slotPicture(cuts_, entry, slot);
      // A figure's slot begins empty when its atlas lacks the picture. Heroes come without a set
      // and keep the name, as their clothes are in other atlases.
      if (pictures && !pictures->count(picture)) picture = "";
      slots.push(Value::List{slot.at(0).text(), body.find(slot.at(1).text()), picture});
    }
    Value built = Value::map();
    built.set("bones", bones);
    built.set("slots", slots);
    const Motion moving = motion(path, entry);
    built.set("motion", moving.file);
    built.set("names", names);
    built.set("animations", Value::map());
    std::vector<std::string> animations;
    for (const auto& name : names.entries()) animations.push_back(name.first);
    const std::string text = built.write();
    const int ink = moving.step, atlas = inks(entry["ink"].text("other"));
    // Has to be different for each fighter, since the step writes a skeleton and an atlas under
    // it; "stem" gives another name where needed.
    const std::string inkPath = "spine/ink/" + entry["stem"].text(stem(path));
    plan_.add({.name = path, .needs = {ink, atlas}, .settings = path + text, .make = [=](Work& work) {
                 work.define("skeleton", path);
                 for (const std::string& name : animations) work.define("animation", path + ":" + name);
                 work.write(path + ".json", text);
                 work.define("skeleton", inkPath);
                 work.define("atlas", inkPath);
                 work.write(inkPath + ".json", work.needed(ink, "ink"));
                 work.write(inkPath + ".atlas", work.needed(atlas, "atlas"));
               }});
  }

  Plan& plan_;
  Value body_, cast_;
  // Made from body_, which therefore has to be declared before it.
  rig::Cuts cuts_;
  const Wardrobe wardrobe_;
  std::map<std::string, int> drawn_, inks_;
  std::map<std::string, Motion> motions_;
  std::map<std::string, Value> books_;
};

}  // namespace

void planRigs(Plan& plan) {
  if (plan.exists("rigs/fighters.json")) Rigs(plan).run();
}

}  // namespace content
