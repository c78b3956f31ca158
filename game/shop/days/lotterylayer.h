// The chime bells: a mallet buys one prize, a golden hammer ten. The ticket is taken and the prizes are given
// as one step when the draw begins. The five strikes that follow are its feast, and can be skipped.
#pragma once
#include <array>

#include "engine/base/random.h"
#include "game/player/transaction.h"
#include "game/shop/days/bell.h"
#include "game/ui/baselayer.h"

namespace game {

class LotteryLayer : public MainEnterSceneLayer {
 public:
  LotteryLayer();
  void onEnter() override;
  void onTransitionFinished() override;
  void onExit() override;

 private:
  void addMusicians();
  void reFreshView();
  void draw(bool golden);
  void startCount();
  void strike(Bell& bell);
  void gather(engine::Vec2 from);  // a comet to the pearl, which grows
  void rainCoins(engine::Vec2 from);
  void doPrize(double wait);
  void showPrizes();
  void slideButtons(bool up);
  void setBackButton(bool on);
  void holdPurse(bool on);

  engine::Node& content_;
  std::array<Bell*, 7> bells_ = {};
  engine::Sprite* pearl_ = nullptr;
  engine::Timer count_, prize_;
  Rewards prizes_;                               // given already, still to be shown
  engine::Weak<engine::Node> shown_;             // the page that shows them
  engine::Random luck_{engine::dice().state()};  // what is only seen must not move the game's dice
  int strikes_ = 0, times_ = 0, left_ = 0;
  bool isBerActive = false, golden_ = false, isHeld_ = false;
};

}  // namespace game
