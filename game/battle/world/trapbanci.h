// A plank that falls on whoever steps on its mark, and then bars the way until it is broken.
#pragma once
#include "game/battle/world/trap.h"

namespace game {

// The mark on the ground. It works once.
class TrapBanci : public Trap {
 public:
  explicit TrapBanci(engine::Vec2 pos);
  void onStep(Actor& fighter) override;
};

// The plank as it falls.
class TrapBanciHurtTrigger : public Trap {
 public:
  explicit TrapBanciHurtTrigger(engine::Vec2 dstpos);
  void init() override;
  engine::BodyRef onCreateBody() override { return nullptr; }  // only as it lands
  void onStep(Actor& fighter) override { hurtOther(fighter, {.damagePercent = 0.01}); }

 private:
  void land();
};

// The plank that lies there. Who jumps gets over it.
class TrapBanciStaticTrigger : public BreakableTrap {
 public:
  explicit TrapBanciStaticTrigger(engine::Vec2 pos);
  void init() override;

 private:
  engine::Node& onBlow() override;
  void onBroken() override;
  engine::Node& sprite;
};

}  // namespace game
