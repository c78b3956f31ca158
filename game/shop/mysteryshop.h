// The merchant who waits between two stages: six things at half their price, others for money, and two ways
// to go on. Arguments:
//
//   main   the chapter whose merchant it is; he is met once
//   on     "back" to the town, "go" to the next stage; without them the game's own ways
#pragma once
#include "game/player/merchants.h"
#include "game/ui/baselayer.h"
#include "game/ui/goodscard.h"
#include "game/ui/screens.h"

namespace game {

class MysteryShopItem : public GoodsCard {
 public:
  MysteryShopItem(const Goods& ware, bool needAction, std::function<void()> bought);

 private:
  void buy();
  void showSoldOut();
  const Goods& ware_;
  std::function<void()> bought_;
};

class MysteryShopLayer : public BaseLayer {
 public:
  explicit MysteryShopLayer(const ScreenArguments& arguments = {});
  void updateItems(bool fresh);

 private:
  void loadItem(int index, bool fresh);
  void refresh();
  void leave(const char* way);
  ScreenArguments arguments_;
  std::vector<const Goods*> wares_;
  PriceRow* price_ = nullptr;
  bool isFilled_ = false;
  int refreshes_ = 0;  // paid for; the first wares are free
};

}  // namespace game
