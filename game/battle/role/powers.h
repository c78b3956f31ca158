// The powers of worn equipment. A power is a small struct that exists while its item is worn: it takes the
// item's numbers when it is put on, and answers the moments of a fight that concern it.
//
//   struct Xixi : Power {  // magic for each hit
//     void strikes(CharacterBase& me, CharacterBase&, const SkillRecord&) override { me.addMp(b[1]); }
//   };
//   {"xixiAttack", power<Xixi>}
//
//   powerstats.cpp   a buff with the item's numbers, for as long as the fight lasts
//   powerhits.cpp    what happens when the wearer strikes or is struck
//   powerevents.cpp  around her, with time, on kills, combos, gas, casts and finds
#pragma once
#include <array>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "game/battle/fighter/character.h"

namespace game {

template <class P>
P* wornPower(const Attacker& c) {
  if (!c.eq) return nullptr;
  for (const auto& power : c.eq->powers)
    if (auto* found = dynamic_cast<P*>(power.get())) return found;
  return nullptr;
}

// --- the tables of powers, by the names that equipment gives them
struct PowerName {
  const char* name;
  std::unique_ptr<Power> (*make)();
};
template <class P>
std::unique_ptr<Power> power() {
  return std::make_unique<P>();
}
std::span<const PowerName> hitPowers();  // in the order in which they work on a hit
std::span<const PowerName> eventPowers();
std::vector<std::string> statPowerNames();
std::unique_ptr<Power> statPower(std::string_view name);  // none for another's name
std::vector<std::string> powerNames();                    // all
void addPowerPeriods();                                   // of the buffs that some bring along, once at start
void addGuards();                                         // the one among them that stops hits

// --- what they use
// The buff that carries a power's number; it comes when it is first asked for.
HeldBuff& carrier(CharacterBase& c, std::string_view buff);
// Its number now; the next hit sums anew.
void setCarrier(CharacterBase& c, std::string_view buff, buff::Field field, double value);
// Puts it on, or on once more, for so many seconds from now.
HeldBuff& give(CharacterBase& c, std::string_view buff, double seconds);
double stepsOf(double value, double step);  // whole ones; none of a step of 0
bool drawnBelow(double hundredths);         // of 1 to 100: 1 never comes
double missingLife(const CharacterBase& c);
bool isHelpless(const BuffSum& sum);  // stunned, frozen, held or of stone
struct Reach {
  double x, ground;
};
std::vector<CharacterBase*> enemiesWithin(const CharacterBase& c, Reach reach);
// An extra blow of the wearer, which throws nobody: a box about a point of the field, after a moment.
struct ExtraBlow {
  double share;  // of her damage
  engine::Vec2 at;
  double depth;
  int buff = 0;  // on whom it hits
  double buffTime = 0;
  bool norepeat = false;  // calls no further one
  bool quiet = false;     // neither stops nor shakes
};
void strikeExtra(CharacterBase& c, const ExtraBlow& blow);

}  // namespace game
