/*
 * Fills the registry that turns a decision's name into a maker of that decision. Each maker gets
 * the fighter and its enemy row, and those whose decision needs no row ignore it. The names are
 * the keys by which decisions are asked for, so renaming one here breaks whoever still uses the
 * old name.
 */
#include "game/battle/role/decisions.h"

#include "game/battle/role/ghostdecision.h"
#include "game/battle/role/holddecision.h"
#include "game/battle/role/inputdecision.h"
#include "game/battle/role/partners.h"
#include "game/battle/role/patroldecision.h"
#include "game/battle/role/thief.h"

namespace game {

void addDecisions() {
  auto add = [](std::string_view name, DecisionMaker make) { decisions().add(name, std::move(make)); };
  add("Decision", [](CharacterBase& c, const Enemy&) { return std::make_unique<Decision>(c); });
  add("InputDecision", [](CharacterBase& c, const Enemy&) { return std::make_unique<InputDecision>(c); });
  add("PatrolDecision",
      [](CharacterBase& c, const Enemy& e) { return std::make_unique<PatrolDecision>(c, e); });
  add("HoldDecision", [](CharacterBase& c, const Enemy& e) { return std::make_unique<HoldDecision>(c, e); });
  add("GhostDecision",
      [](CharacterBase& c, const Enemy& e) { return std::make_unique<GhostDecision>(c, e); });
  add("DefendDecision", [](CharacterBase& c, const Enemy&) { return std::make_unique<DefendDecision>(c); });
  add("StealDecision", [](CharacterBase& c, const Enemy&) -> std::unique_ptr<Decision> {
    // StealDecision needs a Steal and not just any fighter, so the cast decides; another fighter
    // given this name gets the plain Decision instead of a null one.
    if (auto* thief = dynamic_cast<Steal*>(&c)) return std::make_unique<StealDecision>(*thief);
    return std::make_unique<Decision>(c);  // only a thief can steal
  });
  add("ConvoyDecision", [](CharacterBase& c, const Enemy&) { return std::make_unique<ConvoyDecision>(c); });
}

}  // namespace game
