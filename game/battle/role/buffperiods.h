// What some buffs do again and again while they last.
#pragma once

namespace game {

class CharacterBase;

void addBuffPeriods();
void runInFear(CharacterBase& c);  // somewhere

}  // namespace game
