/*
 * Answers what the operators have switched on, counts spending towards tiered rewards, carries the
 * sale gift from payment to claim, and times the two shops that redraw their goods. Switch texts
 * live in a map in memory, while counters, claim flags and clock starts live in the save record.
 * Some reads also write: getAcvityTongji clears a counter from an earlier period, and startOf
 * replaces an unusable start. The tier check therefore reads the count before the flags, so that
 * both belong to the same period.
 */
#include "game/player/activities.h"

#include <algorithm>

#include "game/core/gametime.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/shops.h"
#include "game/core/tables/story.h"
#include "game/core/tables/tasks.h"
#include "game/player/ports.h"
#include "game/player/session.h"
#include "game/player/tell.h"
#include "game/player/transaction.h"
#include "game/player/vip.h"

namespace game::GameDataMgr {
namespace {

constexpr int kTiers = 5, kFlags = 10;
constexpr Range kLastSale = {1510243200, 1510588800};  // holds until the operators set another

std::map<std::string, std::string, std::less<>>& remote() {  // by the operator's names
  static std::map<std::string, std::string, std::less<>> remote;
  return remote;
}

// A switch that was never set counts as off here, because getSwitch answers "EMPTY" for it.
bool isOn(std::string_view key) {
  const std::string value = getSwitch(key);
  return value != "EMPTY" && value != "0";
}

bool isParamOn(std::string_view name) { return ports().net->onlineParam(name, "1") == "1"; }
int64_t today() { return ItemId(Util::getDateString()).number(); }

// The reference points into the save record, so callers write through it. Any key but the two
// daily ones ends at acvityCharge, even a misspelt one.
ShopPart::Spending& spending(std::string_view key) {
  if (key == "DayCharge") return record().DayCharge;
  return key == "DayYBCost" ? record().DayYBCost : record().acvityCharge;
}

bool hasReachedTier(std::string_view key, std::string_view param) {
  const ActivityInfo* row = isParamOn(param) ? CfgMgr::getAcvityConfig(key) : nullptr;
  if (!row) return false;
  // Must come before the flags are tested: on a new day this call also wipes yesterday's claims,
  // which would otherwise hide today's tiers. With needs of 10 and 50, a count of 60 and tier 1
  // claimed, tier 2 makes the answer true.
  const double count = double(getAcvityTongji(key));
  for (int tier = 1; tier <= kTiers && size_t(tier) <= row->tiers.size(); ++tier)
    if (getAcvityReward(key, tier) && count >= row->tiers.at(tier).need) return true;
  return false;
}

double timeOf(int64_t constant, double fallback) {
  const Constant* row = CfgMgr::getConstNumber(constant);
  return row ? row->time.value_or(fallback) : fallback;
}

int64_t priceOf(int shop, int page, std::string_view goods) {
  const Goods* row = CfgMgr::getGoods(shop, page, goods);
  return row ? int64_t(row->price) : 0;
}

// One that is still to come was written by a clock that ran ahead.
double startOf(double& start) {
  // Writes the replacement through the reference but doesn't save it. A start of 0 counts as not
  // started, so the full period begins now.
  const double now = Util::getCurTime();
  return start > 0 && start <= now ? start : start = now;
}
// With a period of 7200, a start 2000 seconds ago leaves 5200, and one 9000 seconds ago leaves 0.
// The upper bound matters when startOf sets a start slightly later than the time already read.
double remains(double& start, double period) {
  return std::clamp(period - (Util::getCurTime() - startOf(start)), 0.0, period);
}

void restart(double& start) {
  start = Util::getCurTime();
  save();
}

}  // namespace

std::string getSwitch(std::string_view key) {
  const auto found = remote().find(key);
  return found == remote().end() ? "EMPTY" : found->second;
}

void setSwitch(std::string_view key, std::string_view value) { remote()[std::string(key)] = value; }

bool isShowLottery() { return isOn("SWITCH_LOTTERT_SHOW"); }
bool isShowRMBPay() { return switches().platform != "ios" || isOn("SWITCH_RMB_SHOW"); }
bool isOpenningJump() { return isOn("VIDEO_IGNORE_SWITCH"); }
bool isLoadingClick() { return !switches().DEBUG_USER && isOn("LOADING_IGNORE_SWITCH"); }
// Unlike in isOn, a switch that was never set means yes, since "EMPTY" isn't "0".
bool isShowOnsalePkg() { return switches().DEBUG_USER || getSwitch("ONSALE_PKG_SWITCH") != "0"; }

bool isAppleReviewOn() {
  return switches().platform == "ios" && getSwitch("is_apple_review_on") == "1" &&
         getSwitch("apple_review_version") == Util::getVersion();
}

bool isShowVersionDetail() { return true; }
bool isAddVsOn() { return isParamOn("acvity_vs_switch") && today() % 2 == 0; }

// Asks "All", then the channel from getSP, then the one with the empty name, and takes the first
// that is on. If none is, "All" answers even though it is off, and 0 is the last resort.
double getOnlineCtrl(std::string_view key) {
  const engine::Value online = ports().net->onlineCtrl();
  // No value means that the search goes on. Online data hides the table: a channel that is present
  // online but off isn't looked up in CfgMgr. A table row that is on but lacks the key answers 0
  // and ends the search.
  const auto field = [&](std::string_view channel, bool always) -> std::optional<double> {
    if (online.has(channel)) {
      const engine::Value& row = online[channel];
      return always || row["is_on"].integer() == 1 ? std::optional(row[key].number()) : std::nullopt;
    }
    const OnlineParm* row = CfgMgr::getOnlineParms(channel);
    if (!row || !(always || row->is_on == 1)) return std::nullopt;
    const auto found =
        std::ranges::find(row->fields, key, [](const auto& f) { return std::string_view(f.first); });
    return found == row->fields.end() ? 0 : found->second;
  };
  for (const std::string& channel : {std::string("All"), getSP(), std::string()})
    if (const auto value = field(channel, false)) return *value;
  return field("All", true).value_or(0);
}

std::string getGiftpackKey(int number) {
  static constexpr const char* packs[] = {"42", "47", "46", "44", "45", "43"};
  return number >= 1 && number <= 6 ? packs[number - 1] : "";
}

// The daily keys get a period that starts and ends today, which is what makes their counters start
// over each day.
Period getAcvityTime(std::string_view key) {
  return key == "DayCharge" || key == "DayYBCost" ? Period{today(), today()} : Period{};
}

// A daily counter last written yesterday with 60 and some tiers claimed becomes 0 with all tiers
// open again, and that is saved at once.
int64_t getAcvityTongji(std::string_view key) {
  ShopPart::Spending& s = spending(key);
  const Period period = getAcvityTime(key);
  if (Util::isTimePeriod(s.time, period.start, period.end) < 0) {
    s = {today(), 0, {}};
    save();
  }
  return s.count;
}

void addAcvityTongji(std::string_view key, int64_t num) {
  const Period period = getAcvityTime(key);
  if (Util::isTimePeriod(today(), period.start, period.end) != 0) return;
  // Read before the day is stamped: this clears an old count first. Stamping today's date earlier
  // would make yesterday's sum pass as today's.
  const int64_t count = getAcvityTongji(key);
  spending(key).count = count + num;
  spending(key).time = today();
  save();
}

// Looks at the claim flag alone, not at whether the count reaches the tier; hasReachedTier joins
// the two. Tiers outside 1 to 10 can't be claimed.
bool getAcvityReward(std::string_view key, int tier) {
  return tier >= 1 && tier <= kFlags && spending(key).claimed[size_t(tier - 1)] == 0;
}

void setAcvityReward(std::string_view key, int tier) {
  if (tier < 1 || tier > kFlags) return;
  spending(key).claimed[size_t(tier - 1)] = 1;
  save();
}

bool hasTotalChargeGet() { return hasReachedTier("acvityCharge", "acvity_totalcharge_switch"); }
bool hasDayChargeGet() { return hasReachedTier("DayCharge", "acvity_daycharge_switch"); }
bool hasDayCostGet() { return hasReachedTier("DayYBCost", "acvity_daycost_switch"); }
bool hasStageGet() { return false; }
bool hasTimeAcvity() { return hasTotalChargeGet() || hasDayChargeGet() || hasDayCostGet() || hasStageGet(); }

bool hasVIPGet() {
  for (int level = 1; level <= VipManager::getVipLv(); ++level)
    if (VipManager::isVipReward(level)) return true;
  return false;
}

void addCostAmount(double price) {
  record().costAmount += price;
  addSingleCost(price);
}

double getCostAmount() { return record().costAmount; }

bool isInSingleTime() {
  Range sale = kLastSale;
  take(engine::Value(getSwitch("SINGLE_GIFT_TIME")), sale);  // "start#end", in seconds
  const double now = Util::getCurTime();
  return now > double(sale.low) && now < double(sale.high);
}

// The sum is saved before the notice goes out. Payments of 6 and 6 in the sale give 12, so the
// second one dispatches the notice, and so does each later payment in the sale.
void addSingleCost(double price) {
  if (!isInSingleTime()) return;
  record().signleCostAmount += price;
  saveNow(true);
  if (record().signleCostAmount < kSingleGiftFrom) return;
  engine::Value data;
  data.set("num", 1);
  tell::dispatch("SingleGiftNotice", std::move(data));
}

double getSingleCost() { return record().signleCostAmount; }
bool isSingleGiftGot() { return record().isSingleGiftGot; }

// Wider than what can be claimed: during the sale this is true with nothing spent, while
// claimSingleGift still asks for the full sum.
bool isSingleGiftOffered() {
  return !isSingleGiftGot() && (isInSingleTime() || getSingleCost() >= kSingleGiftFrom);
}

Rewards getSingleGift() { return {{"211240531", 1}}; }

// The condition reads the same flag that the transaction marks along with the gift, so a second
// claim is refused.
bool claimSingleGift() {
  return bool(Transaction("single_gift")
                  .need(!isSingleGiftGot() && getSingleCost() >= kSingleGiftFrom, "还不能领取")
                  .give(getSingleGift())
                  .mark([](SaveRecord& record) { record.isSingleGiftGot = true; })
                  .paid()
                  .commit());
}

// The fallbacks are in seconds, five hours here and two hours below, and serve when the constant
// has no row or no time.
double getPubShopRefreshTime() { return timeOf(7, 18000); }
double getHonorRefreshTime() { return timeOf(6, 7200); }
double getVitTime() { return timeOf(6, 7200); }
int64_t getPubShopRefreshNeedDB() { return priceOf(2, 5, "2100"); }
int64_t getHonorRefreshNeed() { return priceOf(4, 8, "4200"); }
double getPubShopRefreshStartTime() { return startOf(record().pubShopCountStartTime); }
double getHonorRefreshStartTime() { return startOf(record().HonorCountStartTime); }
double getPubShopRefreshRemainsTime() {
  return remains(record().pubShopCountStartTime, getPubShopRefreshTime());
}
double getHonorRefreshRemainsTime() { return remains(record().HonorCountStartTime, getHonorRefreshTime()); }
void resetPubShopRefreshStartTime() { restart(record().pubShopCountStartTime); }
void resetHonorRefreshStartTime() { restart(record().HonorCountStartTime); }
const std::vector<int>& getPubShopData() { return record().pubShopData; }
const std::vector<int>& getHonorShopData() { return record().honorShopData; }

void setPubShopData(std::vector<int> rows) {
  record().pubShopData = std::move(rows);
  save();
}

void setHonorShopData(std::vector<int> rows) {
  record().honorShopData = std::move(rows);
  save();
}

}  // namespace game::GameDataMgr
