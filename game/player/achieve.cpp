/*
 * Keeps the player's daily tasks and achievements in the record and works out what is reached and
 * what may be taken. Achievements come in two separate sets: the tiers in record().achieve, whose
 * progress is shared by type, and the list in record().achievement, fed by counters under the
 * type's name. Reached tiers add points, and the points open rewards that takeAchieveReward hands
 * out. Nearly all changes stay in memory here; of the functions that write the record directly,
 * only updateDailyTask calls save().
 */
#include "game/player/achieve.h"

#include <algorithm>

#include "game/core/gametime.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/tasks.h"
#include "game/player/ports.h"
#include "game/player/profile.h"
#include "game/player/tell.h"

namespace game::GameDataMgr {
namespace {

// Both sets of achievements use these states. Progress moves an entry from running to reached;
// received is set by a call of its own.
constexpr int kRunning = 1, kReached = 2, kReceived = 3;

int64_t numberOf(std::string_view id) { return ItemId(id).number(); }

// Null for a tier that the record doesn't have; callers check it, or take their ids from tiers.
AchievePart::Progress* progress(std::string_view id) {
  const auto found = record().achieve.find(id);
  return found == record().achieve.end() ? nullptr : &found->second;
}

// The tiers of one type that the record has, lowest id first.
std::vector<const AchievementInfo*> tiers(int type) {
  std::vector<const AchievementInfo*> rows;
  for (const AchievementInfo& row : CfgMgr::getAchievement())
    if (row.type == type && progress(row.id)) rows.push_back(&row);
  // Sorted by number, since as texts "10" would stand before "9". getAchieveProgressByType and
  // getAchieveShowIDByType rely on this order.
  std::ranges::sort(rows, {}, [](const AchievementInfo* row) { return numberOf(row->id); });
  return rows;
}

template <class List>
auto* find(List& list, std::string_view id) {
  const auto found = std::ranges::find_if(list, [&](const auto& entry) { return entry.id == id; });
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

void updateDailyTask() {
  TaskPart::Day& day = record().dailyTask;
  const std::string today = Util::getDateString();
  // Dates are compared as texts. A stored date later than today, as after a clock was set back,
  // keeps its list.
  if (day.date >= today) return;
  day = {today, {}};
  std::vector<int> kinds;
  for (const Task& task : CfgMgr::getTask()) {
    // One task for each type: the first in the table wins, and later ones of that type are passed
    // over.
    if (std::ranges::find(kinds, task.type) != kinds.end()) continue;
    kinds.push_back(task.type);
    day.data.push_back({task.id, 0, 0});
  }
  save();
}

// A task that isn't on today's list, or was removed from it, counts nothing.
void recordDailyTask(std::string_view id, int64_t num) {
  if (auto* task = find(record().dailyTask.data, id)) task->num += num;
}

const TaskPart::Counted* getDailyTaskById(std::string_view id) { return find(record().dailyTask.data, id); }

int64_t getDailyTaskProg(std::string_view id) {
  const auto* task = getDailyTaskById(id);
  return task ? task->num : 0;
}

// Needs both the entry and its row in the table; a removed task is not finished.
bool isDailyTaskFinished(std::string_view id) {
  const auto* task = getDailyTaskById(id);
  const Task* row = CfgMgr::getTask().find(id);
  return task && row && double(task->num) >= row->num;
}

bool needTaskMark() {
  return std::ranges::any_of(record().dailyTask.data,
                             [](const auto& task) { return isDailyTaskFinished(task.id); });
}

void removeDailyTaskById(std::string_view id) {
  auto& tasks = record().dailyTask.data;
  if (const auto found = std::ranges::find(tasks, id, &TaskPart::Counted::id); found != tasks.end())
    tasks.erase(found);
}

const TaskPart::Day& getDailyTask() { return record().dailyTask; }

void initAchieveData() {
  for (const AchievementInfo& row : CfgMgr::getAchievement()) {
    if (progress(row.id)) continue;
    // A tier that came with an update starts where its type stands.
    const int64_t reached = getAchieveProgressByType(row.type);
    record().achieve[row.id].ap = reached;
  }
}

// Writes one value to every recorded tier of the type, which keeps them in step for the next
// count.
void setAchieveProgressByType(int type, int64_t value) {
  for (const AchievementInfo& row : CfgMgr::getAchievement())
    if (row.type == type)
      if (auto* p = progress(row.id)) p->ap = value;
  updateAchieveStatus();
}

// Reads the lowest tier and writes the sum to the whole type: tiers at 30 and a num of 5 all stand
// at 35.
void countAchieveProgressByType(int type, int64_t num) {
  setAchieveProgressByType(type, getAchieveProgressByType(type) + num);
}

// Moves a single tier. If it is the lowest of its type, the next count by type goes on from this
// value.
void setAchieveProgress(std::string_view id, int64_t value) {
  if (auto* p = progress(id)) p->ap = value;
  updateAchieveStatus();
}

int64_t getAchieveProgressByType(int type) {
  const auto rows = tiers(type);
  return rows.empty() ? 0 : progress(rows.front()->id)->ap;
}

int64_t getArchieveProgress(std::string_view id) {
  const auto* p = progress(id);
  return p ? p->ap : 0;
}

// Tells of each tier once: only a running one can pass, and it leaves that state here. Progress
// that falls later doesn't take it back.
void updateAchieveStatus() {
  const int64_t before = getAchieveValue();
  for (const AchievementInfo& row : CfgMgr::getAchievement()) {
    auto* p = progress(row.id);
    if (!p || p->as != kRunning || double(p->ap) < row.num) continue;
    // The state changes before the window, the flag and the points, so a call that led back here
    // would not reward the tier twice.
    p->as = kReached;
    p->at = Util::getCurTime();
    debugLog("有一个成就完成啦! ID:" + row.id);
    ports().ui->pushAchievement(row.id);
    if (!row.fname.empty()) addFlag(row.fname, row.flevel);
    addAchieveValue(int64_t(row.value));
  }
  // Compares the points from before and after the loop, so several tiers reached at once bring one
  // notice.
  if (getAchieveValue() != before)  // a reward may wait now
    tell::dispatch("AchiveRewardNotice", engine::Value::Map{{"num", std::ssize(getOpenAchieveRewards())}});
}

// Meant for a reached tier: updateAchieveStatus adds points for running ones, so a tier received
// before that would not bring its own.
void setAchieveReceived(std::string_view id) {
  if (auto* p = progress(id)) p->as = kReceived;
}

int getAchieveStatus(std::string_view id) {
  const auto* p = progress(id);
  return p ? p->as : kRunning;
}

// The lowest tier still running; when none is, the highest one; an empty id when the record has no
// tier of the type.
std::string getAchieveShowIDByType(int type) {
  const auto rows = tiers(type);
  const auto running = std::ranges::find_if(
      rows, [](const AchievementInfo* row) { return getAchieveStatus(row->id) == kRunning; });
  return running != rows.end() ? (*running)->id : rows.empty() ? "" : rows.back()->id;
}

// Counts the tiers that are reached and not yet received, next to the number of recorded tiers.
AchieveCount getAchieveOverCount(int type) {
  const auto rows = tiers(type);
  return {int(std::ranges::count_if(
              rows, [](const AchievementInfo* row) { return getAchieveStatus(row->id) == kReached; })),
          int(rows.size())};
}

// Unlike getAchieveOverCount, this includes tiers already received.
int64_t getAchieveOverValue(int type) {
  double sum = 0;
  for (const AchievementInfo* row : tiers(type))
    if (getAchieveStatus(row->id) != kRunning) sum += row->value;
  return int64_t(sum);
}

void addAchieveValue(int64_t num) { record().achieveValue += num; }
int64_t getAchieveValue(const SaveRecord& userdata) { return userdata.achieveValue; }

std::vector<int> getOpenAchieveRewards(double points) {
  std::vector<int> open;
  const std::vector<int>& taken = getStatusAchieveValue();
  // Rows of the table start at 1, the marks at 0: row 1 is taken[0]. The length of taken sets the
  // last row looked at.
  for (int row = 1; row <= std::ssize(taken); ++row) {
    const AchievementReward* reward = CfgMgr::getAchievementReward().find(row);
    if (reward && !taken[size_t(row - 1)] && reward->value <= points) open.push_back(row);
  }
  return open;
}

int getAchieveRewardToTake() {
  const std::vector<int> open = getOpenAchieveRewards();
  // The list runs upward, so the first is the lowest row; 0 can mean none because rows start at 1.
  return open.empty() ? 0 : open[0];
}

Transaction::Outcome takeAchieveReward(int row) {
  const bool isOpen = std::ranges::count(getOpenAchieveRewards(), row);
  Transaction work("task_prize");
  work.need(isOpen, "成就值不足");
  // Leaves before the lookup below, which follows the pointer without a check. For an open row it
  // is known to exist, as getOpenAchieveRewards found it.
  if (!isOpen) return work.commit();
  return work.give(CfgMgr::getAchievementReward().find(row)->reward)
      .mark([row](SaveRecord&) { setStatusAchieveValueSure(row); })
      .commit();
}

int64_t getAchievementProgByType(std::string_view type) {
  const auto found = record().achievementTypeProg.find(type);
  return found == record().achievementTypeProg.end() ? 0 : found->second;
}

void setAchievementProgByType(std::string_view type, int64_t value) {
  record().achievementTypeProg[std::string(type)] = value;
  // Sets every listed achievement again, whatever its type, from the counter under its type's
  // number. A progress set alone by setAchievementProg lasts only until then, and a type without a
  // counter gives 0.
  for (const auto& listed : record().achievement) {
    const AchievementInfo* row = CfgMgr::getAchievement().find(listed.id);
    if (row) setAchievementProg(listed.id, getAchievementProgByType(std::to_string(row->type)));
  }
}

void countAchievementByType(std::string_view type, int64_t num) {
  setAchievementProgByType(type, getAchievementProgByType(type) + num);
}

const Counters& getAchievementTypeProg() { return record().achievementTypeProg; }
const std::vector<AchievePart::Listed>& getAchievement() { return record().achievement; }
const AchievePart::Listed* getAchievementById(std::string_view id) { return find(record().achievement, id); }

void setAchievementProg(std::string_view id, int64_t prog) {
  auto* listed = find(record().achievement, id);
  if (!listed) return;
  listed->curProg = prog;
  const AchievementInfo* row = CfgMgr::getAchievement().find(id);
  // Moves only from running to reached, so a received one stays received and a lower progress
  // later changes no state.
  if (row && row->num <= double(prog) && listed->status == kRunning) listed->status = kReached;
}

int64_t getAchievementProg(std::string_view id) {
  const auto* listed = getAchievementById(id);
  return listed ? listed->curProg : 0;
}

int getAchievementStatus(std::string_view id) {
  const auto* listed = getAchievementById(id);
  return listed ? listed->status : kRunning;
}

void setAchievementStatus(std::string_view id, int status) {
  if (auto* listed = find(record().achievement, id)) listed->status = status;
}

bool needAchievementMark() {
  return std::ranges::find(record().achievement, kReached, &AchievePart::Listed::status) !=
         record().achievement.end();
}

// Counts received ones as well as reached ones, while needAchievementMark looks for reached ones
// alone.
int getAchievementCompleteCount() {
  return int(std::ranges::count_if(record().achievement, [](const auto& a) { return a.status != kRunning; }));
}

int64_t getAddHpCost() { return 8000; }

}  // namespace game::GameDataMgr
