// The gift of a letter: its code is redeemed, and what it gives is granted and saved. The service marks or
// drops the letter only when it holds the record that lists the gift: a player who goes on from an older one
// finds it waiting again. Whatever gets lost on the way, the gift is given once.
#pragma once
#include <functional>
#include <string>

#include "game/core/reward.h"
#include "game/player/mails.h"

namespace game {

enum class GiftKind { None, Friend, Family };  // the last two always bring the same
GiftKind giftKindOf(const GameDataMgr::Mail& mail);
const Rewards& fixedGift(GiftKind kind);

enum class Claim {
  Given,     // `things` are to be shown; none for goods of the mall and for what was given before
  Refused,   // by the service
  NoRoom,    // the player has been told; it waits
  NoAnswer,  // may be tried again
};
void claimMail(const GameDataMgr::Mail& mail, std::function<void(Claim, const Rewards& things)> done);
void dropMail(const GameDataMgr::Mail& mail, std::function<void(bool good)> done);  // by the service

}  // namespace game
