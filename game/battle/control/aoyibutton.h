// The ultimate's button: a ring fills with the gas of the fight, and burns when it is full.
#pragma once
#include "game/core/itemid.h"
#include "game/ui/controlbutton.h"

namespace game {

inline constexpr double MAX_LIFEGAS = 100;
std::string ultimateOf(const ItemId& weapon);  // a skill's id

class AoyiButton : public ControlButton {
 public:
  AoyiButton();
  void setGas(double gas, bool usable = true);

 private:
  engine::ProgressSprite* prog = nullptr;
  engine::Weak<engine::Node> aoyiLight;
  float size_;  // at rest
};

}  // namespace game
