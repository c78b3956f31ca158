// The stages of the story: a goal with two conditions, a partner on some of them, talks before and after.
#pragma once
#include "game/battle/stage/mode.h"
#include "game/player/results.h"

namespace game {

class StoryMode : public BattleMode {
 public:
  using BattleMode::BattleMode;
  std::string missionName() const override;
  std::string map() const override;
  std::string bulletScreen() const override { return "story_" + missionName(); }

  void entered() override;
  void begin() override;
  void update(double seconds) override;

  bool hasCountdown() const override { return false; }
  int guide() const override { return 1; }
  bool hasVictoryTime() const override { return true; }
  void won() override;
  void keepVictory() override { settle(); }
  const Results::StageEnd& settle();  // once
  void lost() override;
  std::optional<double> levelUpDelay() const override { return 2; }

 private:
  void addPartner();
  void letFight();
  // The two goals, as the mark in the fight and the page after it have them.
  bool isQuick() const;
  bool isWhole() const;
  std::optional<Results::StageEnd> end_;
  bool isReading_ = false;
  double remainsHP = 100;  // the least that she had, in percent
};

}  // namespace game
