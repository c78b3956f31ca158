// What happened today: logins, shares, and the counters that daily tasks watch.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

int getLoginDay();
bool isUnLoginToday();
void recordLogin();
void updateLoginData();
Rewards getLoginRewardData(int week);
bool isUnShareToday();
void recordShare();

}  // namespace game::GameDataMgr

// One counter for each thing that a player does; the tasks of the day name them by their numbers.
namespace game::EventPointMgr {

enum Counter : int {
  kEnemyBeaten = 10001,
  kStoryWon = 10002,
  kArenaWon = 10003,
  kFloorWon = 10004,  // of the tower
  kTreasureFound = 10005,
  kTrialWon = 10006,
  kOfferWon = 10007,
  kTopGrade = 10008,
  kHealed = 10009,  // in a fight
  kStrengthened = 10010,
  kAdvanced = 10011,
  kCombined = 10012,
  kMoneySpent = 10013,
  kStaminaBought = 10014,
  kRevived = 10015,
  kPaid = 10016,  // with real money
  kDrawn = 10017,
  kSignedIn = 10018,
  kPubStory = 10019,
  kShared = 10020,
  kNovelRead = 10021,
  kComicRead = 10022,
  kMusicHeard = 10023,
  kWordsSent = 10024,
  kBossBeaten = 10025,
};

void init();  // begins counting and, on a new day, resets what is daily
void addValue(std::string_view tag, int64_t num);
void addValue(int tag, int64_t num = 1);
int64_t getValue(std::string_view tag, int64_t fallback = 0);
int64_t getValue(int tag, int64_t fallback = 0);
void setValue(std::string_view tag, int64_t value);
void clearAll();
void updateDailyEvent();

}  // namespace game::EventPointMgr
