#include "tools/content/check.h"

#include <algorithm>
#include <functional>
#include <set>

#include "tools/content/check_lists.h"

namespace content {

namespace {

using Visit = std::function<void(const Value& value, const std::string& path)>;

// Follows `where` one step at a time and builds `path` from the names and numbers really met, such
// as "/layers/0/src". A named step that is missing ends the branch without a complaint, so columns
// may be left out.
void walk(const Value& value, std::string_view where, const std::string& path, const Visit& visit) {
  if (where.empty()) return visit(value, path);
  // Without a slash this is the last step; `rest` then becomes empty and the next call visits.
  const size_t slash = std::min(where.find('/'), where.size());
  const std::string_view step = where.substr(0, slash);
  const std::string_view rest = where.substr(std::min(slash + 1, where.size()));
  if (step != "*") {
    if (value.has(step)) walk(value[step], rest, path + "/" + std::string(step), visit);
    return;
  }
  // A "*" takes the items of a list by their number and the entries of a map by their name.
  for (size_t i = 0; i < value.items().size(); i++)
    walk(value.items()[i], rest, path + "/" + std::to_string(i), visit);
  for (const auto& [name, inner] : value.entries()) walk(inner, rest, path + "/" + name, visit);
}

// Every id that a value names, whatever its form.
void named(const Value& value, const std::function<void(const std::string&)>& found) {
  // A list may mix bare ids with maps that carry an `id`.
  for (const Value& item : value.items()) named(item.isMap() ? item["id"] : item, found);
  if (!value.isText() && !value.isNumber()) return;
  // From "91000*5#91001*2" come 91000 and 91001: "#" parts the entries, and what follows "*" is
  // cut off.
  const std::string text = value.text();
  for (size_t from = 0; from < text.size();) {
    const size_t end = std::min(text.find('#', from), text.size());
    std::string id = text.substr(from, end - from);
    id.resize(std::min(id.find('*'), id.size()));
    // These values name nothing, so no row has to exist for them.
    if (!id.empty() && id != "0" && id != "-1" && id != "-2") found(id);
    from = end + 1;
  }
}

std::vector<std::string> words(std::string_view text) {
  std::vector<std::string> all;
  while (!text.empty()) {
    const size_t end = std::min(text.find(' '), text.size());
    if (end > 0) all.emplace_back(text.substr(0, end));
    text.remove_prefix(std::min(end + 1, text.size()));
  }
  return all;
}

// Checks a single table. It keeps references to the file name and the table, so it must not
// outlive the call that made it.
class Check {
 public:
  Check(Work& work, const std::string& file, const Filled& table)
      : work_(work), file_(file), table_(table), name_(stem(file)) {}

  void run() {
    // Tables listed in `oddRows` may have rows that are no maps.
    const bool odd = std::ranges::find(oddRows, name_) != std::end(oddRows);
    for (const auto& [id, row] : table_.rows.entries())
      if (!odd && !row.isMap()) work_.fail(place(id, ""), "the row is no map of fields");
    defines();
    for (const Reference& r : references)
      if (mine(r.table)) refer(r);
    for (const Limit& l : limits)
      if (mine(l.table)) limit(l);
    for (const Length& l : lengths)
      if (mine(l.table)) length(l);
    if (name_.starts_with("reward")) chances();
    special();
    for (const Needed& n : needed)
      if (n.table == name_) need(n);
  }

 private:
  // Some tables have the columns of others.
  bool mine(std::string_view table) const {
    // Only references, limits and lengths ask this. Definitions, needed rows and special() compare
    // the name itself, so "enemy_attr_hard" needs none of the rows demanded of "enemy_attr".
    return table == name_ || (table == "enemy_attr" && name_ == "enemy_attr_hard") ||
           (table == "shop" && name_ == "shopios");
  }
  Place place(const std::string& id, const std::string& path) const {
    // A row with a noted origin is reported there, where it can be corrected, and not in the table
    // being checked.
    const auto origin = table_.origins.find(id);
    return origin == table_.origins.end() ? Place{file_, id + path}
                                          : Place{origin->second.file, origin->second.path + path};
  }
  // Gives `f` the row's id and the path inside the row, which place() joins again. An empty
  // `where` gives the row itself.
  void each(std::string_view where,
            const std::function<void(const std::string& id, const Value&, const std::string&)>& f) {
    for (const auto& [id, row] : table_.rows.entries())
      walk(row, where, "", [&](const Value& value, const std::string& path) { f(id, value, path); });
  }

  void defines() {
    for (const Definition& d : definitions)
      if (d.table == name_)
        for (const auto& [id, row] : table_.rows.entries()) work_.define(std::string(d.kind), id);
    if (name_ == "buff")  // those that a player can eat, buy or be given
      for (const auto& [id, row] : table_.rows.entries())
        if (id.size() == 4 && id[0] == '3') work_.define("item", id);
    if (name_ == "material")
      for (const std::string_view id : counters) work_.define("item", std::string(id));
  }

  void refer(const Reference& r) {
    each(r.where, [&](const std::string& id, const Value& value, const std::string& path) {
      named(value, [&](const std::string& name) {
        std::string whole(r.as);
        // The id takes the place of the "*" in `as`. Each entry of the list needs one, since
        // replace() throws without it.
        whole.replace(whole.find('*'), 1, name);
        work_.use(std::string(r.kind), whole, place(id, path));
      });
    });
  }

  void limit(const Limit& l) {
    each(l.where, [&](const std::string& id, const Value& value, const std::string& path) {
      // What is no number reads as -any and so falls below every limit that has a real least
      // value.
      const double n = value.number(-any);
      if (n >= l.least && n <= l.most) return;
      // A least of `little` stands for anything above 0 and is worded that way.
      work_.fail(
          place(id, path),
          id + ": " + value.write() + " must " +
              (n < l.least ? l.least == little ? "be above 0" : "be at least " + engine::numberText(l.least)
                           : "be at most " + engine::numberText(l.most)));
    });
  }

  void length(const Length& l) {
    each(l.where, [&](const std::string& id, const Value& value, const std::string& path) {
      // Both bounds are allowed values.
      if (value.size() >= l.least && value.size() <= l.most) return;
      work_.fail(place(id, path), id + ": " + std::to_string(value.size()) + " entries; " +
                                      (value.size() < l.least ? std::to_string(l.least) + " are read"
                                                              : std::to_string(l.most) + " are enough"));
    });
  }

  void need(const Needed& n) {
    // `ids` holds several ids with blanks between them.
    for (const std::string& id : words(n.ids))
      if (!table_.rows.has(id)) work_.fail({file_, ""}, "the game needs a row \"" + id + "\"");
  }

  // The search for the scale of a chance of 0 never ends, nor does a draw among weights of 0.
  void chances() {
    each("*", [&](const std::string& id, const Value& row, const std::string& path) {
      // A row without a type counts as type 1, which needs no `per`. A type of 2 with `per` 0 is
      // reported.
      if (row["type"].integer(1) != 1 && row["per"].number() <= 0)
        work_.fail(place(id, path), id + ": a chance or weight must be above 0");
    });
  }

  // Each level of a piece is paid for, so it changes something.
  void dearLevels(const std::string& id, const Value& row) {
    constexpr std::string_view gains[] = {"gj", "qx", "buffid1", "buffid2", "buffid3"};
    size_t most = 0;
    for (const std::string_view list : gains) most = std::max(most, row[list].size());
    // Begins with the second level, as each is compared with the one before. If `gj` is 10, 20, 20
    // and nothing else changes, index 2 is reported as level 3.
    for (size_t i = 1; i < most; i++)
      if (std::ranges::all_of(gains, [&](std::string_view list) {
            // Compared as written text, which suits numbers, texts and lists alike.
            return row[list].at(i).write() == row[list].at(i - 1).write();
          }))
        work_.fail(place(id, ""),
                   id + ": level " + std::to_string(i + 1) + " gives what the one before gives");
  }

  void special() {
    if (name_ == "equip") {  // the atlas shows each model by this piece
      for (const auto& [id, row] : table_.rows.entries()) work_.use("item", id + "0110", place(id, ""));
      each("", [&](const std::string& id, const Value& row, const std::string&) {
        // A piece can be worn by every school, so each of its bases needs a skeleton in all four
        // folders.
        for (const Value& base : row["json0"].items()) {
          constexpr std::string_view schools[] = {"sword", "doubleblade", "spear", "bowarrow"};
          for (const std::string_view school : schools)
            work_.use("skeleton", "hero/" + std::string(school) + "/" + base.text(), place(id, "/json0"));
        }
        dearLevels(id, row);
      });
    }
    if (name_ == "equip_soul_ids")
      for (const auto& [id, row] : table_.rows.entries())
        work_.use("equipment", id.substr(0, 5), place(id, ""));
    if (name_ == "skill")
      each("", [&](const std::string& id, const Value& row, const std::string&) {
        // A skill without `top` needs at least one level.
        if (row["data"].size() < size_t(row["top"].integer(1)))
          work_.fail(place(id, "/data"), id + ": fewer levels than `top` says");
      });
    if (name_ == "buff")
      each("", [&](const std::string& id, const Value& row, const std::string&) {
        if (!row["gapfun"].text().empty() && row["gap"].number() <= 0)
          work_.fail(place(id, "/gap"), id + ": what happens again and again needs a `gap` above 0");
      });
    if (name_ == "scene_animate")
      each("", [&](const std::string& id, const Value& row, const std::string&) {
        if (const std::string animation = row["animate"].text(); !animation.empty())
          work_.use("animation", row["filename"].text() + ":" + animation, place(id, "/animate"));
      });
    if (name_ == "stage")
      for (const auto& [id, row] : table_.rows.entries())
        work_.use("map",
                  "scene/scene" + std::to_string(std::stoi(id.substr(0, 2))) + "_" +
                      std::to_string(std::stoi(id.substr(2))) + ".json",
                  place(id, ""));
    // Goods are whatever a bag can hold, or a pack.
    if (name_ == "shop" || name_ == "shopios")
      each("*/*/items", [&](const std::string& id, const Value& value, const std::string& path) {
        named(value, [&](const std::string& item) { work_.use("item", item, place(id, path)); });
      });
  }

  Work& work_;
  const std::string& file_;
  const Filled& table_;
  std::string name_;
};

}  // namespace

// Brings together what no single table knows: a character gives the skeleton, a skill the
// animation names, and enemies and schools tell who uses which skill.
void checkAnimations(Work& work, const Value& characters, const Value& enemies, const Value& skills) {
  const auto use = [&](const std::string& spine, const Value& animation, const Place& at) {
    named(animation, [&](const std::string& name) { work.use("animation", spine + ":" + name, at); });
  };
  // Many enemies share a skeleton and a skill; each pair is followed only once.
  std::set<std::string> seen;
  const auto cast = [&](const std::string& spine, const std::string& skill) {
    if (!seen.insert(spine + ":" + skill).second) return;
    for (const Value& level : skills[skill]["data"].items())
      for (const char* column : {"skpreani", "skani", "skendani", "mutiani"})
        use(spine, level[column], {"tables/skill.json", skill});
  };
  // Every column whose name begins with "ani" holds animations of the character's own skeleton.
  for (const auto& [id, row] : characters.entries())
    for (const auto& [column, value] : row.entries())
      if (column.starts_with("ani")) use(row["spine"].text(), value, {"tables/character.json", id});
  for (const auto& [id, row] : enemies.entries())
    for (const char* list : {"attack", "skill", "standattack", "jyskills"})
      named(row[list],
            [&](const std::string& skill) { cast(characters[row["id"].text()]["spine"].text(), skill); });
  // A hero's combo steps begin with 1, 2, 3 or 5, the skills of a school with 41 to 44.
  constexpr std::string_view steps = "1235";
  for (const auto& [id, row] : skills.entries()) {
    // Four characters are judged by the first: "2103" gives 1, and "5103" gives 3. Five characters
    // that begin with 4 are judged by the second: "43001" gives 2. Whatever fits neither ends up
    // at 4 or more and is skipped below.
    const size_t school = id.size() == 4                   ? steps.find(id[0])
                          : id.size() == 5 && id[0] == '4' ? size_t(id[1] - '1')
                                                           : 9;
    if (school < 4) cast(characters[std::to_string(school)]["spine"].text(), id);
  }
}

namespace {

// Where a trap works in the depth of the field, from its point.
struct TrapDepth {
  // Added to the trap's y, they give the strip in which it works.
  double low, high;
};

TrapDepth depthOf(std::string_view type) {
  // The exact types have to come before the "160" prefix, which would catch them too.
  if (type == "16001") return {-22, 38};    // spikes
  if (type == "16051") return {-119, -39};  // a lion's breath
  if (type.starts_with("160")) return {-30, 30};
  return {0, 90};  // what stands in the way
}

}  // namespace

// Reports what a map gets wrong and notes every name it uses. Paths are put behind `at.path`, so a
// map may itself lie inside a larger file.
void checkMap(Work& work, const Place& at, const Value& map) {
  const auto place = [&](const std::string& path) { return Place{at.file, at.path + path}; };
  const auto each = [&](std::string_view where, const Visit& visit) { walk(map, where, "", visit); };
  const auto use = [&](std::string_view where, const char* kind) {
    each(where, [&](const Value& v, const std::string& path) { work.use(kind, v.text(), place(path)); });
  };
  if (map["size"].at(0).number() < 1280) work.fail(place("/size"), "a map is at least 1280 wide");
  if (!map["layers"].isList()) work.fail(place(""), "a map has a list of layers");

  // A `trigger` marks a tavern, whose enemy data is nested otherwise and holds guests.
  const bool tavern = map.has("trigger");
  each("npc/*/id", [&](const Value& v, const std::string& path) {
    // With `initPos` in the map the npc ids name characters, otherwise dialogues.
    work.use(map.has("initPos") ? "character" : "dialogue", v.text(), place(path));
  });
  each("npc/*/figure", [&](const Value& v, const std::string& path) {
    if (!v.text().empty()) work.use("skeleton", "spine/" + v.text(), place(path));
  });
  if (tavern) {
    use("enemy/data/*/*/*/*/id", "tavern guest");
    for (const char* when : {"after", "until"})
      each("enemy/data/*/*/*/*/" + std::string(when), [&](const Value& v, const std::string& path) {
        // A stage such as "1_3" stands for the map scene/scene1_3.json; several may be joined by
        // "#".
        named(v, [&](const std::string& stage) {
          work.use("map", "scene/scene" + stage + ".json", place(path));
        });
      });
  } else {
    use("enemy/data/*/item/*/id", "enemy");
    use("enemy/data/*/children/*/*/id", "enemy");
    each("enemy/data/*", [&](const Value& area, const std::string& path) {
      const std::string id = area["id"].text();
      // Areas without an id, and those of thieves, refer to no node.
      if (!id.empty() && area["refreshtag"].text() != "REFRESHTAG_THIEF")
        work.use("enemy node", id, place(path + "/id"));
    });
    each("enemy/data/*/traps/*", [&](const Value& trap, const std::string& path) {
      const std::string type = trap["type"].text();
      // In a type of nine characters the first five name the obstacle.
      if (type.size() == 9) work.use("obstacle", type.substr(0, 5), place(path + "/type"));
      const double y = trap["pos"].at(1).number();
      // The strip must touch the lanes, which reach from 0 to 250 unless the map says otherwise. A
      // 16051 at y 30 covers -89 to -9 and is reported; at y 240 it covers 121 to 201 and passes.
      const TrapDepth depth = depthOf(type);
      if (y + depth.high < map["limitBeginY"].at(0).number(0) ||
          y + depth.low > map["limitEndY"].at(0).number(250))
        work.fail(place(path + "/pos"), "a trap that reaches no lane");
    });
  }

  // With a "#" only the frame name after it is noted; otherwise the whole text is a picture below
  // map/. Paths that contain "Effects" are passed over.
  const auto picture = [&](const Value& v, const std::string& path) {
    const std::string src = v.text();
    if (const size_t frame = src.find('#'); frame != src.npos)
      work.use("frame", src.substr(frame + 1), place(path));
    else if (src.find("Effects") == src.npos)
      work.use("picture", "map/" + src, place(path));
  };
  each("layers/*/items/*/src", picture);
  // Items can hold pictures one level deeper, and walk() doesn't go down by itself, so each depth
  // has its own path.
  each("layers/*/items/*/children/*/src", picture);
  each("platform/*/children/*/src", picture);
}

void checkTable(Work& work, const std::string& file, const Filled& table) { Check(work, file, table).run(); }

}  // namespace content
