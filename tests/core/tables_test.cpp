// How the game's tables are read: forgiving about the form of a value, strict about the form of a file.
#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/system/cipher.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/csv.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/items.h"
#include "game/core/tables/maps.h"
#include "game/core/tables/rewards.h"
#include "game/core/tables/shops.h"
#include "game/core/tables/skills.h"
#include "game/core/tables/stages.h"
#include "game/core/tables/tasks.h"
#include "game/core/tables/tavern.h"

namespace game {
namespace {

// Installed tables are shared by the process, so they are cleared before and after each case and
// no row reaches the next one.
class Tables : public testing::Test {
 protected:
  void SetUp() override { CfgMgr::clear(); }
  void TearDown() override { CfgMgr::clear(); }
};

TEST_F(Tables, RewardTextsTakeEveryFormThatContentUses) {
  // An entry is an id and a number with * between them, and # parts the entries. A missing number
  // means 1 and a third part is ignored. Empty parts vanish before they are counted, so in "*5"
  // the 5 becomes the id. An id that is no number becomes empty but keeps its amount, and amounts
  // may be negative.
  const struct {
    const char* text;
    Rewards rewards;
  } cases[] = {
      {"", {}},
      {"92000", {{"92000", 1}}},
      {"92000*", {{"92000", 1}}},
      {"92000*5*7", {{"92000", 5}}},
      {"#91000*10##92000*2#", {{"91000", 10}, {"92000", 2}}},
      {"*5", {{"5", 1}}},
      {"abc*2", {{"", 2}}},
      {"91000*-500", {{"91000", -500}}},
  };
  for (const auto& c : cases) EXPECT_EQ(parseItemStr(c.text), c.rewards) << c.text;
  // The second argument replaces the * between id and number; # still parts the entries.
  EXPECT_EQ(parseItemStr("2_3#2_4", '_'), (Rewards{{"2", 3}, {"2", 4}}));
}

TEST_F(Tables, AValueMayStandAsNumberTextOrList) {
  ASSERT_TRUE(CfgMgr::install("material.txt", R"({
    "31101": {"name": "血珀", "qx": "25", "pnum": 100, "ptype": 91000, "dk": "many", "fz": null}})"));
  const Material* gem = CfgMgr::getMaterial().find("31101");
  ASSERT_TRUE(gem);
  EXPECT_EQ(gem->qx, 25);
  EXPECT_EQ(gem->ptype, ItemId("91000"));
  EXPECT_EQ(gem->dk, 0) << "a text that is no number leaves the default";
  // The row does not name this field, so it keeps its default of 1.
  EXPECT_EQ(gem->value_lvl, 1);

  ASSERT_TRUE(CfgMgr::install("reward_tower.txt", R"({"100001": [
    {"type": 1, "id": 91000, "num": "200#500"}, {"type": "2", "id": "31101", "num": "", "per": "12.5"}]})"));
  const auto& rows = CfgMgr::getRewardTower().find(100001)->rows;
  // A range is written as low#high. An empty text gives 0 to 0, and a plain number in quotation
  // marks is read like the number itself.
  EXPECT_EQ(rows[0].num, (Range{200, 500}));
  EXPECT_EQ(rows[1].num, (Range{0, 0}));
  EXPECT_EQ(rows[1].per, 12.5);

  ASSERT_TRUE(
      CfgMgr::install("equip.txt", R"({"21105": {"gj": ["10", 12], "buffid1": ["3*12#7", "3*14"]}})"));
  // The id of a single piece of equipment leads back to its kind: base() of 211050111-1 finds the
  // row 21105.
  const Equip* sword = CfgMgr::getWeapon().find(ItemId("211050111-1").base());
  EXPECT_EQ(sword->gj.at(2), 12);
  EXPECT_EQ(sword->gj.at(0) + sword->gj.at(3), 0) << "levels count from 1; outside there is nothing";
  // Level 1 is the first text, "3*12#7": its first pair is key 3 with value 12, its second has key
  // 7.
  EXPECT_EQ(sword->buffid1.at(1)[0].value, 12);
  EXPECT_EQ(sword->buffid1.at(1)[1].key, 7);
}

TEST_F(Tables, DamagedFilesGiveNothingAndAreTriedAgain) {
  const std::string key = "a key of any length";
  // The form in which prepare takes a table: JSON, enciphered, then base64. The five attempts
  // below each spoil one thing: no text, no base64, half a file, the wrong key, and a name that no
  // table has.
  const std::string good = engine::base64(engine::encipher(R"({"1": {"desc": "多喝热茶"}})", key));
  EXPECT_FALSE(CfgMgr::prepare("tips.txt", "", key).table);
  EXPECT_FALSE(CfgMgr::prepare("tips.txt", "***", key).table);
  EXPECT_FALSE(CfgMgr::prepare("tips.txt", good.substr(0, good.size() / 2), key).table);
  EXPECT_FALSE(CfgMgr::prepare("tips.txt", good, "another key").table);
  EXPECT_FALSE(CfgMgr::prepare("unheard-of.txt", good, key).table);

  // After the clearing in SetUp there is no table of tips to be had. Callers get an empty one each
  // time instead of an error, and the log must not fill up with repeats.
  const int before = engine::logComplaints();
  for (int i = 0; i < 3; i++) EXPECT_TRUE(CfgMgr::getTips().empty());
  EXPECT_EQ(engine::logComplaints(), before + 1) << "one complaint a file, not one a call";

  // prepare only reads and gives its result back; install puts it in place. A result without a
  // table changes nothing, so a bad delivery cannot take away a good table.
  CfgMgr::install(CfgMgr::prepare("tips.txt", good, key));
  EXPECT_EQ(CfgMgr::getTips().find(1)->desc, "多喝热茶");
  CfgMgr::install(CfgMgr::prepare("tips.txt", "damaged", key));
  EXPECT_EQ(CfgMgr::getTips().size(), 1u) << "what was read stays";
}

TEST_F(Tables, RowsStayWhereTheyAreWhenATableIsDeliveredLate) {
  ASSERT_TRUE(CfgMgr::install("tips.txt", R"({"1": {"desc": "old"}})"));
  // Callers may keep a pointer to a row. A later install must therefore neither free nor overwrite
  // the rows handed out before.
  const Tip* held = CfgMgr::getTips().find(1);
  ASSERT_TRUE(CfgMgr::install("tips.txt", R"({"1": {"desc": "new"}})"));
  EXPECT_EQ(held->desc, "old");
  EXPECT_EQ(CfgMgr::getTips().find(1)->desc, "new");
}

TEST_F(Tables, CommaSeparatedRowsHaveTypes) {
  // The first line is a title, the second holds the names and the third the types; rows begin
  // after that. The id is an int, so 007 is found under 7. A text in an int column, like the x
  // under note, gives no value at all.
  const engine::Value rows = parseCsv(
      "talks\r\nid,talk,rate,loud,note\r\nint,string,float,bool,int\r\n007,a#b,2.5,0,x\r\n8,c,,1\r\n9,last");
  EXPECT_EQ(rows.size(), 3u) << "a last line without a break counts";
  EXPECT_EQ(rows["7"]["rate"].number(), 2.5);
  EXPECT_FALSE(rows["7"]["loud"].truth());
  EXPECT_TRUE(rows["7"]["note"].isNone());
  // The empty field was stored as 0; the -1 handed in as a substitute is not used.
  EXPECT_EQ(rows["8"]["rate"].number(-1), 0);
  EXPECT_TRUE(rows["9"]["loud"].truth()) << "a missing flag is on";
  ASSERT_TRUE(CfgMgr::install("talk.csv", "t\r\nid,rate,talk\r\nint,int,string\r\n3,50,站住#看刀\r\n"));
  // A text column of the file becomes a list here, parted at #.
  EXPECT_EQ(CfgMgr::getTalkConfig(3)->talk, (std::vector<std::string>{"站住", "看刀"}));
}

TEST_F(Tables, SkillLevelsUnpackTheirColumns) {
  ASSERT_TRUE(CfgMgr::install("skill.txt", R"({"41001": {"name1": "破竹", "kind": "1", "data": [
      {"per": 1.2, "fly": ["300", "500"], "skrange": ["10", "240"], "farstay": 0, "evtsound": ["a", ""],
       "skfun": ["onAttack41001"], "move": "go*0.2*300*0*1#go*0*200##up**5"}]}, "900": {"kind": 3}})"));
  // Skill 900, of kind 3 and without levels, is not counted among the player's skills.
  EXPECT_EQ(CfgMgr::getPlayerSkill().size(), 1u);
  const SkillLevel& one = CfgMgr::getSkillConfig(41001)->level(1);
  EXPECT_EQ(one.flyy, 500);
  EXPECT_EQ(one.xmax, 240);
  EXPECT_TRUE(one.farstay) << "any value counts";
  // The name gets its folder in front, and the empty second sound is dropped.
  EXPECT_EQ(one.sd, std::vector<std::string>{"sound/s/a"});
  // Moves are parted at # and their fields at *: name, time, then distance. Of go*0.2*300*0*1 and
  // go*0*200 the second one stands, so mvx is 200. In up**5 the empty field is dropped and 5 moves
  // up to become the time.
  EXPECT_EQ(one.mvevt.at("go").mvx, 200) << "the later of two with one name";
  EXPECT_EQ(one.mvevt.at("up").mvt, 5) << "empty parts vanish";
  // A level that the table does not hold gives a row of defaults, not null, so callers can read it
  // without asking first.
  const SkillLevel& missing = CfgMgr::getSkillConfig(41001)->level(2);
  EXPECT_EQ(missing.cd, 1);
  EXPECT_EQ(missing.slowdown, 0.5);
}

TEST_F(Tables, AccessorsFindTheirRows) {
  ASSERT_TRUE(CfgMgr::install("stage.txt", R"({"1002": {"name": "十二"}, "0112": {"name": "一十二"}})"));
  // Chapter and stage are joined with two digits each: 10 and 2 give 1002, 1 and 12 give 0112.
  // Without the leading zeros the keys would not match.
  EXPECT_EQ(CfgMgr::getMissionName(10, 2), "十二");
  EXPECT_EQ(CfgMgr::getMissionName(1, 12), "一十二");
  EXPECT_EQ(CfgMgr::getMissionName(9, 9), "");
  ASSERT_TRUE(
      CfgMgr::install("shop.txt", R"({"10": {"13": {"10001": {"price": 60, "items": [{"id": 1}]}}}})"));
  EXPECT_EQ(CfgMgr::getGoods(10, 13, "10001")->price, 60);
  // One missing step on the way to the goods gives null.
  EXPECT_FALSE(CfgMgr::getGoods(10, 14, "10001"));
  // The platform is shared by the process and is put back below. Until then the checks are EXPECT,
  // because a failing ASSERT would return at once and leave "ios" for the cases that follow.
  const std::string here = std::exchange(switches().platform, "ios");  // has prices of its own
  EXPECT_TRUE(CfgMgr::install("shopios.txt", R"({"10": {"13": {"10001": {"price": 68}}}})"));
  EXPECT_EQ(CfgMgr::getGoods(10, 13, "10001")->price, 68);
  switches().platform = here;
  ASSERT_TRUE(
      CfgMgr::install("equip_soul_ids.txt", R"({"211050111": ["1#2", 0, "0#2", 7], "341010001": [40]})"));
  // The columns go by position: the first is exp, the third holes. A list may end early, and a
  // single number serves as the low end of a range.
  EXPECT_EQ(CfgMgr::getEquipSoulIdsInfo().find("211050111")->holes, (Range{0, 2}));
  EXPECT_EQ(CfgMgr::getEquipSoulIdsInfo().find("341010001")->exp.low, 40);
  ASSERT_TRUE(CfgMgr::install("character.txt",
                              R"({"0": {}, "3": {}, "12001": {"sdhurt": "1#2", "runtalk": "快走"}})"));
  EXPECT_EQ(CfgMgr::getMonsterInfo().size(), 2u);
  // A text with # becomes a list of sounds, each with the folder in front.
  EXPECT_EQ(CfgMgr::getCharacterConfig("12001")->sdhurt[1], "sound/s/2");
  ASSERT_TRUE(CfgMgr::install("acvity.txt", R"({"DayCharge": {"1": {"need": 6}, "2": {"need": 30}}})"));
  EXPECT_EQ(CfgMgr::getAcvityConfig("DayCharge")->tiers.at(2).need, 30);
  ASSERT_TRUE(
      CfgMgr::install("pub_event_select_cfg.txt", R"({"5": {"1": {"gift": "91000*-5", "unlock_lvl": "2_3"},
      "2": {"gift": 0, "buffId": "0"}}})"));
  const auto& options = CfgMgr::getPubEventDescInfo().find(5)->options;
  // gift uses * between id and number, unlock_lvl uses _, so "2_3" is id 2 with number 3. A plain
  // 0, as number or text, means an empty list and not an entry with id 0.
  EXPECT_EQ(options[0].gift[0].num, -5);
  EXPECT_EQ(options[0].unlock_lvl[0].num, 3);
  EXPECT_TRUE(options[1].gift.empty() && options[1].buffId.empty());
  EXPECT_TRUE(CfgMgr::getSigInCfg(4).empty());
  EXPECT_EQ(CfgMgr::getLoadingSceneInfo("1", true)->pic, "ui2/loading/2.png");
}

TEST_F(Tables, MapsTellMissingFromNothing) {
  // A position may be a list or an object with x and y, an id may be a number or a text, and a
  // limit stands in a list of one. Children are lists within a list, so [0][0] is the first of the
  // first group.
  const auto map = engine::Value::parse(R"({"size": [3000, 720], "limitEndY": [220],
    "layers": [{"so": [0.5, 0], "pos": [100, 50], "items": [{"pos": [1, 2], "src": "a.png", "flipx": 0, "rotation": 0}]}],
    "npc": [{"id": 11010, "pos": {"x": 5, "y": 6}}],
    "enemy": {"zOrder": 10, "data": [{"id": "101", "pos": [900, 0], "size": [10, 10],
      "traps": [{"type": "160611050", "pos": [1, 1]}], "children": [[{"id": "12001", "pos": [3, 4]}]]}]}})");
  ASSERT_TRUE(map);
  const SceneMap scene = readSceneMap(*map);
  EXPECT_EQ(scene.limitEndY, 220);
  EXPECT_EQ(scene.limitBeginY, 0);
  EXPECT_TRUE(scene.layers[0].items[0].flipx) << "0 counts as there";
  EXPECT_TRUE(scene.layers[0].items[0].rotation);
  // Not named in the item, so it counts as missing, unlike rotation, which is there with the value
  // 0.
  EXPECT_FALSE(scene.layers[0].items[0].alpha);
  EXPECT_EQ(scene.npc[0].pos.y, 6);
  EXPECT_EQ(scene.enemy[0].traps[0].id, "160611050");
  EXPECT_EQ(scene.enemy[0].children[0][0].id, "12001");
  // Parts that the map leaves out come back empty, so a caller can tell a missing size from one
  // that was given.
  EXPECT_TRUE(scene.enemy[0].size && !scene.death && scene.guests.empty());
}

}  // namespace
}  // namespace game
