/*
 * Sends an operation as a record with a single key and hands on the part of the answer that
 * belongs to it. callNetFunction does the wrapping and unwrapping; the functions in nf::first only
 * supply the fields, mostly by way of device. Registering, looking up the user and scores go to
 * the address of the old leaderboard, saving and loading to the main one.
 */
#include "game/online/firstgeneration.h"

#include "engine/system/cipher.h"
#include "game/core/identity.h"
#include "game/core/switches.h"
#include "game/core/texts.h"
#include "game/online/savesync.h"
#include "game/player/session.h"

namespace game {

using engine::Owner;
using engine::Value;
using HttpClient::Answer;
using Fields = Value::Map;

void HttpClient::callNetFunction(std::string_view name, Fields fields, Owner owner, Answer callback,
                                 const std::string& address) {
  // A copy, because the answer comes later, when the text behind `name` may be gone.
  const std::string key(name);
  const auto unwrap = [key, callback = std::move(callback)](const Reply& answer) {
    if (!callback) return;
    // For "getUserData" this tries "getUserDataResponse", then "getUserDataRes". The first that
    // holds a map wins.
    for (const char* ending : {"Response", "Res"})
      if (const Value& inner = answer[key + ending]; inner.isMap()) return callback({inner, true});
    debugLog("error:" + answer["code"].text());
    // A failure comes in the same shape as an answer, so callers need to look at "code" only.
    callback(Value(Fields{{"code", NO_NET}}));
  };
  netCall(address.empty() ? getMainUrl() : address, Fields{{key, std::move(fields)}}, std::move(owner),
          unwrap, true);
}

std::string HttpClient::getLeadBoardURL() {
  // Without a setting of its own the leaderboard shares the main address.
  const std::string set = buildSetting("leaderboardAddress");
  return set.empty() ? getMainUrl() : set;
}

namespace nf::first {
namespace {

Fields device(Fields more = {}) {
  Fields fields{
      {"gid", Util::getAppId()}, {"uid", Util::getDeviceId()}, {"platform", Util::getPlatformName()}};
  fields.insert(fields.end(), more.begin(), more.end());
  return fields;
}

// Writes to the log how it went, then hands the answer on.
Answer told(const char* good, const char* bad, Answer callback) {
  // What is returned is never empty, even when `callback` is. That matters because callNetFunction
  // drops an answer without a callback, and then nothing would be logged. `good` and `bad` are
  // kept as pointers and must outlive the request, as literals do.
  return [good, bad, callback = std::move(callback)](const HttpClient::Reply& answer) {
    debugLog(answer["code"].integer() == 1 ? good : bad);
    if (callback) callback(answer);
  };
}

}  // namespace

void registerUser(Owner owner, Answer callback) {
  // A player without a name is registered as "侠客" and a generated id. That name is only sent, not
  // written to her record here.
  const std::string name = GameDataMgr::getNickName();
  HttpClient::callNetFunction("register",
                              device({{"userName", name.empty() ? "侠客" + Util::genID(4) : name}}),
                              std::move(owner), std::move(callback), HttpClient::getLeadBoardURL());
}

void selectUser(Owner owner, Answer callback) {
  HttpClient::callNetFunction("selectUser", device(), std::move(owner), std::move(callback),
                              HttpClient::getLeadBoardURL());
}

void saveUserData(Owner owner, Answer callback) {
  const std::string data = pack(GameDataMgr::record());
  // Device, app, platform, secret and data, in exactly this order, which is not the order of the
  // fields in device. The signature covers the same `data` string that is sent, so pack must not
  // be called a second time for it.
  const std::string sign = engine::md5(Util::getDeviceId() + Util::getAppId() + Util::getPlatformName() +
                                       buildSetting("apiSecret") + data);
  HttpClient::callNetFunction("saveUserData", device({{"data", data}, {"sign", sign}}), std::move(owner),
                              told("保存成功", "保存失败", std::move(callback)));
}

void getUserData(Owner owner, Answer callback) {
  HttpClient::callNetFunction("getUserData", device(), std::move(owner),
                              told("获取成功", "获取失败", std::move(callback)));
}

void addRankData(Owner owner, Answer callback, std::string_view ranking, int64_t score) {
  // The device fields stand inside the entry here, not beside "dataArray". The list holds one
  // score per call.
  const Value::List entries{device({{"rankName", ranking}, {"isMore", false}, {"score", score}})};
  HttpClient::callNetFunction("addRankData", {{"dataArray", entries}}, std::move(owner), std::move(callback),
                              HttpClient::getLeadBoardURL());
}

}  // namespace nf::first
}  // namespace game
