// Friends who came by the player's invitation, and what both get for it. The service keeps who invited whom;
// the record lists what was given.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/value.h"
#include "game/core/reward.h"

namespace game::Invites {

inline constexpr int kMostFriends = 10;

struct Friend {
  std::string uuid, name;
  int lvl = 1;
};
struct Info {
  std::string invite_code;  // the player's own
  bool isInvited = false;   // by somebody
  std::string inviter;
  std::vector<Friend> friends;
};
std::optional<Info> read(const engine::Value& answer);  // nothing when it failed or makes no sense

struct Tier {
  int lvl;  // that the friend needs
  int64_t money;
};
inline constexpr Tier kTiers[] = {{1, 10}, {10, 50}, {20, 100}, {30, 150}, {40, 200}};
enum class State { Ahead, Open, Taken };
State stateOf(const Friend& who, const Tier& tier);
std::optional<Rewards> takeTier(const Friend& who, const Tier& tier);

// For having entered a friend's code: once, however often the service says that it was done.
std::optional<Rewards> takeWelcome();

}  // namespace game::Invites
