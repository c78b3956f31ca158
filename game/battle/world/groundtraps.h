// Traps that lie flat on the ground and never break.
#pragma once
#include "engine/figure/figure.h"
#include "game/battle/world/trap.h"
#include "game/core/audio.h"

namespace game {

// Spikes: prick whoever steps on them.
class TrapDici : public Trap {
 public:
  explicit TrapDici(engine::Vec2 pos);
  void onStep(Actor& fighter) override { hurtOther(fighter, {.damagePercent = 0.01}); }
};

// Poison water.
class TrapDushui : public Trap {
 public:
  explicit TrapDushui(engine::Vec2 pos);
  void onEnter() override { bubble(); }
  void onExit() override { audio::stopSound(loopSoundId); }
  void onStep(Actor& fighter) override;

 private:
  void bubble();
  audio::Id loopSoundId = 0;
};

// A crack in the ground. It glows when somebody comes near, and a second later it spews fire.
class TrapLiefeng : public Trap {
 public:
  explicit TrapLiefeng(engine::Vec2 pos);
  void init() override;
  void onExit() override { audio::stopSound(attackSoundId); }
  void onStep(Actor& fighter) override;
  void wake();

 private:
  void attack();
  void sleep();
  enum { Asleep, Glowing, Burning } state = Asleep;
  engine::Figure& sprite;
  audio::Id attackSoundId = 0;
};

}  // namespace game
