// Everyone in tables/character.json has a portrait, npc/ID.png, for talks, and a head, icons/ID.png: the
// fighter's own parts drawn large, standing as the fighter stands. rigs/portraits.json names more of them; a
// "figure" is all of him with his weapon, in any of his movements, and a portrait can have another face.
// Those "dressed" exist in each of the player's clothes, too, in a folder beside the clothes' atlas
// (hero/yifu/baiyi/icons/role.png):
//
//   {"more": {"11000": "0"},
//    "files": {"npc/11000-2.png": ["portrait", "0", "head-shout"],
//              "icons/role.png": ["head", "0"], "ui2/bossinfo/14001/role.png": ["figure", "14001", "loom"]},
//    "dressed": ["icons/role.png"]}
#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "tools/content/rig/bake.h"
#include "tools/content/rig/wardrobe.h"
#include "tools/content/rule.h"
#include "tools/content/table/expand.h"

namespace content {

namespace {

// Plans the pictures of people, put together from the parts of their rigs. run() collects the
// wanted files by skeleton and calls portrait() for each, and again for every other set of clothes
// that needs some of them. portrait() chooses the parts while planning, has each drawn large by a
// step of its own, and adds one step that cuts them up, poses the body, lays them on a canvas and
// writes all files of that skeleton. Steps share the drawings through drawn_.
constexpr const char* castFile = "rigs/fighters.json";
constexpr const char* bodyFile = "rigs/body.json";
constexpr const char* moreFile = "rigs/portraits.json";
constexpr const char* wardrobe = "hero/yifu/";
const std::string firstClothes = std::string(wardrobe) + "yifu1";
constexpr double large = 2;      // pixels for one of the parts' units
constexpr int reach = 240;       // behind the neck
constexpr int thinning = 70;     // where a scarf blows on, out of the picture
constexpr int faceHeight = 365;  // of the face's middle above the portrait's lower edge

// "head-shout" is a face; plain "head" is not, but asks for the icon.
bool isFace(const std::string& kind) { return kind.starts_with("head-"); }

// A temporary in planPortraits, so the steps work on copies of what they need and not on the
// members.
class Portraits {
 public:
  explicit Portraits(Plan& plan)
      : plan_(plan),
        body_(plan.json(bodyFile)),
        cast_(plan.json(castFile)),
        cuts_(rig::cutsOf(body_)),
        wardrobe_(rig::partSheets(plan)) {}

  void run() {
    const char *table = "tables/character.json", *formulas = "tables/formulas.json";
    if (!plan_.exists(table)) return;
    Value people = expandTable(table, plan_.json(table),
                               Formulas(plan_.exists(formulas) ? plan_.json(formulas) : Value::map()))
                       .rows;
    Value more = plan_.exists(moreFile) ? plan_.json(moreFile) : Value::map();
    // Gives an id that has no row of its own the row of another. A row in the table wins over an
    // entry here.
    for (const auto& [id, like] : more["more"].entries())
      if (!people.has(id)) people.set(id, people[like.text()]);

    // All files of a skeleton are made in one step, so the body is read and posed for them
    // together.
    std::map<std::string, Files> files;  // by skeleton
    for (const auto& [id, row] : people.entries()) {
      files[row["spine"].text()].emplace_back("npc/" + id + ".png", "portrait");
      files[row["spine"].text()].emplace_back("icons/" + id + ".png", "head");
    }
    // The second text says whose skeleton it is, and the last one decides the kind: ["head", "0"]
    // gives "head", ["portrait", "0", "head-shout"] the face "head-shout", and ["figure", "14001",
    // "loom"] the movement "loom".
    for (const auto& [file, what] : more["files"].entries())
      files[people[what.at(1).text()]["spine"].text()].emplace_back(
          file, what.size() > 2 ? what.at(2).text() : what.at(0).text());
    const std::vector<std::string> dressed = rig::texts(more["dressed"]);
    for (const auto& [skeleton, wanted] : files) {
      // The first clothes make every wanted file; the loop below repeats only the "dressed" ones
      // for the others.
      portrait(skeleton, wanted, firstClothes);
      for (const auto& [clothes, _] : cast_["wear"].entries()) {
        // "wear" holds a school's hero and weapon entries as well, so only names below the
        // clothes' folder count.
        if (!clothes.starts_with(wardrobe) || clothes == firstClothes) continue;
        Files worn;
        for (const auto& [file, kind] : wanted)
          if (std::find(dressed.begin(), dressed.end(), file) != dressed.end())
            worn.emplace_back(clothes + "/" + file, kind);
        if (!worn.empty()) portrait(skeleton, worn, clothes);
      }
    }
  }

 private:
  using Files = std::vector<std::pair<std::string, std::string>>;  // file, kind

  struct Part {
    std::string name;
    size_t drawing;  // number among the needs
    std::array<double, 2> pivot;
  };

  // A hero's parts come from three atlases; the first weapon of the school will do.
  std::vector<Value> outfits(const std::string& skeleton, const std::string& clothes) const {
    // A figure brings its one outfit along. For all others the order matters, because portrait()
    // takes a part from the first outfit that has it; entries that "wear" doesn't know are left
    // out.
    if (const Value& figure = cast_["figures"][skeleton]; !figure.isNone()) return {figure};
    const std::string school = skeleton.substr(0, skeleton.rfind('/') + 1);
    std::vector<Value> worn;
    for (const std::string& wear : {school + "hero", clothes, school + "wuqi"})
      if (cast_["wear"].has(wear)) worn.push_back(cast_["wear"][wear]);
    return worn;
  }

  // Many wear the same boots.
  int drawn(const Sketch& sketch) {
    // The key is the drawing's full text, so equal parts of different skeletons and clothes are
    // drawn once, while another colour makes another drawing.
    const auto [known, fresh] = drawn_.try_emplace(sketch.svg, 0);
    if (fresh)
      known->second =
          plan_.add({.name = "large " + sketch.file, .settings = sketch.svg, .make = [sketch](Work& work) {
                       work.keep("picture", writePng(draw(sketch, "part", large).picture));
                     }});
    return known->second;
  }

  void portrait(const std::string& skeleton, const Files& files, const std::string& clothes) {
    const Value& entry = cast_[cast_["figures"].has(skeleton) ? "figures" : "heroes"][skeleton];
    if (entry.isNone()) return;  // the tables' check tells of it
    Step step{.name = "portrait of " + skeleton + " in " + clothes, .sources = {bodyFile}, .make = {}};
    std::vector<std::string> books;
    for (const std::string& book : rig::texts(entry["moves"]))
      books.push_back("rigs/moves/" + book + ".json");
    step.sources.insert(step.sources.end(), books.begin(), books.end());

    std::map<std::string, std::string> slots;  // slot -> picture
    std::vector<Part> parts;
    std::set<std::string> seen;
    // Finds the drawing a picture is cut from and asks for it once, however many pictures come
    // from it. If no outfit has it, nothing fails: the part is missing in pictures, and lay()
    // passes over its slot.
    const auto need = [&](const std::string& picture) {
      const std::string part = rig::cutFrom(cuts_, picture);
      if (part.empty() || !seen.insert(part).second) return;
      for (const Value& outfit : outfits(skeleton, clothes)) {
        const std::vector<std::string> own = rig::texts(outfit["parts"]);
        // For a hero, an outfit that lists "parts" gives no others; without such a list it may
        // give any. Figures aren't limited in this way.
        if (!own.empty() && cast_["wear"].size() && !cast_["figures"].has(skeleton) &&
            std::find(own.begin(), own.end(), part) == own.end())
          continue;
        std::vector<std::string> styles = rig::texts(outfit["styles"]);
        styles.push_back("");
        std::vector<std::pair<std::string, std::string>> colors;
        for (const auto& [what, color] : outfit["colors"].entries()) colors.emplace_back(what, color.text());
        const auto sketch = wardrobe_.find(part, styles, colors);
        if (!sketch) continue;
        // Takes the size of the needs before the next line adds to them, so it is the index of
        // that very drawing. The two lines have to keep this order.
        parts.push_back({part, step.needs.size(), {-sketch->box[0] * large, -sketch->box[1] * large}});
        step.needs.push_back(drawn(*sketch));
        break;
      }
    };
    for (const Value& slot : body_["slots"].items()) {
      std::string& picture = slots[slot.at(0).text()];
      picture = rig::slotPicture(cuts_, entry, slot);
      need(picture);
    }
    // No slot of the body shows these faces at first, so the loop above doesn't ask for them.
    for (const auto& [file, kind] : files)
      if (isFace(kind)) need(kind);
    // The fighters' file was read while planning and is no source of this step, so what it
    // decides, slots and build, has to go into the settings, as do the wanted files.
    for (const auto& [slot, picture] : slots) step.settings += slot + " " + picture + "\n";
    for (const auto& [file, kind] : files) step.settings += file + " " + kind + "\n";
    step.settings += entry["build"].write();
    step.make = [=, needs = step.needs, cuts = cuts_, build = entry["build"]](Work& work) {
      std::map<std::string, Drawing> pictures;
      for (const Part& part : parts) {
        const auto picture = readPng(work.needed(needs[part.drawing], "picture"));
        if (!picture) work.fail({castFile, ""}, "the drawing of " + part.name + " is lost");
        for (Drawing& d : rig::cutUp(cuts, {part.name, *picture, part.pivot, {}, large})) {
          std::string name = d.name;
          // emplace keeps the first piece of a name and drops later ones.
          pictures.emplace(name, std::move(d));
        }
      }
      const Value plan = work.json(bodyFile);
      rig::Body body = rig::readBody(plan, build);
      std::vector<Value> read;
      std::vector<const Value*> pointers;
      for (const std::string& book : books) read.push_back(work.json(book));
      // A loop of its own, because pointers taken while read is still growing would dangle as soon
      // as the vector moves.
      for (const Value& book : read) pointers.push_back(&book);
      rig::Moves moves(pointers);
      body.blade = moves.blade();
      rig::Studio studio(body, moves);
      // What the slot with the picture "head" shows. lay() reads it by reference, so changing it
      // and drawing again gives another face.
      std::string head = "head";
      // Draws either the weapons or everything else, in the order of the body's slots. "longest"
      // counts only for weapons: a taller one is left out.
      const auto lay = [&](Picture& all, const rig::Placed& placed, double left, double top, bool weapons,
                           double longest) {
        for (const Value& slot : plan["slots"].items()) {
          const std::string bone = slot.at(1).text();
          const std::string& shown = slots.at(slot.at(0).text());
          const auto picture = pictures.find(shown == "head" ? head : shown);
          if (picture == pictures.end() || bone.starts_with("weapon") != weapons) continue;
          if (weapons && picture->second.picture.height > longest) continue;
          const size_t n = size_t(body.find(bone));
          all.lay(picture->second.picture, picture->second.pivot,
                  {placed.at[n].x * large + left, placed.at[n].y * large + top}, placed.angle[n]);
        }
      };
      const rig::Placed placed = rig::place(body, studio.film("stand").frames.at(0));
      const rig::Point neck = placed.at[size_t(body.find("head"))];
      const rig::Point face = {neck.x - 4, neck.y - 46};
      // Moves the body so that the neck is at x 450, the middle of the canvas, and the middle of
      // the face at y 640 - 365 = 275.
      const double left = 450 - neck.x * large, top = 640 - faceHeight - face.y * large;
      const auto drawAll = [&] {
        Picture all(900, 640);
        lay(all, placed, left, top, true,
            240 * large);  // first: no blade crosses a face. No spears and staffs
        lay(all, placed, left, top, false, 0);
        return all;
      };
      const Picture all = drawAll();
      Box box = inked(all);
      const bool blowsOut = box.x + box.width > 450 + reach;
      // Cuts at x 690: a box that begins at 300 and is 500 wide becomes 390 wide.
      if (blowsOut) box.width = 450 + reach - box.x;
      const auto portraitOf = [&](const Picture& drawn) {
        // Reaches from the top of the ink down to the canvas's edge, not to the end of the ink,
        // which keeps the face at the same height above the lower edge in all portraits. The box
        // of the usual face serves the others too, so they can change places without a jump.
        Picture portrait(box.width, drawn.height - box.y);
        portrait.copy(drawn, box.x, box.y, box.width, portrait.height, 0, 0);
        // Fades the last 70 columns when something was cut off. The column 35 before the edge
        // keeps half, and all four channels shrink alike.
        for (int x = std::max(0, box.width - thinning); blowsOut && x < box.width; ++x)
          for (int y = 0; y < portrait.height; ++y)
            for (int part = 0; part < 4; ++part) {
              uint8_t& value = portrait.at(x, y)[part];
              value = uint8_t(value * (box.width - x) / thinning);
            }
        return writePng(portrait);
      };
      // Who wears her hair high is seen from farther away, so that it isn't cut off.
      constexpr int near = 230;
      const int middle = int(face.y * large + top);
      const auto crown = pictures.find("head");
      // The uppermost visible row of the head on the canvas. Without a head it equals the middle,
      // and the icon gets its smallest size.
      const int hair =
          crown == pictures.end()
              ? middle
              : int(neck.y * large + top - crown->second.pivot[1] + inked(crown->second.picture).y);
      // 115 pixels below the middle of the face plus the hair's height above it, kept between 230
      // and 280. Hair that rises 150 gives 265.
      const int side = std::clamp(near / 2 + middle - hair, near, near + 50);  // a plume may be
      Picture icon(side, side);
      // The lower edge stays 115 below the middle of the face, so a larger icon grows upwards
      // only.
      icon.copy(all, int(face.x * large + left) - side / 2, middle + near / 2 - side, side, side, 0, 0);
      for (const auto& [file, kind] : files) {
        work.define("picture", file);
        if (isFace(kind)) {
          head = kind;
          work.write(file, portraitOf(drawAll()));
          // Put back, because figures drawn later in this loop use the usual head.
          head = "head";
          continue;
        }
        // Any other kind names a movement, and its first frame is shown whole: weapons first, with
        // no limit in practice, then cut to the ink.
        if (kind != "head" && kind != "portrait") {
          Picture figure(1600, 1200);
          const rig::Placed posed = rig::place(body, studio.film(kind).frames.at(0));
          for (const bool weapons : {true, false}) lay(figure, posed, 800, 1160, weapons, 1e9);
          const Box drawn = inked(figure);
          Picture cut(drawn.width, drawn.height);
          cut.copy(figure, drawn.x, drawn.y, drawn.width, drawn.height, 0, 0);
          work.write(file, writePng(cut));
          continue;
        }
        work.write(file, kind == "head" ? writePng(icon) : portraitOf(all));
        // The zoom grows with the side, so all icons appear equally large: 230 / 2.4 and 280 /
        // 2.92 are both about 96.
        if (kind == "head")
          work.write(file + ".json", "{\"zoom\":" + std::to_string(2.4 * side / near) + "}");
      }
    };
    plan_.add(std::move(step));
  }

  Plan& plan_;
  // cuts_ is made from body_, and members are initialized in the order of their declaration, so
  // body_ has to stand before it.
  Value body_, cast_;
  rig::Cuts cuts_;
  const rig::Wardrobe wardrobe_;
  std::map<std::string, int> drawn_;
};

}  // namespace

void planPortraits(Plan& plan) {
  // The constructor reads this file at once, so it has to be looked for first.
  if (plan.exists(castFile)) Portraits(plan).run();
}

}  // namespace content
