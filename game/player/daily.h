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

// One counter for each thing that a player does: 10001 enemies beaten, 10010 strengthenings, 10017 draws ...
namespace game::EventPointMgr {

void init();  // begins counting and, on a new day, resets what is daily
void addValue(std::string_view tag, int64_t num);
void addValue(int tag, int64_t num = 1);
int64_t getValue(std::string_view tag, int64_t fallback = 0);
int64_t getValue(int tag, int64_t fallback = 0);
void setValue(std::string_view tag, int64_t value);
void clearAll();
void updateDailyEvent();

}  // namespace game::EventPointMgr
