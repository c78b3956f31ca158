/*
 * Turns the service's answer into Info and gives the rewards that follow from it. The service
 * tells who came and at what level; what was already given stands in the save record, and both
 * takes look there first. takeWelcome does not see Info, so its caller has to check isInvited.
 */
#include "game/player/invites.h"

#include <algorithm>

#include "engine/base/utf8.h"
#include "game/player/playerlevel.h"
#include "game/player/transaction.h"

namespace game::Invites {
namespace {

constexpr int64_t kWelcome = 300;
// Stored in the saves: another word would let the welcome be taken once more.
constexpr const char* kWelcomed = "invited";  // among the things that were given once
constexpr size_t kLongestName = 30;
constexpr int kHighest = 100;

}  // namespace

std::optional<Info> read(const engine::Value& answer) {
  if (answer["errorcode"].integer(-1) != 0) return std::nullopt;
  Info info;
  info.invite_code = answer["invite_code"].text();
  info.isInvited = answer["invitordata"]["state"].integer() == 1;
  info.inviter = engine::utf8::part(answer["invitordata"]["name"].text(), 0, kLongestName);
  for (const engine::Value& entry : answer["inviteddata"].items()) {
    const Friend who{entry["uuid"].text(), engine::utf8::part(entry["name"].text(), 0, kLongestName),
                     int(entry["lvl"].integer())};
    // One bad entry rejects the whole answer: a level of 0 or 101 is enough.
    if (who.uuid.empty() || who.lvl < 1 || who.lvl > kHighest) return std::nullopt;
    info.friends.push_back(who);
  }
  return info;
}

// Taken is asked first, or a tier already given would show as Open. A friend at level 12 has the
// tiers 1 and 10 Open and 20 Ahead.
State stateOf(const Friend& who, const Tier& tier) {
  if (PlayerDataManager::getInviteStatus(who.uuid, tier.lvl)) return State::Taken;
  return who.lvl >= tier.lvl ? State::Open : State::Ahead;
}

std::optional<Rewards> takeTier(const Friend& who, const Tier& tier) {
  if (stateOf(who, tier) != State::Open) return std::nullopt;
  const Rewards prize{{GameDataMgr::ID_YB, tier.money}};
  Transaction("friend_lvlup")
      .give(prize)
      .mark([&](SaveRecord&) { PlayerDataManager::recordInviteStatusData(who.uuid, tier.lvl); })
      .commit();
  return prize;
}

std::optional<Rewards> takeWelcome() {
  const Texts& given = GameDataMgr::record().deliveredOrders;
  if (std::ranges::find(given, kWelcomed) != given.end()) return std::nullopt;
  const Rewards prize{{GameDataMgr::ID_YB, kWelcome}};
  Transaction("invite_friend")
      .give(prize)
      .mark([](SaveRecord& own) { own.deliveredOrders.emplace_back(kWelcomed); })
      .paid()
      .commit();
  return prize;
}

}  // namespace game::Invites
