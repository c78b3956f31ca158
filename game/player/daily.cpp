/*
 * Counts logins and shares, keeps the counters that daily tasks watch, and starts a new day when
 * the date in the record lies before today's. updateDailyEvent(), which init() also calls, then
 * adds gifts, puts counters and task states back and pays out welfare cards. The counters live in
 * eventPointData, which init() creates; until it exists, addValue() and setValue() drop what they
 * are told. Those two refresh the tasks and save, while recordLogin(), recordShare() and
 * clearAll() leave saving to their caller.
 */
#include "game/player/daily.h"

#include <algorithm>

#include "game/core/gametime.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/rewards.h"
#include "game/core/tables/tasks.h"
#include "game/player/bag.h"
#include "game/player/offers.h"
#include "game/player/tasks.h"

namespace game::GameDataMgr {

int getLoginDay() { return record().logininfo.week; }
// A stored date later than today counts as logged in, so a clock set back brings no second login;
// isUnShareToday() only asks whether the dates differ.
bool isUnLoginToday() { return record().logininfo.date < Util::getDateString(); }

void recordLogin() {
  ++record().logininfo.total;
  ++record().logininfo.week;
  record().logininfo.date = Util::getDateString();
}

void updateLoginData() {
  record().logininfo.week = 0;
  record().logininfo.group = 1;
}

Rewards getLoginRewardData(int week) {
  // Week 3 reads the row "7003", and group 1 its first entry. A missing row or a group out of
  // range gives no reward.
  const DropList* row = CfgMgr::getReward().find("700" + std::to_string(week));
  const int group = record().logininfo.group;
  if (!row || group < 1 || size_t(group) > row->rows.size()) return {};
  const Drop& drop = row->rows[size_t(group - 1)];
  return {{drop.id, drop.num.low}};
}

bool isUnShareToday() { return record().shareinfo.date != Util::getDateString(); }

void recordShare() {
  ++record().shareinfo.total;
  record().shareinfo.date = Util::getDateString();
}

}  // namespace game::GameDataMgr

namespace game::EventPointMgr {
namespace {

constexpr int kFirstTag = 10001, kLastTag = 10026, kFirstCard = 99001, kLastCard = 99005;
constexpr std::string_view kLasting[] = {"95027", "95028", "95030"};  // tasks that no day resets

using GameDataMgr::record;

void changed() {
  TaskMgr::reFreshTaskState();
  GameDataMgr::save();
}

// Tasks of a welfare card are done while the card has days left.
void payCards() {
  for (auto& [card, days] : record().GiftCardDays) {
    // Read before the day is taken off: a card with 1 day left still pays today and stands at 0,
    // and on the next day its tasks go back to TASK_STATE_ING.
    const bool runs = days > 0;
    days = std::max<int64_t>(days - 1, 0);
    for (const DailyTaskInfo& task : CfgMgr::getTaskCfgInfo()) {
      if (task.eventid.text() != card) continue;
      TaskMgr::setTaskStateForce(task.id, runs ? TaskMgr::TASK_STATE_ACHIEVE : TaskMgr::TASK_STATE_ING);
      if (runs) addValue(card, 1);
    }
  }
}

}  // namespace

void init() {
  if (!record().eventPointData) record().eventPointData.emplace();
  updateDailyEvent();
}

void addValue(std::string_view tag, int64_t num) {
  if (!record().eventPointData) return;
  int64_t& value = (*record().eventPointData)[std::string(tag)];
  // Taking away stops at 0: a counter of 2 with -5 added becomes 0.
  value = std::max<int64_t>(value + num, 0);
  changed();
}

void addValue(int tag, int64_t num) { addValue(std::to_string(tag), num); }

int64_t getValue(std::string_view tag, int64_t fallback) {
  if (!record().eventPointData) return fallback;
  const auto found = record().eventPointData->find(tag);
  return found == record().eventPointData->end() ? fallback : found->second;
}

int64_t getValue(int tag, int64_t fallback) { return getValue(std::to_string(tag), fallback); }

void setValue(std::string_view tag, int64_t value) {
  if (!record().eventPointData) return;
  (*record().eventPointData)[std::string(tag)] = value;
  changed();
}

void clearAll() { record().eventPointData.emplace(); }

void updateDailyEvent() {
  SaveRecord& r = record();
  const std::string today = Util::getDateString();
  if (r.lastDate >= today) return;  // a journey west, or a clock that was ahead: that day has begun
  const bool isFirstDay = r.lastDate.empty();
  // Noted before anything is granted, so that a second call on the same day returns above.
  r.lastDate = today;
  GameDataMgr::save();
  if (isFirstDay) return;

  PackageDataManager::addItem("51001", 1, {.from = "daily"});
  PackageDataManager::addItem("51003", 1, {.from = "daily"});
  GameDataMgr::setRemainsOfferTime(GameDataMgr::getMaxRemainsOfferTime());
  if (r.eventPointData) {
    for (int tag = kFirstTag; tag <= kLastTag; ++tag) (*r.eventPointData)[std::to_string(tag)] = 0;
    for (int tag = kFirstCard; tag <= kLastCard; ++tag) (*r.eventPointData)[std::to_string(tag)] = 0;
  }
  for (auto& [id, task] : r.taskData)
    if (std::ranges::find(kLasting, id) == std::end(kLasting)) task.state = TaskMgr::TASK_STATE_ING;
  r.taskScore = 0;
  TaskMgr::initTaskGiftState();
  // Has to follow the resets above, which would wipe the cards' counters and the task states that
  // it sets.
  payCards();
  changed();
}

}  // namespace game::EventPointMgr
