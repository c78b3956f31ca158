// The card of the stall: goods on their board with a price tag below, or a task, a gift, a card of welfare.
// Each part exists once it is set. A card stands on its centre and stretches to any size from 98 x 120 on.
#pragma once
#include "engine/widget/widget.h"
#include "game/ui/pricetag.h"

namespace game {

class GoodsCard : public engine::Widget {
 public:
  static constexpr engine::Size kSize{235, 206};
  static constexpr float kBoard = 63;  // height of the board at its lower edge

  explicit GoodsCard(engine::Size size = kSize);
  void setLit(bool on);  // red: this one is the one to take now
  void setTitle(std::string_view text, float fontSize = 24);
  void setPicture(std::string_view file, float widest = 96);
  void setRibbon(std::string_view what, std::string_view much);  // at its upper right corner; "" takes it off
  PriceTag& tag();

 private:
  engine::Sprite *frame_ = nullptr, *picture_ = nullptr;
  engine::Label* title_ = nullptr;
  engine::Node* ribbon_ = nullptr;
  PriceTag* tag_ = nullptr;
};

}  // namespace game
