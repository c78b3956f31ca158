// A bounty: its people come at once, and it counts only when all its conditions are met.
#pragma once
#include "game/battle/stage/mode.h"
#include "game/battle/stage/modetime.h"
#include "game/player/offers.h"
#include "game/player/results.h"

namespace game {

struct Offer;

class BountyMode : public BattleMode {
 public:
  explicit BountyMode(BaseScene& scene);
  std::string missionName() const override;
  std::string bulletScreen() const override { return "xs"; }

  void entered() override;
  void begin() override;
  void update(double seconds) override;
  bool hasMapEnemies() const override { return false; }
  int countEnemies() const override;
  bool hasTalks() const override { return false; }
  bool mayRelive() const override { return !OfferManager::isLost() && !time_.isTooLate(); }

  void won() override;
  void keepVictory() override;
  void lost() override;
  HubPage hubPage() const override { return HubPage::Bounties; }

 private:
  void showEnd();
  const Offer* const row_;
  ModeTime time_;
  engine::Node* conditions_ = nullptr;
  bool isTold_ = false;  // that nothing can be earned any more
  std::optional<Results::OfferEnd> end_;
};

}  // namespace game
