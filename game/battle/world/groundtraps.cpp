/*
 * Three floor traps that act when Trap calls onStep for a fighter whose feet come in. Spikes and
 * poison water pass straight to hurtOther. The fissure goes from Asleep to Glowing to Burning and
 * back: a child sensor wakes it, a timer lights it, and the end of the attack animation puts it to
 * sleep.
 */
#include "game/battle/world/groundtraps.h"

#include "engine/draw/sprite.h"
#include "game/battle/world/field.h"

namespace game {
using namespace engine;

TrapDici::TrapDici(Vec2 pos) : Trap(TAG_TrapDici, pos, {.size = {142, 40}, .offset = {10, 8}, .ground = 8}) {
  add<Sprite>("traps/ci.png");
}

// --- poison water ---

TrapDushui::TrapDushui(Vec2 pos) : Trap(TAG_TrapDushui, pos, {.size = {160, 50}}) {
  Figure& sprite = add<Figure>("traps/dushui");
  sprite.onComplete([this](const std::string&) { bubble(); });
  sprite.setAnimation("dushui", true);
}

// Called on entering and whenever the animation completes, so the sound follows whether the trap
// is in the picture. The old sound stops first, so two never overlap.
void TrapDushui::bubble() {
  audio::stopSound(loopSoundId);
  loopSoundId = isHeard() ? audio::playSound("sound/s/71501") : 0;
}

void TrapDushui::onStep(Actor& fighter) {
  // One percent at once and four more a second apart: 5 percent within about four seconds.
  hurtOther(fighter, {.damagePercent = 0.01, .times = 5, .ailment = Actor::Ailment::Poison});
}

// --- fissure ---

namespace {

// Notices who comes near, again each second.
class TrapLiefengTrigger : public Trap {
 public:
  explicit TrapLiefengTrigger(TrapLiefeng& host)
      : Trap(TAG_NONE, host.position(), {.size = {60, 90}, .area = 60}), host(host) {
    // A contact begins once per entry. A new body makes it begin again for somebody who stayed
    // near, so he can wake the fissure after it has slept.
    every(1, [this] { reCreateBody(); });
  }
  void onStep(Actor&) override { host.wake(); }

 private:
  TrapLiefeng& host;  // its parent
};

}  // namespace

TrapLiefeng::TrapLiefeng(Vec2 pos)
    : Trap(TAG_TrapLiefeng, pos, {.size = {50, 80}, .area = 50}), sprite(add<Figure>("traps/liefeng")) {
  sprite.onComplete([this](const std::string& animation) {
    // The standing and glowing loops report here too; the end of the attack alone may end the
    // fire.
    if (animation == "liefengAttack") sleep();
  });
  sprite.setAnimation("liefengStand", true);
}

void TrapLiefeng::init() {
  Trap::init();
  add<TrapLiefengTrigger>(*this);
}

void TrapLiefeng::wake() {
  // The sensor calls again while somebody stays near. Without this check a second call would queue
  // a second attack.
  if (state != Asleep || field().isGameOver()) return;
  state = Glowing;
  sprite.setAnimation("liefengShine", true);
  doNextFrame([this] { attack(); }, 1);
}

void TrapLiefeng::attack() {
  state = Burning;
  attackSoundId = audio::playSound("sound/s/71505");
  sprite.setAnimation("liefengAttack", false);
  // The state must be Burning before this, since onStep does nothing in the other states.
  reCreateBody();  // burns who stands there already
}

void TrapLiefeng::sleep() {
  state = Asleep;
  audio::stopSound(attackSoundId);
  sprite.setAnimation("liefengStand", true);
}

void TrapLiefeng::onStep(Actor& fighter) {
  // Two percent, five times: 10 percent in all for one who bears the whole series.
  if (state == Burning)
    hurtOther(fighter, {.damagePercent = 0.02, .times = 5, .ailment = Actor::Ailment::Fire});
}

}  // namespace game
