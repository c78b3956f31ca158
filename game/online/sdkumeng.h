// Switches and numbers that the operators set while the game runs. Every question asks the service anew.
#pragma once
#include <string>
#include <string_view>

#include "engine/base/value.h"

namespace game::SDKUmeng {

// By the key's own spelling. A switch is on for "1" alone; numbers and texts have a fallback for what nobody
// set.
bool isOn(std::string_view key);
double number(std::string_view key, double fallback);
std::string text(std::string_view key);

bool isCanPlayVideo();
int getPlayVideoReward();
int getPlayVideoExtraTimes();
int getPlayVideoExtraReward();
bool isAdShow();
int getAdShowNeedTimes();
bool isPopGiftPackInShop();
bool isPopGiftPackInHall();
bool isPopGiftPackInEndMission();  // due after every so many battles; a "yes" begins a new count
bool isShowRank();
int getCommentType();  // 0: don't ask for a review
int getCommentReward();
engine::Value getOnlineCtrl();

int getShareReward();
std::string getServiceInfo();
bool isShowGameNotice();
std::string getGameNotice();
bool isShowShare();
bool isShowLoginReward();
bool isShowExchange();
bool isVerifyArchive();
bool isShowBanner();
void showBanner(bool istop = false);
void hideBanner();
bool isGiftPackBackOn(std::string_view id);
int getGiftPackBack(std::string_view id);

}  // namespace game::SDKUmeng
