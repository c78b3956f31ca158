// Achievements, and the older daily tasks that the game counts by itself.
#pragma once
#include "game/player/store.h"
#include "game/player/transaction.h"

namespace game::GameDataMgr {

void updateDailyTask();
void recordDailyTask(std::string_view id, int64_t num = 1);
const TaskPart::Counted* getDailyTaskById(std::string_view id);
int64_t getDailyTaskProg(std::string_view id);
bool isDailyTaskFinished(std::string_view id);
bool needTaskMark();
void removeDailyTaskById(std::string_view id);
const TaskPart::Day& getDailyTask();

// All achievements of one type share their progress; the rows are its tiers.
void initAchieveData();
void setAchieveProgressByType(int type, int64_t progress);
void countAchieveProgressByType(int type, int64_t num = 1);
void setAchieveProgress(std::string_view id, int64_t progress);
int64_t getAchieveProgressByType(int type);
int64_t getArchieveProgress(std::string_view id);
void updateAchieveStatus();
void setAchieveReceived(std::string_view id);
int getAchieveStatus(std::string_view id);
std::string getAchieveShowIDByType(int type);
struct AchieveCount {
  int over = 0, all = 0;
};
AchieveCount getAchieveOverCount(int type);
int64_t getAchieveOverValue(int type);
void addAchieveValue(int64_t num);
int64_t getAchieveValue(const SaveRecord& userdata = record());
// What points bring: rows of the table, from 1, that were not taken yet and ask for at most so many.
std::vector<int> getOpenAchieveRewards(double points = double(getAchieveValue()));
int getAchieveRewardToTake();  // the first that is reached; 0: nothing waits
Transaction::Outcome takeAchieveReward(int row);

// A second set of counters with numbers of its own.
int64_t getAchievementProgByType(std::string_view type);
void setAchievementProgByType(std::string_view type, int64_t value);
void countAchievementByType(std::string_view type, int64_t num = 1);
const Counters& getAchievementTypeProg();
const std::vector<AchievePart::Listed>& getAchievement();
const AchievePart::Listed* getAchievementById(std::string_view id);
void setAchievementProg(std::string_view id, int64_t prog);
int64_t getAchievementProg(std::string_view id);
int getAchievementStatus(std::string_view id);
void setAchievementStatus(std::string_view id, int status);
bool needAchievementMark();
int getAchievementCompleteCount();

int64_t getAddHpCost();  // copper for healing in battle

}  // namespace game::GameDataMgr
