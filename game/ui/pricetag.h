// The tag that hangs on goods: what something costs, or any short text. A tap on it buys.
#pragma once
#include "engine/widget/widget.h"
#include "game/ui/pricerow.h"

namespace game {

class PriceTag : public engine::Widget {
 public:
  explicit PriceTag(engine::Size size = {144, 50});
  void setPrice(const Reward& price);
  void setText(std::string_view text);
  void setEnabled(bool on) override;  // off: pale
  void setLit(bool on);               // red: this one is the one to take now

 protected:
  void showPressed(bool pressed) override;

 private:
  engine::Sprite* plate_ = nullptr;
  engine::Node* face_ = nullptr;  // what is written on it sinks with it
  PriceRow* price_ = nullptr;
  engine::Label* text_ = nullptr;
  bool isLit_ = false;
};

}  // namespace game
