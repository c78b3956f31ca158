// A trial against time, of four kinds: experience for damage, copper under a storm, a chest for each guard, a
// prize for each snowman. What was won by then counts, however it ends.
#pragma once
#include <optional>

#include "game/battle/stage/mode.h"
#include "game/battle/stage/modetime.h"
#include "game/battle/stage/thunder.h"
#include "game/player/trials.h"

namespace game {

struct TimeLimitMap;

class TrialMode : public BattleMode {
 public:
  explicit TrialMode(BaseScene& scene);
  std::string missionName() const override;
  std::string bulletScreen() const override { return "timelimit"; }
  float cameraY() const override { return -720; }
  std::string limitBgm() const override;

  void begin() override;
  void update(double seconds) override;
  void enemyDead(CharacterBase&) override;
  void addHurtTotal(double life) override { limitHurtTotal += life; }
  int countEnemies() const override;

  int guide() const override { return 7 + int(kind_); }
  int guideMark() const override { return kind_ == TrialKind::None ? 0 : 100 + int(kind_); }
  bool hasVictoryTime() const override { return kind_ == TrialKind::Copper; }
  bool mayRelive() const override { return !time_.isTooLate(); }
  bool winsByTime() const override { return true; }

  void won() override { finish(true); }
  void keepVictory() override { settle(true); }
  void keepSoFar() override { handOut(); }
  void lost() override { finish(false); }
  HubPage hubPage() const override { return HubPage::Trials; }

 private:
  bool hasPrizes() const { return kind_ == TrialKind::Chests || kind_ == TrialKind::Snowmen; }
  void settle(bool win);  // once
  void handOut();         // what she has won since the last time
  void finish(bool win);
  void showResult();
  const TimeLimitMap* const row_;
  const TrialKind kind_;
  ModeTime time_;
  std::optional<Thunder> thunder_;
  double limitHurtTotal = 0;
  int beaten_ = 0, paid_ = 0;  // guards of chests, snowmen
  int64_t expAdd = 0;
  bool isSettled_ = false;
  Rewards got_;
};

}  // namespace game
