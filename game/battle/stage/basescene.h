// The one scene of every battle. It keeps the common road, from the walk in to the way out; its mode knows
// what is special (mode.h), its parts do one job each.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game/battle/control/controllayer.h"
#include "game/battle/role/player.h"
#include "game/battle/stage/battleconfig.h"
#include "game/battle/stage/camera.h"
#include "game/battle/stage/mode.h"
#include "game/battle/stage/phase.h"
#include "game/battle/stage/sceneutil.h"
#include "game/battle/stage/waves.h"
#include "game/core/tables/maps.h"
#include "game/player/enemies.h"
#include "game/player/offers.h"
#include "game/ui/rootscene.h"

namespace game {

struct Stage;

class BaseScene : public RootScene, public Field, public OfferManager::Battle, public NPCUtil::Field {
 public:
  explicit BaseScene(const ScreenArguments& arguments);
  ~BaseScene() override;
  static BaseScene* running();

  void init() override;
  void onEnter() override;
  void onTransitionFinished() override;
  void onExit() override;
  void update(double seconds) override;
  void startMusic() override;

  // --- how far it is
  BattlePhase phase() const { return phase_; }
  Outcome outcome() const { return outcome_; }
  bool decide(Outcome outcome);  // the first one holds: false for any later one
  void setPhase(BattlePhase phase) { phase_ = phase; }
  bool isStart() const override;
  bool isGameOver() const override;
  bool isGuiding() const override;
  std::string getMissionName() const override { return mode->missionName(); }

  // --- off and on, each for its own reason
  void pauseGame(std::string_view reason);
  void resumeGame(std::string_view reason);
  bool isPausedGame() const { return pauses_.any(); }
  void setNPCActive(bool on);  // everybody but the player's role
  void onPause() override;     // opens the pause menu
  void holdEnemies(bool on) override;

  // --- its end
  void fieldCleared();
  void gameOver(bool win, bool norelive = false) override;
  void relived();  // paid for
  void timeOver();
  void backHome(bool frompause = false);
  void replay();
  void nextScene(int main, int sub);
  void nextTower();
  void checekLevelUP(double delay);

  BattleConfig cfg;
  SceneMap sceneData;
  std::unique_ptr<BattleMode> mode;
  const Stage* row = nullptr;  // of a story's stage
  int stageMode = 1;           // 0 the first stage, 1 plain, 2 defend, 3 escort, 4 side by side
  Camera camera_{*this};
  Waves waves{*this};
  std::unique_ptr<SceneUtil> scenery;
  ControlLayer* ctrlLayer = nullptr;
  Player* player = nullptr;
  Rewards dropsGet;
  double mGameDurationTime = 0;
  int comboTimes = 0, maxComboTimes = 1, relieveTimesCount = 0;

 private:
  BattlePhase phase_ = BattlePhase::Entering;
  Outcome outcome_ = Outcome::Open;
  Reasons pauses_;
  bool leaving_ = false;  // by one way out
};

void addBattleScreens();  // the scenes and screens of this room by name, and its effects; once at start

}  // namespace game
