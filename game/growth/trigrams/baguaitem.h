// One of the eight signs on a vault's door: dark, or lit in its colour.
#pragma once
#include <functional>

#include "engine/draw/sprite.h"
#include "game/ui/controlbutton.h"

namespace game {

class BaguaItem : public engine::Node {
 public:
  explicit BaguaItem(int id);  // 1 to 8, from the top, clockwise
  void tips();                 // flashes once
  void light();                // and stays so
  void clear();
  void setcanClick();
  void setSelectBack(std::function<void(int id)> callback) { selectBack = std::move(callback); }
  ControlButton& button() { return *button_; }
  const int id;
  bool canClick = false, hasClick = false;

 private:
  void onClickHander();
  engine::Sprite* sprite_ = nullptr;
  ControlButton* button_ = nullptr;
  std::function<void(int id)> selectBack;
};

}  // namespace game
