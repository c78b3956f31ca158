/*
 * Estimates the outcome of a fight without playing it. fight takes the player's attributes from
 * the global managers and goes through a list of enemy ids one by one, adding up time, lost life
 * and damage until he has won, is dead or is out of time. The other two functions make such lists
 * from the tables. Dice are thrown, so equal fights can differ.
 */
#include "tools/month/fight.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/maps.h"
#include "game/player/enemies.h"
#include "game/player/fighting.h"
#include "game/player/playerlevel.h"
#include "game/player/skills.h"

namespace game {
namespace {

// An ordinary player: what he lands and what he lets land.
constexpr double kHitsASecond = 2.4;
constexpr double kSkillShare = 1.35;                      // skills between the blows
constexpr double kAtOnce = 3, kReach = 1.6;               // enemies around him, enemies a blow meets
constexpr double kReachBoss = 0.6;                        // of the blows: he moves about
constexpr double kHurtsByMob = 0.12, kHurtsByBoss = 0.4;  // a second, each
constexpr double kWalk = 4;                               // seconds between two groups
constexpr int kElite = 2, kBoss = 3;

double between(double low, double high) { return low + (high - low) * engine::dice().real(); }

}  // namespace

Fight fight(const std::vector<std::string>& enemies, double timeLimit) {
  const auto me = GameDataMgr::getPlayerAttr();
  // The average over many blows: a chance of 0.2 with damage 1.5 gives 1 + 0.2 * 0.5 = 1.1.
  const double crit = 1 + std::clamp(me.critChance, 0.0, 1.0) * std::max(0.0, me.critDamage - 1);
  double skills = 0;
  for (const std::string& skill : GameDataMgr::getCurSkills())
    skills += 0.05 * (GameDataMgr::getSkillLv(skill) - 1);
  const double blow = std::max(1.0, me.damage) * crit * (kSkillShare + skills);

  Fight f;
  f.mostLife = std::max(1.0, PlayerDataManager::getMaxLife() + me.life);
  f.biggestHit = blow * 3;
  // Drawn once, so it helps or harms through the whole fight.
  const double luck = between(0.75, 1.3);
  for (const std::string& id : enemies) {
    const Enemy* enemy = CfgMgr::getEnemyInfo().find(id);
    // Unknown ids and allies cost no time and don't count as beaten.
    if (!enemy || enemy->ally) continue;
    const bool isBoss = enemy->type == kBoss;
    const double reach = isBoss ? kReachBoss : kReach;
    // With df capped, a tenth of the blow always lands. For 2400 hp, blow 100, df 0.5 and reach
    // 1.6: 2400 / 192 = 12.5 seconds.
    const double seconds = enemy->hp / (blow * (1 - std::min(enemy->df, 0.9)) * kHitsASecond * reach);
    const double hurts =
        seconds * (isBoss ? kHurtsByBoss : kHurtsByMob * (enemy->type == kElite ? 1.5 : kAtOnce));
    f.seconds += seconds + kWalk / kAtOnce;
    f.lifeLost += hurts * enemy->ak * (1 - std::clamp(me.defence, 0.0, 0.9)) * luck;
    f.hurts += int(hurts);
    f.damage += enemy->hp;
    f.combo = std::max(f.combo, int(seconds * kHitsASecond * between(1, 3)));
    // Checked before beaten grows, so the enemy that ends the fight isn't counted. A limit of 0
    // means none.
    if (f.lifeLost >= f.mostLife || (timeLimit > 0 && f.seconds > timeLimit)) return f;
    ++f.beaten;
  }
  // An empty list gets here too and is a win.
  f.win = true;
  return f;
}

std::vector<std::string> enemiesOfNode(const std::string& node) {
  std::vector<std::string> all;
  if (const EnemyNode* row = DataManager::getEnemyNode(node))
    for (const auto& wave : row->data)
      for (const auto& group : wave) all.insert(all.end(), size_t(group.count), group.id);
  return all;
}

std::vector<std::string> enemiesOfStage(int main, int sub) {
  std::vector<std::string> all;
  const auto map = CfgMgr::getScene(main, sub);
  if (!map) return all;
  for (const MapArea& area : map->enemy) {
    for (const MapPlace& placed : area.item) all.push_back(placed.id);
    for (const auto& group : area.children)
      for (const MapPlace& placed : group) all.push_back(placed.id);
    // An area's id may name a node, whose enemies then join; otherwise the list is empty.
    for (const std::string& id : enemiesOfNode(area.id)) all.push_back(id);
  }
  return all;
}

}  // namespace game
