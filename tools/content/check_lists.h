// What must hold for the tables, line by line: a new column needs one line here. Read by check.cpp alone.
#pragma once
#include <string_view>

namespace content {

// Where: columns parted by "/", "*" for every item of a list or every column of a map. The value may be a
// text, a number, "a#b", "id*n#id*n" or a list of these or of {id, num}: each id in it must exist.
struct Reference {
  std::string_view table, where, kind;
  std::string_view as = "*";  // the name that the value stands for
};

// One column may be bound by several lists at once. The ids of equip_levelup must be items here
// and exactly three in lengths; the entries of enemy_node have their id checked here and their
// count in limits. Where a row is itself a list or a map, as in reward or shop, the path begins
// with "*". Columns of the same kind can differ in folder: nsd of stage is sought under sound/bg,
// its esd under sound/s.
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
    {"pub_role_cfg", "occupation", "picture", "ui2/pub/*.png"},
    {"offerreward", "title", "picture", "ui2/extern/*"},
    {"offerreward", "desc", "picture", "ui2/extern/*"},

    {"stage", "nsd", "sound", "sound/bg/*"},
    {"stage", "esd", "sound", "sound/s/*"},
    {"skill", "data/*/anisound", "sound", "sound/s/*"},
    {"skill", "data/*/evtsound", "sound", "sound/s/*"},
    {"skill", "data/*/hitsound", "sound", "sound/s/*"},
    {"character", "sdborn", "sound", "sound/s/*"},
    {"character", "sdhurt", "sound", "sound/s/*"},
    {"character", "sddie", "sound", "sound/s/*"},
    {"character", "sdmove", "sound", "sound/s/*"},
    {"character", "sdjump", "sound", "sound/s/*"},
    {"character", "sdland", "sound", "sound/s/*"},
    {"musiclist", "res", "sound", "sound/bg/*"},
    {"timelimitmap", "bgm", "sound"},
    {"pub_role_cfg", "speak", "sound", "sound/jiuguan/*"},
    {"skill", "res", "sheet", "animateframes/*"},

    {"stage", "bdlg", "dialogue"},
    {"stage", "edlg", "dialogue"},
    {"stage", "friend", "enemy"},
    {"npc", "enemy", "enemy node"},
    {"cutscene", "music", "sound", "sound/bg/*"},
    {"cutscene", "poses/*/who", "character"},
    {"cutscene", "steps/*/who", "character"},
    {"cutscene", "steps/*/say", "dialogue"},
    {"cutscene", "steps/*/sounds", "sound", "sound/s/*"},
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
    {"pub_event_cfg", "after", "map", "scene/scene*.json"},
    {"pub_event_cfg", "until", "map", "scene/scene*.json"},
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
  // Each row id of the table counts as a name of this kind. Several tables may feed one kind, and
  // an id is then good if it stands in one of them: "item" is the sum of equip_soul_ids, material,
  // grass, hiddenWeapon and gift. The rows of equip are of the kind "equipment" instead, which
  // decorationSet asks for.
  std::string_view table, kind;
};

// Together with references this makes chains that can be followed from table to table. The reward
// of an offerreward row must be a "bounty reward", so a row of reward_offer, and each id in that
// row must in turn be an "item". A new table that others point to needs its line here first, or
// the references to its kind find nothing in it.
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
  // The range is held as doubles because some columns allow fractions, and whole numbers up to the
  // largest bound used here are still exact in them. A least below zero is meant: htime of skill
  // may be -1, but cd may not go under 0.
  double least, most;
};

// The first stands for no real upper end, though it is still a bound: 1e16 lies above it. The
// second shuts out zero and negative numbers but lets fractions through, so 0.5 passes where a
// least of 1 would refuse it. Take it for a column that must be positive, and 0 where nothing at
// all is a fair value.
constexpr double any = 1e15, little = 1e-9;
// The least value is what matters in most lines. In shop the origin must be above zero while the
// price may be 0; in divination_cfg a single weight may be 0 but totoalweight must reach 1. The
// upper ends matter where they are small: attr of enemy_attr runs from 0 to 4, but attrlv from 1
// to 5, so the two don't start at the same number.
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
  // Both ends belong to the range, so equal numbers ask for an exact length: 5, 5 refuses four
  // items as well as six. No least in the list below is under 1, so an empty list fails in each of
  // these columns.
  size_t least, most;
};

// Five columns of equip (gj, bj, bjp, qx and df) must have exactly this many items, and buffid1
// and buffid2 at most this many. A change here therefore asks for longer or shorter lists in each
// equip row at the same time.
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
  // The ids stand in one text, parted by spaces, and are words rather than numbers: acvity has
  // "DayCharge" and config has "relive".
  std::string_view table, ids;
};

// Long texts are split into several literals that the compiler joins without a gap, so a piece
// that is followed by another must end with a space. Without it "3001" and "3014" in skill would
// become the single id "30013014". Nothing here marks a range: "1 100" for player_lvl_attr names
// two rows and not those between. An id that is renamed in its table must be renamed here and in
// the code that asks for it.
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
    {"chaos", "5 6 7 9 32 43 52 53 54 60 61"},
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

}  // namespace content
