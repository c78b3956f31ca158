// What lies on the field and hurts whoever steps in, of either side, or bars the way. traps.h knows all
// kinds.
//
// Boxes on the ground notice fighters by the move area at their feet; y is depth there, as for the feet.
#pragma once
#include <optional>

#include "game/battle/world/actor.h"

namespace game {

class Trap : public CollisionBaseEx {
 public:
  struct Box {
    engine::Size size;
    engine::Vec2 offset = {};  // of its middle from the trap's point
    BodyKind kind = kind::trap;
    float area = 30, ground = 0;  // half its thickness in depth; its line, from the point's y
  };
  Trap(Tag tag, engine::Vec2 pos, const Box& box);
  engine::BodyRef onCreateBody() override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;
  bool isInScreen() const;
  bool isHeard() const;  // in the picture, as long as the fight goes on

 protected:
  virtual void onStep(Actor&) {}  // a living fighter's feet have come in
  Actor::Barrier barrier() const;

  struct Harm {
    double damagePercent = 0.01;  // of his most life, each time
    int times = 1;                // once a second; a fighter bears one such series, the last
    std::optional<Actor::Ailment> ailment = {};
  };
  static void hurtOther(Actor& fighter, const Harm& harm);
  const Box box_;
};

// One that five blows break.
class BreakableTrap : public Trap {
 public:
  using Trap::Trap;
  void beHurted(CollisionBaseEx* source);  // what strikes it, if anything

 protected:
  virtual engine::Node& onBlow() = 0;  // its sound; answers the picture that reddens
  virtual void onBroken() = 0;
  void joinHurted();  // the ultimate strikes it from now on
  int life = 100;
};

// Where blows reach a breakable trap.
class BeHurtSensor : public Trap {
 public:
  BeHurtSensor(BreakableTrap& host, const Box& box, bool needsDepth)
      : Trap(TAG_NONE, host.position(), box), host(host), needsDepth(needsDepth) {}
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;

 private:
  BreakableTrap& host;  // its parent
  const bool needsDepth;
};

}  // namespace game
