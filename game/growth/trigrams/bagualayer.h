// The lock of a treasure's vault: some of its eight signs light up one after the other, and the player lights
// them again in that order. Three tries.
//
// "app.layer.BaguaLayer" takes "num", how many signs (1 to 8, else 4), and calls "tried" at each that she
// touches, then "sucess" or "fail", once.
#pragma once
#include <array>
#include <vector>

#include "game/growth/trigrams/baguaitem.h"
#include "game/ui/baselayer.h"
#include "game/ui/screens.h"

namespace game {

class RoleFigure;

class BaguaLayer : public BaseLayer {
 public:
  explicit BaguaLayer(const ScreenArguments& arguments);
  void onEnter() override;
  const std::vector<int>& order() const { return clickList; }  // of this try
  int curTime = 0;                                             // the try, from 1
  const int totals;

 private:
  void addPicture();
  void initBagua();
  void refreshBagua();
  void showTimes(int left);
  void setAllcanClick();
  void setNoneCanClick();
  void selecItem(int id);
  void end(bool won);
  void onClose();
  void doNextFrame(std::function<void()> f, double seconds);

  static constexpr int maxTimes = 3;
  const ScreenArguments arguments_;
  std::array<BaguaItem*, 8> baguaList{};
  std::vector<int> clickList;
  int clickIndex = 0;
  std::vector<engine::Sprite*> pips_;       // how many are lit
  std::array<engine::Sprite*, 3> lamps_{};  // a try each
  engine::Label *times_ = nullptr, *hint_ = nullptr;
  RoleFigure* she_ = nullptr;
};

}  // namespace game
