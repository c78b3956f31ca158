/*
 * Steers a fighter who walks his range until he finds somebody, then closes in, strikes and gives
 * way. While hunting, pursuiting draws a blow first, because the same draw sets the distance that
 * approach keeps. A blow from the ground starts at once. One from the air goes by way of the end
 * of the leap's animation to jumpAttack and a delayed call, and a tracing one is finished by
 * traceAndStrike out of update. mState, mCurSkill and mAttackTarget carry the hunt from one step
 * to the next, so whatever runs later checks them again.
 */
#include "game/battle/role/patroldecision.h"

#include <algorithm>
#include <cmath>

#include "game/battle/role/partners.h"

namespace game {

using namespace engine;

namespace {

constexpr Manners kManners{.pst = 2, .pstr = 2};
constexpr double kClosest = 50;      // nobody goes nearer than that and a bit
constexpr double kFar = 350;         // from here on he calls after who runs away
constexpr double kThrown = 200;      // so far a blow may still carry the target off
constexpr float kLane = 10;          // so near in depth he needn't change his lane
constexpr double kAroundTime = 1.2;  // that he takes to pass a crowd
constexpr double kFramesASecond = 60, kGravity = 2.1;
constexpr float kPush = 32;  // of a push along x: one pixel a frame

Way either(Way a, Way b) { return happens(0.5) ? a : b; }

// A divisor of zero or less gives 0 instead of infinity, and push takes 0 seconds as nothing to
// do.
double share(double of, double by) { return by > 0 ? of / by : 0; }

// Where he may walk: the edges stop him by his side.
struct Ends : Field::Ends {
  // A field without ends counts as 0 to 1e6. Half his width and 10 more come off each side: at
  // width 80, 0 to 1000 becomes 50 to 950. In a field too narrow for him right is raised to left,
  // since std::clamp in moveTo needs left <= right.
  explicit Ends(const CharacterBase& who) : Field::Ends(field().ends().value_or(Field::Ends{0, 1e6f})) {
    const float rim = who.mWidth / 2 + 10;
    left += rim, right = std::max(left, right - rim);
  }
};

}  // namespace

PatrolDecision::PatrolDecision(CharacterBase& target, const Enemy& data)
    : HuntDecision(target, kManners.with(data)),
      left_(float(data.psx.value_or(1000))),
      right_(float(data.pex.value_or(2500))),
      mInitPos(target.getPosition()),
      allSkills(target.mSkillList) {
  // An elite's own skills (isJY) don't count here, though selectSkill prefers them.
  hasBlows_ = std::any_of(allSkills.begin(), allSkills.end(), [](const SkillRef& s) { return !s->isJY; });
}

void PatrolDecision::reset() {
  HuntDecision::reset();
  mTraceCount = mForceMoveTime = mRaoxingTime = mMoveCheckCount = 0;
  mWantJumpAttack = false;
  // Blows still waiting in jumpAttack hold the old token and give up.
  alive_.renew();
}

void PatrolDecision::update(double seconds) {
  HuntDecision::update(seconds);
  if (mTarget.isDead() || !mTarget.hasBody()) return;
  // Comes after the check for death and body, for it pushes him and may strike.
  if (mTraceCount > 0) traceAndStrike(seconds);
  // Who gives way after his blow stops where the field does.
  if (mState == PD_STATE_ATTACKGAP && mTarget.motion.mMoving) {
    const Ends field(mTarget);
    const float x = mTarget.getPositionX();
    if (mTarget.isRight() ? x >= field.right : x <= field.left) stay();
  }
  // As long as wayIn gives a direction the 1.2 seconds start anew. isForced uses them up in roam
  // and pursuiting.
  if (const auto right = wayIn()) mForceDirection = *right, mForceMoveTime = 1.2;
}

// --- without a target

void PatrolDecision::moveNext() {
  // A friend walks past the player to her other side. With him at 500, her at 300 and a chance of
  // 0.25, by is -25 and he goes to 175.
  const float x = mTarget.getPositionX();
  if (CharacterBase* role = globalRole(); role && isFriend()) {
    const float by = float(100 * chance() - 50), rx = role->getPositionX();
    moveTo(rx < x ? rx - 100 + by : rx + 100 + by);
  } else {  // to the far fifth of his range
    // His range is cut to the field, and left never exceeds right. From 1000 to 2500 the middle is
    // 1750: standing at 2000 with a chance of 0.5, he goes to 1000 + 150 = 1150.
    const Ends field(mTarget);
    const float left = std::max(left_, field.left), right = std::max(left, std::min(right_, field.right));
    const float by = (right - left) / 5 * float(chance());
    moveTo(x > (left + right) / 2 ? left + by : right - by);
  }
}

// The goal is clamped to where he can stand, or roam would wait for an arrival that never comes.
// mMoveRight tells roam from which side he reaches it.
void PatrolDecision::moveTo(float x) {
  const Ends field(mTarget);
  mTargetX = std::clamp(x, field.left, field.right);
  mStayCount = 0;
  mState = PD_STATE_MOVE;
  mMoveRight = mTarget.getPositionX() < mTargetX;
  run(mMoveRight, Way::none);
}

// Still true on the tick that uses up the time, and roam relies on this to see that the forced run
// has just ended.
bool PatrolDecision::isForced(double seconds) {
  if (mForceMoveTime <= 0) return false;
  mForceMoveTime -= seconds;
  run(mForceDirection);
  return true;
}

void PatrolDecision::roam(double seconds) {
  if (mState == PD_STATE_MOVE) {
    const bool turned = isForced(seconds);
    const float x = mTarget.getPositionX();
    if (searchTarget(seconds)) {
      stay();
      // After a forced run its time decides and not the goal, from which he may have been running
      // away.
      meet();
    } else if (turned ? mForceMoveTime <= 0 : mMoveRight ? x >= mTargetX : x <= mTargetX) {
      mStayCount = anotherStay();
      mState = PD_STATE_STAY;
      stay();
    } else if (mTarget.states.is(State::idle)) {  // her ultimate or a blow has stopped him
      run(mMoveRight, Way::none);
    }
  } else if (mState == PD_STATE_RAOXING) {
    // Halfway round, at 0.6 seconds, he swaps up and down, so that he bends back towards the lane
    // he left. mRaoxingChange lets this happen once a round.
    mRaoxingTime += seconds;
    if (mRaoxingTime > kAroundTime) {
      mRaoxingTime = 0;
      goOn();
    } else if (mRaoxingTime > kAroundTime / 2 && !mRaoxingChange) {
      Way& lane = mTarget.motion.moveUDTag;
      if (lane != Way::none) lane = lane == Way::up ? Way::down : Way::up;
      mRaoxingChange = true;
    }
  }
}

void PatrolDecision::turnDirection() {
  // Back towards where he first stood, for half a second.
  mForceDirection = mTarget.getPositionX() < mInitPos.x;
  mForceMoveTime = 0.5;
}

// --- the hunt

void PatrolDecision::pursueBegins() {
  // With the count at zero, approach decides on its first call instead of a second later.
  mMoveCheckCount = keepAway_ = 0;
  mMoveRight = mTarget.isRight();
  lane_ = float(50 * chance() - 25);
}

void PatrolDecision::pursuiting(double seconds) {
  checkTarget();
  if (mPursueTarget) mCurSkill = selectSkill();
  // The blow is drawn before these returns, so mCurSkill and mAttackMinX are fresh even while he
  // is forced to run or goes round a crowd.
  if (isForced(seconds) || mState != PD_STATE_PURSUE || skipsCrowd()) return;
  CharacterBase* at = whomToAttack();
  if (!at) return approach(*mPursueTarget, seconds);

  mAttackTarget = at;
  stay();
  mTarget.setRight(at->getPositionX() > mTarget.getPositionX());
  // When the draw fails he goes into the gap between blows without having struck.
  if (!percent(manners_.par)) {
    mState = PD_STATE_ATTACKGAP;
  } else if (mCurSkill->jump == 0) {
    attack(at);
  } else {
    if (mCurSkill->jump == 2 || mCurSkill->jump == 3) run(mTarget.isRight(), Way::none);
    // The blow itself waits: onAnimComplete looks for this flag when the leap's preparation is
    // through.
    mWantJumpAttack = true;
    mAttackTime = 0;
    mState = PD_STATE_ATTACK;
    mTarget.doJump(false);
  }
}

SkillRef PatrolDecision::selectSkill() {
  // powerReady, where set, overrules the life limit and mDun; a positive fy sum forbids power
  // blows in either case. Elite skills pass without this.
  const bool strong = mTarget.buffs.info[buff::fy] <= 0 &&
                      mTarget.powerReady.value_or(mTarget.data.dunhp <= 0 || mTarget.mDun);
  const CharacterBase* target = mPursueTarget.get();
  Lot<const SkillRef*> elite, power, normal;
  const SkillRecord* next = nullptr;
  if (target && target->isPlayer() && !field().isOnScreen(mTarget.getPosition())) {
    mAttackMinX = kClosest;  // she couldn't see it coming: he comes into the picture first
    return nullptr;
  }
  mAttackMinX = 0;
  for (const SkillRef& skill : allSkills) {
    if (skill->power && !skill->isJY && !strong) continue;
    if (!SkillBook::isReady(*skill)) {
      // Keeps the skill whose cooldown ends first.
      if (!next || skill->cdtime + skill->cd < next->cdtime + next->cd) next = skill.get();
      continue;
    }
    // Ready skills whose xmax lies beyond the present value draw it anew, so their order counts.
    // After 90 from a skill of 60 to 120, one of 100 to 300 draws again.
    if (mAttackMinX < skill->xmax) mAttackMinX = between(skill->xmin, skill->xmax);
    if (reaches(target, *skill)) (skill->isJY ? elite : skill->power ? power : normal).offer(&skill);
  }
  // With nothing ready he waits where his next blow will just reach.
  if (mAttackMinX == 0 && next) mAttackMinX = between((next->xmin + next->xmax) / 2, next->xmax);
  mAttackMinX = std::max(mAttackMinX, kClosest);
  // Elite before power before normal. The drawn pointer leads into allSkills, which setSkills may
  // replace, so a SkillRef is handed out.
  const SkillRef* chosen = elite.count ? elite.drawn : power.count ? power.drawn : normal.drawn;
  return chosen ? *chosen : nullptr;
}

bool PatrolDecision::reaches(const CharacterBase* target, const SkillRecord& skill) const {
  if (!target || target->isDead()) return false;
  const double distance = distanceTo(*target);
  // The deeper of the two areas counts: a skill of 30 still strikes a target of 200 that stands
  // 150 off in depth.
  const double depth = std::max<double>(skill.groundArea, target->getGroundArea());  // a gate is deep
  return distance > skill.xmin && distance < skill.xmax &&
         std::abs(target->getGroundPos() - mTarget.getGroundPos()) <= depth;
}

// Where more of them stand on his side of the target than on the other, he goes round, if there is room.
bool PatrolDecision::skipsCrowd() {
  if (isFriend() || !mPursueTarget || mPursueTarget->motion.isBianjie() || isDoor(*mPursueTarget))
    return false;
  const float x = mPursueTarget->getPositionX();
  int left = 0, right = 0;
  // He doesn't count himself, nor those already on their way round, or the whole crowd would
  // change sides together.
  for (CharacterBase* other : enemysOfField())
    if (other != &mTarget && !other->mDecision->isSkippingCrowd())
      (other->getPositionX() > x ? right : left)++;
  const bool fromRight = mTarget.getPositionX() > x;
  // Coming from the right with three others there and one on the left, he goes round; with one on
  // the right, or three on each side, he doesn't.
  if (fromRight ? right <= 1 || left >= right : left <= 1 || right >= left) return false;
  mRaoxingTime = 0;
  mRaoxingChange = false;
  mState = PD_STATE_RAOXING;
  const float ground = mTarget.getGroundPos();
  run(!fromRight, ground < 50 ? Way::up : ground > 250 ? Way::down : either(Way::up, Way::down));
  return true;
}

void PatrolDecision::approach(CharacterBase& target, double seconds) {
  const float x = mTarget.getPositionX(), tx = target.getPositionX();
  const double distance = std::abs(tx - x);
  mMoveCheckCount -= seconds;
  // Decides once a second, so that he doesn't waver, but at once when he is within 70 and not yet
  // backing off.
  if (mMoveCheckCount <= 0 || (keepAway_ == 0 && distance < 20 + kClosest)) {
    mMoveCheckCount = 1;
    keepAway_ = 0;
    if (distance > kFar && target.motion.mMoving && target.isRight() == (tx > x))  // she runs away
      say(mTarget.mModel.pursuetalk, mTarget.mModel.runtalkrate);
    if (distance < 20 + mAttackMinX) {  // too close: back, unless there is no room
      // With width 80 and mAttackMinX 150 he backs off when nearer than 170, and goes on until
      // 250. The cap by mView keeps the target in sight.
      keepAway_ = std::min(mTarget.mWidth + mAttackMinX + 20, mView - 100);
      const Ends field(mTarget);
      // Without room behind him he runs through to the target's other side: target at 200 on his
      // right, keepAway_ 250, gives -50, beyond the left end, so he goes right.
      mMoveRight = tx > x ? tx - keepAway_ <= field.left : tx + keepAway_ < field.right;
    }
  }
  // True whenever he isn't backing off, as keepAway_ is then 0. Otherwise mMoveRight stays as
  // chosen until the distance is reached.
  if (distance >= keepAway_) {
    keepAway_ = 0;
    if (!isFacing(target) || !mTarget.motion.mMoving) mMoveRight = tx > x;
  }
  const float up = target.getGroundPos() + lane_ - mTarget.getGroundPos();
  run(mMoveRight, std::abs(up) <= kLane ? Way::none : up > 0 ? Way::up : Way::down);
}

// --- blows from the air

void PatrolDecision::onAnimComplete(const std::string& animation) {
  const AniNames& names = mTarget.look.mAniName;
  const bool leaps = animation == names.PrepareJump || animation == names.RunPrepareJump;
  // The base class doesn't hear of this animation when the leap carries a blow.
  if (leaps && mWantJumpAttack && mAttackTarget && mCurSkill) return jumpAttack();
  HuntDecision::onAnimComplete(animation);
}

void PatrolDecision::jumpAttack() {
  mWantJumpAttack = false;
  const SkillRecord& skill = *mCurSkill;
  const double distance = std::max(0.0, distanceTo(*mAttackTarget) - skill.skjoffset);
  // mJumpSpeed is in pixels a frame: 42 / (2.1 * 60) is a third of a second.
  const double rise = mTarget.motion.mJumpSpeed / (kGravity * kFramesASecond);  // seconds to the top
  double speed = 0, seconds = rise;
  if (skill.jump == 2) {  // he is there when the blow comes
    // Over 240 pixels with a jdelay of 0.4 this gives 24 frames, so 10 pixels a frame.
    seconds = skill.jdelay;
    speed = share(distance, seconds * kFramesASecond);
  } else if (skill.jump == 3) {  // the target is where he lands
    speed = share(distance, 2 * rise * 50);
  } else if (skill.jump == 4) {
    speed = skill.tracespeed / kPush;
  }
  if (skill.jump > 1) {
    mTarget.motion.mJumpMoveSpeed = speed;
    push(std::min(seconds, share(distance, speed * kFramesASecond)), speed * kPush);  // never past the target
  }
  mTarget.after(skill.jdelay, [this, alive = Owner(alive_)] {
    // The token is asked first, since the rest reads members. mCurSkill is read anew, as another
    // may have been chosen during the delay.
    if (!alive.alive() || mState != PD_STATE_ATTACK || !mCurSkill || !mTarget.isActive()) return;
    if (mCurSkill->jump == 2 || mCurSkill->jump == 3) stay();
    if (mCurSkill->jump != 4) return attack(mAttackTarget.get());
    mTraceCount = mCurSkill->tracetime;
    // Carries him until update takes over with traceAndStrike; without a tracetime he stands still
    // and strikes at once.
    push(0.1, mTraceCount > 0 ? mCurSkill->tracespeed : 0);
    mTarget.look.showTraceShadow();
    if (mTraceCount <= 0) attack(mAttackTarget.get());
  });
}

void PatrolDecision::push(double seconds, double ahead) {
  if (seconds <= 0) return;
  mTarget.motion.setKeepMove(seconds, {mTarget.facing() * float(ahead), 0});
}

// After the target, until it is as near as the blow wants it.
void PatrolDecision::traceAndStrike(double seconds) {
  const CharacterBase* target = mAttackTarget.get();
  if (!target || !mCurSkill) {
    mTraceCount = 0;
    return;
  }
  mTraceCount -= seconds;
  // Widths of 80 and 60 and an offset of 20 make a gap of 90. Each push is short and renewed by
  // the next update, so it soon dies when tracing ends.
  const double gap = (mTarget.mWidth + target->mWidth) / 2 + mCurSkill->skjoffset;
  if (isFacing(*target) && distanceTo(*target) > gap)
    push(0.05, mCurSkill->tracespeed);
  else
    mTraceCount = 0;
  if (mTraceCount > 0) return;
  mTraceCount = 0;
  mTarget.motion.stopKeepMove();
  attack(mAttackTarget.get());
}

// --- between two blows

double PatrolDecision::attackGap() const { return 0.3 * AIDecision::attackGap(); }

// Who strikes from afar, and bosses, give way; not so far that they lose sight of the target.
void PatrolDecision::attackEnded() {
  if ((!mTarget.isBoss() && !mCurSkill->far) || mCurSkill->farstay) return;
  const double way = mAttGapCount * kFramesASecond * mTarget.motion.mXSpeed;
  const CharacterBase* target = mPursueTarget.get();
  // With 300 to the target, 120 to go and kThrown, 620 must be less than mView. Otherwise he goes
  // towards the target, which exists then, as free is true without one.
  const bool free = !target || distanceTo(*target) + way + kThrown < mView;
  const Ends field(mTarget);
  const float x = mTarget.getPositionX();
  bool right = free ? happens(0.5) : target->getPositionX() > x;
  if (free && (right ? x + way > field.right : x - way < field.left)) right = !right;
  run(right, either(Way::up, Way::down));
  say(mTarget.mModel.runtalk, mTarget.mModel.runtalkrate);
}

void PatrolDecision::applySkillEnd() {
  // A blow cut short is given the full length on its clock before he stands.
  mAttackTime = kLongestBlow;
  mTarget.states.doEvent(Do::stay);
}

}  // namespace game
