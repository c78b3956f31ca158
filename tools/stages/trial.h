// One stage of the story, played from the walk in to its result as fast as the processor goes: the game's own
// battle with its own content, and a player of middling skill at the keys (trialplayer.h). Nothing is drawn.
#pragma once
#include <string>

namespace game {

struct Trial {
  bool ended = false, won = false;
  double seconds = 0;   // of fighting
  double lifeLeft = 0;  // share of the most
  double lifeLost = 0, mostLife = 1;
  int grade = 0;      // 1 is the best
  std::string where;  // everybody stood, when it wasn't won
};

// With strength neither he nor whom he guards can fall, and he hits harder; asleep he never presses a key.
enum class Help { None, Strength, Sleep };

void beginTrials(const std::string& folder);  // once: content, screens, and where the game may write
Trial playStage(int main, int sub, Help help = Help::None);

}  // namespace game
