/*
 * Looks up an enemy's row, in the hard table only for mode 2 at place 1, and builds his role from
 * it. The caller's camp is overwritten, and an unknown id gives null.
 */
#include "game/battle/fighter/enemy.h"

#include "engine/base/log.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/session.h"

namespace game::RoleBuilder {

const Enemy* enemyData(std::string_view id) {
  const bool hard = GameDataMgr::getGameMode() == 2 && GameDataMgr::getGamePlace() == 1;
  return (hard ? CfgMgr::getHardEnemyInfo() : CfgMgr::getEnemyInfo()).find(id);
}

engine::New<CharacterBase> createEnemy(std::string_view id, Placement placement) {
  const Enemy* row = enemyData(id);
  if (!row) {
    engine::logOnce("no enemy " + std::string(id));
    return nullptr;
  }
  placement.camp = CAMP_ENEMY;
  return engine::Node::make<EnemyRole>(std::move(placement), *row);
}

}  // namespace game::RoleBuilder
