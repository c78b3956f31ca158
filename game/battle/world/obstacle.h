// Something solid in the way: a cart, barrels. One can jump over it, and some can be broken by the player's
// role, hit by hit. (The table's row has the plain name.)
#pragma once
#include <string>

#include "engine/draw/sprite.h"
#include "game/battle/world/trap.h"

namespace game {

struct Obstacle;

class TrapObstacle : public Trap {
 public:
  // `rate`: chance in percent that a portal opens when it breaks.
  TrapObstacle(const Obstacle& row, engine::Vec2 pos, bool canHurt, int rate);
  void init() override;
  void struck() override;
  Camp getCamp() const override { return CAMP_ENEMY; }
  bool isDead() const override { return true; }  // whoever passes the dead over passes it over
  bool isInArea(engine::Vec2 point) const;       // with a little room round it

  const bool canHurt;

 private:
  void destroy();
  const int rate;
  int life;
  engine::Sprite* sp = nullptr;
};

}  // namespace game
