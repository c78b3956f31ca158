// Putting on what lies in the bag, and taking it off. Five places: clothes, a weapon and three decorations;
// the first two are never empty.
#pragma once
#include "game/player/store.h"
#include "game/player/transaction.h"

namespace game::Wearing {

enum Slot { kNone = 0, kClothes, kWeapon, kDecor1, kDecor2, kDecor3 };

ItemId wornIn(int slot);  // "-1" where nothing is worn
// The place that a piece takes: the chosen one when it fits there, else that of its kind, for a decoration
// the first free one. What fits nowhere stays at the chosen place, where it is refused.
int slotFor(const ItemId& id, int chosen = kNone);

struct Outcome : Transaction::Outcome {
  bool unlearnt = false;  // the weapon's school was not studied yet
};
Outcome wear(const ItemId& id, int slot);           // a weapon brings the three skills of its school
bool canWearSkill(std::string_view skill);          // owned, of the worn weapon's school, and not worn yet
bool wearSkill(std::string_view skill, int place);  // 1 to 3, also when that weapon is taken up again
bool takeOff(int slot);                             // decorations only
bool hasTwin(const ItemId& id);                     // a decoration to be worn once, and one is worn

// Above 0: with it she has more attack or life than with what is worn, and she may use it; below 0: less.
int compare(const ItemId& id, const SaveRecord& owner = GameDataMgr::record());

}  // namespace game::Wearing
