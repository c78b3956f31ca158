// The day's tasks and the chests that their points open.
#pragma once
#include "game/player/store.h"

namespace game {
struct DailyTaskInfo;
}

namespace game::TaskMgr {

inline constexpr int TASK_STATE_OFF = -1, TASK_STATE_ING = 0, TASK_STATE_ACHIEVE = 1,
                     TASK_STATE_COMPLETED = 2;

void init();
int getTaskState(std::string_view id);
void setTaskState(std::string_view id, int state);  // never lowers it
void setTaskStateForce(std::string_view id, int state);
void reFreshTaskState();
int checkIsAchieve();  // rewards that wait
int getTaskGiftState(int chest);
void setTaskGiftState(int chest, int state);
void refreshTaskGiftState();
void initTaskGiftState();
void addTaskScore(int64_t points);
int64_t getTaskScore();
int64_t getTotalTaskScore();
void goTask(const DailyTaskInfo& task);

// Takes the reward of a reached task or chest in one step; what it gave, or nothing.
std::optional<Rewards> takeTask(std::string_view id);
std::optional<Rewards> takeChest(int chest);

}  // namespace game::TaskMgr
