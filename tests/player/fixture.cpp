/*
 * Holds the small set of tables on which the player tests do their sums, and the start of a day in
 * play. The tables are JSON texts under the names the game knows them by, handed to CfgMgr one
 * after the other once it has been emptied. A test that needs other rows installs its own text
 * under the same name afterwards, which then stands in for the one here. The numbers are kept low
 * so that a result can be worked out by hand, and the expected values in the tests follow from
 * them.
 */
#include "tests/player/fixture.h"

#include "game/player/newday.h"

namespace game {
namespace {

// One table: the name it is installed under, and its whole text. Both point to string literals,
// which live as long as the program, so nothing has to be copied or freed and the list can be
// constexpr.
struct File {
  const char* name;
  const char* rows;
};

// Rows lean on each other, within a table and across tables. In equip_levelup.txt "expall" is the
// sum of the "exp" of the levels before: 0, then 100, then 100 + 200 = 300. In equip.txt "qhsjjy1"
// adds up "qhsjjy" in the same way, 0, 100, 300, 600, 1000. Change one number and the sums have to
// follow, as do the tests: two stones of 33001 make 50 exp because "cljy" is 25. Ids named in a
// reward or a price, such as 31101, should have their row in the table of their kind.
constexpr File kFiles[] = {
    {"init.txt", R"({"91000":1000,"92000":100,"93000":50})"},
    {"player_lvl_attr.txt",
     R"({"1":{"lvlexp":0,"life":100,"power":100,"equip":200},"2":{"lvlexp":50,"life":110,"power":100,"equip":200},
         "5":{"lvlexp":90,"power":100},"6":{"lvlexp":100,"power":100},"7":{"lvlexp":200,"power":105},
         "8":{"lvlexp":400,"power":110},"9":{"lvlexp":0,"power":110}})"},
    {"equip.txt",
     R"({"21105":{"name":"铁剑","type":1,"gj":[10,20,30],"bj":[150,150,150],"bjp":[0.1],"qx":[0],"tietu":["a","","c"],
                  "buffid1":["3*12#7","3*15"]},
         "21101":{"name":"木剑","type":1,"gj":[5],"qx":[0]},
         "22001":{"name":"布衣","type":1,"qx":[100,200],"df":[0.1,0.2],"dfp":[1,2],"gj":[0],"json0":["body"],"png0":["p"]},
         "23001":{"name":"玉佩","qx":[1],"gj":[1]},
         "34101":{"name":"冰魂","top":5,"qhsjjy1":[0,100,300,600,1000],"qhsjjy":[100,200,300,400,0],"qhjy":[10,20,30,40,50],
                  "qh_cost_price":[1,2,3,4,5],"qh_cost_type":["92000","92000","92000","92000","92000"],"xx_time":[60,60,60,60,60]}})"},
    {"equip_soul_ids.txt",
     R"({"211050111":["1","0","3","3"],"211010111":["1#2","0","1#3","2"],"220010110":["1","0","2","3"],
         "230010111":["1","0","0","1"],"341010001":["0","0","0","1"]})"},
    {"equip_levelup.txt",
     R"({"101":{"jjlv":1,"lv":1,"ind":1,"exp":100,"expall":0,"fz":30,"ratiosub":20},
         "102":{"jjlv":1,"lv":2,"ind":2,"exp":200,"expall":100,"fz":32,"ratiosub":20},
         "103":{"jjlv":1,"lv":3,"ind":3,"exp":0,"expall":300,"fz":34,"ratiosub":20,"typejj":1,"numjj":300,"ids":"32001*2#32002*1"},
         "201":{"jjlv":2,"lv":1,"ind":3,"exp":0,"expall":0,"fz":40,"ratiosub":50}})"},
    {"material.txt",
     R"({"31101":{"gj":7,"gd":5,"fz":10},"31103":{"gj":9},"33001":{"cljy":25},"35001":{"dk":100},
                         "31102":{"gj":8,"hc_cost_num":3,"hc_cost_type":"91000"}})"},
    {"chaos.txt", R"({"9":{"time":300},"52":{"num":10},"60":{"num":2},"61":{"num":10}})"},
    {"buff.txt",
     R"({"3028":{"totalTime":900},"3030":{"totalTime":900,"data":[{"noreplacebuffs":"3031*1"}]},
         "3031":{"totalTime":900,"data":[{"replacebuffs":"3030*1"}]},"3038":{"totalTime":900}})"},
    {"taskcfg.txt",
     R"({"95001":{"eventid":"10017","descnum":3,"hyreward":40,"reward":"91000*500"},
         "95002":{"eventid":"10013","descnum":50,"hyreward":10,"reward":"92000*5"},
         "95027":{"eventid":"10021","descnum":1,"hyreward":10,"reward":"92000*5"},
         "95040":{"eventid":"99001","descnum":1,"hyreward":10,"reward":"92000*100"}})"},
    {"taskhycfg.txt",
     R"({"1":{"all":30,"reward":"91000*100"},"2":{"all":60,"reward":"91000*200"},"3":{"all":90,"reward":""},
         "4":{"all":120,"reward":""},"5":{"all":150,"reward":""}})"},
    {"achieve.txt",
     R"({"1":{"type":11,"num":1000,"value":5,"fname":"富甲一方","flevel":3},"2":{"type":11,"num":50000,"value":10,"fname":""},
         "3":{"type":7,"num":2,"value":1,"fname":""},"10":{"type":11,"num":900000,"value":20,"fname":""}})"},
    {"reward.txt",
     R"({"10000":[{"type":2,"id":"31101","num":1,"zone":"0","per":50},{"type":2,"id":"31103","num":2,"zone":"0","per":50}],
         "100001":[{"type":2,"id":"91000","num":7,"zone":"0","per":100}],
         "604009":[{"type":2,"id":"-2","num":1,"zone":"0","per":100}],
         "704010":[{"type":2,"id":"31101","num":1,"zone":"0","per":1}]})"},
    {"reward_tower.txt",
     R"({"100001":[{"type":1,"id":"91000","num":"2#5","zone":0},{"type":1,"id":"91000","num":10,"zone":0},
                   {"type":1,"id":"31101","num":"","zone":0},{"type":3,"id":"92000","num":1,"zone":0,"per":0}]})"},
    {"lottery_cfg_1.txt",
     R"({"1":[{"zone":1,"type":1,"per":100},{"zone":1,"type":2,"per":1,"itemid":"91000","itemnum":1},
              {"zone":2,"type":2,"per":5,"itemid":"31101","itemnum":2}],
         "2":[{"zone":1,"type":2,"per":1,"itemid":"211010111","itemnum":1}]})"},
    {"reward_jjc.txt",
     R"({"81001":[{"type":1,"id":"96000","num":50}],"81002":[{"type":1,"id":"96000","num":20}],
         "810010":[{"type":1,"id":"91000","num":1}],"810011":[{"type":1,"id":"96000","num":5}]})"},
    {"reward_treasuremap.txt",
     R"({"39001":[{"type":1,"id":"91000","num":1,"boss":1},{"type":1,"id":"91000","num":100,"boss":0}]})"},
    {"vip.txt",
     R"({"1":{"cost":6,"dropAdd":20},"2":{"cost":30,"dropAdd":20},"3":{"cost":100},"9":{"cost":5000}})"},
    {"offerreward.txt", R"({"1":{"condition":"1015#1014"},"2":{},"3":{},"4":{}})"},
    {"rankcfg.txt", R"({"1":{"level":1,"need1":0,"need2":100},"2":{"level":2,"need1":100,"need2":1000}})"},
    {"calcfight1.txt", R"({"1":{"lv1":1,"lv2":1,"sall":10},"2":{"lv1":1,"lv2":1,"sall":5}})"},
    {"calcfight2.txt", R"({"1":{"lv":0,"s_hole":0},"2":{"lv":1,"s_stone":3,"s_hole":2,"s_skill":1}})"},
    {"calcfight3.txt", R"({"1":{"r1":1,"r2":1,"r3":1,"r4":0.5,"r5":0,"r6":0,"r7":0}})"},
    {"task.txt",
     R"({"7004001":{"type":4,"num":3},"7004002":{"type":4,"num":5},"7005001":{"type":5,"num":1}})"},
    {"unlockcfg.txt",
     R"({"1":{"main":1,"sub":1,"icon":""},"23":{"main":1,"sub":10,"icon":"x"},"26":{"main":2,"sub":1}})"},
    {"skill.txt",
     R"({"41001":{"type":0,"top":3,"unlock":1,"data":[{}]},"41002":{"type":0,"top":3,"unlock":2,"data":[{}]},
         "41003":{"type":0,"top":3,"unlock":3,"data":[{}]},"41004":{"type":0,"top":3,"unlock":4,"data":[{}]},
         "41005":{"type":4,"top":3,"unlock":4,"data":[{}]},"42001":{"type":0,"top":3,"unlock":1,"data":[{}]}})"},
    {"shop.txt",
     R"({"1":{"3":{"1001":{"price":6,"items":"92000*60","first":"92000*60","extra":"92000*6"}},
              "5":{"1013":{"origin":30,"price":1,"items":"92000*300","extra":"99001*1","gift_days":30},
                   "42":{"price":6,"items":"604001*1"}}},
         "2":{"6":{"1":{"price":30,"cost_type":"94000","items":"33001*3"},
                   "2":{"price":30,"cost_type":"94000","items":"33001*3"}}},
         "4":{"8":{"4100":{"price":50},"4200":{"price":20}}},"7":{"10":{"7001":{"price":2}}},"10":{"13":{"10001":{"price":60}}}})"},
    {"gift.txt", R"({"604001":{"items":"91000*5","random":""}})"},
    {"vitcost.txt", R"({"1":{"mid":"50103","cnum":8}})"},
    {"decorationSet.txt",
     R"({"1000":{"items":["230010111","1","2","3","4"]},"1001":{"items":["230010111"]}})"},
};

}  // namespace

// The base sets up first, and only then does the day begin, so that NewDay finds a player to work
// on. A test class with a SetUp() of its own has to call this one before it adds pieces or tables.
void PlayingTest::SetUp() {
  PlayerTest::SetUp();
  NewDay::begin();
}

// Emptying comes first, so that a table which an earlier test has put in place doesn't live on
// into the next one. It also drops whatever the caller installed before, so a test's own tables
// must come after this call.
void installTables() {
  CfgMgr::clear();
  // A text that can't be installed ends the loop here, and the message names the table.
  // ASSERT_TRUE leaves only this function, which is why it returns void: the caller goes on, with
  // the tables up to that one in place.
  for (const File& file : kFiles) ASSERT_TRUE(CfgMgr::install(file.name, file.rows)) << file.name;
}

}  // namespace game
