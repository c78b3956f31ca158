// The merchant of the dream: up to six things in bubbles, each sold once.
#pragma once
#include "game/player/merchants.h"
#include "game/ui/pubbaselayer.h"

namespace game {

class DreamShopLayer : public PubBaseLayer {
 public:
  explicit DreamShopLayer(std::function<void()> endCallback);

 private:
  void initShopItems();
  void addBubble(engine::Node& wrap, const Merchants::Offer& offer, engine::Vec2 at);
  void buy_handler(const Merchants::Offer& offer, engine::Node& bubble);
  void buy(const Merchants::Offer& offer, engine::Node& bubble);
  void buySuccs(const Transaction::Outcome& deal, engine::Node& bubble);
  void close_btn_handler();
  std::function<void()> endCallback_;
};

}  // namespace game
