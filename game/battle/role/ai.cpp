/*
 * Steers fighters that have no player behind them. HuntDecision::update is fed the seconds gone by
 * and acts on mState: a stay searches for a target, a found one starts the pursuit, and a pause
 * follows a blow. The end of a blow comes from outside, through onAnimComplete, which also chains
 * the skill that follows. AIDecision lends the sight tests, the choice of target and the spoken
 * lines. mPursueTarget and mCurSkill carry over from frame to frame, so a change to one must fit
 * the state he is in.
 */
#include "game/battle/role/ai.h"

#include <algorithm>
#include <cmath>

#include "engine/base/clock.h"

namespace game {

using namespace engine;

namespace {

constexpr double kHeight = 300;  // up to which somebody above or below is seen
constexpr double kLongAgo = -1e9;
constexpr double kRemarkGap = 7;    // seconds
constexpr double kSearchGap = 0.5;  // seconds between two looks of the player's friends

CharacterBase* protectedOne() { return globalConvoy() ? globalConvoy() : globalDefend(); }

}  // namespace

// Adding 1 before rounding down gives the high end its share. between(2, 4), the default pause,
// multiplies the draw by 3: 0.5 gives floor(1.5) + 2 = 3, and 0.9 gives floor(2.7) + 2 = 4.
double AIDecision::between(double low, double high) {
  return std::floor(dice().real() * (high - low + 1)) + low;
}

double AIDecision::distanceTo(const CharacterBase& other) const {
  return std::abs(other.getPositionX() - mTarget.getPositionX());
}

// A box, not a circle: with mView at 800, somebody 800 away and 300 higher is still seen. His back
// is no hindrance, since isFacing isn't asked.
bool AIDecision::isInView(const CharacterBase& other) const {
  return !other.isDead() && other.hasBody() && distanceTo(other) <= mView &&
         std::abs(other.getPositionY() - mTarget.getPositionY()) <= kHeight;
}

bool AIDecision::isFacing(const CharacterBase& other) const {
  const float dx = other.getPositionX() - mTarget.getPositionX();
  return mTarget.isRight() ? dx > 0 : dx < 0;
}

CharacterBase* AIDecision::searchTarget(double seconds) {
  CharacterBase* role = globalRole();
  if (role && role->isDead()) return nullptr;
  CharacterBase* found = nullptr;
  if (isFriend()) {
    mPursueTarget.reset();
    mSearchEnemyCount += seconds;
    // Calls of 0.2 seconds add up to 0.2, 0.4 and 0.6, so the third one looks; those before it
    // return nobody, with the pursuit already cleared above.
    if (mSearchEnemyCount <= kSearchGap) return nullptr;
    mSearchEnemyCount = 0;
    // Starting at mView makes range and nearness one test. Height isn't asked here, and of two
    // equally near the first in the list stays.
    double nearest = mView;
    for (CharacterBase* enemy : enemysOfField())
      if (enemy->getCamp() != CAMP_FRIEND && !enemy->isDead() && distanceTo(*enemy) < nearest)
        found = enemy, nearest = distanceTo(*enemy);
  } else {
    CharacterBase* partner = protectedOne();
    if (partner && isInView(*partner)) found = partner;
    if (!found && mSeesFriends) {
      Lot<CharacterBase*> seen;
      for (CharacterBase* other : friendsOfField())
        if (isInView(*other)) seen.offer(other);
      found = seen.drawn;
    }
    if (!found && role && isInView(*role)) found = role;
  }
  // Stealth is judged only after the choice: if the one chosen is hidden, this search finds nobody
  // and the pursuit is cleared too.
  if (found && found->status.isQianxing() && !mSeesHidden) found = nullptr;
  mPursueTarget = found;
  return found;
}

void AIDecision::run(bool right) {
  mTarget.motion.moveLRTag = right ? Way::right : Way::left;
  mTarget.doRun(right);
}

void AIDecision::run(bool right, Way lane) {
  mTarget.motion.moveUDTag = lane;
  run(right);
}

bool remark(CharacterBase& who, const std::vector<std::string>& lines, double rate) {
  if (lines.empty() || !happens(rate / 100)) return false;
  who.look.talk(any(lines));
  return true;
}

void AIDecision::say(const std::vector<std::string>& lines, double rate) {
  const double now = engine::clock().monotonic();
  if (lines.empty() || (mTalkTime && now - *mTalkTime <= kRemarkGap)) return;
  for (const auto& side : {enemysOfField(), friendsOfField()})
    if (std::ranges::any_of(side, [](auto* other) { return other->look.isTalking(); })) return;
  // While mTalkTime is unset no line is spoken; a lucky roll merely starts the seven seconds. A
  // failed roll leaves the time alone, so the next call may try again.
  if (mTalkTime ? remark(mTarget, lines, rate) : percent(rate)) mTalkTime = now;
}

bool AIDecision::strike(CharacterBase* at) {
  if (!mCurSkill) return false;
  // Held here so that the lines spoken are those of the skill he struck with, even if mCurSkill
  // changes inside doAttack.
  const SkillRef skill = mCurSkill;
  const bool begun = mTarget.states.doAttack(skill, at);
  if (begun) say(skill->talk, skill->talkrate);
  return begun;
}

Manners Manners::with(const Enemy& data) const {
  return {.pst = data.pst.value_or(pst),
          .pstr = data.pstr.value_or(pstr),
          .pag = data.pag.value_or(pag),
          .pagr = data.pagr.value_or(pagr),
          .pv = data.pv.value_or(pv),
          .par = data.par.value_or(par),
          .phbr = data.phbr.value_or(phbr)};
}

HuntDecision::HuntDecision(CharacterBase& target, const Manners& manners) : AIDecision(target, manners) {
  mTalkTime = kLongAgo;
}

// Besides answering, it sets comesIn where there is a moveArea. With ends at 0 and 1000 and within
// at 50, x = 30 gives true, x = 970 gives false and x = 500 gives none; an unlocked field has no
// ends to come in past.
std::optional<bool> HuntDecision::wayIn(float within) const {
  const float x = mTarget.getPositionX();
  const auto ends = field().isLocked() ? field().ends() : std::nullopt;
  const bool isLeft = ends && x < ends->left + within;
  const bool isOutside = isLeft || (ends && x > ends->right - within);
  if (mTarget.motion.moveArea) mTarget.motion.moveArea->comesIn = isOutside;
  return isOutside ? std::optional(isLeft) : std::nullopt;
}

void HuntDecision::reset() {
  mState = PD_STATE_STAY;
  mPursueTarget.reset(), mAttackTarget.reset();
  mCurSkill = nullptr;
  mStayCount = 1 + chance();
  mAttGapCount = 0;
  mTalkTime = kLongAgo;
}

void HuntDecision::update(double seconds) {
  if (mTarget.isDead() || !mTarget.hasBody()) return;
  // Comes before the switch because dropPursuit sets the state to stay, whatever it was, and the
  // switch then already acts on that.
  if (mPursueTarget && (mPursueTarget->isDead() || !mPursueTarget->hasBody())) dropPursuit();
  switch (mState) {
    case PD_STATE_UNACTIVE:
      mStayCount -= seconds;
      if (mStayCount <= 0) mStayCount = anotherStay(), mState = PD_STATE_STAY;
      break;
    case PD_STATE_STAY:
      mStayCount -= seconds;
      if (searchTarget(seconds))
        meet();
      else if (mStayCount <= 0)
        moveNext();
      break;
    case PD_STATE_PURSUE:
      // A blow may still run whose target has fallen. Who is of ice or stone doesn't even turn his head.
      if (!mTarget.states.is(State::hurting) && !mTarget.states.is(State::attacking) &&
          mTarget.status.isCanMove())
        pursuiting(seconds);
      break;
    case PD_STATE_ATTACK:
      mAttackTime += seconds;
      if (mAttackTime >= kLongestBlow && !mTarget.states.is(State::attacking)) mState = PD_STATE_STAY;
      break;
    case PD_STATE_ATTACKGAP:
      mAttGapCount -= seconds;
      if (mAttGapCount <= 0) goOn();
      break;
    default:
      roam(seconds);
      break;
  }
}

void HuntDecision::meet() {
  startPursue();
  say(mTarget.mModel.encounterruntalk, mTarget.mModel.encountertalkrate);
}

void HuntDecision::startPursue() {
  if (!hasBlows()) return;
  mStayCount = mAttGapCount = 0;
  mState = PD_STATE_PURSUE;
  pursueBegins();
}

void HuntDecision::dropPursuit() {
  mPursueTarget.reset();
  // Only the random part: with pst and pstr at 1 this stay lasts 0 to 1 second, where anotherStay
  // gives 1 to 2.
  mStayCount = manners_.pstr * chance();
  mState = PD_STATE_STAY;
  stay();
}

void HuntDecision::checkTarget() {
  if (!mPursueTarget || !isInView(*mPursueTarget)) dropPursuit();
}

CharacterBase* HuntDecision::whomToAttack() const {
  if (canAttack(mPursueTarget.get())) return mPursueTarget.get();
  if (isFriend()) return nullptr;
  if (CharacterBase* partner = protectedOne(); canAttack(partner)) return partner;
  if (mSeesFriends) {
    Lot<CharacterBase*> friends;
    for (CharacterBase* other : friendsOfField())
      if (canAttack(other)) friends.offer(other);
    if (friends.drawn) return friends.drawn;
  }
  return canAttack(globalRole()) ? globalRole() : nullptr;
}

void HuntDecision::attack(CharacterBase* at) {
  mAttackTime = 0;
  mState = PD_STATE_ATTACK;
  if (!strike(at)) mState = PD_STATE_STAY;
}

// Turns on whoever hit him, in phbr of a hundred cases. Only the target changes, not the state: a
// running pursuit goes on with the new one, while a search during a stay chooses afresh.
void HuntDecision::onHurt(double, Attacker& attacker, HurtLevel) {
  if (isFriend() || !percent(manners_.phbr)) return;
  // His own missile may come back to him.
  if (CharacterBase* fighter = asFighter(&attacker); fighter && fighter->getCamp() != mTarget.getCamp())
    mPursueTarget = fighter;
}

void HuntDecision::onAnimComplete(const std::string& animation) {
  if (mCurSkill && SkillBook::isEnd(mCurSkill.get(), animation)) {
    // Set first as the usual outcome; attack below replaces it when another skill follows, and
    // leaves a stay if that one doesn't begin.
    mState = PD_STATE_ATTACKGAP;
    mAttGapCount = attackGap();
    if (SkillRef next = SkillBook::loadSkill(mCurSkill->next)) {
      mCurSkill = next;
      attack(mAttackTarget.get());
    } else {
      attackEnded();
    }
  } else if (animation == mTarget.look.mAniName.HurtStand && mTarget.mStandUpSkill && !isFriend()) {
    mTarget.look.standupAttackAni();
    mCurSkill = mTarget.mStandUpSkill;
    attack(globalRole());
  }
}

}  // namespace game
