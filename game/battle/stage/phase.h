// How far a fight has come, and how it ended. Everything else that is asked about its course is worked out
// from these two.
#pragma once
#include "game/battle/world/reasons.h"

namespace game {

enum class BattlePhase {
  Entering,   // the walk in, the banner, the talk, the guide
  Countdown,  // three, two, one
  Playing,
  VictoryCountdown,  // won; a while to pick up what lies there
  ReliveOffered,
  Over,
};

enum class Outcome { Open, Won, Lost };  // the first one holds

}  // namespace game
