// A kind of battle: what it is called, which field and music it has, and what it does besides the common
// road. The scene asks; every answer has a default.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "game/battle/stage/battleconfig.h"
#include "game/battle/stage/phase.h"

namespace game {

class BaseScene;
class CharacterBase;

class BattleMode {
 public:
  explicit BattleMode(BaseScene& scene) : scene(scene) {}
  virtual ~BattleMode() = default;

  virtual std::string missionName() const = 0;
  virtual std::string map() const = 0;  // "scene/scene1_1.json"
  virtual std::string bulletScreen() const = 0;
  virtual float cameraY() const { return -380; }
  virtual std::string limitBgm() const { return {}; }

  virtual void build() {}    // labels and counters, while the scene is made
  virtual void entered() {}  // the field stands: partners, the rival
  virtual void begin() {}    // play starts
  virtual void update(double /*seconds*/) {}
  virtual void enemyDead(CharacterBase&) {}
  virtual void timeOver() {}

  virtual bool hasTalks() const { return true; }         // people and their talks stand on the field
  virtual bool hasCountdown() const { return true; }     // three, two, one
  virtual bool hasVictoryTime() const { return false; }  // ten seconds to pick up what lies there
  virtual bool mayRelive() const { return true; }
  virtual int countEnemies() const { return 0; }  // of its own nodes
  virtual std::string clearedText() const { return {}; }

  // After the fight. Each leads home, on, or again.
  virtual void won() = 0;
  virtual void lost() = 0;
  virtual void left() {}  // by the pause menu
  virtual double levelUpDelay() const { return 1; }
  virtual int hubPage() const { return 0; }  // that is open when one comes home

 protected:
  BaseScene& scene;
};

std::unique_ptr<BattleMode> makeMode(BaseScene& scene, const BattleConfig& config);

}  // namespace game
