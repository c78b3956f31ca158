/*
 * Gives attackers without buffs one shared sum, built once on first use.
 */
#include "game/battle/fighter/attacker.h"

namespace game {

const BuffSum& Attacker::buffInfo() const {
  static const BuffSum none;
  return none;
}

}  // namespace game
