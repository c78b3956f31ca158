/*
 * Gives the screens shared access to two kinds of state: the Session object, which is gone when
 * the program ends, and a few fields of the saved record. The record's setters here change it in
 * memory and leave saving to the caller, except for the nickname, which asks for a save itself.
 * The last functions derive the login type and the channel checks from the platform and the
 * package's channel.
 */
#include "game/player/session.h"

#include "engine/system/shell.h"
#include "game/core/gametime.h"
#include "game/core/identity.h"

namespace game::GameDataMgr {

// Built on the first call and alive until the program ends, so references to it stay valid.
Session& session() {
  static Session session;
  return session;
}

int getGameMode() { return session().game_mode; }
void setGameMode(int mode) { session().game_mode = mode; }
int getGamePlace() { return session().game_place; }
void setGamePlace(int place) { session().game_place = place; }
HubPage getMissionOpenLayerIndex() { return session().mission_layer_index; }
void setMissionOpenLayerIndex(HubPage page) { session().mission_layer_index = page; }
std::string getTimeLimitMapLayerTag() { return session().timeLimitMapLayerTag; }
void setTimeLimitMapLayerTag(std::string_view tag) { session().timeLimitMapLayerTag = tag; }
bool isOpenHardMode() { return session().is_open_hard_mode; }
void setOpenHardMode(bool on) { session().is_open_hard_mode = on; }
bool isNeedRemindJJC() { return session().remind_jjc; }
void setJJCRemindStatus(bool on) { session().remind_jjc = on; }
bool isCalcDamage() { return session().calcdmg; }
void setCalcDamage(bool on) { session().calcdmg = on; }
int64_t getJJCMaxDmg() { return session().jjcmaxdmg; }
void setJJCMaxDmg(int64_t damage) { session().jjcmaxdmg = damage; }

int getPlayVideoTimes() { return session().videoTimes; }
void addPlayVideoTimes() { ++session().videoTimes; }
void clearPlayVideoTimes() { session().videoTimes = 0; }
int getInLevelTimesForAd() { return session().inLevelTimes; }
int getInLevelTimesForPack() { return session().inLevelTimes4pack; }

// One entry feeds both counters, but each is cleared on its own: after three entries, clearing the
// one for ads leaves 3 for the pack.
void addInLevelTimes() {
  ++session().inLevelTimes;
  ++session().inLevelTimes4pack;
}

void clearnLevelTimesForAd() { session().inLevelTimes = 0; }
void clearnLevelTimesForPack() { session().inLevelTimes4pack = 0; }

void setCanPopupComment(bool on) { session().popocomment = on; }
// Needs both: the session allows it and the record holds no comment yet. Once recordComment has
// run, no session setting brings it back.
bool isCanPopupComment() { return !record().comment && session().popocomment; }
void recordComment() { record().comment = true; }
bool getRecordComment() { return record().comment; }
void recordCommentTime() { session().commenttime = Util::getCurLocalTime(); }
// Empty until recordCommentTime has run, and again after clearCommentTime.
std::optional<double> getCommentTime() { return session().commenttime; }
void clearCommentTime() { session().commenttime.reset(); }

// The presence of the key decides, not the stored value.
bool isGetBox(std::string_view mission) { return record().box.contains(std::string(mission)); }
void recordGetBox(std::string_view mission) { record().box[std::string(mission)] = true; }
int64_t getJJCTopDamage(const SaveRecord& userdata) { return userdata.jjc_top_dmg; }
// Overwrites without comparing, so a caller who wants the highest value must check first.
void setJJCTopDamage(int64_t damage) { record().jjc_top_dmg = damage; }
std::string getNickName(const SaveRecord& userdata) { return userdata.nickName; }

void setNickName(std::string_view name) {
  record().nickName = name;
  save();
}

std::string getLocalUUID() { return record().uuid; }
std::string getLocalInviteId() { return record().invite_code; }

// Only Android asks the shell for its channel. Any platform other than the two named ones answers
// "windows".
std::string getSP() {
  const std::string platform = Util::getPlatformName();
  if (platform == "android") return engine::shell().channelType();
  return platform == "ios" ? platform : "windows";
}

bool isAndroidChannelPack() {
  if (Util::getPlatformName() != "android") return false;
  // The test pack counts as a channel pack whatever its channel type says.
  return isChannelTestPack() || (getSP() != "taptap" && getSP() != "taptap_testing");
}

bool isChannelTestPack() { return Util::getChannelId() == "ORVO21000"; }

// Whatever has no login of its own falls back to the device, iOS and computers included.
int getLoginType() {
  if (getSP() == "taptap") return LOGIN_MODE_TAPTAP;
  return getSP() == "qq_yyb" ? LOGIN_MODE_YSDK : LOGIN_MODE_DEVICE;
}

bool isIPPayPackage() { return getSP() == "gg"; }
std::string getQD() { return ""; }

}  // namespace game::GameDataMgr
