/*
 * Hangs the particles on an anchor that swings along two axes and turns, which together give a
 * wandering path. collect() stops the anchor and moves the particles alone to their end.
 */
#include "game/ui/flyeffectnode.h"

#include "engine/base/random.h"

namespace game {
using namespace engine;

void FlyEffectNode::init() {
  const auto chance = [](int low, int high) { return float(dice().whole(low, high)); };
  const auto swing = [](double seconds, Vec2 by) {
    return forever(
        sequence(ease(Ease::InOut, moveBy(seconds, by)), ease(Ease::InOut, moveBy(seconds, by * -1))));
  };
  const float side = chance(0, 1) * 2 - 1, away = chance(100, 200) * side;
  anchor_ = &add<Node>();
  anchor_->setPosition(startPos_ + Vec2{away, away});
  // The two offsets cancel out, so the soul starts at startPos_: with away at -150 the anchor
  // stands 150 below and left of it, and the soul 150 back. That offset is also the radius it is
  // turned on.
  soul_ = &anchor_->add<Particles>("DOZEDSoul.plist");
  soul_->setPosition(-away, -away);
  anchor_->run(swing(3, {chance(-400, 400), 0}));
  anchor_->run(swing(1.5, {0, chance(-50, 50)}));
  anchor_->run(forever(rotateBy(3, 360 * (chance(0, 1) * 2 - 1))));
}

void FlyEffectNode::collect() {
  if (!endPos_) return;
  anchor_->stopActions();
  // The soul moves in the space of its anchor, so the end point is converted into it. The anchor
  // has to stand still, or the target would drift with it.
  soul_->run(sequence(engine::moveTo(0.5, anchor_->toLocal(toWorld(*endPos_))),
                      call([this] { removeFromParent(); })));
}

}  // namespace game
