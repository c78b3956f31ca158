/*
 * Fills the registries through which attacks and status looks are found by name, each family of
 * attacks adding its own functions.
 */
#include "game/battle/skill/families.h"

namespace game::SkillBook {

namespace {

// Of a slowing or bleeding: what is seen of it, by the element of who struck.
void addStatusLooks() {
  const auto look = [](Status::Look which) {
    return [which](CharacterBase& target, Attacker&, double seconds) { target.status.show(which, seconds); };
  };
  statusFunctions().add("onFrozen", look(Status::Frozen));
  statusFunctions().add("onElectric", look(Status::Electric));
  statusFunctions().add("onBurn", [](CharacterBase& target, Attacker& attacker, double seconds) {
    constexpr Status::Look byElement[] = {Status::Ice, Status::Burn, Status::Electric};
    // Elements 1 to 3 pick Ice, Burn and Electric; with any other value nothing is shown.
    const int element = attacker.stats.mAttr;
    if (element >= 1 && element <= 3) target.status.show(byElement[element - 1], seconds);
  });
}

}  // namespace

void addSkills() {
  Effect::addEffects();
  addStatusLooks();
  rangeAttack() = onRangeSkillAttack;
  // The lambda is needed because the function has a second, defaulted parameter and so doesn't fit
  // the pointer that add expects.
  add("onRangeSkillAttack", [](Attacker& attacker) { onRangeSkillAttack(attacker); });
  addFighter("onCallEnemy", onCallEnemy);
  addFighter("onEleAttack", onEleAttack);
  addCombos();
  addHitPaths();
  addMonsterBlows();
  addMonsterShots();
  addMonsterRocks();
  addMonsterSpells();
  addWeaponArts();
  addNamedRoles();
  addElites();
  addMissiles();
  addSpells();
  addBosses();
  addBossFire();
  addBossSpear();
}

}  // namespace game::SkillBook
