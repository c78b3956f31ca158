// The pedlar's goods: six, drawn anew every few hours, or at once for money. Paid in shop coins; he gives one
// of each, and more when she comes again.
#pragma once
#include <set>

#include "game/tavern/corners/wares.h"

namespace game {

class PubShopLayer : public WareLayer {
 public:
  PubShopLayer();
  void onEnter() override;

 private:
  void initShopItems();
  void refreshShopData();  // others lie there now
  void updateUI();
  void tick();
  void buy(size_t index) override;
  void btn_refresh_handler();
  void help_handler();
  std::set<size_t> served_;
};

}  // namespace game
