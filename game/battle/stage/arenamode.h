// A round of the tournament: one rival, who walks in after a moment. It is settled once, however it ends.
#pragma once
#include "game/battle/stage/mode.h"
#include "game/player/results.h"

namespace game {

class ArenaMode : public BattleMode {
 public:
  using BattleMode::BattleMode;
  std::string missionName() const override { return "jjc"; }
  std::string map() const override { return "scene/scenejjc.json"; }
  std::string bulletScreen() const override { return "wdh"; }
  float cameraY() const override { return -720; }

  void entered() override;
  int countEnemies() const override { return 1; }  // the rival
  void enemyDead(CharacterBase&) override;
  void addHurtTotal(double life) override { dealt_ += life; }

  void fallen() override;
  void won() override;
  void keepVictory() override { settle(true); }
  void lost() override;
  std::string stake() const override { return "本届武道会便到此为止"; }
  void left() override;
  HubPage hubPage() const override;

 private:
  void addRival();
  void settle(bool win);
  std::string rival_;
  double dealt_ = 0;
  std::optional<Results::ArenaEnd> end_;
};

}  // namespace game
