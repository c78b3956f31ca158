// What the money paid in all earns.
#pragma once
#include "game/player/store.h"

namespace game {
struct Vip;
}

namespace game::VipManager {

int getVipLv();
const Vip* getVipData(int level);
const Vip* getMyVipData();
double getCost();
int getSDTimes();
int getBuySDTotal();
int getResetSDTotal();
int getTowerDrop();
int getWDHTotal();
int reLiveTimes();
int getYsAdd();
int getStreng();
Rewards getReward();
bool isVipReward(int level);  // true while the level's gift was not taken
void setVipReward(int level);

}  // namespace game::VipManager
