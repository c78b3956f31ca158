/*
 * Each table lives in a function-local static, built at the first call, so start-up code in other
 * files may fill it whatever the order of static initialization; later calls return the same
 * object.
 */
#include "game/battle/fighter/registry.h"

namespace game {

Registry<AttackFunction>& attackFunctions() {
  static Registry<AttackFunction> registry;
  return registry;
}

Registry<StatusFunction>& statusFunctions() {
  static Registry<StatusFunction> registry;
  return registry;
}

Registry<HitEffect>& hitEffects() {
  static Registry<HitEffect> registry;
  return registry;
}

Registry<DieEffect>& dieEffects() {
  static Registry<DieEffect> registry;
  return registry;
}

Registry<BuffEffect>& buffEffects() {
  static Registry<BuffEffect> registry;
  return registry;
}

Registry<BuffPeriod>& buffPeriods() {
  static Registry<BuffPeriod> registry;
  return registry;
}

Registry<DecisionMaker>& decisions() {
  static Registry<DecisionMaker> registry;
  return registry;
}

// Empty until assigned; calling an empty std::function throws, so test it first.
RangeAttack& rangeAttack() {
  static RangeAttack strike;
  return strike;
}

}  // namespace game
