// A treasure map: three spots to find, each with its guards; then the lock of the chest, a game of memory.
#pragma once
#include "game/battle/stage/mode.h"
#include "game/battle/stage/modetime.h"
#include "game/battle/stage/treasurehunt.h"
#include "game/core/reward.h"

namespace game {

struct TreasureMap;

// The map's item is held by two flags, its row by a pointer, and the clock and hunt are driven
// from update. A new way out of the battle has to decide between keepVictory, takeMap and useMap,
// or the bag ends up with a map too many or too few.
class TreasureMode : public BattleMode {
 public:
  explicit TreasureMode(BaseScene& scene);
  std::string missionName() const override;
  std::string bulletScreen() const override { return "treasure"; }
  float cameraY() const override { return -260; }

  void begin() override;
  void update(double seconds) override;
  bool hasMapEnemies() const override { return false; }
  int countEnemies() const override;
  std::string nodeOfTrigger(std::string_view node, std::string_view refreshtag) override;
  bool hasTalks() const override { return false; }
  // Empty between a find and the choice of the next spot.
  std::optional<engine::Vec2> goal() const override { return hunt_.spot(); }

  int guide() const override { return 12; }
  int guideMark() const override { return 105; }
  bool hasVictoryTime() const override { return true; }
  // Rising again is refused once the clock says it is too late.
  bool mayRelive() const override { return !time_.isTooLate(); }

  void won() override;
  void keepVictory() override;
  void keepSoFar() override;
  // Whoever walks out loses a map that was put back.
  void left() override { takeMap(); }
  void lost() override;
  std::string stake() const override { return "这张藏宝图便作废了"; }
  HubPage hubPage() const override { return HubPage::Treasures; }

 private:
  void takeMap();  // that was given back
  void useMap();
  void openChest(const Rewards& found);
  // Null when the table has no such id, so it is tested before the guards or the time are read.
  const TreasureMap* const row_;
  ModeTime time_;
  TreasureHunt hunt_;
  // Back means the bag holds the returned map now, and can change both ways; used is final.
  bool isMapBack_ = false, isMapUsed_ = false;
};

}  // namespace game
