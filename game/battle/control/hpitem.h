// Head, name and life of somebody whom the player must bring through.
#pragma once
#include <string>

#include "engine/draw/sprite.h"

namespace game {

class HpItem : public engine::Node {
 public:
  explicit HpItem(std::string_view enemy) : enemy_(enemy) {}  // his row's id
  void init() override;
  void updateHp(double change);

 private:
  std::string enemy_;
  double most_ = 0, life_ = 0;
  engine::Sprite* icon_ = nullptr;
  engine::ProgressSprite *bar_red = nullptr, *bar_white = nullptr;
};

}  // namespace game
