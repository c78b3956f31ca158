/*
 * Answers who the player and the device are: the shell tells what the system knows, the switches
 * give the platform and the built-in version, the store holds what earlier runs left. Ids, login
 * mode and the record's name are written by keep and flushed at once. The password goes through a
 * Saver of its own instead, and the record's name is also held in memory, which is what
 * getDataFileName reads.
 */
#include "game/core/identity.h"

#include <algorithm>
#include <charconv>

#include "engine/system/files.h"
#include "engine/system/http.h"
#include "engine/system/saver.h"
#include "engine/system/shell.h"
#include "engine/system/store.h"
#include "game/core/switches.h"
#include "game/core/texts.h"

namespace game::Util {
namespace {

constexpr const char* kEmpty = "EMPTY";
constexpr const char* kPassword = "password";
constexpr const char* kOldPassword = "PASSWORD";  // among the settings

// A missing key and a stored "EMPTY" both give nullopt, so writing "EMPTY" forgets a value. An
// empty text still counts as a value.
std::optional<std::string> stored(std::string_view key) {
  const std::string value = engine::store().text(key, kEmpty);
  return value == kEmpty ? std::nullopt : std::optional(value);
}

void keep(std::string_view key, std::string_view value) {
  engine::store().erase(key);  // so that it is written even if another game has changed it meanwhile
  engine::store().set(key, value);
  engine::store().flush();
}

// Whose record this game writes. The settings name it, too, but a second game on them may have another.
std::string& dataFile() {
  static std::string name;
  return name;
}

engine::Saver passwordFile() { return {kPassword, buildSetting("recordKey")}; }

std::string orUnknown(std::string value) { return value.empty() ? "unkown" : value; }

}  // namespace

std::string getPlatformName() { return switches().platform; }
std::string getChannel() { return switches().platform == "android" ? "android" : "unknow"; }
std::string getAppId() { return getChannel() == "android" ? "android_velkor" : "velkor"; }
std::string getVersion() { return orUnknown(engine::shell().appVersion()); }
std::string getChannelId() { return orUnknown(engine::shell().channelId()); }
std::string getCodeVersion() { return stored("CODEVERSION").value_or(switches().CONFIG_CODEVERSION); }

bool isNewer(std::string_view version, std::string_view than) {
  // Parts are compared as numbers: for "2.0.10" and "2.0.2" the first two tie, then 10 > 2 answers
  // true. A missing part counts as 0, so neither of "2.0" and "2.0.0" is newer.
  while (!version.empty() || !than.empty()) {
    int part[2] = {};
    int* next = part;
    for (std::string_view* text : {&version, &than}) {
      const std::string_view digits = text->substr(0, text->find('.'));
      std::from_chars(digits.data(), digits.data() + digits.size(), *next++);
      // Drops the part with its dot; the last part has none, so min keeps the cut within the text.
      text->remove_prefix(std::min(digits.size() + 1, text->size()));
    }
    if (part[0] != part[1]) return part[0] > part[1];
  }
  return false;
}

std::string getDeviceId() {
  // An empty stored id counts as none, and a new one is made and stored in its place.
  if (const auto id = stored("DEVICEID"); id && !id->empty()) return *id;
  std::string id = engine::shell().deviceId();
  if (id.empty()) id = genID(32);
  keep("DEVICEID", id);
  return id;
}

std::string getDeviceName() { return engine::shell().deviceName(); }
std::string getOSVersion() { return engine::shell().systemVersion(); }

std::string getDeviceRam() {
  const int megabytes = engine::shell().memoryMegabytes();
  return megabytes > 0 ? std::to_string(megabytes) : "unkown";
}

bool hasNetWork() { return engine::hasNetwork(); }

std::optional<std::string> getAccountId() { return stored("ACCOUNTID"); }
void setAccountId(std::string_view id) { keep("ACCOUNTID", id); }
std::string getPassword() {
  // Once it lay open, in either of two places.
  const std::string open = stored(kOldPassword).value_or(engine::files().readWritable(kPassword));
  if (open.empty()) return passwordFile().load().value_or("");
  // Moves the open copy into the sealed file. If sealing fails, the open copy stays and the next
  // call tries again.
  setPassword(open);
  return open;
}

void setPassword(std::string_view password) {
  if (password.empty())
    passwordFile().remove();
  else if (!passwordFile().save(password))
    return;
  // Reached only once the password is sealed or none is wanted; clearing the open copies earlier
  // could lose the only one.
  engine::files().remove(kPassword);
  engine::store().erase(kOldPassword);
}

std::string getLoginMode() { return stored("LOGINMODE").value_or("YOUKE"); }
void setLoginMode(std::string_view mode) { keep("LOGINMODE", mode); }
std::optional<std::string> getDataFileName() {
  return dataFile().empty() ? std::nullopt : std::optional(dataFile());
}
void setDataFileName(std::string_view name) {
  // "EMPTY" clears the name in memory too, so that getDataFileName answers nullopt.
  dataFile() = name == kEmpty ? "" : name;
  keep("DATAFILENAME", name);
}
int getEnterGameTime() { return int(engine::store().whole("enter_game_time")); }
void countEnterGameTime() { engine::store().set("enter_game_time", getEnterGameTime() + 1); }

std::string getFakeId(std::string_view platform) {
  const std::string key = std::string(platform) + "FAKEID";
  if (const auto id = stored(key)) return *id;
  const std::string id = std::string(platform) + genID(16);
  keep(key, id);
  return id;
}

}  // namespace game::Util
