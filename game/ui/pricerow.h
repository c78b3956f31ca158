// What something costs: the currency's picture and a number, which turns red when the player has less. Every
// price of the game is drawn by this.
#pragma once
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/scene/node.h"
#include "game/core/reward.h"

namespace game {

class PriceRow : public engine::Node {
 public:
  explicit PriceRow(const Reward& price = {}, float fontSize = 26);
  void setPrice(const Reward& price);
  void setInk(engine::Color ink);  // on dark ground: a light one
  void refresh();                  // the player has more or less now

 private:
  Reward price_;
  engine::Color ink_;
  engine::Sprite* icon_ = nullptr;
  engine::Label* number_ = nullptr;
};

}  // namespace game
