// How a story's stage ended. Won: the heroine before the sun, and on a scroll her grade, her score beside the
// best ones, and what she found; from there home, again or on. Lost: where she fell, and the way home.
#pragma once
#include "engine/widget/widget.h"
#include "game/core/reward.h"
#include "game/player/results.h"
#include "game/ui/baselayer.h"
#include "game/ui/screens.h"

namespace game {

class BaseScene;

class OverLayer : public BaseLayer {
 public:
  // "result", "main", "sub"; of a win "combo", "hp" (life lost) and "time" (seconds) too, and whether its two
  // goals were met: "quick", "whole".
  explicit OverLayer(const ScreenArguments& arguments);
  void onExit() override;

 private:
  // won
  void showWin(const ScreenArguments& arguments);
  void showPicture();
  void showConditions(const ScreenArguments& arguments);
  void showScore(const Results::StageEnd& end);
  void showRecords(int64_t now, int64_t best, const std::string& holder);
  // lost
  void showLoss();

  void showDrops(const Rewards& drops);
  // The first button that goes somewhere closes them all; they open again when its way is barred.
  void bind(const char* button, std::function<bool()> go);
  bool backHome();
  bool fightOn(std::function<bool()> go);
  bool again();
  bool gonext();
  bool isStoryOver() const;
  bool showAuthor();
  bool leadsBack() const;

  BaseScene& battle_;
  const int main_, sub_;
  const bool isWon_;
  bool firstWin = false, canPressBtn = false;
  engine::Node* page_ = nullptr;
};

}  // namespace game
