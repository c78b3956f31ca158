// Who comes, when and where: waves, groups that stand there from the start, those held back because the field
// is full. It counts who must still die, and tells when the field is cleared.
#pragma once
#include <deque>
#include <string>
#include <vector>

#include "engine/base/geometry.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/maps.h"

namespace game {

class BaseScene;
class CharacterBase;

class Waves {
 public:
  explicit Waves(BaseScene& scene) : scene(scene) {}

  void addEnemyAreas();  // of the map: those who stand there, and the triggers
  void countEnemyAmount();
  void clear();  // before a tower's next floor
  void addEnemyWavesData(const EnemyNode& node);
  void beginAddEnemy();  // the next wave
  void addEnemyBySession(std::string_view talk);
  void onContactEnemyTriggerPre(std::string_view node, std::string_view refreshtag);
  void onContactEnemyTrigger(std::string_view node, std::string_view refreshtag);
  CharacterBase* loadEnemy(std::string_view id, engine::Vec2 at, bool nolimit = false);

  void onEnemyKill(CharacterBase& dead);
  void checkEnemyDead(CharacterBase& dead);  // decides what comes next
  bool isLastOneEnemy() const;
  void addEnemyNumber(int more) { enemyscount += more; }

  int enemyscount = 0;  // that must still die
  int maxEnemy = 5;     // at once

 private:
  void addMonster(const std::vector<EnemyNode::Group>& wave, engine::Vec2 begin, float gap, double delay);
  void loopAddEnemy();
  void addPreEnemy(bool active);
  BaseScene& scene;
  std::deque<std::vector<EnemyNode::Group>> enemywaves;
  struct Waiting {
    std::string id;
    engine::Vec2 pos;
  };
  std::deque<Waiting> remainEnemys;
  std::deque<std::vector<MapPlace>> remainPreEnemys;
  int addEnemyMode = 1, enemyTriggers = 0;
  int loading_ = 0;  // members of a wave that are still to come
  int leftRightEnemysCount = 0, leftRightEnemysCur = 0;
};

}  // namespace game
