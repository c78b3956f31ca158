// The tavern's own events and story, as the game tells them.
#include <gtest/gtest.h>

#include <algorithm>

#include "game/player/currency.h"
#include "game/player/kongfu.h"
#include "game/player/lessonmarks.h"
#include "game/player/stages.h"
#include "tests/battle/owncontent.h"
#include "tests/tavern/speaker.h"

using namespace game;
using engine::Weak;

namespace {

// Runs the game's real tables through the event manager. No tavern is built: a Speaker takes each
// line, remembers it and keeps the call that brings the next one.
class TalesTest : public testing::Test {
 protected:
  void SetUp() override {
    if (!OwnContent::isBuilt()) GTEST_SKIP() << "the content is not built";
    GameDataMgr::skipAllGuide();
    GameDataMgr::load();
    PubEventManager::init();
  }
  // Says all there is to say, each time with the first answer. False when it never ends.
  static bool hearOut(Speaker& who) {
    // Up to 21 answers are given before the talk counts as endless, and an empty line counts as a
    // failure too. A line with no row of answers is tapped on with null.
    for (int talks = 0; PubEventManager::isInEvent(); ++talks) {
      if (talks > 20 || who.said.back().empty()) return false;
      const PubEventOptions* next = CfgMgr::getPubEventDescInfo().find(who.event);
      who.choose(next ? &next->options.front() : nullptr);
    }
    return true;
  }
  OwnContent content_;
};

}  // namespace

TEST_F(TalesTest, EveryWayOutLeadsToAnEnd) {
  int ways = 0;
  // Each way is gone once with an empty purse and once with 5000 coins, so both the refused and
  // the paid endings are heard.
  for (const int64_t purse : {0, 5000})
    for (const PubEvent& event : CfgMgr::getPubEventInfo()) {
      const PubEventOptions* answers = CfgMgr::getPubEventDescInfo().find(event.id);
      ASSERT_TRUE(answers) << event.id;
      for (const PubEventOption& answer : answers->options) {
        // An answer is itself a result. It may also name a special one, where 0 means none, and
        // then both are tried. They are handed over directly, so no chance decides which of them
        // is heard.
        std::vector<const PubEventResult*> results{&answer};
        if (answer.special_result_id)
          results.push_back(CfgMgr::getPubEventResultInfo().find(answer.special_result_id));
        for (const PubEventResult* result : results) {
          SCOPED_TRACE(event.id + " " + answer.select_content);
          ASSERT_TRUE(result);
          EXPECT_FALSE(answer.select_content.empty());
          // Set anew for each way, since the one before may have paid or earned something.
          GameDataMgr::setItem(GameDataMgr::ID_TQ, purse);
          // A new speaker for each way, so nothing said earlier is left in its list.
          Speaker who(event.npcid);
          PubEventManager::beginEvent(Weak<PubHost>(&who), event);
          who.choose(result);
          EXPECT_TRUE(hearOut(who));
          EXPECT_GE(GameDataMgr::getCoin(), 0);
          ++ways;
        }
      }
    }
  // Without this the test would pass on an empty table. Each result counts twice, once for each
  // purse.
  EXPECT_GT(ways, 250);
}

// From the letter to the waiter's sword: each errand calls the next one.
TEST_F(TalesTest, TheErrandsFollowOneAnotherToTheLast) {
  StageMgr::init();
  // Passes all ten stages of the first chapter and nine of the second, which leaves 2-10 open. The
  // line after the loop wins it, and the events are drawn only then, so that they see the victory.
  for (int main = 1; main <= 2; ++main)
    for (int sub = 1; sub <= 10; ++sub)
      if (main == 1 || sub < 10) StageMgr::unLockNext(main, sub);
  StageMgr::setStarAndScore(2, 10, 1, 900);
  PubEventManager::init();
  int steps = 0;
  // Each round looks from the top of the table for one errand that is due and leads on, plays it
  // and starts over, because its result changes who has something to say. A round that finds none
  // ends the search, and 100 bounds a circle.
  for (bool goesOn = true; goesOn && steps < 100;) {
    goesOn = false;
    for (const PubEvent& event : CfgMgr::getPubEventInfo()) {
      if (event.eventtype != PUB_EVENT_TYPE_TASK) continue;
      // Compared by address: this very row must be the one that its speaker would tell now.
      if (PubEventManager::getNpcEventData(event.npcid, event.activetype) != &event) continue;
      const auto& answers = CfgMgr::getPubEventDescInfo().find(event.id)->options;
      // The first answer that sets or takes away a condition, as that is what calls the next
      // errand. An errand without such an answer is passed over, since playing it would not move
      // the chain.
      const auto leadsOn = std::ranges::find_if(
          answers, [](const PubEventOption& o) { return o.get_condition_id || o.lose_condition_id; });
      if (leadsOn == answers.end()) continue;
      Speaker who(event.npcid);
      PubEventManager::beginEvent(Weak<PubHost>(&who), event);
      who.choose(&*leadsOn);
      EXPECT_TRUE(hearOut(who)) << event.id;
      goesOn = true;
      ++steps;
      break;
    }
  }
  // The exact length of the chain. An errand added to the tables or taken out of them changes this
  // number.
  EXPECT_EQ(steps, 22);
  for (const PubTask& task : CfgMgr::getPubTaskInfo())
    EXPECT_EQ(PubTaskManager::getTaskState(task.id), PUB_TASK_STATE_COMPLETE) << task.description;
  EXPECT_EQ(StageMgr::getNewestStage(), "A0301");
}
