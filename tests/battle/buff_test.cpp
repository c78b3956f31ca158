// Buffs: how they join, stack, tick and end, and what a fighter's sum is.
#include "game/battle/fighter/registry.h"
#include "game/battle/role/buffview.h"
#include "tests/battle/onfield.h"

using namespace game;

// Replaces the buff table by a few small buffs and registers an effect and a period that do
// nothing but count, so that each test can work out times and sums by hand.
class BuffTest : public OnField {
 protected:
  void SetUp() override {
    OnField::SetUp();
    if (IsSkipped()) return;
    // Being static, the counters can be reached by lambdas without a capture, but they also keep
    // their values from test to test until they are zeroed here.
    started = ended = periods = 0;
    buffEffects().add("TestEffect", {[](CharacterBase&) { ++started; }, [](CharacterBase&) { ++ended; }});
    buffPeriods().add("onTest", [](CharacterBase&, HeldBuff&) { ++periods; });
    // An entry in cts is the number of an affix, a star and its value. As the tests read them
    // back, 24 is sap, 3 is mhp, 18 is msp and 57 is dj.
    CfgMgr::install("buff.txt", R"({
      "1000": {"data": [{}]},
      "1": {"skfun": "TestEffect", "type": 1, "totalTime": 2, "data": [{"cts": ["24*0.1", "55*1", "24*0.2"]}]},
      "2": {"fugai": 1, "data": [{"cts": ["2*3", "24*0.1", "57*1"]}]},
      "3": {"fugai": 2, "type": 1, "totalTime": 2, "skfun": "TestEffect", "data": [{"cts": ["3*5"]}]},
      "4": {"type": 1, "totalTime": 5, "gap": 1, "gapfun": "onTest", "data": [{}]},
      "5": {"type": 1, "totalTime": 9, "showicon": 1, "data": [{"cts": ["69*1"]}]},
      "6": {"data": [{"cts": ["18*-0.5", "46*0.5"]}]}
    })");
  }
  static inline int started, ended, periods;  // the registry outlives the test
};

TEST_F(BuffTest, EveryAffixNamesAFieldOfItsOwn) {
  for (const Affix& affix : CfgMgr::getCitiao()) {
    // These four are not looked up as fields of the sum.
    if (affix.ckey == "cnums" || affix.ckey == "maxNums" || affix.ckey == "hpgap" ||
        affix.ckey == "totalTime")
      continue;
    const buff::Field field = buff::byName(affix.ckey);
    // kFields is the answer to an unknown name, so it must not come back for an affix of the
    // table.
    EXPECT_NE(field, buff::kFields) << affix.ckey;
    EXPECT_EQ(buff::nameOf(field), affix.ckey);
  }
  EXPECT_EQ(buff::byName("xy"), buff::xy);
  EXPECT_EQ(buff::byName("nobody"), buff::kFields);
}

TEST_F(BuffTest, ASecondOneRenewsStacksOrStandsBeside) {
  CharacterBase& c = enemy();
  c.buffs.addBuff("1");
  run(1);
  // The second one comes at 1 s and gives the first its full 2 s again: it is there at 2.5 s and
  // over at 3 s, with one start and one end.
  c.buffs.addBuff("1");
  EXPECT_EQ(c.buffs.list().size(), 1u);
  EXPECT_EQ(started, 1);
  EXPECT_DOUBLE_EQ(c.buffInfo()[buff::sap], 0.2);  // the later entry holds
  run(1.5);
  EXPECT_EQ(ended, 0);
  run(0.5);
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(c.buffInfo()[buff::sap], 0);

  // Four are added, but 2*3 allows three stacks: 3 * 0.1 makes 0.3.
  for (int i = 0; i < 4; i++) c.buffs.addBuff("2");
  EXPECT_EQ(c.buffs.getBuff("2")->cnums, 3);
  EXPECT_NEAR(c.buffInfo()[buff::sap], 0.3, 1e-9);  // a number counts for each stack
  EXPECT_EQ(c.buffInfo()[buff::dj], 1);             // a flag once
  c.buffs.removeBuff("2");

  // With fugai 2 each keeps its own time. Two give 5 + 5 = 10; after 2.1 s the older has ended and
  // 5 is left.
  c.buffs.addBuff("3");
  run(1);
  c.buffs.addBuff("3");
  EXPECT_EQ(c.buffInfo()[buff::mhp], 10);
  EXPECT_EQ(c.getMaxLife(), 10010);
  run(1.1);
  EXPECT_EQ(c.buffInfo()[buff::mhp], 5);
}

TEST_F(BuffTest, WhoTakesNoneAnswersWithABlankOne) {
  CharacterBase& c = enemy();
  // The first id is in no table. The second is, but is refused because of buff 5, which the first
  // round leaves on him.
  for (const char* id : {"no such buff", "3"}) {
    SCOPED_TRACE(id);
    // Callers may write to the answer without asking whether the buff was taken; what they write
    // must not reach the fighter's sum.
    HeldBuff& blank = c.buffs.addBuff(id);
    blank.last(99);
    blank.values[buff::sap] = 1;
    c.updateBuffInfo();
    EXPECT_EQ(c.buffInfo()[buff::sap], 0);
    EXPECT_EQ(c.buffs.getBuff(id), nullptr);
    c.buffs.addBuff("5");  // from now on each hit takes 1, and nothing else touches him
  }
}

TEST_F(BuffTest, WorksOncePerPeriodAndNotAsItEnds) {
  CharacterBase& c = enemy();
  c.buffs.addBuff("4");
  run(0.9);
  EXPECT_EQ(periods, 0);
  // At 4.1 s four periods are full. The fifth would fall on the end at 5 s and doesn't count.
  run(3.2);
  EXPECT_EQ(periods, 4);
  run(3);
  EXPECT_EQ(periods, 4);

  c.buffs.addBuff("4");
  c.setActive(false);  // somebody speaks
  run(2);
  EXPECT_EQ(periods, 4);
}

TEST_F(BuffTest, DeathTakesTheShortOnes) {
  CharacterBase& c = enemy();
  c.buffs.addBuff("1");
  c.buffs.addBuff("2");
  c.buffs.addBuff("5");
  BuffView view;
  view.update(c.buffs.list());
  // Of the three buffs just buff 5 has showicon.
  EXPECT_EQ(view.children().size(), 1u);
  c.death.doDie();
  // Buff 1 with its 2 s goes, and its effect is ended properly. Buff 2 without a time and buff 5
  // with 9 s stay.
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(c.buffs.list().size(), 2u);
}

TEST_F(BuffTest, SlowingIsDamped) {
  CharacterBase& c = enemy();
  c.buffs.addBuff("6");
  // 46*0.5 takes half off the slowing: -0.5 * (1 - 0.5) = -0.25.
  EXPECT_DOUBLE_EQ(c.buffInfo()[buff::msp], -0.25);
}
