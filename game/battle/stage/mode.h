// A kind of battle: what it is called, which field and music it has, and what it does besides the common
// road. The scene asks; every answer has a default. A new kind is a class of its own and a line in
// makeMode().
#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/geometry.h"
#include "game/battle/stage/battleconfig.h"
#include "game/battle/stage/phase.h"
#include "game/player/session.h"

namespace game {

class BaseScene;
class CharacterBase;

class BattleMode {
 public:
  explicit BattleMode(BaseScene& scene) : scene(scene) {}
  virtual ~BattleMode() = default;

  virtual std::string missionName() const = 0;
  virtual std::string map() const;  // "scene/scene1_1.json"; the one that its menu chose
  virtual std::string bulletScreen() const = 0;
  virtual float cameraY() const { return -380; }
  virtual std::string limitBgm() const { return {}; }

  // --- while the scene is made and played, in this order
  virtual void build() {}    // labels and counters
  virtual void entered() {}  // the field stands: partners, the rival
  virtual void begin() {}    // play starts
  virtual void update(double /*seconds*/) {}
  virtual void enemyDead(CharacterBase&) {}
  virtual void addHurtTotal(double /*life*/) {}  // that the player's role dealt

  // --- who comes
  virtual bool hasMapEnemies() const { return true; }  // those of the map are counted
  virtual int countEnemies() const { return 0; }       // of the mode's own nodes
  virtual std::string nodeOfTrigger(std::string_view node, std::string_view /*refreshtag*/) {
    return std::string(node);
  }
  virtual bool hasTalks() const { return true; }  // people and their talks stand on the field

  // Where one would go while nobody is there.
  virtual std::optional<engine::Vec2> goal() const { return {}; }

  // --- its course
  virtual bool hasCountdown() const { return true; }     // three, two, one
  virtual std::string headline() const;                  // … and what stands over it
  virtual int guide() const { return 0; }                // the picture that explains it the first time …
  virtual int guideMark() const { return 0; }            // … and the mark that it was seen
  virtual bool hasVictoryTime() const { return false; }  // ten seconds to pick up what lies there
  virtual bool mayRelive() const { return true; }
  virtual bool winsByTime() const { return false; }  // when its time runs out

  virtual void fallen() {}  // she lies there, and may rise again

  // --- after the fight. Each leads home, on, or again
  virtual void won() = 0;
  // The game may be closed, or go on all the same: before a victory is told, or in the middle of the fight.
  virtual void keepVictory() {}
  virtual void keepSoFar() {}
  virtual void lost() = 0;
  virtual std::string stake() const { return {}; }  // what is gone for good when she gives up, in words
  virtual void left() {}                            // by the pause menu
  // A new level is told so long after a victory; else on her way home, when she has seen what she won.
  virtual std::optional<double> levelUpDelay() const { return {}; }
  virtual HubPage hubPage() const { return HubPage::None; }  // that is open when one comes home

 protected:
  BaseScene& scene;
};

std::unique_ptr<BattleMode> makeMode(BaseScene& scene, Util::BattleType type);

}  // namespace game
