// What the tavern's events ask of the player, and what a choice in them does to him: one deal, saved once.
#pragma once
#include "game/core/tables/tavern.h"
#include "game/player/store.h"

namespace game::PubEvents {

// The second chapter's boss has fallen and the letter isn't delivered, which opens the third chapter. In the
// hard mode that one opens by itself.
bool isThirdChapterDue();
bool checkConditions(const Rewards& ids);  // all of them; their counts don't matter
bool checkConditionById(const ItemId& id);
bool isTime(const Rewards& after, const Rewards& until);  // the ones are won, and the others aren't yet
bool isDue(const PubEvent& event);  // its conditions hold, and what it speaks of has happened

struct Outcome {
  Rewards got;            // to be shown
  Texts buffs;            // what each of them says of itself
  bool isUnpaid = false;  // something was for sale and he lacked the money: he got none of it
};
// A cost that can't be paid takes nothing, and all else still happens; but goods, special gifts and buffs
// that a price stands beside are only for who has paid it.
Outcome apply(const PubEventResult& result);

}  // namespace game::PubEvents
