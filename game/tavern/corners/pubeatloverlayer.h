// What the waiter brings, for copper or premium money, as much of it as one can pay.
#pragma once
#include "game/tavern/corners/wares.h"

namespace game {

class PubEatLoverLayer : public WareLayer {
 public:
  PubEatLoverLayer();

 private:
  void initList();
  void buy(size_t index) override;
  void order(size_t index);          // paid for and brought at once
  std::vector<std::string> dishes_;  // goods of the page
};

}  // namespace game
