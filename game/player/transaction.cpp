/*
 * Collects the parts of a deal and applies them in one go. The builder methods only fill lists and
 * flags; check compares them with the bag and the balances, and commit runs check again before it
 * touches anything. Then take removes each cost, put adds each gain, and marks and deeds follow
 * before the single save at the end. Messages sent on the way are held by a tell::Later until that
 * save is done.
 */
#include "game/player/transaction.h"

#include "engine/base/log.h"
#include "engine/scene/director.h"
#include "game/player/activities.h"
#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/player/currency.h"
#include "game/player/playerlevel.h"
#include "game/player/ports.h"
#include "game/player/tell.h"

namespace game {
namespace {

using namespace GameDataMgr;

bool isVit(const ItemId& id) { return id == ItemId(ID_TL); }

// Bag items are counted in the bag, everything else is read as a balance.
int64_t held(const ItemId& id) {
  return PackageDataManager::isValidId(id) ? PackageDataManager::getItemNum(id) : getItem(id);
}

// The same id twice is one cost.
void sum(Rewards& list, const ItemId& id, int64_t num) {
  // Merging matters for check, which looks at one entry at a time: two costs of 1 against a single
  // held item would each pass alone.
  for (Reward& entry : list)
    if (entry.id == id) {
      entry.num += num;
      return;
    }
  list.push_back({id, num});
}

}  // namespace

Transaction::Transaction(std::string source, std::string from)
    : source_(std::move(source)), from_(std::move(from)) {}

// A negative cost would add to the balance in take, so it refuses the whole deal.
Transaction& Transaction::cost(const ItemId& id, int64_t num) {
  if (num < 0)
    refused_ = "a cost below 0";
  else
    sum(costs_, id, num);
  return *this;
}

Transaction& Transaction::cost(const Rewards& items) {
  for (const Reward& item : items) cost(item.id, item.num);
  return *this;
}

Transaction& Transaction::give(const ItemId& id, int64_t num) { return give(Rewards{{id, num}}); }

Transaction& Transaction::give(const Rewards& items) {
  // Set even when every entry is left out below, so the currency and stamina messages still go
  // out.
  gives_ = true;
  for (const Reward& item : items) {
    if (item.id.number() > 0 && item.num > 0)
      goods_.push_back(item);
    else if (refused_.empty())
      engine::logWarning("a reward without id or count was left out: " + item.id.text() + " x " +
                         std::to_string(item.num));
  }
  return *this;
}

// The function runs inside commit, so whatever it captures by reference has to live until then.
Transaction& Transaction::mark(std::function<void(SaveRecord&)> change) {
  marks_.push_back(std::move(change));
  return *this;
}

Transaction& Transaction::count(Deed deed, int64_t times) {
  deeds_.emplace_back(deed, times);
  return *this;
}

// The condition is evaluated when the deal is built, not at commit. Only the first one that fails
// gives the reason, so their order decides what the player reads.
Transaction& Transaction::need(bool holds, std::string why) {
  if (!holds && refused_.empty()) refused_ = std::move(why);
  return *this;
}

// Calls add up: room(1) and room(2) ask for 3 free cells.
Transaction& Transaction::room(int cells) {
  cells_ += cells;
  return *this;
}

Transaction& Transaction::bought(double price, std::string currency) {
  bought_ = true;
  price_ = price;
  currency_ = std::move(currency);
  return *this;
}

Transaction& Transaction::bought(const Reward& price) {
  return bought(double(price.num), price.id == ItemId(GameDataMgr::ID_YB) ? "元宝" : "铜钱");
}

Transaction& Transaction::paid() {
  paid_ = true;
  return *this;
}

// Changes nothing, so it can be asked before commit. Only the first obstacle is reported.
Transaction::Outcome Transaction::check() const {
  Outcome outcome;
  if (!refused_.empty()) {
    outcome.why = refused_;
    return outcome;
  }
  // Before the price: nobody should buy money or a ticket for what the bag can't take.
  if (cells_ > 0 && PackageDataManager::getMax() - PackageDataManager::getCount() < cells_) {
    outcome.why = "背包空间不够";
    return outcome;
  }
  // While stamina is free, a stamina cost passes whatever the balance is; take then leaves it
  // untouched.
  for (const Reward& cost : costs_)
    if (held(cost.id) < cost.num && !(isVit(cost.id) && PlayerBuffManager::isVitFree())) {
      outcome.lacking = cost.id;
      return outcome;
    }
  outcome.ok = true;
  return outcome;
}

Transaction::Outcome Transaction::commit() {
  Outcome outcome = check();
  // Must exist before the first message, or listeners would hear of a deal that is only half
  // applied.
  tell::Later later;
  if (!costs_.empty() || gives_) tell::dispatch("UPDATE_CURRENCY");
  // A refused deal also sends what waits, so the currency message goes out here too.
  if (!outcome) return later.send(), outcome;
  if (!costs_.empty()) engine::director().skipSecondClick();  // it would pay again

  // A step that fails is logged and the others still happen: nothing that was paid for is lost by it. Marks
  // come after the goods, so that nothing ever counts as given without them.
  const auto step = [](const std::function<void()>& f) { engine::director().guarded(f); };
  for (const Reward& cost : costs_) step([&] { take(cost); });
  // Gains are reported against the balance from before the whole list.
  const int64_t coin = getCoin(), money = getMoney();
  for (const Reward& item : goods_) step([&] { put(item, coin, money, outcome.got); });
  for (const auto& change : marks_) step([&] { change(record()); });
  for (const auto& [deed, times] : deeds_) step([&] { did(deed, times); });
  if (gives_) tell::post("UPDATE_VIT");
  step(paid_ ? savePaid : save);
  // After the save, so that listeners find the finished state. Without this call the messages
  // would be dropped when later ends.
  later.send();
  return outcome;
}

void Transaction::take(const Reward& cost) {
  const std::string from = from_.empty() ? "unknow" : from_;
  PlayerPorts::Stats& stats = *ports().stats;
  if (PackageDataManager::isValidId(cost.id)) {
    PackageDataManager::consumeItem(cost.id, cost.num);
    return;
  }
  if (isVit(cost.id)) {
    tell::post("UPDATE_VIT");
    if (PlayerBuffManager::isVitFree()) return;
    // Paying with stamina can bring shop points back: a rate of 2 on a cost of 5 adds 10.
    if (const int back = PlayerBuffManager::getSMDbyVit()) addShopDB(back * cost.num);
  }
  // The order counts: before has to be read ahead of addItem, which changes the balance.
  const int64_t before = getItem(cost.id), after = addItem(cost.id, -cost.num);
  if (cost.id == ItemId(ID_YB)) {
    did(Deed::MoneySpent, cost.num);
    addAcvityTongji("DayYBCost", cost.num);
    stats.coinLost(cost.num, "元宝", after, from);
  }
  if (cost.id == ItemId(ID_YB) || cost.id == ItemId(ID_TQ))
    stats.currencyStat(cost.id, before, -cost.num, source_);
}

void Transaction::put(const Reward& item, int64_t coin, int64_t money, Rewards& got) {
  const std::string from = from_.empty() ? "unkown" : from_;
  PlayerPorts::Stats& stats = *ports().stats;
  if (PackageDataManager::isValidId(item.id)) {
    const PackageDataManager::ReportInfo report{bought_, price_, currency_, from};
    // One entry for each id that the bag reports. A piece stands for itself with a count of 1,
    // other items carry the whole number.
    for (const ItemId& id : PackageDataManager::addItem(item.id, item.num, report))
      got.push_back({id, id.isPiece() ? 1 : item.num});
    return;
  }
  got.push_back(item);
  if (PackageDataManager::isBuff(item.id)) {
    PlayerBuffManager::addBuff(item.id.text());
  } else if (isVit(item.id)) {
    addVit(item.num, source_);
  } else if (item.id == ItemId(ID_EXP)) {
    // The level is compared around the whole gain, so a jump from 10 to 12 shows one dialog and
    // not two.
    const int before = PlayerDataManager::getPlayerLvl();
    PlayerDataManager::addExp(item.num);
    if (const int now = PlayerDataManager::getPlayerLvl(); now > before)
      ports().ui->pushLvlUpDialog(kLevelRose, engine::Value::Map{{"lvstart", before}, {"lvend", now}});
  } else {
    addItem(item.id, item.num);
  }
  const bool isCoin = item.id == ItemId(ID_TQ), isMoney = item.id == ItemId(ID_YB);
  if (isCoin || isMoney) {
    if (!bought_) stats.coinGain(item.num, isCoin ? "铜钱" : "元宝", getItem(item.id), from);
    stats.summaryStat(bought_, item.id, item.num);
    // Uses the balance that commit read before the first gain, so two copper entries in one list
    // both start from the same number.
    stats.currencyStat(item.id, isCoin ? coin : money, item.num, source_);
  } else if (bought_) {
    stats.itemBuy(item, price_, currency_, from_.empty() ? "buy" : from_);
  } else {
    stats.itemGet(item, from_.empty() ? "gift" : from_);
  }
}

}  // namespace game
