// Putting on the powers of worn equipment (fighter/worn.h), when the player's role is built; and what the
// role asks single ones.
#pragma once
#include <array>

#include "game/battle/fighter/character.h"

namespace game {

class Player;

namespace Powers {

void install(Player& role);  // all that she wears
// One, by the name that equipment gives it, with the numbers of such an item. An unknown one is passed over.
void putOn(CharacterBase& role, std::string_view name, std::array<double, 5> a, std::array<double, 5> b);

struct Ranling {
  bool can = false;
  double life = 0;
};
Ranling checkRanling(const CharacterBase& role, double magic);  // pays a skill with life
bool hasRanling(const CharacterBase& role);
double baihua(const CharacterBase& role);  // share that food heals besides
bool tellsFullBag(CharacterBase& role);    // once, until the bag has grown

}  // namespace Powers
}  // namespace game
