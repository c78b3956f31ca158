// What the operator switches on and off, what spending earns, and the clocks of the two shops that redraw
// their goods.
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

std::string getSwitch(std::string_view key);  // "EMPTY" until the service told it
void setSwitch(std::string_view key, std::string_view value);
bool isShowLottery();
bool isShowRMBPay();
bool isOpenningJump();
bool isLoadingClick();
bool isShowOnsalePkg();
bool isAppleReviewOn();
bool isShowVersionDetail();
bool isAddVsOn();
double getOnlineCtrl(std::string_view key);
std::string getGiftpackKey(int number);  // "42" to "47", empty for others

struct Period {
  int64_t start = 0, end = 0;  // days as numbers of eight digits; 0 and 0 is always
};
Period getAcvityTime(std::string_view key);  // "acvityCharge", "DayCharge", "DayYBCost"
int64_t getAcvityTongji(std::string_view key);
void addAcvityTongji(std::string_view key, int64_t num);
bool getAcvityReward(std::string_view key, int tier);  // true while it can still be claimed
void setAcvityReward(std::string_view key, int tier);
bool hasTotalChargeGet();
bool hasDayChargeGet();
bool hasDayCostGet();
bool hasStageGet();
bool hasTimeAcvity();
bool hasVIPGet();

void addCostAmount(double price);
double getCostAmount();
bool isInSingleTime();  // the sale; operators set its time with the switch "SINGLE_GIFT_TIME"
void addSingleCost(double price);
double getSingleCost();
bool isSingleGiftGot();
inline constexpr double kSingleGiftFrom = 11;  // yuan spent in the sale that earn its gift
bool isSingleGiftOffered();                    // in the sale, and afterwards to whoever has earned it
Rewards getSingleGift();
bool claimSingleGift();  // once; false when it isn't earned

double getPubShopRefreshTime();
double getHonorRefreshTime();
double getVitTime();
int64_t getPubShopRefreshNeedDB();
int64_t getHonorRefreshNeed();
double getPubShopRefreshStartTime();
double getHonorRefreshStartTime();
double getPubShopRefreshRemainsTime();
double getHonorRefreshRemainsTime();
void resetPubShopRefreshStartTime();
void resetHonorRefreshStartTime();
const std::vector<int>& getPubShopData();
const std::vector<int>& getHonorShopData();
void setPubShopData(std::vector<int> rows = {});
void setHonorShopData(std::vector<int> rows = {});

}  // namespace game::GameDataMgr
