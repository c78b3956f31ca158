/*
 * Checks how the game notices a new date and what it does then, by moving the clock forward, back
 * and across midnight. A date can begin in two ways: NewDay::begin when a record is loaded, and
 * NewDay::beginIfDue while the game stays open. Both work on the date kept in the record, so a
 * date counts once whichever way it is noticed. The last test follows timers that were started
 * under a wrong clock.
 */
#include "game/player/newday.h"

#include "game/player/activities.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/currency.h"
#include "game/player/forgework.h"
#include "game/player/playerlevel.h"
#include "game/player/tower.h"
#include "game/player/unlocks.h"
#include "tests/player/fixture.h"

using namespace game;
using namespace game::GameDataMgr;
namespace Bag = game::PackageDataManager;

class NewDayTest : public PlayingTest {
 protected:
  // The game is left, and its record is loaded again.
  static void comeBack() {
    // Only what is written survives this, so a count that the record doesn't store would come back
    // wrong.
    setRecord(SaveRecord::read(record().write()));
    NewDay::begin();
  }
};

TEST_F(NewDayTest, EachDateBeginsOnce) {
  const struct {
    // Days in a row raise the gift and a gap starts it again at 1: two days away after the third
    // date give 1, while the dates rise to 4. Going back a day changes neither.
    int away, giftDays, dates;  // days since the last visit; afterwards
  } visits[] = {{0, 1, 1}, {1, 2, 2}, {0, 2, 2}, {1, 3, 3}, {2, 1, 4}, {1, 2, 5}, {-1, 2, 5}, {0, 2, 5}};
  const int64_t tickets = Bag::getItemNum("51003");
  for (const auto& [away, giftDays, dates] : visits) {
    PlayerDataManager::setThumbsUpData("10000099", "1");
    nextDay(away);
    comeBack();
    EXPECT_EQ(PlayerDataManager::getNewBieLoginDays(), giftDays) << dates;
    EXPECT_EQ(PlayerDataManager::isCanThumb("1"), away > 0) << dates;
    EXPECT_EQ(record().logininfo.total, dates);
    EXPECT_EQ(Bag::getItemNum("51003"), tickets + dates - 1);
  }
}

TEST_F(NewDayTest, AGameLeftOpenMissesNoDay) {
  EXPECT_FALSE(NewDay::beginIfDue());
  for (int day = 2; day <= 4; ++day) {
    nextDay();
    EXPECT_TRUE(NewDay::beginIfDue());
    EXPECT_FALSE(NewDay::beginIfDue());
    EXPECT_EQ(PlayerDataManager::getNewBieLoginGiftState(day), PlayerDataManager::Gift_STATE_REACHED);
  }
  nextDay();
  comeBack();
  EXPECT_EQ(PlayerDataManager::getNewBieLoginDays(), 5);

  // The clock stood at noon, so this is one second past midnight. Two seconds less is the old date
  // again, and coming forward once more must not begin the new one twice.
  engine::clock().advance(12 * 3600 + 1);
  EXPECT_TRUE(NewDay::beginIfDue());
  engine::clock().correct(engine::clock().now() - 2);  // the service's clock: not yet midnight
  EXPECT_FALSE(NewDay::beginIfDue());
  engine::clock().correct(engine::clock().now());
  EXPECT_FALSE(NewDay::beginIfDue());

  const double today = engine::clock().now();
  nextDay(365);
  EXPECT_TRUE(NewDay::beginIfDue());
  // The date begun a year ahead must not stay the latest, or no day would begin until the clock
  // had caught up.
  engine::clock().setByHand(today);  // the clock was a year ahead, and is put right
  engine::clock().correct(today);
  EXPECT_FALSE(NewDay::beginIfDue());
  nextDay();
  EXPECT_TRUE(NewDay::beginIfDue());
}

// Evening, early next morning, evening: a day of his own is what a player counts.
TEST_F(NewDayTest, DaysTurnAtThePlayersMidnight) {
  for (const char* zone : {"Asia/Shanghai", "America/Los_Angeles", "Europe/London"}) {
    setenv("TZ", zone, 1);
    tzset();
    setRecord({});
    int days = 0;
    // The dates follow each other, though only 11 hours lie between the first two visits and 37
    // between the next. The check below raises days, which also sets the date of the next turn. In
    // London the fourth, 29 March, is the day the clocks go forward.
    for (const int hour : {20, 7, 20, 1, 23, 8}) {
      engine::clock().setByHand(
          engine::localTime({.year = 2026, .month = 3, .day = 26 + days, .hour = hour}));
      engine::clock().correct(engine::clock().now());
      comeBack();
      EXPECT_EQ(PlayerDataManager::getNewBieLoginDays(), ++days) << zone;
    }
    EXPECT_EQ(getLoginDays(), 5) << zone;
  }
  // TZ belongs to the whole process, so later tests would keep the last zone.
  unsetenv("TZ");
  tzset();
}

// Everything below was begun while the clock was a year ahead.
TEST_F(NewDayTest, AClockThatRanAheadLocksNobodyOut) {
  const double today = engine::clock().now();
  nextDay(365);
  ASSERT_TRUE(NewDay::beginIfDue());
  setTowerTopHistory(3);
  ASSERT_TRUE(startSweep());
  addTowerReset();
  resetPubShopRefreshStartTime();
  addAcvityTongji("DayCharge", 6);
  setAcvityReward("DayCharge", 1);
  ASSERT_TRUE(PlayerBuffManager::addBuff("3031"));
  const ItemId soul = Bag::addItem("341010001")[0];
  ASSERT_TRUE(Forge::bindSoul("211050111-1", soul));
  recoverVit();

  engine::clock().setByHand(today);
  engine::clock().correct(today);
  EXPECT_TRUE(isModifySD());
  setItem(ID_TL, 10);
  recoverVit();
  // A point takes 300 seconds. The call before this has to replace the stamp from the future, so
  // that 301 seconds make 10 into 11.
  engine::clock().advance(301);
  recoverVit();
  EXPECT_EQ(getVit(), 11);
  comeBack();
  engine::clock().advance(18000);  // longer than each of them takes
  EXPECT_EQ(sweepRemains(), 0);
  EXPECT_EQ(getPubShopRefreshRemainsTime(), 0);
  EXPECT_LE(PlayerBuffManager::getPlayerBuffRemainsTime("3031").value_or(0), 0);
  EXPECT_EQ(Forge::soulWait("211050111-1"), 0);
  EXPECT_FALSE(isModifySD() || isModifyReset());
  // No day is begun after this, so the tally itself must see that its date is over.
  nextDay();
  EXPECT_EQ(getAcvityTongji("DayCharge"), 0);
  EXPECT_TRUE(getAcvityReward("DayCharge", 1));
}
