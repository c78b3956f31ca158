/*
 * Turns an id or a model into a new role for the field. The create functions choose the row, the
 * class and the camp, and build does the rest. An unknown id or model gives null, so callers must
 * test the result, except for the player, who needs no row. addRoles fills the registries that the
 * roles draw on.
 */
#include "game/battle/role/rolebuilder.h"

#include "game/battle/role/buffeffects.h"
#include "game/battle/role/decisions.h"
#include "game/battle/role/partners.h"
#include "game/battle/role/powers.h"
#include "game/battle/role/thief.h"
#include "game/core/tables/cfg_mgr.h"

namespace game {
using namespace engine;
namespace {

template <class Kind>
New<CharacterBase> build(const Enemy* row, Placement placement, Camp camp) {
  if (!row) return nullptr;
  // Overrides whatever camp the caller put into the placement.
  placement.camp = camp;
  return Node::make<Kind>(std::move(placement), *row);
}

}  // namespace

void addRoles() {
  addDecisions();
  addBuffEffects();
  addPowerPeriods();
}

namespace RoleBuilder {

New<Player> createPlayer(Placement placement) {
  placement.camp = CAMP_FRIEND;
  return Node::make<Player>(std::move(placement));
}

New<CharacterBase> createCompetitor(std::string_view id, Placement placement) {  // plain, in hard mode too
  return build<EnemyRole>(CfgMgr::getEnemyInfo().find(id), std::move(placement), CAMP_ENEMY);
}

New<CharacterBase> createConvoy(std::string_view id, Placement placement) {
  return build<Convoy>(enemyData(id), std::move(placement), CAMP_FRIEND);
}

New<CharacterBase> createDefend(std::string_view id, Placement placement) {
  return build<Defend>(enemyData(id), std::move(placement), CAMP_FRIEND);
}

New<CharacterBase> createSteal(std::string_view id, Placement placement) {
  return build<Steal>(enemyData(id), std::move(placement), CAMP_ENEMY);
}

New<CharacterBase> createGM(std::string_view id, Placement placement) {
  return build<EnemyRole>(enemyData(id), std::move(placement), CAMP_FRIEND);
}

New<CharacterBase> createActor(std::string_view model, Placement placement) {
  // Asked here because build only tests the row, and the one made below always exists.
  if (!CfgMgr::getCharacter().find(model)) return nullptr;
  Enemy row;
  row.model = ItemId(model);
  placement.isnpc = placement.nobuff = true;
  // Read beforehand, since the move in the call may come before the other arguments are evaluated.
  const Camp camp = placement.camp;
  return build<EnemyRole>(&row, std::move(placement), camp);
}

}  // namespace RoleBuilder
}  // namespace game
