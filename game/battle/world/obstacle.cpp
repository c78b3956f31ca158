/*
 * A solid obstacle that may be broken. Its own body bars the way, while a child trigger takes the
 * blows and hands them to struck(). That counts life down, and the last blow has destroy() run in
 * the next frame, which may leave a portal, plays a burst and removes the obstacle.
 */
#include "game/battle/world/obstacle.h"

#include <cmath>

#include "engine/base/random.h"
#include "game/battle/world/field.h"
#include "game/battle/world/lights.h"
#include "game/battle/world/portal.h"
#include "game/core/tables/stages.h"
#include "game/player/offers.h"

namespace game {
using namespace engine;
namespace {

// Where the blows of the player's role reach it.
class HurtTrigger : public Trap {
 public:
  HurtTrigger(TrapObstacle& owner, const Box& box)
      : Trap(TAG_OBSTACLE_HURT, owner.position(), box), owner(owner) {}
  void struck() override { owner.struck(); }
  Camp getCamp() const override { return CAMP_ENEMY; }
  bool isDead() const override { return true; }

 private:
  TrapObstacle& owner;  // its parent
};

Trap::Box standing(const Obstacle& row, BodyKind kind, float area) {
  const Size size{float(row.width), float(row.height)};
  // The trap's point is the foot, so the middle lies half the height above it: a height of 80
  // gives an offset of 40 and a box from 0 to 80.
  return {.size = size, .offset = {0, size.height / 2}, .kind = kind, .area = area};
}

}  // namespace

TrapObstacle::TrapObstacle(const Obstacle& row, Vec2 pos, bool canHurt, int rate)
    : Trap(TAG_OBSTACLE, pos, standing(row, kind::trapBlock, float(row.height))),
      canHurt(canHurt),
      rate(rate),
      life(int(row.life)) {
  if (row.img.empty()) return;
  sp = &add<Sprite>(row.img);
  sp->setAnchor(0.5f, 0);
}

void TrapObstacle::init() {
  Trap::init();
  if (!canHurt) return;
  // The same size and place as the solid box, but with its own kind and a depth of 40 instead of
  // the height.
  Box box = box_;
  box.kind = kind::trapBeHurt, box.area = 40;
  add<HurtTrigger>(*this, box);
}

bool TrapObstacle::isInArea(Vec2 p) const {
  constexpr float kRoom = 5;
  const Vec2 d = p - position();
  // Measured from the foot: at 100 by 80, x may differ by less than 55 and y may run from -5 to
  // 85.
  return std::abs(d.x) < box_.size.width / 2 + kRoom && d.y > -kRoom && d.y < box_.size.height + kRoom;
}

void TrapObstacle::struck() {
  if (life < 0) return;  // breaks already
  if (sp) sp->run(Effect::redden(0.1));
  run(shake(0.3, 5, 5));
  if (--life > 0) return;
  // Life counts blows, so 3 breaks at the third. The mark of -1 keeps blows that land before the
  // removal from breaking it twice.
  life = -1;
  // The blow comes through the child trigger, which goes with the obstacle; waiting a frame lets
  // that call return first.
  doNextFrame([this] {
    OfferManager::addWpBroken();
    destroy();
  });
}

void TrapObstacle::destroy() {
  // At most one portal per field, and none in special battle types. The dice roll last, when the
  // other conditions hold.
  if (field().mBattleType == Util::BattleType::None && !field().hasAddPortal && dice().whole(1, 100) < rate) {
    parent()->add<Portal>(Vec2{x(), getGroundPos()}, dice().whole(1, 100) < 50 ? 1 : 2);
    field().hasAddPortal = true;
  }
  // The burst belongs to the parent, so it outlives the obstacle. Removal comes last, because
  // parent and position are needed until here.
  play(*parent(), position(), z(),
       {.skeleton = "spine/MonstersDie", .animation = "MonstersDie", .stay = 1.3});
  removeFromParent();
}

}  // namespace game
