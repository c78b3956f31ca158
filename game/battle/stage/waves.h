// Who comes, when and where: waves, groups that stand there from the start, those held back because the field
// is full. It counts who must still die, and tells when the field is cleared.
//
// A wave is queued, then comes member by member; whom the field has no room for comes when somebody has gone.
// The next group that stands in the map comes on an emptied field, the next wave when nothing else waits.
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
  void addEnemyNode(std::string_view node);
  void beginAddEnemy();  // the next wave
  void loopAddEnemy();   // the same where a partner is defended: from ahead, one by one
  void addEnemyBySession(std::string_view talk);
  void onContactEnemyTriggerPre(std::string_view node, std::string_view refreshtag);
  void onContactEnemyTrigger(std::string_view node, std::string_view refreshtag);
  void addThief();
  // Puts him there at once, or later when the field is full: then it gives none. Into a fight that is decided
  // nobody comes.
  CharacterBase* loadEnemy(std::string_view id, engine::Vec2 at, bool nolimit = false);

  void onEnemyKill(CharacterBase& fallen);
  void onEnemyDead(CharacterBase& gone);  // decides what comes next
  bool isLastOneEnemy() const;
  // All have fallen, and the fight is won when they have gone.
  bool isClearing() const;
  void next();  // looks whether somebody should come, or the field is cleared
  static int mustDieOf(std::string_view node);

  int enemyscount = 0;  // that must still die
  int maxEnemy = 5;     // at once

 private:
  using Wave = std::vector<EnemyNode::Group>;
  void addItems(const MapArea& area);
  void addMonster(const Wave& wave, engine::Vec2 begin, float gap, double delay);
  void addPreEnemy();
  void unlock();
  void checkEnemyDead(CharacterBase& gone);
  engine::Vec2 screenAt() const;  // the field's point at the screen's lower left, where the fight is
  float besideHer(float x) const;
  BaseScene& scene;
  std::deque<Wave> enemywaves;
  struct Waiting {
    std::string id;
    engine::Vec2 pos;
  };
  std::deque<Waiting> remainEnemys;
  std::deque<std::vector<MapPlace>> remainPreEnemys;
  bool comesFromBehind_ = false;  // the screen is locked: they come from both its sides
  int loading_ = 0;               // members of a wave that are still to come
  int spawned_ = 0;
  int leftRightEnemysCount = 0, leftRightEnemysCur = 0;
};

}  // namespace game
