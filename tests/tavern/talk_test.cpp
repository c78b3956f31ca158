// Who begins which event, and how a talk goes on to its end. Nobody is seen: a stranger speaks.
#include "game/player/daily.h"
#include "game/player/kongfu.h"
#include "tests/player/fixture.h"
#include "tests/tavern/speaker.h"

using namespace game;
using engine::Weak;

namespace {

// Three speakers who differ by id alone, over tables small enough to follow by eye. The real path
// is used: the manager chooses an event, the speaker gets its lines and answers through the call
// that came with them.
class TalkTest : public PlayingTest {
 protected:
  void SetUp() override {
    PlayingTest::SetUp();
    ASSERT_TRUE(CfgMgr::install("pub_event_condition_cfg.txt", R"({"11": {"type": 4}})"));
    ASSERT_TRUE(
        CfgMgr::install("pub_task_cfg.txt", R"({"1": {"description": "a"}, "2": {"description": "b"}})"));
    // Speaker 7 has two events to be told on a press and one with a ratio of 0. Rows 4 and 5 are
    // what answers lead to, one told by the same speaker and one by another. Row 6 waits for
    // condition 11.
    ASSERT_TRUE(CfgMgr::install("pub_event_cfg.txt", R"({
      "1": {"eventtype": 1, "npcid": 7, "activetype": 2, "ratio": 1, "content": "first"},
      "2": {"eventtype": 1, "npcid": 7, "activetype": 2, "ratio": 1, "content": "second"},
      "3": {"eventtype": 1, "npcid": 7, "activetype": 1, "ratio": 0, "content": "never"},
      "4": {"eventtype": 2, "npcid": 7, "activetype": 1, "content": "goes on"},
      "5": {"eventtype": 2, "npcid": 8, "activetype": 2, "content": "elsewhere"},
      "6": {"eventtype": 3, "npcid": 9, "activetype": 2, "condition": "11*1", "content": "task"}})"));
    // Only the first event has answers: one goes on with row 4, one with row 5, one sets condition
    // 11 and closes the events, and the last simply ends.
    ASSERT_TRUE(CfgMgr::install("pub_event_select_cfg.txt", R"({
      "1": {"1": {"result_content": "a", "nextevent": 4}, "2": {"result_content": "b", "nextevent": 5},
            "3": {"result_content": "c", "get_condition_id": 11, "is_close_event": 2}, "4": {"result_content": "d"}}})"));
    // The tables have to be in place first, since this is where the events are drawn from them.
    PubEventManager::init();
  }
  void TearDown() override {
    // The speakers are members and outlive TearDown, so the talk is dropped while its host still
    // exists.
    PubEventManager::clear();
    PlayingTest::TearDown();
  }
  // The 2 is the activetype of the rows above that begin on a press. The result says whether a
  // talk has begun.
  static bool press(Speaker& who) { return PubEventManager::onEventTriggerBegin(Weak<PubHost>(&who), 2); }
  Speaker speaker{7}, other{8}, third{9};
};

}  // namespace

TEST_F(TalkTest, EachHappensOnceInTheOrderOfTheTable) {
  EXPECT_FALSE(PubEventManager::isEventCanActive(speaker, PUB_EVENT_ACTIVE_TYPE_INAREA));  // never drawn
  // The count is compared with its own start, and it rises when the talk has ended, not when it
  // begins.
  const int64_t told = EventPointMgr::getValue(10019);
  ASSERT_TRUE(press(speaker));
  EXPECT_FALSE(press(other));  // one speaks at a time
  speaker.answer(4);
  EXPECT_EQ(speaker.said, (Texts{"first", "d"}));
  // The answer's own line is still a part of the talk. It takes one more tap to end it.
  EXPECT_TRUE(PubEventManager::isInEvent());
  speaker.answer(0);
  EXPECT_FALSE(PubEventManager::isInEvent());
  EXPECT_EQ(speaker.finished, 1);
  EXPECT_EQ(EventPointMgr::getValue(10019), told + 1);
  press(speaker);
  EXPECT_EQ(speaker.said.back(), "second");
  speaker.answer(0);
  // Both events have been told, so this press begins nothing and begun stays at 2.
  press(speaker);
  EXPECT_EQ(speaker.begun, 2);
}

TEST_F(TalkTest, WhatFollowsGoesOnAtOnceOrWaitsForWhoTellsIt) {
  press(speaker);
  speaker.answer(1);
  speaker.answer(0);
  // The next event belongs to the same speaker, so it follows within the same talk: two events,
  // yet finished goes up just once.
  EXPECT_EQ(speaker.said, (Texts{"first", "a", "goes on"}));
  speaker.answer(0);
  EXPECT_EQ(speaker.finished, 1);

  // A new visit, on which the first event can be told again.
  PubEventManager::init();
  press(speaker);
  speaker.answer(2);
  speaker.answer(0);
  // The next event is another speaker's, so this talk ends here. It then waits until that one is
  // pressed.
  EXPECT_EQ(speaker.finished, 2);
  EXPECT_TRUE(PubEventManager::isEventCanActive(other, PUB_EVENT_ACTIVE_TYPE_INTOUCH));
  press(other);
  EXPECT_EQ(other.said, Texts{"elsewhere"});
  other.answer(0);
}

TEST_F(TalkTest, AResultMayCloseAllEventsUntilAnotherOpensThem) {
  EXPECT_FALSE(PubEventManager::isEventCanActive(third, 2));
  press(speaker);
  // Sets the condition that the third speaker waits for and closes the events in the same stroke.
  // The closing wins.
  speaker.answer(3);
  speaker.answer(0);
  EXPECT_EQ(GameDataMgr::getPubConditionState("11"), 1);
  EXPECT_FALSE(PubEventManager::isEventCanActive(third, 2));
  EXPECT_FALSE(PubEventManager::isEventCanActive(speaker, 2));
  PubEventManager::init();  // also on the next visit
  EXPECT_FALSE(PubEventManager::isEventCanActive(speaker, 2));
  // Begun directly, past the check that refuses everybody. Its fourth answer doesn't close, and
  // with that the events are open again.
  PubEventManager::beginEvent(Weak<PubHost>(&speaker), *CfgMgr::getPubEventInfo().find("1"));
  speaker.answer(4);
  speaker.answer(0);
  EXPECT_TRUE(PubEventManager::isEventCanActive(third, 2));  // its condition has come to hold
}

TEST_F(TalkTest, WhoGoesAwayEndsTheTalk) {
  auto guest = std::make_unique<Speaker>(7);
  press(*guest);
  // The manager holds the host weakly, so the end of the host is the end of the talk, with no one
  // to tell it to.
  guest.reset();
  EXPECT_FALSE(PubEventManager::isInEvent());
  press(speaker);
  PubEventManager::onChangeFloor();
  EXPECT_FALSE(PubEventManager::isInEvent());
  // A change of floor breaks the talk off. That isn't a finish, so the speaker isn't told of one.
  EXPECT_EQ(speaker.finished, 0);
  const int64_t told = EventPointMgr::getValue(10019);
  // The speaker still keeps the call from the broken talk. Using it now must change nothing, above
  // all not count the talk as told.
  speaker.answer(0);  // the dialog's last word comes too late
  EXPECT_EQ(EventPointMgr::getValue(10019), told);
}
