// How a fight ends: won, lost, or offered to go on; then the mode's result, and the ways out. The first
// outcome holds, and the scene is left once.
#pragma once
#include <optional>

#include "engine/base/value.h"
#include "engine/scene/timer.h"

namespace game {

class BaseScene;

class Ending {
 public:
  explicit Ending(BaseScene& scene) : scene(scene) {}

  void fieldCleared();  // nobody is left to fight
  void roleRose();      // a victory may have waited for her
  void timeOver();
  void gameOver(bool win, bool norelive);
  void takeControls();  // she obeys no more
  void relived();       // paid for: it goes on
  void openAgain();     // for the tower's next floor
  void checekLevelUP(std::optional<double> delay);
  void keepNews() { news_.stop(); }  // for the town: she is about to leave
  bool isTimeOver() const { return oftimeover; }

  // --- the ways out
  void backHome(bool frompause = false);
  void tellAndGoHome();  // a new level, where nothing told it yet
  void replay();
  void nextScene(int main, int sub);
  void leave(const engine::Value& to);  // any other place, as the loading screen takes it

 private:
  void showWin();
  void showLoss();
  void offerRelive();
  void goOn();
  BaseScene& scene;
  bool isClearedWithoutHer_ = false;
  bool isSettled_ = false;  // the way to the result has begun
  bool oftimeover = false, isLeaving_ = false, isLevelNoted_ = false;
  engine::Timer news_;  // of a new level
};

}  // namespace game
