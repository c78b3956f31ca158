/*
 * Runs the daily tasks and the chests that their points open. Event counters raise a task to
 * achieved, taking its prize completes it and adds points, and enough points raise a chest to
 * achieved until it is taken in turn. States live in the save record, and each change that is
 * stored marks the record and sends a notice with the number of prizes waiting. init has to run
 * first, since the setters leave a record without tasks or chests alone.
 */
#include "game/player/tasks.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/tasks.h"
#include "game/player/currency.h"
#include "game/player/daily.h"
#include "game/player/ports.h"
#include "game/player/tell.h"
#include "game/player/transaction.h"
#include "game/player/unlocks.h"

namespace game::TaskMgr {
namespace {

using GameDataMgr::record;

constexpr int kChests = 5;

// Where a task's button leads, found by the number of its event. With an empty opens the way is
// free; otherwise goTask asks for that unlock first.
struct Shortcut {
  int eventid;
  const char* place;
  int page;
  const char* opens = "";  // what has to be open for it
};

using enum EventPointMgr::Counter;
constexpr Shortcut kShortcuts[] = {
    {kEnemyBeaten, "jumpToJQ", 0},
    {kStoryWon, "jumpToJQ", 0},
    {kTopGrade, "jumpToJQ", 0},
    {kArenaWon, "jumpToWDH", 0},
    {kFloorWon, "addTowerLayer", 0},
    {kTreasureFound, "addTreasureMapLayer", 0, "CBG"},
    {kTrialWon, "jumpToTab", 1, "sl_cailiao"},  // the first one to open
    {kOfferWon, "addOfferLayer", 0},
    {kStrengthened, "StrengthAllLayer", 1},
    {kAdvanced, "StrengthAllLayer", 2},
    {kCombined, "StrengthAllLayer", 5},
    {kPaid, "app.layer.ShopDlg", 2},
    {kDrawn, "LotteryLayer", 0},
    {kSignedIn, "app.layer.SignInDlg", 0},
    {kPubStory, "enterPub", 0, "JIUGUAN"},
    {kShared, "shareToSocial", 0},
    {kNovelRead, "showReader", 0},
    {kComicRead, "showComic", 0},
    {kMusicHeard, "showMusic", 0},
    {kBossBeaten, "jumpToTab", 2},
    {99001, "app.layer.ShopDlg", 4},
    {99002, "app.layer.ShopDlg", 4},
    {99003, "app.layer.ShopDlg", 4},
    {99004, "app.layer.ShopDlg", 4},
    {99005, "app.layer.ShopDlg", 4},
};

void showMark(int state) {
  // Both states change how many prizes wait: achieved adds one, completed takes one away. Called
  // after the state is stored, so the number sent is already the new one.
  if (state != TASK_STATE_ACHIEVE && state != TASK_STATE_COMPLETED) return;
  engine::Value data;
  data.set("num", checkIsAchieve());
  tell::dispatch("tasknotice", std::move(data));
}

}  // namespace

void init() {
  SaveRecord& r = record();
  // No tasks in the record means a new round, so old points must not open its chests.
  if (r.taskData.empty()) r.taskScore = 0;
  // Adds what is missing and keeps the states already there, so a task new in the table joins a
  // running record.
  for (const DailyTaskInfo& task : CfgMgr::getTaskCfgInfo()) r.taskData.try_emplace(task.id);
  for (int chest = 1; chest <= kChests; ++chest) r.taskGiftState.try_emplace(std::to_string(chest));
  // Comes after the entries are made: a chest without an entry can't be raised, nor a task while
  // there are none.
  reFreshTaskState();
  refreshTaskGiftState();
}

int getTaskState(std::string_view id) {
  const auto found = record().taskData.find(id);
  return found == record().taskData.end() ? TASK_STATE_ING : found->second.state;
}

void setTaskState(std::string_view id, int state) {
  // A state moves upward here. This keeps reFreshTaskState from turning a completed task back to
  // achieved while its counter still stands at the goal, which would give the prize twice.
  if (getTaskState(id) < state) setTaskStateForce(id, state);
}

void setTaskStateForce(std::string_view id, int state) {
  // Sets the state even downward, but not before init has filled the tasks.
  if (record().taskData.empty()) return;
  record().taskData[std::string(id)].state = state;
  GameDataMgr::save();
  showMark(state);
}

void reFreshTaskState() {
  for (const DailyTaskInfo& task : CfgMgr::getTaskCfgInfo())
    if (double(EventPointMgr::getValue(task.eventid.text())) >= task.descnum)
      setTaskState(task.id, TASK_STATE_ACHIEVE);
}

int checkIsAchieve() {
  // Waiting means achieved and not yet taken; tasks and chests count alike.
  const auto isWaiting = [](const auto& entry) { return entry.second.state == TASK_STATE_ACHIEVE; };
  return int(std::ranges::count_if(record().taskData, isWaiting) +
             std::ranges::count_if(record().taskGiftState, isWaiting));
}

int getTaskGiftState(int chest) {
  const auto found = record().taskGiftState.find(std::to_string(chest));
  return found == record().taskGiftState.end() ? TASK_STATE_ING : found->second.state;
}

void setTaskGiftState(int chest, int state) {
  const auto found = record().taskGiftState.find(std::to_string(chest));
  // The same upward rule as for tasks. It also ends the call early when nothing changes, without a
  // save or a notice.
  if (found == record().taskGiftState.end() || found->second.state >= state) return;
  found->second.state = state;
  GameDataMgr::save();
  showMark(state);
}

void refreshTaskGiftState() {
  for (const ActivityChest& chest : CfgMgr::getTaskHyCfgInfo())
    if (chest.all <= double(record().taskScore))
      setTaskGiftState(int(ItemId(chest.id).number()), TASK_STATE_ACHIEVE);
}

void initTaskGiftState() {
  // Goes round setTaskGiftState, which would refuse the way back. Neither saves nor sends a
  // notice.
  for (auto& [chest, gift] : record().taskGiftState) gift.state = TASK_STATE_ING;
}

void addTaskScore(int64_t points) {
  if (record().taskData.empty()) return;
  record().taskScore += points;
  // Chests are looked at after the points are added, so the task that reaches the sum opens the
  // chest at once.
  refreshTaskGiftState();
  GameDataMgr::save();
}

int64_t getTaskScore() { return record().taskScore; }
int64_t getTotalTaskScore() { return 150; }

void goTask(const DailyTaskInfo& task) {
  // A task that isn't meant to jump, or whose event has no shortcut, does nothing without a
  // message.
  if (task.isjump != 1) return;
  const auto* shortcut = std::ranges::find(kShortcuts, int(task.eventid.number()), &Shortcut::eventid);
  if (shortcut == std::end(kShortcuts)) return;
  if (*shortcut->opens)
    if (const auto unlock = GameDataMgr::getJhUnlockInfo(shortcut->opens); unlock.isLock)
      return ports().ui->toast(unlock.unlockHintStr);
  ports().ui->openShortcut(shortcut->place, shortcut->page);
}

std::optional<Rewards> takeTask(std::string_view id) {
  const DailyTaskInfo* task = CfgMgr::getTaskCfgInfo().find(id);
  // Achieved is the one state that lets a prize out: a task still running and one already
  // completed both end here.
  if (!task || getTaskState(id) != TASK_STATE_ACHIEVE) return std::nullopt;
  for (const Reward& reward : task->reward)  // a card was paid for it, so none may run over
    if (reward.id == ItemId(GameDataMgr::ID_TL) && !GameDataMgr::hasRoomForVit(reward.num)) {
      ports().ui->toast("体力装不下这么多");
      return std::nullopt;
    }
  Transaction take("task_prize");
  take.mark([&](SaveRecord&) {
    setTaskState(id, TASK_STATE_COMPLETED);
    // The points belong to the same step as the state, and may raise a chest right here.
    addTaskScore(int64_t(task->hyreward));
  });
  return take.give(task->reward).commit().got;
}

std::optional<Rewards> takeChest(int chest) {
  const ActivityChest* row = CfgMgr::getTaskHyCfgInfo().find(chest);
  // A chest in the record whose row has left the table gives nothing, and neither does one already
  // taken.
  if (!row || getTaskGiftState(chest) != TASK_STATE_ACHIEVE) return std::nullopt;
  Transaction take("task_prize");
  take.mark([&](SaveRecord&) { setTaskGiftState(chest, TASK_STATE_COMPLETED); });
  return take.give(row->reward).commit().got;
}

}  // namespace game::TaskMgr
