/*
 * Keeps the bounty board in the record and follows the conditions of a bounty's battle in memory.
 * The board is refilled from the offer table when entries are missing, when its time is over, or
 * when the player pays. For a battle, conditions are pushed as open, then reports from the field
 * finish or fail them, and isLost or isAllComplete gives the result. Reports about a condition
 * that wasn't pushed have no effect, so callers needn't ask first. Battle and tip items are held
 * weakly and may vanish at any time.
 */
#include "game/player/offers.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/core/tables/shops.h"
#include "game/core/tables/story.h"
#include "game/player/bag.h"
#include "game/player/clothes.h"
#include "game/player/forge.h"
#include "game/player/weapons.h"

namespace game::GameDataMgr {
namespace {

constexpr size_t kBoard = 3;

OfferPart::Board& board() { return record().offer; }

bool hangs(const std::string& id) {
  return std::ranges::any_of(board().info, [&](const OfferPart::Entry& entry) { return entry.id == id; });
}

// Fills what is free on the board. Those of the last one come again only when the table holds too few others.
void drawOffers(const Texts& last = {}) {
  // With four offers in the table and three of them in `last`, the one fresh offer is hung first
  // and two of the old ones follow.
  Texts fresh, again;
  for (const Offer& offer : CfgMgr::getOfferCfg())
    if (!hangs(offer.id))
      (std::ranges::find(last, offer.id) == last.end() ? fresh : again).push_back(offer.id);
  for (Texts* pool : {&fresh, &again})
    while (board().info.size() < kBoard && !pool->empty()) {
      const auto drawn = pool->begin() + engine::dice().whole(0, int64_t(pool->size()) - 1);
      board().info.push_back({*drawn, 0});
      // Taken out of the pool so that it can't be drawn twice; the iterator is invalid from here
      // on.
      pool->erase(drawn);
    }
}

}  // namespace

int getRemainsOfferTime() { return board().RemainsOfferTime; }

void setRemainsOfferTime(int count) {
  board().RemainsOfferTime = count;
  save();
}

int getMaxRemainsOfferTime() { return 10; }
double getLastOfferFreshTime() { return board().time; }
// Doesn't save, unlike setRemainsOfferTime; renewOffers saves after it.
void setLastOfferFreshTime(double time) { board().time = time; }

// Not a mere getter: it drops entries whose offer left the table and fills the gaps, so the board
// may change, unsaved. The reference shows the live board and its contents change with the next
// refresh.
const std::vector<OfferPart::Entry>& getOfferRewardInfo() {
  std::erase_if(board().info,
                [](const OfferPart::Entry& entry) { return !CfgMgr::getOfferCfg().find(entry.id); });
  drawOffers();
  return board().info;
}

void refreshOfferReward() {
  Texts last;
  // The exchange empties the board before drawing. Otherwise the old entries would still hang
  // there and leave no room for new ones.
  for (const OfferPart::Entry& entry : std::exchange(board().info, {})) last.push_back(entry.id);
  drawOffers(last);
}

// With a span of 7200 and the last time at 1000, it is due from 8200 on. A time that was never
// set, or lies ahead, only starts the count anew: the board stays and the result is false.
bool renewOffers(double now) {
  const double last = getLastOfferFreshTime();
  const bool isDue = last > 0 && now - last >= getOfferRefreshTime();
  if (isDue) refreshOfferReward();
  if (isDue || last <= 0 || last > now) {  // ahead of now: the clock was wrong when it was noted
    setLastOfferFreshTime(now);
    save();
  }
  return isDue;
}

double getNextOfferTime() { return getLastOfferFreshTime() + getOfferRefreshTime(); }

Transaction::Outcome buyNewOffers() {
  return Transaction("offer_refresh", "悬赏令刷新消耗")
      .cost(ID_YB, getOfferRefreshPrice())
      .mark([](SaveRecord&) { refreshOfferReward(); })
      .commit();
}

// Changes the board only in memory; an id that doesn't hang there is ignored.
void setOfferRewardStatus(std::string_view id, int status) {
  for (OfferPart::Entry& entry : board().info)
    if (entry.id == id) entry.status = status;
}

int64_t getOfferRefreshPrice() {
  const Goods* goods = CfgMgr::getGoods(4, 8, "4100");
  return goods ? int64_t(goods->price) : 200;
}

double getOfferRefreshTime() {
  const Constant* row = CfgMgr::getConstNumber(5);
  // The default serves both a missing row and a row without a time.
  return row ? row->time.value_or(7200) : 7200;
}

}  // namespace game::GameDataMgr

namespace game::OfferManager {
namespace {

constexpr int kOpen = 0, kDone = 1, kFailed = -1;
constexpr int kThroughout[] = {1007, 1012, 1020};        // must hold through the whole battle
constexpr int kOnce[] = {1003, 1013, 1015, 1016, 1017};  // judged only once
constexpr double kOneBlow = 0.1;                         // seconds in which it meets all that it meets

// All that is known of one battle: conditions by id with their state, the items that show them,
// and the times and counts that several reports share.
struct State {
  std::map<int, int> conditions;
  std::map<int, engine::Weak<TipItem>> items;
  std::optional<double> bossDieTime;
  std::optional<double> firstDie;
  int wpBrokenNums = 0, hitStealTimes = 0;
  engine::Weak<const Battle> battle;
};

State& state() {
  static State state;
  return state;
}

// Falls back to a neutral battle with the default figures, so no check needs to ask whether the
// real one still exists.
const Battle& battle() {
  static const Battle none;
  return state().battle ? *state().battle : none;
}

TipItem* itemOf(int id) {
  const auto found = state().items.find(id);
  return found == state().items.end() ? nullptr : found->second.get();
}

void judge(int id, bool holds) { holds ? finishConditon(id) : failConditon(id); }

// The soul in her weapon stays what it is until the fight ends.
bool hasOtherSoul() {
  // Conditions 1008 to 1010 stand for attributes 1 to 3: 1009 asks for 2.
  for (int attr = 1; attr <= 3; ++attr)
    if (hasConditon(1007 + attr) && battle().playerAttr() != attr) return true;
  return false;
}

// Too late for another boss, since the first has fallen.
bool isLate() { return state().bossDieTime && battle().fought() - *state().bossDieTime >= 10; }

void showProgress(int id, int current, int target) {
  if (TipItem* item = hasConditon(id) ? itemOf(id) : nullptr) item->updateInfo(current, target);
}

}  // namespace

void setBattle(engine::Weak<const Battle> battle) { state().battle = std::move(battle); }
void setOfferItem(int id, engine::Weak<TipItem> item) { state().items[id] = std::move(item); }

void clear() {
  // The battle stays bound while all else starts afresh; conditions and items must be pushed and
  // bound again.
  const engine::Weak<const Battle> battle = state().battle;
  state() = {};
  state().battle = battle;
}

void pushConditon(int id) { state().conditions[id] = kOpen; }
const std::map<int, int>& getAllConditon() { return state().conditions; }

std::optional<int> getConditon(int id) {
  const auto found = state().conditions.find(id);
  return found == state().conditions.end() ? std::nullopt : std::optional(found->second);
}

bool hasConditon(int id) { return state().conditions.contains(id); }

// The latest verdict stands: nothing here keeps a failed condition failed, so callers that mustn't
// revive one have to ask isFail first, as winCheck does.
void finishConditon(int id) {
  if (!hasConditon(id)) return;
  state().conditions[id] = kDone;
  if (TipItem* item = itemOf(id)) item->setSucess();
}

void failConditon(int id) {
  if (!hasConditon(id)) return;
  state().conditions[id] = kFailed;
  if (TipItem* item = itemOf(id)) item->setFail();
}

bool isFinish(int id) { return getConditon(id) == kDone; }
bool isFail(int id) { return getConditon(id) == kFailed; }

bool isLost() {
  // A wrong attribute is noted as failed only when a boss falls, so it is asked here directly and
  // the loss is known earlier.
  return std::ranges::any_of(kThroughout, isFail) || std::ranges::any_of(kOnce, isFail) || hasOtherSoul() ||
         (hasConditon(1001) && isLate());
}

bool isAllComplete() {
  const auto& all = state().conditions;
  // Without the first test an empty list would count as complete, since all_of is true for
  // nothing.
  return !all.empty() && std::ranges::all_of(all, [](const auto& entry) { return entry.second == kDone; });
}

bool fitsWhatSheWears(int id) {
  using namespace GameDataMgr;
  switch (id) {
    case 1008:
    case 1009:
    case 1010:
      // 1008 asks for attribute 1, 1009 for 2, 1010 for 3.
      return getEquipQHAttr(getCurWeapons()) == id - 1007;
    case 1013:
      return getRoleEquips().size() <= 4;
    case 1015:
      return getEquipWeightAll() < 80;
    case 1016:
      return PackageDataManager::getPJ(getCurClothes()) <= 5;
    case 1017:
      return PackageDataManager::getPJ(getCurWeapons()) <= 5;
    default:
      return true;
  }
}

void startCheck() {
  // What she wears is judged here once; the weapon's attribute is left to checkBossDead.
  for (const int id : {1013, 1015, 1016, 1017}) judge(id, fitsWhatSheWears(id));
  // Shows 0 of 50 before the first blow.
  checkCombo(0);
}

void winCheck() {
  // These can only be lost during the fight, so whatever hasn't failed by the end is fulfilled.
  for (const int id : kThroughout)
    if (!isFail(id)) finishConditon(id);
  // Asked again for a field without obstacles, where 0 of 0 never gets a report. The thieves below
  // work alike.
  checkAllWp();
  if (state().hitStealTimes == battle().steals()) finishConditon(1019);
}

void checkBossDead(const Dead& dead) {
  if (!dead.boss) return;
  for (int attr = 1; attr <= 3; ++attr) judge(1007 + attr, battle().playerAttr() == attr);
  // The first boss only sets the time. If he falls at 47 seconds, another at 55 fulfils 1001,
  // while one at 57 fails it.
  if (state().bossDieTime)
    judge(1001, !isLate());
  else
    state().bossDieTime = battle().fought();
}

void lastBossDead(const Dead& dead) {
  if (dead.boss) finishConditon(1002);
}

void notLastBossDead(const Dead& dead) {
  if (dead.boss) failConditon(1002);
}

// Must be told of every death, as the first one decides 1003. If a man falls at 30.00 the
// condition fails, but a boss at 30.05 belongs to the same blow and turns it into fulfilled; at
// 30.20 it stays failed.
void chenckDie(const Dead& dead) {
  const double now = battle().fought();
  const bool isFirst = !state().firstDie;
  if (isFirst) state().firstDie = now;
  // Before a boss who falls by the same blow as his men nobody has fallen.
  if (isFirst || (dead.boss && now - *state().firstDie < kOneBlow)) judge(1003, dead.boss);
}

void checkLiuxueDead(const Dead& dead) {
  // One sum below zero is enough, either the plain one or the other.
  if (dead.boss) judge(1004, dead.hp < 0 || dead.hpp < 0);
}

void checkXuruoDead(const Dead& dead) {
  if (dead.boss) judge(1005, dead.xr > 0);
}

void checkJS(const Dead& dead) {
  if (dead.boss) judge(1011, dead.ms < 0 || dead.msp < 0);
}

// Never fails the condition, and a lower figure later doesn't take a fulfilled one back.
void checkCombo(int best) {
  showProgress(1014, best, 50);
  if (best >= 50) finishConditon(1014);
}

void updatePlayLife() {
  // A share of exactly 0.6 still holds.
  if (battle().playerLife() < 0.6) failConditon(1012);
  // Fails on every call, whatever the life is, so this mustn't be called merely to refresh a
  // display.
  failConditon(1020);
}

void checkAllWp() {
  showProgress(1018, state().wpBrokenNums, battle().obstacles());
  if (state().wpBrokenNums == battle().obstacles()) finishConditon(1018);
}

void addWpBroken() {
  if (!battle().isWon()) failConditon(1007);  // who still strikes on means no harm
  // Counted before the check, or the last obstacle would never complete 1018.
  ++state().wpBrokenNums;
  checkAllWp();
}

// Only counts; winCheck compares the sum with the number of thieves.
void addHitSteal() { ++state().hitStealTimes; }

}  // namespace game::OfferManager
