// Broken tables don't build: each fault names its place, the missing thing and what is close to it.
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "tests/ownfolder.h"
#include "tools/content/build.h"
#include "tools/content/store.h"

namespace content {
namespace {

class CheckTest : public testing::Test {
 protected:
  // All faults, one a line, without the folder.
  std::string faults(const std::vector<std::pair<std::string, std::string>>& sources) {
    // Sources of an earlier case would add faults of their own, so each call starts with an empty
    // source folder.
    std::filesystem::remove_all(root_ / "in");
    for (const auto& [file, text] : sources) writeFile((root_ / "in" / file).string(), text);
    std::vector<Rule> with;
    // Only these two rules run, so a case needs no drawings or layouts beside its table or map.
    for (const Rule& rule : rules())
      if (std::string(rule.name) == "tables" || std::string(rule.name) == "maps") with.push_back(rule);
    std::string all;
    for (const std::string& fault :
         build((root_ / "in").string(), (root_ / "out").string(), with, true).faults)
      all += fault.substr((root_ / "in/").string().size()) + "\n";
    return all;
  }
  OwnFolder root_;
};

TEST_F(CheckTest, WhatIsNamedMustExist) {
  // Each case names something that isn't there: an item, a required row, a guest, a field or a
  // dialogue. In "35001*2#3500*1" the first item exists, so the fault must name 3500 alone. The
  // task table is empty, so its fault has a file but no line.
  const struct {
    const char *file, *text, *fault;
  } cases[] = {
      {"tables/vip.json",
       "{\n\"1\": {\"items\": [{\"id\": \"35001\"}]},\n\"9\": {\"items\": [{\"id\": \"35002\"}]}}",
       "tables/vip.json:3: there is no item \"35002\"; close to it: \"35001\", \"33005\", \"36001\" "
       "(9/items)\n"},
      {"tables/task.json", "{}", "tables/task.json: the game needs a row \"7004001\"\n"},
      {"tables/loginprizecfg.json", "{\"1\": {\"gift_content\": \"35001*2#3500*1\"}}",
       "there is no item \"3500\""},
      {"tables/pub_event_cfg.json", "{\"1\": {\"npcid\": 10001}}", "there is no tavern guest \"10001\""},
      {"tables/citiao.json", "{\"1\": {\"ckey\": \"atpp\"}}",
       "there is no buff field \"atpp\"; close to it: \"atp\""},
      {"maps/x.json",
       "{\"field\": {\"size\": [1280, 720], \"layers\": [], \"npc\": [{\"id\": 7, \"pos\": [1, 1]}]}}",
       "maps/x.json:1: there is no dialogue \"7\" (field/npc/0/id)"},
  };
  // The items that the cases may refer to. The suggestions come from here too: for the missing
  // 35002 they are 35001, 33005 and 36001, in that order, so adding a similar id can change the
  // expected text.
  const std::string items =
      R"({"@all": {"value_lvl": 1}, "51001": {}, "51003": {}, "35001": {}, "40001": {}, "40002": {}, "40003": {},
          "41001": {}, "41002": {}, "41003": {}, "33005": {}, "31101": {}, "36022": {}, "39001": {}, "36001": {}})";
  for (const auto& c : cases) {
    const std::string found = faults({{"tables/grass.json", items}, {c.file, c.text}});
    // Looks for a part and not for equality, since such tiny tables may bring other faults as
    // well. The whole output is shown when the part isn't found.
    EXPECT_NE(found.find(c.fault), std::string::npos) << found;
  }
}

TEST_F(CheckTest, NumbersAndListsMustServeTheirReaders) {
  // Here the values themselves are wrong: a zero where a number must be above 0, a list shorter
  // than its reader needs, or a map narrower than 1280. The row "a{n}" with n from [1] becomes a1
  // before it is checked, so the fault names a1. The skill says 2 levels but has data for one.
  const struct {
    const char *file, *text, *fault;
  } cases[] = {
      {"tables/achieve.json", R"({"1": {"num": 0}})", "1: 0 must be above 0 (1/num)"},
      {"tables/reward_tower.json", R"({"1": [{"type": 3, "id": "", "per": 0}]})",
       "a chance or weight must be above 0"},
      {"tables/equip_levelup.json", R"({"101": {"ids": [1, 2]}})", "101: 2 entries; 3 are read (101/ids)"},
      {"tables/enemy_node.json", R"({"a{n}": {"@each": {"n": [1]}, "data": [[]]}})",
       "a1: 0 entries; 1 are read"},
      {"tables/buff.json", R"({"7": {"gapfun": "onHPEffect", "data": [{}]}})", "needs a `gap` above 0"},
      {"tables/skill.json", R"({"7": {"top": 2, "data": [{}]}})", "7: fewer levels than `top` says"},
      {"maps/x.json", R"({"field": {"size": [800, 720], "layers": []}})", "a map is at least 1280 wide"},
      {"maps/x.json",
       R"({"field": {"size": [1280, 720], "layers": [], "limitBeginY": [36], "limitEndY": [150],
           "enemy": {"data": [{"traps": [{"type": 16051, "pos": [900, 60]}]}]}}})",
       "a trap that reaches no lane"},
  };
  for (const auto& c : cases) {
    // The file stands alone, without the item table of the test above, so only the expected part
    // is searched for.
    const std::string found = faults({{c.file, c.text}});
    EXPECT_NE(found.find(c.fault), std::string::npos) << found;
  }
}

}  // namespace
}  // namespace content
