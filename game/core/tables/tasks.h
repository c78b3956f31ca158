// What there is to do each day and once in a life, and what it brings: tasks, achievements, sign-in,
// activities.
#pragma once
#include "game/core/tables/table.h"

namespace game {

struct Task {  // counted by the game itself
  std::string id;
  int type = 0;
  std::string desc, icon;
  double num = 1;
  Rewards items;
};

struct DailyTaskInfo {
  std::string id;
  std::string name, desc;
  ItemId eventid;       // the counter that it watches, or a card
  double descnum = 1;   // its goal
  int isjump = 0;       // 1: has a button that leads there
  double hyreward = 0;  // activity points
  Rewards reward;
};

struct ActivityChest {
  std::string id;
  double all = 0;  // activity points that open it
  Rewards reward;
};

struct AchievementInfo {
  std::string id;
  int type = 0;
  std::string name, desc;
  double num = 1;     // goal
  double value = 0;   // points
  std::string fname;  // title that it gives
  int flevel = 1;
  std::string popids;  // places where it may be announced, by number
};

struct AchievementReward {
  std::string id;
  double value = 0;
  Rewards reward;
};

struct SignIn {  // days of the month; rows for streaks and totals have `days` and `prizecfg`
  std::string id;
  ItemId prizeid;
  int64_t prizenum = 0;
  int days = 0;
  Rewards prizecfg;
};

struct LoginPrize {
  std::string id;
  std::string gift_name;
  Rewards gift_content;
};

struct ActivityInfo {  // "acvityCharge", "DayCharge", "DayYBCost"
  struct Tier {
    double need = 0;
    Rewards reward;
  };
  std::string id;
  ByLevel<Tier> tiers;
};

void read(const Row&, Task&);
void read(const Row&, DailyTaskInfo&);
void read(const Row&, ActivityChest&);
void read(const Row&, AchievementInfo&);
void read(const Row&, AchievementReward&);
void read(const Row&, SignIn&);
void read(const Row&, LoginPrize&);
void read(const Row&, ActivityInfo&);

}  // namespace game
