#include "game/player/newday.h"

#include <algorithm>
#include <cmath>

#include "engine/base/clock.h"
#include "game/core/gametime.h"
#include "game/player/achieve.h"
#include "game/player/daily.h"
#include "game/player/mails.h"
#include "game/player/playerlevel.h"
#include "game/player/tasks.h"
#include "game/player/unlocks.h"

namespace game::NewDay {
namespace {

using namespace GameDataMgr;

constexpr double kClocksDiffer = 60;  // seconds, without one of them being wrong

// A clock that ran ahead has left times behind that are still to come, and all that counts from them would
// stand still until then. They become now, once the service has told when that is.
void healTimes() {
  if (!engine::clock().isCorrected()) return;
  SaveRecord& r = record();
  const double now = Util::getCurTime();
  std::vector<double*> starts = {&r.registTime, &r.lastLoginTime, &r.pubShopCountStartTime,
                                 &r.HonorCountStartTime, &r.offer.time};
  if (r.towerSaodangData) starts.push_back(&r.towerSaodangData->startTime);
  for (auto& [id, buff] : r.playerBuffData) starts.push_back(&buff.startTime);
  for (double* start : starts) *start = std::min(*start, now);
  for (auto& [id, item] : r.package) item.time = std::min(item.time, Util::getCurLocalTime());

  const std::string today = Util::getDateString();
  // A journey may leave these a day ahead.
  for (std::string* begun : {&r.lastDate, &r.logininfo.date, &r.dailyTask.date})
    if (*begun > Util::getDateString(now + 86400)) *begun = today;
  for (DayCount* counted : {&r.towerreset, &r.towersd})
    if (counted->date > today) *counted = {};
  for (ShopPart::Spending* spent : {&r.DayCharge, &r.DayYBCost})
    spent->time = std::min(spent->time, ItemId(today).number());
}

void beginToday() {
  healTimes();
  updateDailyTask();
  EventPointMgr::init();
  TaskMgr::init();  // watches the counters
  PlayerDataManager::init();
  if (isUnLoginToday()) recordLogin();
  save();
}

}  // namespace

void begin() {
  SaveManager::upgradeData();
  if (record().registTime <= 0) record().registTime = std::floor(Util::getCurTime());
  initMailData();
  initAchieveData();
  beginToday();
}

bool beginIfDue() {
  // The clock was put right while the game was open.
  if (record().lastLoginTime > Util::getCurTime() + kClocksDiffer) healTimes();
  // A journey may change the date without a night. An earlier one is no new one: the service's time may take
  // back a second of midnight.
  if (record().logininfo.date >= Util::getDateString() && getLoginElapseDays() == 0) return false;
  beginToday();
  return true;
}

}  // namespace game::NewDay
