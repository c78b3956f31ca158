// Money, stamina, tickets, honour and experience: counts of the store with rules of their own.
#pragma once
#include <functional>

#include "game/player/store.h"

namespace game::GameDataMgr {

int64_t getCoin();
int64_t getMoney();
int64_t getVit();
int64_t getShopDB();
int64_t getHonor();
int64_t getLotteryMC();
int64_t getLotteryJC();
int64_t getExp();
int getPlayerLvl(const SaveRecord& userdata = record());

// These save and tell the displays. Spending more than there is changes nothing and answers false.
int64_t addCoin(int64_t num);
int64_t addMoney(int64_t num);
int64_t addShopDB(int64_t num);
int64_t addHonor(int64_t num);
int64_t addLotteryMC(int64_t num);
int64_t addLotteryJC(int64_t num);
int64_t addExp(int64_t num);
int64_t setExp(int64_t num);
int setPlayerLvl(int lvl);

struct SpendInfo {
  std::string source = "unkown";  // names the reason in the statistics
  std::string from = "unknow";
};
bool consumeCoin(int64_t num, const SpendInfo& info = {});
bool consumeMoney(int64_t num, const SpendInfo& info = {});
bool consumeShopDB(int64_t num);
bool consumeHonor(int64_t num);
bool consumeLotteryMC(int64_t num);
bool consumeLotteryJC(int64_t num);
// Asks before premium money is spent; spends nothing itself. Calls back with false at once when there is too
// little.
void consumeMoneyResure(int64_t num, std::string_view content, std::function<void(bool)> call);

// Grants up to the cap; what lies above it already stays. Does not save.
int64_t addVit(int64_t num, std::string_view source = "unkown");
bool consumeVit(int64_t num);  // free under some buffs; others pay shop coins back
int64_t getVitMax();
bool hasRoomForVit(int64_t num);  // for all of it: what doesn't fit is not sold
double getVitRecoverTime();       // seconds to one point
double getVitRemains();           // whole seconds to the next one, as displays show them
int64_t getVitPrice();            // of one point, in premium money
int getVitCostByBattleId(const ItemId& id);
// Grants the points that the time brought since the last call and notes what is left to the next one.
// `checked` tells whether the device's clock may be trusted.
void recoverVit(bool checked = true);

}  // namespace game::GameDataMgr
