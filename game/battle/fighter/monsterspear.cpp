/*
 * Runs a breakable spear that upholds its owner's buff. It plays its appearing frames, then loops;
 * struck() takes one point a blow, and at zero, or once the owner is dead or gone, destroy() shows
 * the crushing and removes it. The last one to break takes the buff from the owner. No counter is
 * kept: of() finds the spears among the children of the owner's parent, so they must be added
 * there.
 */
#include "game/battle/fighter/monsterspear.h"

#include <cmath>

#include "engine/draw/label.h"
#include "game/battle/world/lights.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kFormation = "2022";  // the buff

}  // namespace

MonsterSpear::MonsterSpear(CharacterBase& owner, Vec2 pos, Size half, int maxHP)
    : owner(owner), half(half), mHP(maxHP) {
  mTag = TAG_MONSTERSPEAR;
  qteHide = true;
  setPosition(pos);
  setGroundPos(pos.y);
  setGroundArea(30);
}

BodyRef MonsterSpear::onCreateBody() {
  // Raised by half its height, so the box stands on the position instead of around it.
  return floatingBox({0, half.height}, half, kind::flyingEnemy, position());
}

void MonsterSpear::init() {
  CollisionBaseEx::init();
  SetUpdateMode(UPDATE_MODE_NODE_TO_BODY);
  Sprite& standing = play(*this, {}, 10,
                          {.frames = "SpearLoopExport_%03d.png",
                           .count = 10,
                           .each = 0.08,
                           .anchor = {0.5f, 0.05f},
                           .scale = {2, 2},
                           .loop = true,
                           .sheet = "animateframes/spearboss"});
  // The loop waits unseen until the appearing frames are over.
  standing.setVisible(false);
  mAni = standing;
  play(*this, {}, 11,
       {.frames = "SpearAppearExport_%03d.png",
        .count = 5,
        .each = 0.08,
        .anchor = {0.5f, 0.05f},
        .scale = {2, 2},
        .sheet = "animateframes/spearboss"},
       [this] {
         if (mAni) mAni->setVisible(true);
       });
}

void MonsterSpear::update(double seconds) {
  if (mBroken) return;
  if (!owner || owner->isDead()) return destroy();
  CollisionBaseEx::update(seconds);
}

void MonsterSpear::struck() {
  if (mBroken || mHP <= 0) return;
  // Breaking waits for the next frame, so the spear isn't removed in the middle of the blow. Until
  // then the zero turns further blows away.
  if (--mHP == 0) doNextFrame([this] { destroy(); });
  if (mAni) mAni->run(Effect::redden(0.1));
}

void MonsterSpear::destroy(bool noneed) {
  // Marked as broken before of() looks, so the last spear doesn't find itself and the buff goes.
  if (std::exchange(mBroken, true)) return;
  if (!noneed && owner && of(*owner).empty()) owner->buffs.removeBuff(kFormation);
  // The crushing plays on the parent, since it must outlast the spear.
  if (parent())
    play(*parent(), position(), z(),
         {.frames = "SpearCrushExport_%03d.png",
          .count = 6,
          .each = 0.08,
          .anchor = {0.5f, 0.05f},
          .scale = {2, 2},
          .sheet = "animateframes/spearboss"});
  removeFromParent();
}

void MonsterSpear::damageNumber(double life, HurtType type, Restriction restriction) {
  if (!parent()) return;
  constexpr int kFront = 100000;
  auto place = Node::make<Node>();
  place->setPosition(position() + Vec2{0, half.height});
  Node& number = place->addChild(digitsOf(life, restriction));
  number.run(sequence(delay(0.4), fadeOut(0.5)));
  if (type == HURT_CRITICAL) {  // flashes
    auto flash = Node::make<BitmapLabel>(std::to_string(std::llround(life)), "ui/game/hurt/white.fnt");
    flash->setSpacing(-5);
    flash->run(fadeOut(0.1));
    place->addChild(std::move(flash));
  }
  place->setScale(type == HURT_CRITICAL ? 2 : 1.5f);
  place->run(sequence(scaleTo(0.1, 1), delay(0.4), moveBy(0.6, {0, 100}), removeSelf()));
  // The number, too, hangs on the parent and goes on when the spear is gone.
  parent()->addChild(std::move(place), kFront);
}

std::vector<MonsterSpear*> MonsterSpear::of(const CharacterBase& owner) {
  std::vector<MonsterSpear*> standing;
  if (!owner.parent()) return standing;
  for (Node* node : owner.parent()->children())
    if (auto* spear = dynamic_cast<MonsterSpear*>(node))
      if (!spear->mBroken && spear->owner.get() == &owner) standing.push_back(spear);
  return standing;
}

}  // namespace game
