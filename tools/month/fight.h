// How a fight would go for an ordinary player, reckoned from the tables alone: nobody is drawn and nobody
// moves.
#pragma once
#include <string>
#include <vector>

namespace game {

struct Fight {
  bool win = false;
  double seconds = 0, lifeLost = 0, mostLife = 1;
  int combo = 0, hurts = 0, beaten = 0;
  double damage = 0, biggestHit = 0;
};

// The enemies' ids, one entry a fighter. With a time limit the fight also ends when it is over.
Fight fight(const std::vector<std::string>& enemies, double timeLimit = 0);

// Everybody whom a node brings, all waves; everybody in a stage of the story.
std::vector<std::string> enemiesOfNode(const std::string& node);
std::vector<std::string> enemiesOfStage(int main, int sub);

}  // namespace game
