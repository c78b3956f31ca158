// What is done from the bag: wearing, eating, putting together, learning, selling. Refused is unchanged.
#include "game/player/bag.h"

#include "game/player/bagdeeds.h"
#include "game/player/buffs.h"
#include "game/player/clothes.h"
#include "game/player/currency.h"
#include "game/player/forgework.h"
#include "game/player/kongfu.h"
#include "game/player/skills.h"
#include "game/player/trade.h"
#include "game/player/weapons.h"
#include "game/player/wearing.h"
#include "tests/player/fixture.h"

using namespace game;
using namespace game::GameDataMgr;
namespace Bag = game::PackageDataManager;

// Each test starts with six pieces in the bag beside what a new game gives, and with its own
// equip, material and chaos tables. The sword is not added here: it comes with the start.
class BagTest : public PlayingTest {
 protected:
  // The base goes first, so that the three tables given here stand over the fixture's of the same
  // name. The pieces come last, when their rows are there.
  void SetUp() override {
    PlayingTest::SetUp();
    CfgMgr::install("equip.txt", R"({
        "21105":{"name":"铁剑","gj":[10,20,30],"tietu":["a"]},"21205":{"name":"双刀","gj":[40],"tietu":["a"]},
        "22001":{"name":"布衣","qx":[100],"json0":["body"],"png0":["p"]},"22002":{"name":"画中衣","qx":[100]},
        "22003":{"name":"虎袍","qx":[95],"skfun":"poAttack","buffid1":["1*8"]},
        "23001":{"name":"玉佩","unique":1},"23002":{"name":"铜钱"}})");
    CfgMgr::install("material.txt", R"({"36001":{"clbuff":3030},"36002":{},"37001":{},"38001":{},"39001":{},
        "40001":{},"41001":{"name":"刀谱"},"31101":{}})");
    CfgMgr::install("chaos.txt", R"({"32":{"num":4},"52":{"num":10},"53":{"num":0}})");
    for (const ItemId& id : {blades, robe, painted, jade, secondJade, coin}) Bag::addItem(id);
  }
  // Gives the reason of a refusal as text, or "worn" when the piece did go on, so that a failed
  // comparison shows which of the two happened.
  static std::string refused(const ItemId& id, int slot) {
    const auto outcome = Wearing::wear(id, slot);
    return outcome ? "worn" : outcome.why;
  }

  // The first five digits are the key in equip.txt. The part after the dash tells pieces of one
  // kind apart: jade and secondJade differ in nothing else.
  const ItemId sword = "211050111-1", blades = "212050111-1", robe = "220010110-2", painted = "220020110-1",
               jade = "230010111-1", secondJade = "230010111-2", coin = "230020111-1";
};

// The kind of a piece outweighs the place asked for, so a robe offered as a weapon goes to the
// clothes. A decoration keeps the place asked for, or takes the first free one.
TEST_F(BagTest, EachPieceFindsItsPlace) {
  using namespace Wearing;
  EXPECT_EQ(slotFor(blades), kWeapon);
  EXPECT_EQ(slotFor(robe, kWeapon), kClothes);
  EXPECT_EQ(slotFor(jade, kDecor3), kDecor3);
  EXPECT_EQ(slotFor(jade), kDecor1);
  ASSERT_TRUE(wear(jade, kDecor1));
  EXPECT_EQ(slotFor(coin), kDecor2);
  record().curDecors = {jade, coin, coin};
  EXPECT_EQ(slotFor(secondJade), kNone);
  // A gem has no row in equip.txt, and the place asked for comes back as it was.
  EXPECT_EQ(slotFor("31101", kWeapon), kWeapon);
}

TEST_F(BagTest, WhatCannotBeWornChangesNothing) {
  using namespace Wearing;
  ASSERT_TRUE(wear(jade, kDecor1));
  // The whole record is written out and compared at the end, so a refusal that leaves a trace
  // anywhere in it is noticed.
  const engine::Value before = record().write();
  EXPECT_EQ(refused(robe, kWeapon), "装备类型选择错误哦!");
  EXPECT_EQ(refused("211050111-9", kWeapon), "背包里没有这一件。");
  // The 1 under "unique" allows one 玉佩 at a time, whichever piece it is. In the first one's own
  // place the second may go on, because the first comes off.
  EXPECT_EQ(refused(secondJade, kDecor2), "饰品[玉佩]只能同时装备一个哦!");
  EXPECT_EQ(refused(jade, kDecor2), "饰品[玉佩]只能同时装备一个哦!") << "one piece in two places";
  EXPECT_EQ(refused(blades, kWeapon), "你还没有修炼 [刀谱] ,不能使用 [双刀]!");
  EXPECT_EQ(refused(painted, kClothes), "当前衣服没有对应的动画文件!");
  EXPECT_TRUE(record().write() == before);
  EXPECT_TRUE(wear(secondJade, kDecor1)) << "its own place";
}

TEST_F(BagTest, AsMuchAsCanBeBorne) {
  // Sword, clothes and one more thing of 30 each.
  const auto limit = [](int weight) {
    CfgMgr::install("player_lvl_attr.txt", R"({"1":{"equip":)" + std::to_string(weight) + "}}");
  };
  // Three things of 30 make 90: a limit of 89 is one short, 90 is just enough. Changing the coin
  // for the jade stays at 90, while counting both would give 120.
  limit(89);
  EXPECT_EQ(refused(coin, Wearing::kDecor1), "你的总负重值不够了哦!");
  limit(90);
  EXPECT_TRUE(Wearing::wear(coin, Wearing::kDecor1));
  EXPECT_TRUE(Wearing::wear(jade, Wearing::kDecor1)) << "the old one is put down first";
  EXPECT_TRUE(Wearing::takeOff(Wearing::kDecor1));
  EXPECT_FALSE(Wearing::takeOff(Wearing::kDecor1));
  EXPECT_FALSE(Wearing::takeOff(Wearing::kWeapon));
}

TEST_F(BagTest, AWeaponBringsTheSkillsOfItsSchool) {
  // Place 2 is index 1 in getCurSkills(). What was set there for the sword has to return with it
  // after the blades have brought their own skill.
  setUseSkills(1, 2, "41004");
  setCurSkill(2, "41004");
  studyKongFu("41001");
  ASSERT_TRUE(Wearing::wear(blades, Wearing::kWeapon));
  EXPECT_EQ(getCurSkills()[0], "42001");
  ASSERT_TRUE(Wearing::wear(sword, Wearing::kWeapon));
  EXPECT_EQ(getCurSkills()[1], "41004");
}

TEST_F(BagTest, WhatAPieceDoesForHerMakesItBetter) {
  const ItemId tiger = Bag::addItem("220030110")[0];  // less life than the robe, and a share of all that she has
  // Its life is 95 against 100, so only the effect in buffid1 can make the tiger robe the better
  // one.
  EXPECT_GT(Wearing::compare(tiger), 0);
  setCurClothes(tiger);
  EXPECT_LT(Wearing::compare(robe), 0);
  // Comparing must leave her dressed as she was.
  EXPECT_EQ(getCurClothes(), tiger);
}

TEST_F(BagTest, Eating) {
  Bag::addItem("36001", 3), Bag::addItem("36002", 1), Bag::addItem("37001", 1);
  ASSERT_TRUE(BagDeeds::use("36001"));
  EXPECT_TRUE(record().playerBuffData.contains("3030"));
  PlayerBuffManager::addBuff("3031");  // a better one, which drives the other out
  EXPECT_EQ(BagDeeds::use("36001").why, "已有更高阶buff");
  PlayerBuffManager::removeAllBuff();
  // None of these seven is 3030 or the better 3031, so the refusal comes from their number alone.
  for (const char* id : {"1", "2", "3", "4", "5", "6", "7"}) record().playerBuffData[id] = {id, 1e12};
  EXPECT_EQ(BagDeeds::use("36001").why, "已超出最大携带Buff数量");
  // Of three one was eaten, and neither refusal took another.
  EXPECT_EQ(Bag::getItemNum("36001"), 2);
  EXPECT_TRUE(BagDeeds::use("36002"));
  EXPECT_EQ(BagDeeds::use("36002").lacking, ItemId("36002"));
  EXPECT_FALSE(BagDeeds::use("37001")) << "it would do nothing";
  EXPECT_EQ(Bag::getItemNum("37001"), 1);
  EXPECT_FALSE(BagDeeds::use(sword));
}

TEST_F(BagTest, PuttingTogetherAndLearning) {
  Bag::addItem("38001", 7), Bag::addItem("40001", 20), Bag::addItem("40002", 5);
  // Four go into one: 7 - 4 leaves 3, too few for a second time.
  ASSERT_TRUE(BagDeeds::combine("38001"));
  EXPECT_EQ(BagDeeds::combine("38001").lacking, ItemId("38001"));
  EXPECT_EQ(Bag::getItemNum("38001"), 3);
  EXPECT_EQ(Bag::getItemNum("39001"), 1);
  EXPECT_FALSE(BagDeeds::combine("40002")) << "nothing comes of nothing";
  // Twenty give two of 41001: one to learn from, and one to show that a refused lesson doesn't use
  // it up.
  ASSERT_TRUE(BagDeeds::combine("40001") && BagDeeds::combine("40001"));

  ASSERT_TRUE(BagDeeds::study("41001"));
  EXPECT_TRUE(isStudyKongFu(blades) && hasSkill("42001"));
  EXPECT_FALSE(BagDeeds::study("41001")) << "a school is learnt once";
  EXPECT_EQ(Bag::getItemNum("41001"), 1);
  EXPECT_EQ(record().kfdata.size(), 1u);
}

// Between the choice and the answer to "really?" things may have been locked or put on.
TEST_F(BagTest, OnlyWhatGoesIsPaid) {
  const std::vector<ItemId> chosen = {robe, jade, coin, sword};
  Bag::setLock(jade, true);
  ASSERT_TRUE(Wearing::wear(coin, Wearing::kDecor1));
  ASSERT_TRUE(Trade::sell(chosen));
  // Only the robe goes, for 1000 on top of the first 1000. The jade is locked, the coin and the
  // sword are worn.
  EXPECT_EQ(getCoin(), 2000);
  EXPECT_FALSE(Bag::hasItem(robe));
  EXPECT_TRUE(Bag::hasItem(jade) && Bag::hasItem(coin) && Bag::hasItem(sword));
  EXPECT_FALSE(Trade::sell(chosen));
  EXPECT_EQ(getCoin(), 2000);
}

TEST_F(BagTest, GemsOutlastTheirPiece) {
  // Written straight into the record, which spares the drilling: one socket with a gem, two
  // without.
  const auto set = [](const ItemId& id) { record().package[id].xqids = {31101, 0, -1}; };
  set(robe), set(blades);
  ASSERT_TRUE(Trade::sell({robe}));
  EXPECT_EQ(Bag::getItemNum("31101"), 1);
  ASSERT_TRUE(Forge::strengthen(sword, {blades}));
  EXPECT_EQ(Bag::getItemNum("31101"), 2);
}

TEST_F(BagTest, AnotherPlayersPieces) {
  SaveRecord other;
  BagItem& odd = other.package["211050111-7"];
  odd = {.exp = std::nan(""), .pj = 900, .pjlimit = 50, .qhid = "341010001-1", .xqids = {31101, 99999, -1}};
  other.package["219990111-1"] = {};
  // A piece without a row in equip.txt is dropped, a known one is mended: grade 900 becomes 7, exp
  // that is no number becomes 0, and a soul or gem without a row becomes 0.
  Bag::keepToRules(other);
  EXPECT_FALSE(other.package.contains("219990111-1"));
  EXPECT_EQ(odd.pj, 7);
  EXPECT_EQ(odd.exp, 0);
  EXPECT_EQ(odd.qhid, ItemId("0"));
  EXPECT_EQ(odd.xqids, (std::vector<int64_t>{31101, 0, -1}));
  // Grade 7 lies beyond the three values under "gj", and still the damage must not come out as
  // nothing.
  EXPECT_GT(getWeaponDamage("211050111-7", other), 0);
}
