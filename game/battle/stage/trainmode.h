// The training ground: chosen enemies who as good as never fall, a thief, and her values on the screen. It
// has no end; one leaves by the pause menu.
#pragma once
#include "game/battle/stage/mode.h"

namespace game {

class TrainMode : public BattleMode {
 public:
  explicit TrainMode(BaseScene& scene);
  std::string missionName() const override { return "train"; }
  std::string map() const override { return "scene/training.json"; }
  std::string bulletScreen() const override { return "train"; }

  void entered() override;
  void begin() override;
  int countEnemies() const override;
  bool hasTalks() const override { return false; }
  bool hasCountdown() const override { return false; }
  void won() override { lost(); }
  void lost() override;

 private:
  void addEnemy(const std::string& id);
  void addInfoLayer();
};

}  // namespace game
