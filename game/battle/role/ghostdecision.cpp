/*
 * Runs a ghost that stays in place, strikes at intervals and moves by fading out and in elsewhere.
 * update either asks for a change of place or aims and counts down to the next blow.
 * changePosition starts two timed sequences under one tag, and mChanging holds update and onHurt
 * back until the fade is over. needChangepos remembers a wish that could not be met yet.
 */
#include "game/battle/role/ghostdecision.h"

#include <algorithm>

#include "engine/base/random.h"

namespace game {

using namespace engine;

namespace {

constexpr int kChange = 7201;  // tag of what runs while it vanishes

}  // namespace

GhostDecision::GhostDecision(CharacterBase& target, const Enemy& data)
    : AIDecision(target, Manners{.pagr = 0.1}.with(data)) {
  if (!target.mSkillList.empty()) mCurSkill = target.mSkillList.front();
}

void GhostDecision::update(double seconds) {
  if (mChanging) return;
  if (needChangepos || !field().isOnScreen(mTarget.getPosition())) return changePosition();
  if (!mAttackTarget || mAttackTarget->isDead() || !mAttackTarget->hasBody())
    mAttackTarget = searchTarget(seconds);
  if (!mAttackTarget) return;
  if (distanceTo(*mAttackTarget) > mView) return changePosition();
  face(mAttackTarget.get());
  mAttGapCount -= seconds;
  if (mAttGapCount > 0) return;
  if (percent(manners_.par)) strike(mAttackTarget.get());
  // The gap starts anew even when the draw was against striking, so a refused blow costs a full
  // turn.
  mAttGapCount = attackGap();
}

void GhostDecision::onHurt(double, Attacker& attacker, HurtLevel) {
  if (mChanging || &attacker != globalRole()) return;
  changePosition();
  if (percent(30)) mAttackTarget = globalRole();
}

void GhostDecision::face(const CharacterBase* other) {
  if (other && mTarget.status.isCanMove()) mTarget.setRight(mTarget.getPositionX() < other->getPositionX());
}

// On the other half of the screen.
Vec2 GhostDecision::getNextPosition() const {
  // Both landing strips are 330 wide, from 0 and from 660 past the left edge. With by at 100, a
  // ghost 200 past that edge lands at 760, and one at 600 lands at 100.
  const float left = field().fromScreen({145, 150}).x, by = 330 * float(chance());
  const float x = mTarget.getPositionX() < left + 495 ? left + 660 + by : left + by;
  return field().nearest({x, float(dice().whole(50, 250))});
}

// Who can't move tries again in each frame.
void GhostDecision::changePosition() {
  // Set before the check, so a ghost that is held still comes back here from update until it can
  // move.
  needChangepos = true;
  if (!mTarget.status.isCanMove()) return;
  mChanging = true;
  mTarget.run(sequence(delay(0.5), fadeOut(1), call([this] { appear(); }), fadeIn(1),
                       call([this] { mChanging = false; })),
              kChange);
  // Opens halfway through the fading out; 1.5 seconds from there reach to the end of the fading
  // in.
  mTarget.run(sequence(delay(1), call([this] { mTarget.status.openInvincible(1.5); })), kChange);
}

void GhostDecision::appear() {
  needChangepos = false;
  mTarget.putAt(getNextPosition());
  face(mAttackTarget ? mAttackTarget.get() : globalRole());
}

// Does nothing unless a change is under way, so the opacity is left alone otherwise. Stopped
// before appear, needChangepos is still set and the next update begins again.
void GhostDecision::stopChanging() {
  if (!std::exchange(mChanging, false)) return;
  mTarget.stopActions(kChange);
  mTarget.setOpacity(255);
}

// The sequences call back into this object, while the fighter that runs them may outlive it.
GhostDecision::~GhostDecision() { mTarget.stopActions(kChange); }

}  // namespace game
