/*
 * Reads, adds and spends the player's currencies, level and vit, which are all counts of items
 * under fixed ids. Adding a currency is an addItem and a save; spending is a Transaction whose
 * outcome becomes the bool. Vit has rules of its own: addVit limits it and leaves saving to the
 * caller, and recoverVit pays out what has come with time since vitTime.
 */
#include "game/player/currency.h"

#include <algorithm>
#include <cmath>

#include "game/core/gametime.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/shops.h"
#include "game/core/tables/stages.h"
#include "game/core/tables/story.h"
#include "game/player/playerlevel.h"
#include "game/player/ports.h"
#include "game/player/tell.h"
#include "game/player/transaction.h"

namespace game::GameDataMgr {
namespace {

int64_t addAndSave(const ItemId& id, int64_t num) {
  const int64_t count = addItem(id, num);
  save();
  return count;
}

int64_t addMoneyOf(const ItemId& id, int64_t num) {
  const int64_t count = addAndSave(id, num);
  tell::dispatch("UPDATE_CURRENCY");
  return count;
}

bool spend(const ItemId& id, int64_t num, const SpendInfo& info = {}) {
  return bool(Transaction(info.source, info.from).cost(id, num).commit());
}

}  // namespace

int64_t getCoin() { return getItem(ID_TQ); }
int64_t getMoney() { return getItem(ID_YB); }
int64_t getVit() { return getItem(ID_TL); }
int64_t getShopDB() { return getItem(ID_DB); }
int64_t getHonor() { return getItem(ID_GX); }
int64_t getLotteryMC() { return getItem(ID_MC); }
int64_t getLotteryJC() { return getItem(ID_JC); }
int64_t getExp() { return getItem(ID_EXP); }

int getPlayerLvl(const SaveRecord& userdata) {
  // A stored 0 reads as level 1. The limit holds for reading only: setPlayerLvl stores 1200 as it
  // is, and this gives 1000.
  return int(std::clamp<int64_t>(getItem(ID_LEVEL, userdata), 1, 1000));
}

int64_t addCoin(int64_t num) { return addMoneyOf(ID_TQ, num); }
int64_t addMoney(int64_t num) { return addMoneyOf(ID_YB, num); }
int64_t addShopDB(int64_t num) { return addAndSave(ID_DB, num); }
int64_t addHonor(int64_t num) { return addAndSave(ID_GX, num); }
int64_t addLotteryMC(int64_t num) { return addAndSave(ID_MC, num); }
int64_t addLotteryJC(int64_t num) { return addAndSave(ID_JC, num); }
int64_t addExp(int64_t num) { return addAndSave(ID_EXP, num); }

int64_t setExp(int64_t num) {
  setItem(ID_EXP, num);
  save();
  return num;
}

int setPlayerLvl(int lvl) {
  setItem(ID_LEVEL, lvl);
  save();
  return lvl;
}

bool consumeCoin(int64_t num, const SpendInfo& info) { return spend(ID_TQ, num, info); }
bool consumeMoney(int64_t num, const SpendInfo& info) { return spend(ID_YB, num, info); }
bool consumeShopDB(int64_t num) { return spend(ID_DB, num); }
bool consumeHonor(int64_t num) { return spend(ID_GX, num); }
bool consumeLotteryMC(int64_t num) { return spend(ID_MC, num); }
bool consumeLotteryJC(int64_t num) { return spend(ID_JC, num); }
bool consumeVit(int64_t num) { return spend(ID_TL, num); }

void consumeMoneyResure(int64_t num, std::string_view content, std::function<void(bool)> call) {
  // Nothing is spent here: after true the caller still has to take the money. Too little money is
  // answered at once, without a question.
  if (getMoney() < num) return call(false);
  ports().ui->confirm(content, [call = std::move(call)] { call(true); });
}

int64_t addVit(int64_t num, std::string_view source) {
  // Vit above the maximum is kept but can't grow. With a maximum of 100, 95 + 10 gives 100, and
  // 120 + 10 stays at 120.
  const int64_t before = getVit(), most = std::max(before, getVitMax());
  const int64_t after = std::max<int64_t>(0, std::min(before + num, most));
  setItem(ID_TL, after);
  // More was to be taken than there was: vit ends at 0 and no statistics are sent.
  if (after == 0 && before + num < 0) return 0;
  ports().stats->currencyStat(ID_TL, before, after - before, source);
  // A sum cut off at the limit ends here without UPDATE_VIT, so callers that need the event post
  // it themselves.
  if (after != before + num) return after;
  ports().stats->summaryStat(source == "tili_buy", ID_TL, num);
  tell::post("UPDATE_VIT");
  return after;
}

int64_t getVitMax() { return PlayerDataManager::getMaxPower(); }
bool hasRoomForVit(int64_t num) { return getVit() + num <= getVitMax(); }

double getVitRecoverTime() {
  const Constant* row = CfgMgr::getConstNumber(9);
  // recoverVit divides by this, so a missing time, or one that isn't above 0, becomes 300 seconds.
  return row && row->time.value_or(0) > 0 ? *row->time : 300;
}

double getVitRemains() {
  const double point = getVitRecoverTime(), past = Util::getCurTime() - record().vitTime;
  // With 300 seconds a point and 100.5 past, 199.5 rounds up to 200. A clock that was set back
  // can't give more than one whole period.
  return std::ceil(std::clamp(point - past, 0.0, point));
}

int64_t getVitPrice() {
  const Goods* goods = CfgMgr::getGoods(7, 10, "7001");
  return goods ? int64_t(goods->price) : 0;
}

int getVitCostByBattleId(const ItemId& id) {
  for (const VitCost& row : CfgMgr::getVitCostCfg())
    if (row.mid == id) return row.cnum;
  return 5;
}

void recoverVit(bool checked) {
  SaveRecord& r = record();
  const double now = std::floor(Util::getCurTime()), period = getVitRecoverTime();
  // Otherwise past would be negative, and no vit would come until the clock had caught up.
  r.vitTime = std::min(r.vitTime, now);  // the clock ran ahead when it was noted
  const double past = now - r.vitTime;
  // 0 stands for no time noted yet, and vit is filled to its maximum.
  if (r.vitTime == 0) {
    r.vitTime = now;
    addVit(getVitMax(), "time_recover");
    save();
  } else if (past >= period && checked) {
    r.vitTime = now;
    // 700 seconds at 300 a point give 2. Unless checked is set, due points keep waiting, since
    // vitTime doesn't move.
    addVit(int64_t(past / period), "time_recover");
    tell::post("UPDATE_VIT");
    save();
  } else if (past < period) {
    r.nextVitRemains = period - past;
  }
}

}  // namespace game::GameDataMgr
