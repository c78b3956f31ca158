/*
 * Works out the player's level from the money paid in all and looks up what that level grants. The
 * getters of single values go through mine, which finds the level anew and reads one field of its
 * row, so a new payment counts at once. Taken gifts are marked by level in the save record.
 */
#include "game/player/vip.h"

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"

namespace game::VipManager {
namespace {

constexpr int kHighest = 9;

template <class T>
T mine(T Vip::*field) {
  const Vip* row = getMyVipData();
  return row ? row->*field : T{};
}

}  // namespace

int getVipLv() {
  const double paid = double(GameDataMgr::getRmb());
  int level = 0;
  // The highest level whose cost is covered wins. A missing row is passed over and does not end
  // the search, and who paid nothing stays at 0.
  for (int next = 1; next <= kHighest && paid > 0; ++next) {
    const Vip* row = getVipData(next);
    if (row && row->cost <= paid) level = next;
  }
  return GameDataMgr::record().viplevel = level;
}

const Vip* getVipData(int level) { return CfgMgr::getVipConfig(level); }
const Vip* getMyVipData() { return getVipData(getVipLv()); }
double getCost() { return mine(&Vip::cost); }
int getSDTimes() { return mine(&Vip::sdTimes); }
int getBuySDTotal() { return mine(&Vip::buySD); }
int getResetSDTotal() { return mine(&Vip::restSD); }
int getTowerDrop() { return mine(&Vip::dropAdd); }
int getWDHTotal() { return mine(&Vip::resetWDH); }
int reLiveTimes() { return mine(&Vip::relives); }
int getYsAdd() { return mine(&Vip::ysAdd); }
int getStreng() { return mine(&Vip::streng); }
Rewards getReward() { return mine(&Vip::items); }

bool isVipReward(int level) { return GameDataMgr::record().vipReward[std::to_string(level)] == 0; }

void setVipReward(int level) {
  GameDataMgr::record().vipReward[std::to_string(level)] = 1;
  GameDataMgr::save();
}

}  // namespace game::VipManager
