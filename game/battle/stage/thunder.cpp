/*
 * Adds up the seconds and, when the gap is over, lets a hidden enemy strike. The first gap that
 * ends with an enemy on the field only creates him, from the front enemy's id; the strokes begin
 * with the next.
 */
#include "game/battle/stage/thunder.h"

#include <algorithm>

#include "game/battle/fighter/enemy.h"
#include "game/battle/skill/spawn.h"
#include "game/battle/stage/basescene.h"

namespace game {
using namespace engine;

void Thunder::showThuder(double seconds, double shareLeft) {
  // With shortest_ 0.3, a share of 0.8 waits 0.8 seconds and a share of 0.1 waits 0.3.
  if ((thunderTime += seconds) <= std::max(shareLeft, shortest_)) return;
  thunderTime = 0;
  if (thunderAttker) return SkillBook::onEleAttack(*thunderAttker);
  const std::vector<CharacterBase*> enemies = enemysOfField();
  if (enemies.empty()) return;
  auto striker = RoleBuilder::createEnemy(enemies.front()->data.id, {.pos = {100, 300}, .camp = CAMP_ENEMY});
  if (!striker) return;
  thunderAttker = scene.enemyLayer()->addChild(std::move(striker));
  thunderAttker->setActive(false, "thunder");
  thunderAttker->setVisible(false);
}

}  // namespace game
