#include "game/battle/world/traplion.h"

#include "game/battle/world/field.h"

namespace game {
using namespace engine;

TrapLion::TrapLion(Vec2 pos)
    : BreakableTrap(
          TAG_TrapLion, pos,
          {.size = {200, 80}, .offset = {-141, 31}, .kind = kind::hurtArea, .area = 40, .ground = -79}),
      sprite1(add<Figure>("traps/shishi")),
      sprite2(add<Figure>("traps/RockLion")) {
  sprite2.onComplete([this](const std::string& animation) {
    if (animation == "penghuo") rest();
  });
  setSpriteAnimation("daiji", true);
}

void TrapLion::init() {
  BreakableTrap::init();
  add<Trap>(TAG_NONE, position(),
            Box{.size = {150, 70}, .offset = {0, -70}, .kind = kind::trapBlock, .area = 30});
  add<BeHurtSensor>(*this, Box{.size = {150, 200}, .kind = kind::trapBeHurt, .area = 60}, true);
}

void TrapLion::onTransitionFinished() {
  setActive(true);
  doNextFrame([this] { joinHurted(); }, 1);
}

void TrapLion::setSpriteAnimation(const char* name, bool loop) {
  sprite1.setAnimation(name, loop);
  sprite2.setAnimation(name, loop);
}

void TrapLion::setActive(bool on) {
  constexpr double kInhales = 0.3, attackCd = 5;
  if (life <= 0 || isActive == on) return;
  isActive = on;
  if (!on) return;
  actionAttack.stop();
  actionAttack = run(forever(sequence(delay(kInhales), call([this] { breathe(); }), delay(attackCd))));
}

void TrapLion::breathe() {
  audio::stopSound(attackSoundId);
  attackSoundId = isHeard() ? audio::playSound("sound/s/71505") : 0;
  setSpriteAnimation("penghuo");
  isAttackValid = true;
  reCreateBody();  // burns who stands there already
}

void TrapLion::rest() {
  audio::stopSound(attackSoundId);
  setSpriteAnimation("daiji", true);
  isAttackValid = false;
  if (!isActive) actionAttack.stop();
}

void TrapLion::onContactBegin(Contact&, CollisionBaseEx* other) {
  if (!isAttackValid || !other || other->mTag != TAG_CHARACTER || other->isDead()) return;
  if (isDepthContact(*this, *other))
    hurtOther(static_cast<Actor&>(*other),
              {.damagePercent = 0.02, .times = 5, .ailment = Actor::Ailment::Fire});
}

Node& TrapLion::onBlow() {
  audio::playSound("sound/s/71115");
  return sprite1;
}

void TrapLion::onBroken() {
  actionAttack.stop();
  audio::stopSound(attackSoundId);
  audio::playSound("sound/s/71116");
  isAttackValid = false;
  setSpriteAnimation("Die");
  destroyBody();
  for (Node* part : children())
    if (auto* body = dynamic_cast<CollisionBaseEx*>(part)) body->destroyBody();
  sprite2.setVisible(false);
  sprite1.run(fadeOut(2));
  run(sequence(delay(2), removeSelf()));
}

// --- TrapLionTrigger ---

TrapLionTrigger::TrapLionTrigger(TrapLion& host)
    : Trap(TAG_NONE, host.position(), {.size = {340, 250}, .area = 60, .ground = -70}), host(host) {}

void TrapLionTrigger::onContactEnd(Contact&, CollisionBaseEx* other) {
  if (host && other && other->mTag == TAG_MoveTrigger) host->setActive(false);
}

}  // namespace game
