/*
 * A falling plank in three stages, each a trap of its own: the mark on the ground, the fall, and
 * the plank that then lies in the way. Each of the first two adds its successor to its parent at
 * its own position and then goes. The last is solid and breakable, struck through a child sensor,
 * and may leave an item.
 */
#include "game/battle/world/trapbanci.h"

#include "engine/draw/sprite.h"
#include "game/battle/world/field.h"
#include "game/battle/world/oneshot.h"
#include "game/core/audio.h"
#include "game/ui/util/drops.h"

namespace game {
using namespace engine;

TrapBanci::TrapBanci(Vec2 pos) : Trap(TAG_TrapBanci, pos, {.size = {140, 100}, .area = 50}) {
  add<Sprite>("traps/bancipoint.png");
}

void TrapBanci::onStep(Actor&) {
  audio::playSound("sound/s/71510");
  // Added to the parent, not to the mark, so that the fall goes on after the mark has faded.
  parent()->add<TrapBanciHurtTrigger>(position());
  fadeAway(0.3);
}

// --- the fall ---

TrapBanciHurtTrigger::TrapBanciHurtTrigger(Vec2 dstpos)
    : Trap(TAG_TrapBanciHurtTrigger, dstpos, {.size = {150, 100}, .area = 60}) {}

void TrapBanciHurtTrigger::init() {
  constexpr double kFall = 0.4, kStrikes = 0.35;
  Trap::init();
  Sprite& sprite = add<Sprite>("traps/banci.png");
  sprite.setY(kScreen.height);
  // Starts a screen's height up and comes down by the same amount, so it ends on the trap's point,
  // where the next stage shows the same picture.
  sprite.run(jumpBy(kFall, {0, -kScreen.height}, 30, 1));
  // Trap's own body, past any override, set 0.05 seconds before the landing at 0.4.
  doNextFrame([this] { setBody(Trap::onCreateBody()); }, kStrikes);
  doNextFrame([this] { land(); }, kFall);
}

void TrapBanciHurtTrigger::land() {
  audio::playSound("sound/s/71508");
  // The successor comes first, while parent and position can still be asked.
  parent()->add<TrapBanciStaticTrigger>(position());
  removeFromParent();
}

// --- the plank that lies there ---

TrapBanciStaticTrigger::TrapBanciStaticTrigger(Vec2 pos)
    : BreakableTrap(TAG_NONE, pos, {.size = {200, 140}, .kind = kind::trapBlock, .area = 70}),
      sprite(add<Sprite>("traps/banci.png")) {
  // Trap's constructor has set this to true.
  qteHide = false;
}

void TrapBanciStaticTrigger::init() {
  BreakableTrap::init();
  // Blows are taken in 160 by 120, inside the solid 200 by 140, and without a test of depth.
  add<BeHurtSensor>(*this, Box{.size = {160, 120}, .kind = kind::trapBeHurt, .area = 60}, false);
  joinHurted();
}

Node& TrapBanciStaticTrigger::onBlow() {
  audio::playSound("sound/s/71112");
  // beHurted() reddens what is returned here.
  return sprite;
}

void TrapBanciStaticTrigger::onBroken() {
  // The way is free at once, though the breaking is still seen for 1.55 seconds.
  destroyBody();
  if (field().mBattleType == Util::BattleType::None)
    UIUtil::addDropItem({.index = 1, .main = field().main, .sub = field().sub}, position(), *parent());
  // Hidden, not removed: `sprite` is a reference that must stay valid as long as the trap does.
  sprite.setVisible(false);
  audio::playSound("sound/s/71114");
  constexpr double kBreaks = 1.4, kFades = 0.15;
  play(*this, {}, 1, {.skeleton = "traps/dingban", .animation = "shuilie", .stay = kBreaks + kFades})
      .run(sequence(delay(kBreaks), fadeOut(kFades)));
  // The breaking picture is a child, so the trap stays for the same 1.4 + 0.15 seconds; leaving
  // earlier would cut it off.
  run(sequence(delay(kBreaks + kFades), removeSelf()));
}

}  // namespace game
