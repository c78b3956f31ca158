// The tower: a hundred floors, a reset a day, and sweeps over floors already cleared.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

int getTowerTop();
int getTowerLevel();
void setTowerLevel(int lv);
int getTowerTopHistory(const SaveRecord& userdata = record());
void setTowerTopHistory(int lv);
bool isTowerClear();
void setTowerClear(bool on);

int getResetTimes();
int getResetTotal();
bool isCanFreeReset();
int getFreeResetLeft();
void addTowerReset();
bool resetTower();  // back to the first floor, once a day
bool todayTowerCanReset();
void useTodayResetTime();
bool isModifyReset();

int getSDTimes();
int getSDTotal();
bool isCanFreeSD();
int getFreeSDLeft();
void addTowerSD();
bool isModifySD();
double getTowerSdTime(int floor);
double getTowerSdRatio(int enemyLevel);

void setTowerSaodangContinue(bool on = false);
bool getTowerSaodangContinue();
void setTowerSaodangData(double needTime, double totalTime, int forwardStep, Rewards prizeTotal);
const TowerPart::Sweep* getTowerSaodangData();
void setTowerSaoDangOver();

// A whole sweep: up to ten floors from the current one, as high as was ever cleared.
TowerPart::Sweep getSDResult();
int getSweepTop();         // the last floor of the next one
Rewards getSweepPrizes();  // the most that it can bring; copper first
bool startSweep();         // takes a ticket
double sweepRemains();     // whole seconds; the same in premium money finishes it at once
int getSweptFloor();       // that the running one has come to
// Gives what it brought and climbs; goes on with the next when the player chose so. Before its time is over
// only for premium money: the price that he was shown, for the one that began at that time.
Rewards settleSweep(int64_t price = 0, double begun = 0);

const Rewards& getTowerReward();  // drawn once for each floor
std::string getTowerNode();       // of those who wait on it
const Texts& getTowerEnemys();
int getTowerEnemyLvl(int floor);
std::string getTowerScenery();  // the room's map, below "scene/": "tower_9.json" from the ninth floor on

bool isTowerClick();
void setTowerClick();
bool isVSClick();
void setVSClick();
bool isAddTowerOn();

}  // namespace game::GameDataMgr
