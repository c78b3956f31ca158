#include "game/battle/fighter/worn.h"

namespace game {
namespace {

EQSkill none;
EQSkill* running = &none;

}  // namespace

EQSkill& eqSkill() { return *running; }
void useEQSkill(EQSkill* skill) { running = skill ? skill : &none; }

}  // namespace game
