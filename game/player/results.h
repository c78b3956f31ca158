// What the end of a battle does to the record, for every kind of battle. The scenes only show it.
#pragma once
#include "game/player/store.h"

namespace game::Results {

struct Grade {
  int star = 3;  // 1 is the best
  int64_t score = 0;
};
// Judges a story battle by what it collected (see addGrandCollectKeyData) and begins a new collection.
Grade getGrand(int main, int sub, double seconds, double lifeLost, int combo);

struct StageEnd {
  bool firstWin = false;
  Grade grade;
};
StageEnd winStage(int main, int sub, double seconds, double lifeLost, int combo);
void endStage(int revivals);  // after a win or a loss
void revive(bool inArena);    // she has paid to rise again

struct ArenaEnd {
  int mode = 1;  // the one that was fought in
  int rank = 8;
  Rewards rewards = {};   // of this battle
  Rewards standing = {};  // for the rank in the finished championship
  bool promoted = false;  // into the champion bracket
};
ArenaEnd endArena(bool win);

Rewards winTower();  // the current floor's reward; the next floor is the current one
struct OfferEnd {
  bool won = false;  // every condition was met
  Rewards rewards = {};
  std::vector<int> missed = {};  // conditions
};
OfferEnd winOffer(std::string_view offer);
Rewards findTreasure(std::string_view map);    // it lies under a lock: whoever opens it hands it out
int64_t trialExp(double damage, double rate);  // of an experience trial, by the damage dealt

}  // namespace game::Results
