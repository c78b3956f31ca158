// Who and where: platform, channel, versions, the device's id and the account that this device remembers.
#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace game::Util {

std::string getPlatformName();
std::string getChannel();
std::string getAppId();
std::string getVersion();
std::string getChannelId();
std::string getCodeVersion();                                   // of the last update, else the built-in one
bool isNewer(std::string_view version, std::string_view than);  // "2.0.10" is newer than "2.0.2"
std::string getDeviceId();                                      // made once and stored
std::string getDeviceName();
std::string getOSVersion();
std::string getDeviceRam();
bool hasNetWork();

// Remembered by this device. The account key never enters the record that is uploaded.
std::optional<std::string> getAccountId();
void setAccountId(std::string_view id);  // "EMPTY" forgets it
std::string getPassword();               // kept sealed, as the record is
void setPassword(std::string_view password);
std::string getLoginMode();  // "YOUKE" guest, "SELFACCOUNT", "WX", "QQ" or a channel
void setLoginMode(std::string_view mode);
std::optional<std::string> getDataFileName();
void setDataFileName(std::string_view name);
int getEnterGameTime();  // how often the game reached the login scene
void countEnterGameTime();

// Ids that stand for an account where no platform login exists; made once for each platform: "WX", "QQ",
// "CHANNEL".
std::string getFakeId(std::string_view platform);

}  // namespace game::Util
