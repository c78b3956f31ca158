// The hall of merit: an old officer trades six things for honour. See game/player/exchange.h.
#pragma once
#include <vector>

#include "engine/draw/label.h"
#include "engine/figure/figure.h"
#include "game/ui/basedlg.h"

namespace game {

class HonorExchangeDlg : public BaseDlg {
 public:
  HonorExchangeDlg();
  void onEnter() override;

 private:
  void initShopItems();
  void refreshShopData();  // others lie there now
  void updateUI();
  void tick();
  void buy_handler(size_t index);
  void btn_refresh_handler();
  void beatDrum();
  engine::Node& wrap_;
  engine::Label& honor_;
  engine::Figure* officer_ = nullptr;
  std::vector<engine::Node*> slots_;
};

}  // namespace game
