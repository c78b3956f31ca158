/*
 * Answers the game's questions about switches, numbers and texts that the operators set. Each such
 * answer starts at getOnlineConfig, which asks the shell anew and keeps nothing, so two calls in a
 * row may differ. isOn, number and text read the raw parameter; the named functions add a key, a
 * fallback and sometimes a test of platform or version.
 */
#include "game/online/sdkumeng.h"

#include "engine/system/shell.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/player/session.h"

namespace game::SDKUmeng {
namespace {

// While this is true, isOnHere leaves out the version test, and the questions about films, adverts
// and banners answer no without reading their switches.
constexpr bool isAndroid = true;  // on every platform: neither films nor adverts

std::string getOnlineConfig(std::string_view key) {
  return engine::shell().onlineParameter(std::string(key));
}

// Compared as texts, so that "2.0.9" is above "2.0.10".
bool isVersionAllowed() {
  const std::string online = getOnlineConfig("version"), own = Util::getVersion();
  return !online.empty() && !own.empty() && online >= own;
}

// Elsewhere a package that is newer than the operators know shows less.
bool isOnHere(std::string_view key) { return (isAndroid || isVersionAllowed()) && isOn(key); }

}  // namespace

// Exactly "1" is on; "true", "01" or an empty text is off.
bool isOn(std::string_view key) { return getOnlineConfig(key) == "1"; }
double number(std::string_view key, double fallback) {
  return engine::Value(getOnlineConfig(key)).number(fallback);
}
std::string text(std::string_view key) { return getOnlineConfig(key); }

bool isCanPlayVideo() { return !isAndroid && isOn("video_switch"); }
// The cast cuts fractions off, here as in the other whole numbers: "99.9" gives 99.
int getPlayVideoReward() { return int(number("video_reward", 100)); }
int getPlayVideoExtraTimes() { return int(number("video_reward_extra_times", 10)); }
int getPlayVideoExtraReward() { return int(number("video_reward_extra", 10)); }
bool isAdShow() { return !isAndroid && isOn("ad_switch"); }
int getAdShowNeedTimes() { return int(number("ad_show_times", 1)); }
bool isPopGiftPackInShop() { return isOn("gift_inshop_switch"); }
bool isPopGiftPackInHall() { return isOn("gift_inhall_switch"); }

// Asking changes the count, so ask once for each chance to show the pack. With the parameter at 3,
// a count of 2 gives false and stays; a count of 3 is cleared and gives true. Unset, zero or
// negative never shows it.
bool isPopGiftPackInEndMission() {
  const double every = number("gift_inendlevel_switch", 0);
  if (every <= 0 || GameDataMgr::getInLevelTimesForPack() < every) return false;
  GameDataMgr::clearnLevelTimesForPack();
  return true;
}

bool isShowRank() { return isOn("rank_switch"); }
// Unlike the notices, this takes the version test on every platform; 0 also stands for a version
// that fails it.
int getCommentType() { return isVersionAllowed() ? int(number("comment_type", 0)) : 0; }
int getCommentReward() { return 200; }

int getShareReward() { return int(number("share_reward", 0)); }
std::string getServiceInfo() { return text("service_content"); }
bool isShowGameNotice() { return isOnHere("notice_switch"); }
std::string getGameNotice() { return text("notice_content"); }
bool isShowShare() { return isOnHere("share_swicth"); }
bool isShowLoginReward() { return isOnHere("login_switch"); }
bool isShowExchange() { return isOnHere("exchange_switch"); }
bool isVerifyArchive() { return isOn("verify_archive_switch"); }

bool isShowBanner() { return !isAndroid && isOn("ad_banner_switch"); }
void showBanner(bool) {
  if (isShowBanner()) engine::shell().advertBanner(true);
}
void hideBanner() {
  if (isShowBanner()) engine::shell().advertBanner(false);
}

// Gives an empty Value on other platforms and for a text that can't be parsed, so the caller needs
// no error path.
engine::Value getOnlineCtrl() {
  if (switches().platform != "android") return {};
  return engine::Value::parse(getOnlineConfig("online_ctrl")).value_or(engine::Value());
}

// Other ids than these five are off without a question to the service. For "43" the key is
// "gift_43_switch".
bool isGiftPackBackOn(std::string_view id) {
  for (const char* pack : {"43", "44", "45", "46", "47"})
    if (id == pack) return isOn("gift_" + std::string(id) + "_switch");
  return false;
}

// Doesn't look at the pack's switch: isGiftPackBackOn is a separate question.
int getGiftPackBack(std::string_view id) { return int(number("gift_" + std::string(id) + "_back", 0)); }

}  // namespace game::SDKUmeng
