// The arena: eight fighters in three rounds, one of them the player. Shows the bracket and who comes next,
// draws a new one, and leads into the fight. Opened with
//
//   anim   true: what the last fight has decided appears one round after the other
#pragma once
#include <vector>

#include "engine/scene/timer.h"
#include "game/modes/modelayer.h"
#include "game/player/record_members.h"
#include "game/ui/screens.h"

namespace game {

class CompetitorItem;

class ChallengeLayer : public ModeLayer {
 public:
  explicit ChallengeLayer(const ScreenArguments& arguments);
  void closeByTop() override;
  void onEnter() override;
  void onExit() override;

 private:
  static constexpr int kRounds = 4;  // the last is the champion's place

  void startDraw();
  void shuffle();
  void showField();
  void resetSlots();
  void showBracket(bool anim);
  void showRound(int round, double wait);
  void showChampion(const std::string& id, double wait);
  void showRivals();
  void callFinal();
  void showRewards();
  void tellPrizes();
  void showBanner();
  void showTitle(bool isQualifier);
  void setChallenge(bool isOpen);
  void challenge();
  CompetitorItem& slot(int round, size_t number) { return *slots_[size_t(round - 1)][number - 1]; }
  engine::Node& winMark(int round, size_t number);

  std::vector<CompetitorItem*> slots_[kRounds];
  Texts field_;                     // while it is drawn
  double wait_ = 0;                 // until it is shuffled again
  bool hasInitCompetition = false;  // a drawn bracket waits for the player's next fight
};

}  // namespace game
