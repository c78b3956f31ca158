// The four schools of weapons, a row each. What a single place asks about a school stands in that place.
#pragma once
#include <span>
#include <string_view>

#include "game/core/itemid.h"

namespace game {

struct School {
  enum Number { Sword = 1, Blades, Spear, Bow, Last = Bow };
  Number number;
  int weapons, skills;          // how the ids of its weapons and of its skills begin
  const char* folder;           // of her skeletons
  const char *book, *fragment;  // to learn it from; "" for the sword, which everybody knows
  const char* ultimate;         // a skill
  int firstStep;                // her combos: the skill of the first blow on the ground, in the air ten later
  int ground, air;              // how many blows
  int plunge;  // the one in the air that repeats until she lands; the next is the landing blow
};

std::span<const School> schools();
const School& schoolOf(int number);            // the sword's for a number that no school has
const School* schoolOf(const ItemId& weapon);  // nullptr, as below, for what belongs to none
const School* schoolOfSkill(std::string_view id);
const School* schoolOfBook(const ItemId& book);

}  // namespace game
