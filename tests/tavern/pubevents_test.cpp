// What the tavern's events ask of a player and do to him.
#include "game/player/pubevents.h"

#include "game/core/identity.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/currency.h"
#include "game/player/kongfu.h"
#include "game/player/stages.h"
#include "tests/player/fixture.h"

using namespace game;

namespace {

constexpr const char* kBuff = "3028";

// Works on the player's record alone, with no scene. The strings are written as in the tables: #
// parts the entries and * parts an id from its number, while stages are split at _ instead.
class PubEventsTest : public PlayingTest {
 protected:
  void SetUp() override {
    PlayingTest::SetUp();
    // A small table of its own, so that the tests don't hang on the game's numbers. The strings
    // given to holds() name rows, not types: row 6 has type 4 and row 7 has type 6.
    ASSERT_TRUE(
        CfgMgr::install("pub_event_condition_cfg.txt",
                        R"({"1": {"type": 1}, "2": {"type": 2, "goal_type": "91000", "goal_param_int": 500},
                                    "3": {"type": 2, "goal_type": "31101", "goal_param_int": 3}, "4": {"type": 3},
                                    "5": {"type": 5}, "6": {"type": 4}, "7": {"type": 6}, "8": {"type": 9}})"));
    have(0);
  }
  static void have(int64_t coins) { GameDataMgr::setItem(GameDataMgr::ID_TQ, coins); }
  static bool holds(const char* conditions) { return PubEvents::checkConditions(parseItemStr(conditions)); }
  // The story has come to that stage.
  static void reach(int main, int sub) {
    // Starts over each time, so calls don't add up. For reach(2, 10) all of chapter one is passed
    // and then 1 to 9 of chapter two, which leaves 2-10 open but not won.
    StageMgr::init();
    for (int chapter = 1; chapter <= main; ++chapter)
      for (int passed = 1; passed <= (chapter == main ? sub - 1 : StageMgr::getSubTotal()); ++passed)
        StageMgr::unLockNext(chapter, passed);
  }
  // A number below zero in the gift is the price, one above zero is what she gets for it.
  static PubEventResult gift(const char* items) {
    PubEventResult result;
    result.gift = parseItemStr(items);
    return result;
  }
};

}  // namespace

TEST_F(PubEventsTest, AllConditionsMustHold) {
  EXPECT_TRUE(holds(""));
  // A type that isn't handled and a row that doesn't exist both count as fulfilled, so they can't
  // block an event.
  EXPECT_TRUE(holds("1*1#8*1#99*1"));  // none, and such as nobody knows
  EXPECT_FALSE(holds("4"));
  EXPECT_FALSE(holds("5"));
  EXPECT_FALSE(holds("2"));
  // Exactly the 500 that row 2 asks for is enough. Together with row 3, which wants three stones,
  // it still fails until those are in the bag too.
  have(500);
  EXPECT_TRUE(holds("2*1"));
  EXPECT_FALSE(holds("2#3"));
  PackageDataManager::addItem("31101", 3);  // in the bag, not in the store
  EXPECT_TRUE(holds("2#3"));
  EXPECT_FALSE(holds("6"));
  // Row 6 asks for nothing but this mark in the record, the one that results set and take away.
  GameDataMgr::setPubConditionState("6", 1);
  EXPECT_TRUE(holds("6"));
}

TEST_F(PubEventsTest, NobodySpeaksOfAFightBeforeItIsWon) {
  PubEvent anchor;
  anchor.after = parseItemStr("2_10", '_');
  reach(2, 10);
  EXPECT_FALSE(PubEvents::isDue(anchor));
  // One star is enough. Being able to enter the stage was not.
  StageMgr::setStarAndScore(2, 10, 1, 900);
  EXPECT_TRUE(PubEvents::isDue(anchor));
}

TEST_F(PubEventsTest, TheThirdChapterIsDueOnceTheSecondHasItsBoss) {
  reach(2, 9);
  EXPECT_FALSE(holds("7"));
  reach(2, 10);
  EXPECT_FALSE(holds("7"));  // he stands in the way still
  StageMgr::setStarAndScore(2, 10, 3, 900);
  EXPECT_TRUE(holds("7"));
  // The letter pays and opens a chapter, so its condition has to fail from then on, or it could be
  // cashed again and again.
  PubEventResult letter = gift("91000*2000");
  letter.unlock_lvl = parseItemStr("3_1", '_');
  PubEvents::apply(letter);
  // Chapter three, stage one, with two digits for each.
  EXPECT_EQ(StageMgr::getNewestStage(), "A0301");
  EXPECT_FALSE(StageMgr::isMainLock(3));
  EXPECT_EQ(StageMgr::getSubStatus(2, 10), 2) << "or its talks and its scene could never be skipped";
  EXPECT_FALSE(holds("7"));
  // Later, in the hard mode, that chapter is locked again: nobody pays for the letter once more.
  GameDataMgr::setGameMode(2);
  StageMgr::setSubUnLock(2, 10, 2);
  EXPECT_FALSE(holds("7"));
}

TEST_F(PubEventsTest, AStageThatWasPlayedKeepsItsStars) {
  reach(2, 10);
  PubEventResult letter;
  letter.unlock_lvl = parseItemStr("3_1", '_');
  PubEvents::apply(letter);
  // The stage is now open and played, and the same letter comes once more. Opening it a second
  // time must not wipe the score of 4000.
  StageMgr::setStarAndScore(3, 1, 1, 4000);
  PubEvents::apply(letter);
  EXPECT_EQ(StageMgr::getStarAndScore(3, 1).score, 4000);
  // An earlier stage than the newest one must not draw the story back to it.
  letter.unlock_lvl = parseItemStr("2_4", '_');  // lies behind her
  PubEvents::apply(letter);
  EXPECT_EQ(StageMgr::getNewestStage(), "A0301");
}

TEST_F(PubEventsTest, WhatIsSoldIsOnlyForWhoPays) {
  // What she has, what the event gives and takes, and then what must be left: the coins, the
  // stones, whether the buff runs and whether the outcome is called unpaid.
  struct Case {
    int64_t has;
    const char *gift, *buff;
    int64_t left, stones;
    bool isBuffed, isUnpaid;
  };
  // The bounds lie one coin apart. With 300 the stones are bought and nothing is left. With 299
  // the whole deal falls through: the coins stay, no stones come, and it is reported as unpaid.
  // The buff does the same at 20 and 19.
  const Case cases[] = {{300, "91000*-300#31101*2", "", 0, 2, false, false},
                        {299, "91000*-300#31101*2", "", 299, 0, false, true},
                        {19, "91000*-20", "3028*1", 19, 0, false, true},
                        {20, "91000*-20", "3028*1", 0, 0, true, false},
                        {300, "91000*-500", "", 300, 0, false, false},  // a pure cost: nothing is taken
                        {0, "31101*1", "3028*1", 0, 1, true, false}};
  for (const Case& c : cases) {
    SCOPED_TRACE(std::to_string(c.has) + " " + c.gift);
    // All cases share one player, so coins, stones, buffs and the mark are set back before each of
    // them.
    have(c.has);
    PackageDataManager::consumeItem("31101", PackageDataManager::getItemNum("31101"));
    PlayerBuffManager::removeAllBuff();
    PubEventResult result = gift(c.gift);
    result.buffId = parseItemStr(c.buff);
    result.get_condition_id = 6;  // the story goes on, paid or not
    GameDataMgr::setPubConditionState("6", 0);
    const PubEvents::Outcome outcome = PubEvents::apply(result);
    EXPECT_EQ(outcome.isUnpaid, c.isUnpaid);
    EXPECT_EQ(GameDataMgr::getCoin(), c.left);
    EXPECT_EQ(PackageDataManager::getItemNum("31101"), c.stones);
    EXPECT_EQ(PlayerBuffManager::getPlayerBuffData().contains(kBuff), c.isBuffed);
    EXPECT_EQ(outcome.buffs.size(), c.isBuffed ? 1u : 0u);
    EXPECT_TRUE(holds("6"));
  }

  have(300);
  // The stronger buff runs first and the weaker one is then refused. The price must not be taken
  // for something that she doesn't get.
  PlayerBuffManager::addBuff("3031");
  PubEventResult weaker = gift("91000*-300");
  weaker.buffId = parseItemStr("3030*1");
  PubEvents::apply(weaker);
  EXPECT_EQ(GameDataMgr::getCoin(), 300) << "a stronger one runs, which refuses it";
}

TEST_F(PubEventsTest, AResultIsOneSaveThatSurvives) {
  Util::setDataFileName("u1.cfg");
  have(100);
  PubEventResult result = gift("91000*-100#92000*7");
  result.task_result = parseItemStr("1*2#2*4");
  result.special_gift = parseItemStr("1001*1#1002*-5");
  result.npcswitch = parseItemStr("10013*0#10014*1");
  result.get_condition_id = 12, result.lose_condition_id = 11;
  // Counted from what she owns already, so the check holds whatever a new player starts with.
  const int64_t money = GameDataMgr::getMoney();
  PubEvents::apply(result);
  // Written out, wiped from memory and read back: whatever is found after this can have come from
  // the file alone.
  GameDataMgr::writeNow();
  GameDataMgr::setRecord({});
  ASSERT_TRUE(SaveManager::initData());
  EXPECT_EQ(GameDataMgr::getCoin(), 0);
  EXPECT_EQ(GameDataMgr::getMoney(), money + 7);
  EXPECT_EQ(GameDataMgr::getPubTaskState("1"), 2);
  EXPECT_EQ(GameDataMgr::getPubTaskState("2"), 4);
  EXPECT_EQ(GameDataMgr::getPubSpecialGift("1001"), 1);
  // Five less than nothing is kept as nothing, not as a debt.
  EXPECT_EQ(GameDataMgr::getPubSpecialGift("1002"), 0);
  EXPECT_EQ(GameDataMgr::getPubNpcState("10013"), 0);
  EXPECT_EQ(GameDataMgr::getPubNpcState("10014"), 1);
  EXPECT_EQ(GameDataMgr::getPubConditionState("12"), 1);
  EXPECT_EQ(GameDataMgr::getPubConditionState("11"), 0);
}
