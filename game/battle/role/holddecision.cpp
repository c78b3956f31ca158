/*
 * Drives a fighter that waits for targets to come within the reach of its chosen skill. update
 * first handles a pending remark and the walk into a locked screen, then leaves the states to
 * HuntDecision, which calls pursueBegins and pursuiting. selectSkill picks the skill and the
 * window from mAttackMinX to mAttackMaxX, and canAttack tests targets against both. Strong skills
 * share one clock, mUseSkillTime, which starts at creation, so they normally wait a full mPowerGap
 * first.
 */
#include "game/battle/role/holddecision.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "game/core/tables/cfg_mgr.h"

namespace game {

using namespace engine;

namespace {

constexpr double kChooseGap = 1.5;  // seconds between two choices of a skill

// So far he comes into a screen that was locked without him. From there he sees all of it, and those who
// come together don't stand inside one another.
constexpr float kNearest = 480, kDeepest = 620;

}  // namespace

HoldDecision::HoldDecision(CharacterBase& target, const Enemy& data)
    : HuntDecision(target, Manners().with(data)),
      mPowerGap(data.psg.value_or(10)),
      mTalk(data.pstalk),
      mSkills(target.mSkillList),
      mUseSkillTime(engine::clock().monotonic()) {
  mSeesFriends = false;
  mSeesHidden = true;
}

void HoldDecision::reset() {
  HuntDecision::reset();
  // An empty window lets no target through isWithin until a skill has been chosen again.
  mAttackMinX = mAttackMaxX = mPursueTime = mPursueTalkCount = 0;
}

void HoldDecision::update(double seconds) {
  if (mTarget.isDead() || !mTarget.hasBody()) return;
  if (mPursueTalkCount > 0) {
    mPursueTalkCount -= seconds;
    // The remark is dropped when the pursuit has ended or he is being hurt as the half second runs
    // out.
    if (mPursueTalkCount <= 0 && mState == PD_STATE_PURSUE && !mTarget.states.is(State::hurting))
      if (const Talk* talk = CfgMgr::getTalkConfig(mTalk)) say(talk->talk, talk->rate);
  }
  if (const auto right = wayIn(comesIn_)) {
    // Drawn once per entry, between 480 and 620, and kept while he walks; 0 means that he isn't
    // coming in.
    if (comesIn_ == 0) comesIn_ = kNearest + (kDeepest - kNearest) * float(chance());
    return run(*right, Way::none);
  }
  // Taken back to 0 in the same step, so he stops once on arrival and a later entry draws a new
  // depth.
  if (std::exchange(comesIn_, 0.f) > 0) stay();
  HuntDecision::update(seconds);
  // Turned after the base update, so facing the target has the last word in a frame.
  if (mAttackTarget && mTarget.status.isCanMove())
    mTarget.setRight(mAttackTarget->getPositionX() > mTarget.getPositionX());
}

void HoldDecision::onHurt(double life, Attacker& attacker, HurtLevel level) {
  HuntDecision::onHurt(life, attacker, level);
  if (level != HURT_LEVEL_NONE) mState = PD_STATE_STAY;
}

void HoldDecision::pursueBegins() {
  selectSkill();
  mPursueTalkCount = 0.5;
  mPursueTime = 0;
}

void HoldDecision::pursuiting(double seconds) {
  mPursueTime += seconds;
  if (mPursueTime >= kChooseGap) {
    mPursueTime = 0;
    selectSkill();
  }
  checkTarget();
  CharacterBase* at = whomToAttack();
  if (!at) return;
  mAttackTarget = at;
  stay();
  // A failed draw goes into the gap between attacks, so he doesn't draw again in the next frame.
  if (!percent(manners_.par)) {
    mState = PD_STATE_ATTACKGAP;
    return;
  }
  // Read before the attack, which leaves the answer independent of what happens to mCurSkill
  // meanwhile.
  const bool power = mCurSkill->power;
  attack(at);
  // The clock of strong skills starts again only if the attack really began; otherwise the skill
  // stays ready.
  if (power && mState == PD_STATE_ATTACK) mUseSkillTime = engine::clock().monotonic();
}

bool HoldDecision::isWithin(const CharacterBase* target, double low, double high) const {
  return target && !target->isDead() && isFacing(*target) && distanceTo(*target) > low &&
         distanceTo(*target) < high;
}

std::vector<SkillRef> HoldDecision::skills(bool power, bool far) const {
  std::vector<SkillRef> found = mSkills;
  std::erase_if(found, [=](const SkillRef& s) { return s->power != power || s->far != far || s->jump != 0; });
  return found;
}

void HoldDecision::setAttackSkills(std::vector<SkillRef> blows) {
  // Replaces the plain near blows and keeps strong and far skills.
  std::erase_if(mSkills, [](const SkillRef& s) { return !s->power && !s->far; });
  mSkills.insert(mSkills.end(), blows.begin(), blows.end());
}

// From near when one of those reaches, else from afar. Within a skill's reach he keeps to one of his own,
// which is drawn anew when it misses the target.
void HoldDecision::selectSkill() {
  const bool rested = engine::clock().monotonic() - mUseSkillTime > mPowerGap;
  std::vector<SkillRef> near = skills(rested, false), far = skills(rested, true);
  // When no skill of the wanted kind is left, the other kind serves, so someone with nothing but
  // strong skills uses them even before the gap is over.
  if (near.empty() && far.empty()) near = skills(!rested, false), far = skills(!rested, true);
  const CharacterBase* at = mPursueTarget ? mPursueTarget.get() : globalRole();
  const double distance = at ? distanceTo(*at) : 0;
  const bool close = std::any_of(near.begin(), near.end(), [distance](const SkillRef& s) {
    // Near counts a little beyond the true reach: xmax 80 gives 130, 150 gives 225 and 300 gives
    // 400.
    return distance < std::min(std::max(s->xmax + 50, 1.5 * s->xmax), s->xmax + 100);
  });
  const bool wasFar = mCurSkill && mCurSkill->far;
  mCurSkill = any(far.empty() || close ? near : far);
  if (!mCurSkill) return;

  const double low = mCurSkill->xmin, high = mCurSkill->xmax;
  // Target already within both the skill's reach and the present window: the window stays, unless
  // the choice went from near to far or back.
  if (canAttack(mPursueTarget.get()) && isWithin(mPursueTarget.get(), low, high) && wasFar == mCurSkill->far)
    return;
  if (mCurSkill->far) {
    // Narrows both ends by up to 50: a reach of 100 to 400 becomes 125 to 375 at a chance of 0.5.
    mAttackMinX = low + 50 * chance();
    mAttackMaxX = high - 50 * chance();
  } else {
    mAttackMinX = low;
    // Takes up to 100 off the far end but leaves at least 50 of width: for 0 to 80 at a chance of
    // 0.5, 40 is raised to 50.
    mAttackMaxX = std::max(low + 50, high - std::min(100.0, high - low) * chance());
  }
}

}  // namespace game
