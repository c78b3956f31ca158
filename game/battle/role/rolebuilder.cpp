#include "game/battle/role/rolebuilder.h"

#include "game/battle/role/inputdecision.h"
#include "game/core/tables/cfg_mgr.h"

namespace game {
using namespace engine;

void addRoles() {
  decisions().add("InputDecision", [](CharacterBase& role, const Enemy&) -> std::unique_ptr<Decision> {
    return std::make_unique<InputDecision>(role);
  });
}

New<Player> RoleBuilder::createPlayer(Placement placement) {
  placement.camp = CAMP_FRIEND;
  return Node::make<Player>(std::move(placement));
}

// His numbers are always those of the plain table.
New<CharacterBase> RoleBuilder::createCompetitor(std::string_view id, Placement placement) {
  const Enemy* row = CfgMgr::getEnemyInfo().find(id);
  if (!row) return nullptr;
  placement.camp = CAMP_ENEMY;
  return Node::make<EnemyRole>(std::move(placement), *row);
}

New<CharacterBase> RoleBuilder::createGM(std::string_view id, Placement placement) {
  const Enemy* row = enemyData(id);
  if (!row) return nullptr;
  placement.camp = CAMP_FRIEND;
  return Node::make<EnemyRole>(std::move(placement), *row);
}

New<CharacterBase> RoleBuilder::createActor(std::string_view model, Placement placement) {
  if (!CfgMgr::getCharacter().find(model)) return nullptr;
  Enemy row;
  row.model = ItemId(model);
  placement.isnpc = placement.nobuff = true;
  return Node::make<EnemyRole>(std::move(placement), std::move(row));
}

}  // namespace game
