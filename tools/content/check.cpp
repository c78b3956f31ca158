#include "tools/content/check.h"

#include <algorithm>
#include <functional>
#include <set>

namespace content {

namespace {

// Where: columns parted by "/", "*" for every item of a list or every column of a map. The value may be a
// text, a number, "a#b", "id*n#id*n" or a list of these or of {id, num}: each id in it must exist.
struct Reference {
  std::string_view table, where, kind;
  std::string_view as = "*";  // the name that the value stands for
};

constexpr Reference references[] = {
    {"equip", "skfun", "equipment skill"},
    {"equip", "skfun2", "equipment skill"},
    {"equip", "tietu", "atlas"},
    {"equip", "png0", "atlas"},
    {"equip", "ptype", "item"},
    {"equip", "qh_cost_type", "item"},
    {"equip_levelup", "ids", "item"},
    {"material", "clbuff", "buff"},
    {"material", "ptype", "item"},
    {"material", "hc_cost_type", "item"},
    {"material", "xx_cost_type", "item"},
    {"decorationSet", "items", "equipment"},
    {"decorationSet", "skill", "skill"},
    {"hiddenWeapon", "skill", "skill"},
    {"gift", "items", "item"},

    {"character", "spine", "skeleton"},
    {"character", "eftspinedata", "skeleton"},
    {"character", "eftbottom", "skeleton"},
    {"character", "decision", "decision"},
    {"character", "hurteffect", "effect"},
    {"character", "dieeffect", "effect"},
    {"enemy_attr", "id", "character"},
    {"enemy_attr", "attack", "skill"},
    {"enemy_attr", "skill", "skill"},
    {"enemy_attr", "jyskills", "skill"},
    {"enemy_attr", "standattack", "skill"},
    {"enemy_attr", "bdlg", "dialogue"},
    {"enemy_attr", "edlg", "dialogue"},
    {"enemy_node", "data/*/*/id", "enemy"},
    {"skill", "data/*/skfun", "attack function"},
    {"skill", "data/*/hiteft", "effect"},
    {"skill", "data/*/hurteft", "effect"},
    {"skill", "data/*/jx_eft", "status function"},
    {"skill", "data/*/dmg_eft", "status function"},
    {"skill", "data/*/tBuff", "buff"},
    {"skill", "data/*/aBuff", "buff"},
    {"skill", "data/*/next", "skill"},
    {"skill", "data/*/callid", "enemy"},
    {"skill", "data/*/cost", "item"},
    {"skill", "spine", "skeleton"},
    {"buff", "skfun", "buff effect"},
    {"buff", "gapfun", "buff period"},
    {"buff", "data/*/cts", "affix"},
    {"buff", "data/*/replacebuffs", "buff"},
    {"buff", "data/*/noreplacebuffs", "buff"},
    {"citiao", "ckey", "buff field"},

    {"skill", "icon0", "picture"},
    {"buff", "res", "picture"},
    {"obstacle", "img", "picture"},
    {"unlockcfg", "icon", "picture", "ui2/mainenter/*.png"},
    {"shop", "*/*/icon", "picture"},
    {"gift", "title", "picture", "ui/main/*"},
    {"gift", "mark", "picture", "ui/main/*"},
    {"offerreward", "title", "picture", "ui2/extern/*"},
    {"offerreward", "desc", "picture", "ui2/extern/*"},

    {"stage", "bdlg", "dialogue"},
    {"stage", "edlg", "dialogue"},
    {"stage", "friend", "enemy"},
    {"npc", "enemy", "enemy node"},
    {"npc", "npc", "skeleton", "spine/*"},
    {"scene_animate", "filename", "skeleton"},
    {"scene_animate", "texturefile", "atlas"},
    {"offerreward", "condition", "bounty condition"},
    {"offerreward", "enemy_node", "enemy node"},
    {"offerreward", "reward", "bounty reward"},
    {"offerreward", "scene", "map", "scene/*.json"},
    {"treasuremap", "enemy_node1", "enemy node"},
    {"treasuremap", "enemy_node2", "enemy node"},
    {"treasuremap", "enemy_node3", "enemy node"},
    {"treasuremap", "random_node", "enemy node"},
    {"treasuremap", "reward", "treasure reward"},
    {"treasuremap", "scene", "map", "scene/*.json"},
    {"timelimitmap", "enemy_node", "enemy node"},
    {"timelimitmap", "reward", "trial reward"},
    {"timelimitmap", "scene", "map", "scene/*.json"},

    {"reward", "*/id", "item"},
    {"reward_storymode_monster1", "*/id", "item"},
    {"reward_storymode_monster2", "*/id", "item"},
    {"reward_tower", "*/id", "item"},
    {"reward_jjc", "*/id", "item"},
    {"reward_offer", "*/id", "item"},
    {"reward_treasuremap", "*/id", "item"},
    {"reward_timelimitmap", "*/id", "item"},
    {"reward_tou", "*/id", "item"},
    {"reward_shenmi", "*/id", "item"},
    {"lottery_cfg_1", "*/itemid", "item"},
    {"lottery_cfg_2", "*/itemid", "item"},
    {"lottery_cfg_3", "*/itemid", "item"},
    {"lottery_cfg_4", "*/itemid", "item"},
    {"lottery_cfg_5", "*/itemid", "item"},
    {"divination_cfg", "*/itemid", "item"},
    {"shop", "*/*/cost_type", "item"},
    {"shop", "*/*/first", "item"},
    {"shop", "*/*/extra", "item"},
    {"shop", "*/*/gift_perday_data", "item"},
    {"shop", "*/*/gift_perday_id", "item"},
    {"task", "items", "item"},
    {"taskcfg", "reward", "item"},
    {"taskhycfg", "reward", "item"},
    {"achieve_reward", "reward", "item"},
    {"rankcfg", "reward", "item"},
    {"vip", "items", "item"},
    {"sigindayscfg", "prizeid", "item"},
    {"sigincontinuecfg", "prizecfg", "item"},
    {"signintotalcfg", "prizecfg", "item"},
    {"loginprizecfg", "gift_content", "item"},
    {"acvity", "*/reward", "item"},

    {"pub_role_cfg", "modelId", "character"},
    {"pub_event_cfg", "npcid", "tavern guest"},
    {"pub_event_cfg", "condition", "tavern condition"},
    {"pub_event_condition_cfg", "goal_type", "item"},
    {"pub_event_select_cfg", "*/gift", "item"},
    {"pub_event_select_cfg", "*/buffId", "buff"},
    {"pub_event_select_cfg", "*/npcswitch", "tavern guest"},
    {"pub_event_select_cfg", "*/task_result", "tavern task"},
    {"pub_event_select_cfg", "*/nextevent", "tavern event"},
    {"pub_event_select_cfg", "*/special_result_id", "tavern result"},
    {"pub_event_select_cfg", "*/get_condition_id", "tavern condition"},
    {"pub_event_select_cfg", "*/lose_condition_id", "tavern condition"},
    {"pub_event_result_cfg", "gift", "item"},
    {"pub_event_result_cfg", "buffId", "buff"},
    {"pub_event_result_cfg", "npcswitch", "tavern guest"},
    {"pub_event_result_cfg", "task_result", "tavern task"},
    {"pub_event_result_cfg", "nextevent", "tavern event"},
};

// What the rows of a table are to others, by their ids.
struct Definition {
  std::string_view table, kind;
};

constexpr Definition definitions[] = {
    {"equip", "equipment"},
    {"equip_soul_ids", "item"},
    {"material", "item"},
    {"grass", "item"},
    {"hiddenWeapon", "item"},
    {"gift", "item"},
    {"skill", "skill"},
    {"buff", "buff"},
    {"citiao", "affix"},
    {"character", "character"},
    {"enemy_attr", "enemy"},
    {"enemy_node", "enemy node"},
    {"npc", "dialogue"},
    {"stage", "stage"},
    {"obstacle", "obstacle"},
    {"offerconditions", "bounty condition"},
    {"reward_offer", "bounty reward"},
    {"reward_treasuremap", "treasure reward"},
    {"reward_timelimitmap", "trial reward"},
    {"pub_role_cfg", "tavern guest"},
    {"pub_event_cfg", "tavern event"},
    {"pub_event_condition_cfg", "tavern condition"},
    {"pub_event_result_cfg", "tavern result"},
    {"pub_task_cfg", "tavern task"},
};

// Counters of the store, which have no row anywhere: level, experience, money of all kinds, stamina, honour,
// hammers, gifts of friends and cards.
constexpr std::string_view counters[] = {"10001", "10002", "91000", "92000", "93000", "94000",
                                         "95000", "96000", "98001", "98002", "99001", "99002",
                                         "99003", "99004", "99005", "704010"};

// Numbers with which the game would hang, divide by nothing or show nonsense. Missing columns have sound
// defaults.
struct Limit {
  std::string_view table, where;
  double least, most;
};

constexpr double any = 1e15, little = 1e-9;
constexpr Limit limits[] = {
    {"achieve", "num", little, any},
    {"task", "num", little, any},
    {"taskcfg", "descnum", little, any},
    {"equip_levelup", "exp", little, any},
    {"equip_levelup", "jjlv", 1, 7},
    {"equip_levelup", "ind", 1, any},
    {"player_lvl_attr", "lvlexp", little, any},
    {"player_lvl_attr", "life", 1, any},
    {"equip", "xx_time/*", 1, any},
    {"equip", "qhsjjy/*", little, any},
    {"material", "value_lvl", 1, 7},
    {"material", "dk", 1, 100},
    {"enemy_attr", "hp", 1, any},
    {"enemy_attr", "mvsp", 0, 60},
    {"enemy_attr", "attr", 0, 4},
    {"enemy_attr", "attrlv", 1, 5},
    {"enemy_node", "data/*/*/count", 1, 30},
    {"enemy_node", "max", 1, 30},
    {"skill", "data/*/cd", 0, any},
    {"skill", "data/*/htime", -1, 100},
    {"buff", "totalTime", 0, any},
    {"stage", "mode", 0, 4},
    {"timelimitmap", "time", 1, any},
    {"treasuremap", "nandu", 1, 3},
    {"shop", "*/*/origin", little, any},
    {"shop", "*/*/price", 0, any},
    {"divination_cfg", "*/weight", 0, any},
    {"divination_cfg", "*/totoalweight", 1, any},
    {"musiclist", "duration", 1, any},
    {"tower_sd_time", "time", 1, any},
    {"vitcost", "cnum", 0, any},
};

// Lists that are read to their last place.
struct Length {
  std::string_view table, where;
  size_t least, most;
};

constexpr size_t places = 35;  // one for each level of each grade
constexpr Length lengths[] = {
    {"decorationSet", "items", 5, 5}, {"equip_levelup", "ids", 3, 3},   {"equip", "gj", places, places},
    {"equip", "bj", places, places},  {"equip", "bjp", places, places}, {"equip", "qx", places, places},
    {"equip", "df", places, places},  {"equip", "buffid1", 1, places},  {"equip", "buffid2", 1, places},
    {"equip", "nameex", 5, 5},        {"equip", "attack", 5, 5},        {"equip", "defend", 5, 5},
    {"equip", "xx_time", 5, 5},       {"enemy_node", "data", 1, 30},    {"enemy_node", "data/*", 1, 30},
    {"skill", "data", 1, 100},        {"buff", "data", 1, 1},           {"npc", "items", 1, 200},
    {"npc", "items/*", 8, 8},
};

// Rows that the code asks for by name.
struct Needed {
  std::string_view table, ids;
};

constexpr Needed needed[] = {
    {"equip", "21105 22001 21122 22027 21107 21207 21123 22037 23023 21124"},
    {"equip_soul_ids",
     "211050111 220010110 211220441 220270441 211070211 212070211 211230613 220370613 230230613 230240110 "
     "230250110 "
     "230260110"},
    {"material", "51001 51003 35001 35002 40001 40002 40003 41001 41002 41003 33005 31101 36022 39001"},
    {"character", "0 1 2 3 12034 1000 1001 1002 1003 1004 1005 1006 1007 1008 1041 1042 10011 10012"},
    {"enemy_attr", "41 1007 1008 4105 8100101 8100112 8100201 8100207 2011 2012"},
    {"enemy_node", "100001 100100"},
    {"buff",
     "1000 1003 1004 1005 1011 1012 1013 1014 1015 1016 1017 1018 1019 1020 1021 1022 1023 1024 1025 1026 "
     "1027 1028 "
     "1029 1030 1031 2001 2008 2009 2010 2011 2014 2015 2016 2017 2019 2020 2021 2022 2023 2026 2038 2043 "
     "2049 2050 "
     "2055 2062 2079 2087 2088 2099 2112 3028 3029 3040 4001 4002 4003"},
    {"skill",
     "41001 41002 41003 42001 42002 42003 43001 43002 43003 44001 44002 44003 1001 1002 1005 1011 1014 2001 "
     "2014 3001 "
     "3014 5001 5015 31004 1201603"},
    {"npc",
     "80014 80018 60001 60012 61001 61004 62001 62002 63001 63005 64001 65001 65004 66001 66004 70001 70002 "
     "80020 "
     "81070 80011"},
    {"chaos", "5 6 7 9 32 43 52 53 54"},
    {"grandcfg", "101"},
    {"timelimitmap", "611 621 631 641 613 643"},
    {"reward", "10000 604009 704010 7001 7007"},
    {"unlockcfg", "1 14 19 20 21 22 23 24 25 26 27 28 35"},
    {"task", "7004001 7004002 7005001 7006001 7007001 7008001 7009001 7010001 7011001"},
    {"acvity", "acvityCharge DayCharge DayYBCost"},
    {"rankcfg", "1 7"},
    {"player_lvl_attr", "1 100"},
    {"vip", "1 9"},
    {"taskhycfg", "1 5"},
    {"config", "relive qte_clicktimes1 qte_clicktimes2 qte_clicktimes3"},
};

// Tables whose rows are lists, numbers or texts.
constexpr std::string_view oddRows[] = {"init",
                                        "config",
                                        "role_speak",
                                        "equip_soul_ids",
                                        "reward",
                                        "reward_tower",
                                        "reward_jjc",
                                        "reward_offer",
                                        "reward_tou",
                                        "reward_shenmi",
                                        "lottery_cfg_1",
                                        "lottery_cfg_2",
                                        "lottery_cfg_3",
                                        "lottery_cfg_4",
                                        "lottery_cfg_5",
                                        "divination_cfg",
                                        "reward_treasuremap",
                                        "reward_timelimitmap",
                                        "reward_storymode_monster1",
                                        "reward_storymode_monster2"};

using Visit = std::function<void(const Value& value, const std::string& path)>;

void walk(const Value& value, std::string_view where, const std::string& path, const Visit& visit) {
  if (where.empty()) return visit(value, path);
  const size_t slash = std::min(where.find('/'), where.size());
  const std::string_view step = where.substr(0, slash);
  const std::string_view rest = where.substr(std::min(slash + 1, where.size()));
  if (step != "*") {
    if (value.has(step)) walk(value[step], rest, path + "/" + std::string(step), visit);
    return;
  }
  for (size_t i = 0; i < value.items().size(); i++)
    walk(value.items()[i], rest, path + "/" + std::to_string(i), visit);
  for (const auto& [name, inner] : value.entries()) walk(inner, rest, path + "/" + name, visit);
}

// Every id that a value names, whatever its form.
void named(const Value& value, const std::function<void(const std::string&)>& found) {
  for (const Value& item : value.items()) named(item.isMap() ? item["id"] : item, found);
  if (!value.isText() && !value.isNumber()) return;
  const std::string text = value.text();
  for (size_t from = 0; from < text.size();) {
    const size_t end = std::min(text.find('#', from), text.size());
    std::string id = text.substr(from, end - from);
    id.resize(std::min(id.find('*'), id.size()));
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

class Check {
 public:
  Check(Work& work, const std::string& file, const Filled& table)
      : work_(work), file_(file), table_(table), name_(stem(file)) {}

  void run() {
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
    return table == name_ || (table == "enemy_attr" && name_ == "enemy_attr_hard") ||
           (table == "shop" && name_ == "shopios");
  }
  Place place(const std::string& id, const std::string& path) const {
    const auto origin = table_.origins.find(id);
    return origin == table_.origins.end() ? Place{file_, id + path}
                                          : Place{origin->second.file, origin->second.path + path};
  }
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
        whole.replace(whole.find('*'), 1, name);
        work_.use(std::string(r.kind), whole, place(id, path));
      });
    });
  }

  void limit(const Limit& l) {
    each(l.where, [&](const std::string& id, const Value& value, const std::string& path) {
      const double n = value.number(-any);
      if (n >= l.least && n <= l.most) return;
      work_.fail(
          place(id, path),
          id + ": " + value.write() + " must " +
              (n < l.least ? l.least == little ? "be above 0" : "be at least " + engine::numberText(l.least)
                           : "be at most " + engine::numberText(l.most)));
    });
  }

  void length(const Length& l) {
    each(l.where, [&](const std::string& id, const Value& value, const std::string& path) {
      if (value.size() >= l.least && value.size() <= l.most) return;
      work_.fail(place(id, path), id + ": " + std::to_string(value.size()) + " entries; " +
                                      (value.size() < l.least ? std::to_string(l.least) + " are read"
                                                              : std::to_string(l.most) + " are enough"));
    });
  }

  void need(const Needed& n) {
    for (const std::string& id : words(n.ids))
      if (!table_.rows.has(id)) work_.fail({file_, ""}, "the game needs a row \"" + id + "\"");
  }

  // The search for the scale of a chance of 0 never ends, nor does a draw among weights of 0.
  void chances() {
    each("*", [&](const std::string& id, const Value& row, const std::string& path) {
      if (row["type"].integer(1) != 1 && row["per"].number() <= 0)
        work_.fail(place(id, path), id + ": a chance or weight must be above 0");
    });
  }

  void special() {
    if (name_ == "equip") {  // the atlas shows each model by this piece
      for (const auto& [id, row] : table_.rows.entries()) work_.use("item", id + "0110", place(id, ""));
      each("", [&](const std::string& id, const Value& row, const std::string&) {
        for (const Value& base : row["json0"].items()) {
          constexpr std::string_view schools[] = {"sword", "doubleblade", "spear"};
          for (const std::string_view school : schools)
            work_.use("skeleton", "hero/" + std::string(school) + "/" + base.text(), place(id, "/json0"));
        }
      });
    }
    if (name_ == "equip_soul_ids")
      for (const auto& [id, row] : table_.rows.entries())
        work_.use("equipment", id.substr(0, 5), place(id, ""));
    if (name_ == "skill")
      each("", [&](const std::string& id, const Value& row, const std::string&) {
        if (row["data"].size() < size_t(row["top"].integer(1)))
          work_.fail(place(id, "/data"), id + ": fewer levels than `top` says");
      });
    if (name_ == "buff")
      each("", [&](const std::string& id, const Value& row, const std::string&) {
        if (!row["gapfun"].text().empty() && row["gap"].number() <= 0)
          work_.fail(place(id, "/gap"), id + ": what happens again and again needs a `gap` above 0");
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

void checkAnimations(Work& work, const Value& characters, const Value& enemies, const Value& skills) {
  const auto use = [&](const std::string& spine, const Value& animation, const Place& at) {
    named(animation, [&](const std::string& name) { work.use("animation", spine + ":" + name, at); });
  };
  std::set<std::string> seen;
  const auto cast = [&](const std::string& spine, const std::string& skill) {
    if (!seen.insert(spine + ":" + skill).second) return;
    for (const Value& level : skills[skill]["data"].items())
      for (const char* column : {"skpreani", "skani", "skendani", "mutiani"})
        use(spine, level[column], {"tables/skill.json", skill});
  };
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
    const size_t school = id.size() == 4                   ? steps.find(id[0])
                          : id.size() == 5 && id[0] == '4' ? size_t(id[1] - '1')
                                                           : 9;
    if (school < 4) cast(characters[std::to_string(school)]["spine"].text(), id);
  }
}

void checkMap(Work& work, const Place& at, const Value& map) {
  const auto place = [&](const std::string& path) { return Place{at.file, at.path + path}; };
  const auto each = [&](std::string_view where, const Visit& visit) { walk(map, where, "", visit); };
  const auto use = [&](std::string_view where, const char* kind) {
    each(where, [&](const Value& v, const std::string& path) { work.use(kind, v.text(), place(path)); });
  };
  if (map["size"].at(0).number() < 1280) work.fail(place("/size"), "a map is at least 1280 wide");
  if (!map["layers"].isList()) work.fail(place(""), "a map has a list of layers");

  const bool tavern = map.has("trigger");
  each("npc/*/id", [&](const Value& v, const std::string& path) {
    work.use(map.has("initPos") ? "character" : "dialogue", v.text(), place(path));
  });
  if (tavern) {
    use("enemy/data/*/*/*/*/id", "tavern guest");
  } else {
    use("enemy/data/*/item/*/id", "enemy");
    use("enemy/data/*/children/*/*/id", "enemy");
    each("enemy/data/*", [&](const Value& area, const std::string& path) {
      const std::string id = area["id"].text();
      if (!id.empty() && area["refreshtag"].text() != "REFRESHTAG_THIEF")
        work.use("enemy node", id, place(path + "/id"));
    });
    each("enemy/data/*/traps/*/type", [&](const Value& v, const std::string& path) {
      if (v.text().size() == 9) work.use("obstacle", v.text().substr(0, 5), place(path));
    });
  }

  const auto picture = [&](const Value& v, const std::string& path) {
    const std::string src = v.text();
    if (const size_t frame = src.find('#'); frame != src.npos)
      work.use("frame", src.substr(frame + 1), place(path));
    else if (src.find("Effects") == src.npos)
      work.use("picture", "map/" + src, place(path));
  };
  each("layers/*/items/*/src", picture);
  each("layers/*/items/*/children/*/src", picture);
  each("platform/*/children/*/src", picture);
}

void checkTable(Work& work, const std::string& file, const Filled& table) { Check(work, file, table).run(); }

}  // namespace content
