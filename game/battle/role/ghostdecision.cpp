#include "game/battle/role/ghostdecision.h"

#include <algorithm>

#include "engine/base/random.h"
#include "game/core/nodeeffects.h"

namespace game {

using namespace engine;

GhostDecision::GhostDecision(CharacterBase& target, const Enemy& data)
    : AIDecision(target, data.pv.value_or(800)),
      gap_(data.pag.value_or(2)),
      gapMore_(data.pagr.value_or(0.1)),
      mAttRate(data.par.value_or(100)) {
  if (!target.mSkillList.empty()) mCurSkill = target.mSkillList.front();
}

void GhostDecision::update(double seconds) {
  if (mChanging) return;
  if (needChangepos) return changePosition();
  if (!mAttackTarget || mAttackTarget->isDead() || !mAttackTarget->hasBody())
    mAttackTarget = searchTarget(seconds);
  if (!mAttackTarget) return;
  if (distanceTo(*mAttackTarget) > mView) return changePosition();
  face(mAttackTarget.get());
  mAttGapCount -= seconds;
  if (mAttGapCount > 0) return;
  if (percent(mAttRate)) strike(mAttackTarget.get());
  mAttGapCount = between(gap_, gap_ + gapMore_);
}

void GhostDecision::onHurt(double, Attacker& attacker, HurtLevel) {
  if (mChanging || &attacker != globalRole()) return;
  changePosition();
  if (percent(30)) mAttackTarget = globalRole();
}

void GhostDecision::face(const CharacterBase* other) {
  if (other) mTarget.setRight(mTarget.getPositionX() < other->getPositionX());
}

// On the other half of the screen.
Vec2 GhostDecision::getNextPosition() const {
  const float left = field().fromScreen({145, 150}).x, by = 330 * float(chance());
  const float x = mTarget.getPositionX() < left + 495 ? left + 660 + by : left + by;
  return {field().sceneWidth > 0 ? std::clamp(x, 0.f, field().sceneWidth) : x, float(dice().whole(50, 250))};
}

// Who can't move tries again in each frame.
void GhostDecision::changePosition() {
  needChangepos = true;
  if (!mTarget.status.isCanMove()) return;
  mChanging = true;
  const auto then = [this](std::function<void()> f) {
    return call(std::function<void()>(guarded(alive_, std::move(f))));
  };
  mTarget.run(sequence(delay(0.5), then([this] { Util::fadeOutAll(mTarget, 1); }), delay(0.5),
                       then([this] { mTarget.status.openInvincible(1.5); }), delay(0.5),
                       then([this] { appear(); }), delay(1), then([this] { mChanging = false; })));
}

void GhostDecision::appear() {
  needChangepos = false;
  if (!mTarget.isDead()) mTarget.putAt(getNextPosition());
  Util::fadeInAll(mTarget, 1);
  face(mAttackTarget ? mAttackTarget.get() : globalRole());
}

}  // namespace game
