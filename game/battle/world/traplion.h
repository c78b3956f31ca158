// A stone lion that breathes fire to its left, every five seconds. Five blows break it.
#pragma once
#include "engine/figure/figure.h"
#include "game/battle/world/trap.h"
#include "game/core/audio.h"

namespace game {

class TrapLion : public BreakableTrap {
 public:
  explicit TrapLion(engine::Vec2 pos);
  void init() override;
  void onTransitionFinished() override;
  void onExit() override { audio::stopSound(attackSoundId); }
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;
  void setActive(bool on);

 private:
  void setSpriteAnimation(const char* name, bool loop = false);
  void breathe();
  void rest();
  engine::Node& onBlow() override;
  void onBroken() override;
  engine::Figure &sprite1, &sprite2;  // the statue; its mouth
  bool isActive = false, isAttackValid = false;
  engine::Running actionAttack;
  audio::Id attackSoundId = 0;
};

// Lets a lion breathe only while somebody is near.
class TrapLionTrigger : public Trap {
 public:
  explicit TrapLionTrigger(TrapLion& host);
  void onStep(Actor&) override { host->setActive(true); }
  void onContactEnd(engine::Contact&, CollisionBaseEx* other) override;

 private:
  engine::Weak<TrapLion> host;
};

}  // namespace game
