// A boss's life as ten bars that lie on one another, each in a colour of its own. A blow cuts the top one at
// once and a pale trail follows; one that takes more than a whole bar slides down through the colours.
#pragma once
#include "engine/widget/widget.h"

namespace game {

class BossBloodBar : public engine::Node {
 public:
  // dir: 0 holds on to its left end, 1 to its right one.
  explicit BossBloodBar(double total, int dir = 0);
  void changeHp(double change);  // below 0 for damage
  // While damage is counted the first bar is filled once more before the colours begin to change. While it
  // isn't, nobody falls, and there is always another one.
  void setNormal(bool on);
  double getRemainHp() const { return hp; }  // of the bar on top
  int bars() const { return count; }         // that still hold something
  double percent() const { return bar_->percent(); }
  void update(double seconds) override;

 private:
  void moveBar();
  void moveTrail();
  void checkEmpty();
  void showColors();

  engine::LoadingBar *next_ = nullptr, *trail_ = nullptr, *bar_ = nullptr;
  int count = 10, colorIndex = 10, remainBarNum = 0;
  double hpMax, hp;  // of one bar
  double targetBloodValue = 1, speed = 0, targetValue = 0;
  bool isMove = false, isEndless_ = false;
};

}  // namespace game
