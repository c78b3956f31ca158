// Logging in with an account of another platform. Where that has no login of its own, an id that this device
// made once stands for the account.
#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace game {

// "QQ", "WX" or a channel. Answers who it is, in a later frame; empty when the player went back.
void platformLogin(std::string_view mode, std::function<void(const std::string& account)> answer);
// A channel's package: through the channel's own login where it has one, else by the device itself, which
// gives the same account every time.
void getChannelLoginKey(std::string_view channel, std::function<void(const std::string& account)> answer);
void bindThirdBegin(std::string_view mode);  // binds this player's record to that account

}  // namespace game
