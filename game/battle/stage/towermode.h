// A floor of the tower. The next one begins in the same battle, as soon as its people have been fetched. Every
// few floors it is another room, with its own things and its own ground.
#pragma once
#include "game/battle/stage/mode.h"
#include "game/core/reward.h"

namespace game {

class TowerMode : public BattleMode {
 public:
  using BattleMode::BattleMode;
  std::string missionName() const override;
  std::string map() const override;
  std::string bulletScreen() const override { return "qht"; }

  void build() override;
  void begin() override;
  std::string headline() const override;
  int countEnemies() const override;

  struct Cleared {
    int floor = 1;
    Rewards got = {};
  };
  const Cleared& settle();  // each floor once

  void won() override;
  void keepVictory() override { settle(); }
  void lost() override;
  std::optional<double> levelUpDelay() const override { return 0.1; }
  HubPage hubPage() const override { return HubPage::Tower; }
  void nextTower();

 private:
  void climb(engine::Node& cover);
  std::optional<Cleared> end_;
};

}  // namespace game
