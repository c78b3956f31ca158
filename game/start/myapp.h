// The one application object: loads the tables ahead, starts the clocks, and looks after sound and record
// when the player goes away, comes back, leaves, or plays on elsewhere.
#pragma once
#include <string>

#include "engine/base/owner.h"

namespace game {

class MyApp : public engine::Watched {
 public:
  MyApp();
  // Enters the first scene of the game. The dice are seeded from the clock, unless the run was given a seed.
  void run();
  static inline bool seedFromClock = true;

  // The player is logged in and playing: going away uploads the record.
  bool IS_IN_GAME_SCENE = false;
  int totalCount = 0, curCount = 0;  // tables asked for, tables there

  void checkComment();  // back from the store's page: its reward is paid once

 private:
  void preLoadTxt();
  void onEnterBackground();
  void onEnterForeground();
  void onElsewhere();
  bool mayEnd();
};

MyApp& app();  // made at its first use

}  // namespace game
