/*
 * Builds a SceneMap from the parsed tree of a map file. Small helpers turn single values into
 * points, sizes, places and pictures; layers, platforms and areas are put together from these, and
 * readSceneMap calls them for each section of the map. Helpers that return an optional keep "not
 * given" apart from a given zero, so that a builder can tell the two apart. Guests of a tavern are
 * gathered last from the enemy section, and only when the map has triggers.
 */
#include "game/core/tables/maps.h"

namespace game {

using engine::Value;
using engine::Vec2;

namespace {

// [x, y] or {"x": x, "y": y}
Vec2 point(const Value& v, Vec2 fallback = {}) {
  // A list needs both numbers: [3, 4] gives x 3 and y 4, but [3] gives the fallback. A map is
  // taken even if x or y is missing, so the fallback does not fill in a single coordinate.
  if (v.isList() && v.size() >= 2) return {float(v.at(0).number()), float(v.at(1).number())};
  if (v.isMap()) return {float(v["x"].number()), float(v["y"].number())};
  return fallback;
}

// Width and height are written like a point, so x is the width and y the height.
engine::Size sizeOf(const Value& v) { return {point(v).x, point(v).y}; }

// Absent means missing, null or false; 0 and "" are there.
bool present(const Value& v) { return !v.isNone() && !(v.isBool() && !v.truth()); }

// [0, 0] is a point that was given; only an absent value leaves the optional empty.
std::optional<Vec2> maybePoint(const Value& v) { return present(v) ? std::optional(point(v)) : std::nullopt; }

// Serves every list of things at a place. `after` and `until` are not read here but in guests(),
// since only guests have them.
MapPlace place(const Value& v) {
  // Traps and zones call their id `type`.
  return {.id = v[v.has("type") ? "type" : "id"].text(),
          .pos = point(v["pos"]),
          .size = sizeOf(v["size"]),
          .flipx = v["flipx"].truth(),
          .figure = v["figure"].text()};
}

std::vector<MapPlace> places(const Value& list) {
  std::vector<MapPlace> all;
  for (const Value& v : list.items()) all.push_back(place(v));
  return all;
}

// The two ends lie in a list, each in either form that point() knows.
MapSegment segment(const Value& v) { return {point(v.at(0)), point(v.at(1))}; }

MapItem item(const Value& v) {
  MapItem i;
  i.pos = point(v["pos"]);
  i.id = int(v["id"].integer());
  i.src = v["src"].text();
  i.userdata = v["userdata"].text();
  i.animTag = v["animTag"].text();
  // Parts of a group default to full size and a centred anchor, while the item itself leaves scale
  // and anchor empty when they are not given.
  for (const Value& child : v["children"].items())
    i.children.push_back({child["src"].text(), child["animTag"].text(), point(child["pos"]),
                          point(child["scale"], {1, 1}), point(child["anchor"], {0.5f, 0.5f})});
  i.zOrder = int(v["zOrder"].integer());
  i.scale = maybePoint(v["scale"]);
  i.anchor = maybePoint(v["anchor"]);
  // A rotation or alpha of 0 is kept as a value; an alpha of 0 must not be taken for "not given".
  if (present(v["rotation"])) i.rotation = v["rotation"].number();
  if (present(v["alpha"])) i.alpha = v["alpha"].number();
  // Each channel keeps its low eight bits only, so the map has to hold 0 to 255: 256 would become
  // 0.
  if (const Value& c = v["color"]; present(c))
    i.color =
        engine::Color{uint8_t(c.at(0).integer()), uint8_t(c.at(1).integer()), uint8_t(c.at(2).integer())};
  // Being there is enough to flip, so a 0 in the map flips too; place() goes by the truth of the
  // value instead.
  i.flipx = present(v["flipx"]);
  i.flipy = present(v["flipy"]);
  return i;
}

MapLayer layer(const Value& v) {
  MapLayer l;
  l.pos = point(v["pos"]);
  // Left empty, not zero, when missing: a share of 0 has a meaning of its own, a layer that stays
  // on the screen.
  l.so = maybePoint(v["so"]);
  l.ss = point(v["ss"]);
  l.zOrder = int(v["zOrder"].integer());
  l.effect = present(v["effect"]);
  l.userdata = v["userdata"].text();
  for (const Value& i : v["items"].items()) l.items.push_back(item(i));
  return l;
}

MapPlatforms platforms(const Value& v) {
  // An offset of 1 in both directions is the default, so a group without one still has a neutral
  // factor.
  MapPlatforms group{int(v["zOrder"].integer()), point(v["speedOffset"], {1, 1}), {}};
  for (const Value& p : v["children"].items()) {
    const MapSegment edge = segment(p["dot"]);
    group.children.push_back({edge.from, edge.to, int(p["id"].integer()), p["src"].text(), point(p["pos"]),
                              point(p["scale"], {1, 1})});
  }
  return group;
}

MapArea area(const Value& v) {
  MapArea a;
  a.id = v["id"].text();
  a.refreshtag = v["refreshtag"].text();
  a.pos = point(v["pos"]);
  // The size stays empty when it is missing, because having one is what makes the area a trigger.
  if (present(v["size"])) a.size = sizeOf(v["size"]);
  // Kept beside the list, so that an `item` that is there but empty differs from none at all.
  a.hasItem = present(v["item"]);
  a.item = places(v["item"]);
  // Each child is itself a list, one group of enemies, and the order of the groups is kept because
  // they come one after another.
  for (const Value& group : v["children"].items()) a.children.push_back(places(group));
  a.traps = places(v["traps"]);
  a.zones = places(v["zones"]);
  return a;
}

// A tavern's guests lie in lists of lists; whoever has a place is one.
void guests(const Value& v, std::vector<MapPlace>& found) {
  // The descent ends at the first map with both a position and an id, so nothing inside a guest is
  // searched. Other maps and lists are gone through to any depth, and guests are added in the
  // order in which they are met.
  if (v.isMap() && v.has("pos") && v.has("id")) {
    MapPlace& guest = found.emplace_back(place(v));
    // Chapter and stage are joined by "_" here, hence the separator passed to the parser.
    guest.after = parseItemStr(v["after"].text(), '_');
    guest.until = parseItemStr(v["until"].text(), '_');
    return;
  }
  for (const Value& inner : v.items()) guests(inner, found);
  for (const auto& [name, inner] : v.entries()) guests(inner, found);
}

}  // namespace

SceneMap readSceneMap(const Value& v) {
  SceneMap map;
  map.size = sizeOf(v["size"]);
  for (const Value& l : v["layers"].items()) map.layers.push_back(layer(l));
  for (const Value& p : v["platform"].items()) map.platform.push_back(platforms(p));
  map.roleLayer = int(v["roleLayer"].integer());
  // The record's own start position is the fallback, so the default lives in one place, in the
  // header.
  map.initPos = point(v["initPos"], map.initPos);
  // Each limit lies in a list, of which only the first number counts; without it the record's
  // default stays.
  map.limitBeginY = float(v["limitBeginY"].at(0).number(map.limitBeginY));
  map.limitEndY = float(v["limitEndY"].at(0).number(map.limitEndY));
  for (const Value& e : v["effect"].items())
    map.effect.push_back({int(e["zOrder"].integer()), places(e["children"])});
  map.collectOrder = int(v["collect"]["zOrder"].integer());
  map.collect = places(v["collect"]["children"]);
  for (const Value& ground : v["extCollider"].items()) {
    MapGround& g = map.extCollider.emplace_back();
    // A ground without a number is passed over once.
    g.number = int(ground["number"].integer(1));
    for (const Value& p : ground["posdata"].items()) g.posdata.push_back(point(p));
  }
  map.enemyOrder = int(v["enemy"]["zOrder"].integer());
  // Done for every map, also for a tavern whose same section yields guests further down.
  for (const Value& a : v["enemy"]["data"].items()) map.enemy.push_back(area(a));
  map.npc = places(v["npc"]);
  for (const Value& p : v["prison"].items()) map.prison.push_back(segment(p));
  if (present(v["death"])) map.death = segment(v["death"]);
  for (const Value& p : v["relive"].items()) map.relive.push_back(point(p));

  // Triggers, barriers and the two animation sections are lists whose first entry holds the places
  // as its children; later entries are not read.
  map.trigger = places(v["trigger"].at(0)["children"]);
  // Triggers mark a map as a tavern, so they must be read before this test. Without it the enemies
  // of a battlefield, which also have an id and a position, would be listed as guests.
  if (!map.trigger.empty()) guests(v["enemy"]["data"], map.guests);
  map.barrir = places(v["barrir"].at(0)["children"]);
  map.animationfront = places(v["animationfront"].at(0)["children"]);
  map.animationback = places(v["animationback"].at(0)["children"]);
  map.cats = places(v["cats"]);
  for (const Value& piece : v["furniture"].items()) map.furniture.push_back(item(piece));
  for (const Value& polygon : v["landform"].items()) {
    auto& corners = map.landform.emplace_back();
    for (const Value& p : polygon.items()) corners.push_back(point(p));
  }
  return map;
}

}  // namespace game
