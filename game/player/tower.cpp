/*
 * Keeps the player's floor in the tower, the daily counts of resets and sweeps, and the timed
 * sweep over floors cleared before. The save record holds these, while the reward and the enemies
 * of the current floor are kept in the session and renewed when the floor differs. getSDResult
 * works out a whole sweep, prizes included, and startSweep stores it against a ticket.
 * sweepRemains and getSweptFloor then follow it by the clock, until settleSweep gives the stored
 * prizes, moves the floor up and may start the next one.
 */
#include "game/player/tower.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/system/files.h"
#include "game/core/gametime.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/modes.h"
#include "game/core/tables/rewards.h"
#include "game/player/achieve.h"
#include "game/player/deeds.h"
#include "game/player/enemies.h"
#include "game/player/playerlevel.h"
#include "game/player/ports.h"
#include "game/player/rewards.h"
#include "game/player/session.h"
#include "game/player/transaction.h"

namespace game::GameDataMgr {
namespace {

constexpr int kTop = 100, kSweptAtOnce = 10;

// Reading also writes: a count from another day is set to 0 in place, while its old date stays
// until countOne puts in the new one.
int countToday(DayCount& counted) {
  if (counted.date != Util::getDateString()) counted.count = 0;
  return counted.count;
}

void countOne(DayCount& counted) { counted = {Util::getDateString(), countToday(counted) + 1}; }

std::string deviceDate() { return Util::getDateString(Util::getCurLocalTime()); }

// The device's clock was set back to before the last counted day.
bool isClockBack(const DayCount& counted) { return !counted.date.empty() && deviceDate() < counted.date; }

// The partition is stable, so everything behind the copper keeps its order.
void copperFirst(Rewards& prizes) {
  std::ranges::stable_partition(prizes, [](const Reward& item) { return item.id == ItemId(ID_TQ); });
}

// The floor is padded to three digits to match the ids in the tables: 9 gives "100009", 100 gives
// "100100".
std::string nodeOf(int floor) {
  char text[16];
  std::snprintf(text, sizeof text, "100%03d", floor);
  return text;
}

Rewards drawFloor(int floor) { return withTowerBonus(getRewardsAll({.index = 3, .floor = floor})); }

}  // namespace

int getTowerTop() { return kTop; }
int getTowerLevel() { return record().curtowerlv; }
// Callers may go past the top: after a sweep that ends on floor 100, settleSweep asks for 101 and
// the level stays at 100.
void setTowerLevel(int lv) { record().curtowerlv = std::clamp(lv, 1, kTop); }
int getTowerTopHistory(const SaveRecord& userdata) { return userdata.towerhistory; }

// The record only rises, so the feat is reported once for each new height. Nothing is saved here;
// that is left to the caller.
void setTowerTopHistory(int lv) {
  if (lv <= record().towerhistory) return;
  record().towerhistory = lv;
  reached(Feat::TowerFloor, lv);
}

bool isTowerClear() { return record().istowerclear; }
void setTowerClear(bool on) { record().istowerclear = on; }

int getResetTimes() { return countToday(record().towerreset); }
int getResetTotal() { return 1; }
bool isCanFreeReset() { return getResetTimes() < getResetTotal(); }
int getFreeResetLeft() { return std::max(getResetTotal() - getResetTimes(), 0); }

// Neither checks the daily limit nor saves; resetTower does both around it.
void addTowerReset() {
  setTowerClear(false);
  countOne(record().towerreset);
}

bool resetTower() {
  if (!isCanFreeReset()) return false;
  setTowerLevel(1);
  addTowerReset();
  save();
  return true;
}

// A mark of its own, apart from the towerreset count: using one leaves the other as it was.
bool todayTowerCanReset() { return record().towerresettime != deviceDate() + "0"; }

void useTodayResetTime() {
  setTowerClear(false);
  record().towerresettime = deviceDate() + "0";
}

// Before the first reset the date is empty, and that does not count as a clock set back.
bool isModifyReset() { return isClockBack(record().towerreset); }

int getSDTimes() { return countToday(record().towersd); }
int getSDTotal() { return 1; }
bool isCanFreeSD() { return getSDTimes() < getSDTotal(); }
int getFreeSDLeft() { return std::max(getSDTotal() - getSDTimes(), 0); }

void addTowerSD() {
  countOne(record().towersd);
  save();
}

bool isModifySD() { return isClockBack(record().towersd); }

double getTowerSdTime(int floor) {
  const TowerTime* row = CfgMgr::getTowerSDTime().find(floor);
  return row ? row->time : 50;
}

// Only an exact offset matches: player level 30 against enemy level 25 looks for the row with 5.
// Without such a row the ratio is 100.
double getTowerSdRatio(int enemyLevel) {
  const int offset = PlayerDataManager::getPlayerLvl() - enemyLevel;
  for (const TowerRatio& row : CfgMgr::getTowerSDRatio())
    if (row.lvloffset == offset) return row.ratio;
  return 100;
}

void setTowerSaodangContinue(bool on) { record().towerSaodangData_isContinue = on; }
bool getTowerSaodangContinue() { return record().towerSaodangData_isContinue; }

void setTowerSaodangData(double needTime, double totalTime, int forwardStep, Rewards prizeTotal) {
  record().towerSaodangData = {Util::getCurTime(), needTime, totalTime, forwardStep, std::move(prizeTotal)};
  save();
}

// Points into the save record, so it must not be used after the sweep is reset or replaced.
const TowerPart::Sweep* getTowerSaodangData() {
  const auto& sweep = record().towerSaodangData;
  return sweep ? &*sweep : nullptr;
}

void setTowerSaoDangOver() {
  record().towerSaodangData.reset();
  save();
}

// From floor 5 with a record of 37 this is 14, with a record of 8 it is 8. Where the record is
// below the current floor, so is the result, and the loops up to it run over nothing.
int getSweepTop() { return std::min(getTowerTopHistory(), getTowerLevel() + kSweptAtOnce - 1); }

// Counts each drop at its upper number, as if all of them fell. The bonus is added floor by floor
// before the sums are merged, just as drawFloor does for the real prizes.
Rewards getSweepPrizes() {
  Rewards most;
  for (int floor = getTowerLevel(); floor <= getSweepTop(); ++floor)
    if (const DropList* list = CfgMgr::getRewardTower().find(nodeOf(floor))) {
      Rewards here;
      for (const Drop& drop : list->rows)
        if (!drop.id.empty() && drop.num.high > 0) combineRewards(here, {{drop.id, drop.num.high}});
      combineRewards(most, withTowerBonus(std::move(here)));
    }
  copperFirst(most);
  return most;
}

// Stores nothing. With no floor to sweep forwardStep stays 0, which startSweep takes as a refusal.
TowerPart::Sweep getSDResult() {
  TowerPart::Sweep sweep;
  sweep.startTime = Util::getCurTime();
  for (int floor = getTowerLevel(); floor <= getSweepTop(); ++floor) {
    sweep.needTime += getTowerSdTime(floor);
    ++sweep.forwardStep;
    combineRewards(sweep.prizeTotal, drawFloor(floor));
  }
  copperFirst(sweep.prizeTotal);
  sweep.totalTime = sweep.needTime;
  return sweep;
}

// The prizes are fixed before the ticket is paid and saved with the sweep, so settling it later
// draws nothing anew.
bool startSweep() {
  const TowerPart::Sweep sweep = getSDResult();
  return bool(Transaction("saodang")
                  .need(sweep.forwardStep > 0 && !getTowerSaodangData(), "无法扫荡，请先重置通天塔")
                  .cost("51003", 1)
                  .mark([&](SaveRecord& r) {
                    r.towerSaodangData = sweep;
                    addTowerSD();
                  })
                  .commit());
}

// Rounded, so with 0.4 seconds left it is already 0 and settleSweep treats the sweep as over.
// Without a sweep it is 0 too.
double sweepRemains() {
  const auto* sweep = getTowerSaodangData();
  return sweep ? std::max(0.0, std::round(sweep->startTime + sweep->needTime - Util::getCurTime())) : 0;
}

// Takes the floors' times off the time that has passed. From floor 1 with 50 seconds each, 120
// seconds leave 70, then 20, then less than 0, so it stands on floor 3.
int getSweptFloor() {
  const auto* sweep = getTowerSaodangData();
  double past = sweep ? Util::getCurTime() - sweep->startTime : 0;
  int floor = getTowerLevel();
  while (floor < getSweepTop() && (past -= getTowerSdTime(floor)) > 0) ++floor;
  return floor;
}

Rewards settleSweep(int64_t price, double begun) {
  const bool isOver = sweepRemains() == 0;
  if (!getTowerSaodangData() || (!isOver && price <= 0)) return {};
  // A price shown for an earlier sweep must not finish a later one; 0 leaves this unchecked.
  if (begun > 0 && getTowerSaodangData()->startTime != begun) return {};
  // A copy, because the mark below resets the stored sweep before its prizes are returned.
  const TowerPart::Sweep sweep = *getTowerSaodangData();
  Transaction end("saodang", isOver ? "" : "花钱立刻完成扫荡");
  if (!isOver) end.cost(ID_YB, price);
  if (!getTowerSaodangContinue()) end.count(Deed::FloorWon);
  const auto outcome =
      end.mark([&](SaveRecord& r) {
           r.towerSaodangData.reset();
           // From floor 31 with 7 steps and a record of 37 this gives 38, the first floor not yet
           // cleared.
           setTowerLevel(std::min(getTowerLevel() + sweep.forwardStep, getTowerTopHistory() + 1));
         })
          .give(sweep.prizeTotal)
          .commit();
  // If the next start is refused, for want of a ticket for instance, the chain just ends; the
  // prizes of this sweep are given already.
  if (outcome && getTowerSaodangContinue() && getTowerLevel() < getTowerTopHistory()) startSweep();
  return outcome.got;
}

// Looking again at the same floor shows the same reward. The reference goes into the session and
// its content changes with the next draw.
const Rewards& getTowerReward() {
  auto& drawn = session().towerreward;
  if (drawn.lv != getTowerLevel()) drawn = {getTowerLevel(), drawFloor(getTowerLevel())};
  return drawn.reward;
}

std::string getTowerNode() { return nodeOf(getTowerLevel()); }

const Texts& getTowerEnemys() {
  auto& found = session().towerenemy;
  if (found.lv != getTowerLevel()) {
    found = {getTowerLevel(), {}};
    DataManager::getEnemysByNodeId(found.enemy, nodeOf(found.lv));
  }
  return found.enemy;
}

// Ids without a row in the table are passed over; a floor with none known counts as level 1.
int getTowerEnemyLvl(int floor) {
  Texts ids;
  DataManager::getEnemysByNodeId(ids, nodeOf(floor));
  int highest = 1;
  for (const std::string& id : ids)
    if (const Enemy* enemy = CfgMgr::getEnemyInfo().find(id)) highest = std::max(highest, enemy->lv);
  return highest;
}

// Goes down from the current floor to the nearest map that exists, so one map serves all floors up
// to the next. Floor 1 takes the plain one at once.
std::string getTowerScenery() {
  for (int floor = getTowerLevel(); floor > 1; --floor)
    if (const std::string room = "tower_" + std::to_string(floor) + ".json";
        engine::files().exists("scene/" + room))
      return room;
  return "tower.json";
}

bool isTowerClick() { return record().towerMarkClick; }

void setTowerClick() {
  record().towerMarkClick = true;
  save();
}

bool isVSClick() { return record().VSMarkClick; }

void setVSClick() {
  record().VSMarkClick = true;
  save();
}

bool isAddTowerOn() {
  return ports().net->onlineParam("acvity_tower_switch", "1") == "1" &&
         ItemId(Util::getDateString()).number() % 2 == 1;
}

}  // namespace game::GameDataMgr
