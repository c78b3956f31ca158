/*
 * The common course of traps. The box given to the constructor becomes a body, and
 * onContactBegin() lets through the move areas of living fighters, tells them the way round a
 * solid box and calls onStep(), where a subclass usually turns to hurtOther(). Breakable traps add
 * a sensor whose contacts lead to beHurted() and at last to onBroken().
 */
#include "game/battle/world/trap.h"

#include "game/battle/world/field.h"
#include "game/battle/world/lights.h"
#include "game/player/profile.h"

namespace game {
using namespace engine;

Trap::Trap(Tag tag, Vec2 pos, const Box& box) : box_(box) {
  mTag = tag;
  qteHide = true;
  setPosition(pos);
  setGroundPos(pos.y + box.ground);
  setGroundArea(box.area);
}

BodyRef Trap::onCreateBody() {
  const Vec2 middle = position() + box_.offset;
  float bottom = middle.y - box_.size.height / 2, top = middle.y + box_.size.height / 2;
  if (!box_.kind.sensor) {
    // What reaches the edge of the walkable ground reaches beyond: nobody squeezes past it.
    constexpr float kBeyond = 300;
    // With the area beginning at 100, a box from 100 to 200 becomes -200 to 200: its middle moves
    // to 0 and its half height to 200. Sensors keep their size.
    if (bottom <= field().limitAreaBeginY) bottom -= kBeyond;
    if (top >= field().limitAreaEndY) top += kBeyond;
  }
  return world().centredBox({}, {box_.size.width / 2, (top - bottom) / 2}, box_.kind.options(),
                            {middle.x, (top + bottom) / 2});
}

Actor::Barrier Trap::barrier() const {
  constexpr float kFeet = 12;  // their depth, and a bit
  const Vec2 middle = position() + box_.offset;
  const Size half{box_.size.width / 2, box_.size.height / 2};
  const float first = field().limitAreaBeginY, last = field().limitAreaEndY;
  const float below = middle.y - half.height - kFeet, above = middle.y + half.height + 1;
  // With an area from 100 to 400 and a box from 150 to 250, 38 are free below (150 - 12 - 100) and
  // 149 above (400 - 251), so the barrier names 251 to 400 as the way past.
  const bool under = below - first > last - above;  // the wider side
  return {this, middle.x - half.width, middle.x + half.width, under ? first : above, under ? below : last};
}

// Comes once per entry, not while somebody stays. A trap that must notice him again has to renew
// its body.
void Trap::onContactBegin(Contact&, CollisionBaseEx* other) {
  if (!other || other->mTag != TAG_MoveTrigger) return;
  auto* who = dynamic_cast<Actor*>(other->parent());  // the area belongs to him
  if (!who || who->isDead()) return;
  if (!box_.kind.sensor) who->passBy(barrier());
  // Who jumps passes over what lies further back.
  if (!who->isJumping() || isDepthContact(*this, *who)) onStep(*who);
}

bool Trap::isInScreen() const {
  const float x = field().toScreen(position()).x;
  // A margin of one box width on both sides, so a trap half out of the picture still counts.
  return x >= -box_.size.width && x < kScreen.width + box_.size.width;
}

bool Trap::isHeard() const { return isInScreen() && !field().isGameOver(); }

void Trap::hurtOther(Actor& fighter, const Harm& harm) {
  if (fighter.isInvincible() || !fighter.isActive() || field().isGameOver()) return;
  fighter.hurtedByTrap();
  if (harm.ailment) fighter.showAilment(*harm.ailment, harm.times);
  if (harm.times > 1) {
    // The series runs on the fighter, so it goes on when the trap is gone. A tick while he is
    // inactive takes nothing but is still used up; death ends the series.
    const Action tick = call([share = harm.damagePercent](Node& node) {
      auto& hurt = static_cast<Actor&>(node);
      if (hurt.isDead())
        hurt.actionContinue.stop();
      else if (hurt.isActive())
        hurt.subtractLifeByPercent(share);
    });
    // A new series replaces the old one instead of adding to it. A single harm leaves a running
    // series alone.
    fighter.actionContinue.stop();
    // One share falls at once below, hence one less here: 5 times means now and after 1, 2, 3 and
    // 4 seconds.
    fighter.actionContinue = fighter.run(repeat(harm.times - 1, sequence(delay(1), tick)));
  }
  fighter.subtractLifeByPercent(harm.damagePercent);
}

void BreakableTrap::beHurted(CollisionBaseEx* source) {
  // From 100 by 20, the fifth blow reaches 0; later ones stop here, so onBroken() runs once.
  if (life <= 0) return;
  Node& picture = onBlow();
  picture.run(Effect::redden(0.05));
  Effect::onTrapHurted(*this, {});
  life -= 20;
  if (life > 0) return;
  if (source && source->mTag == TAG_CHARACTER) GameDataMgr::addGrandCollectKeyData("d5", 1);
  onBroken();
}

void BreakableTrap::joinHurted() { field().hurtedTraps.emplace_back(*this); }

void BeHurtSensor::onContactBegin(Contact&, CollisionBaseEx* other) {
  // Without needsDepth, touching bodies are enough; with it, the two must also meet in depth.
  if (other && other->mTag == TAG_HURTAREA && (!needsDepth || isDepthContact(*this, *other)))
    host.beHurted(other);
}

}  // namespace game
