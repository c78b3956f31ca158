#include "game/battle/fighter/motion.h"

#include <algorithm>
#include <cmath>

#include "game/battle/fighter/character.h"
#include "game/battle/fighter/effects.h"
#include "game/battle/world/ground.h"
#include "game/core/audio.h"

namespace game {
using namespace engine;
namespace {

constexpr double kGravity = 2.1, kGlide = 5, kFriction = 0.6;  // pixels a frame
constexpr float kNear = 8;                                     // the end of a way counts as reached
constexpr float kDeepest = -2000;
constexpr float kRim = 30;    // of a locked screen
constexpr float kHalf = 75;   // of her, with her sword
constexpr float kLedge = 24;  // so far below a platform's top he still gets onto it
constexpr float kHold = 2;    // and so much of him must be over it

double sign(double v) { return v > 0 ? 1 : v < 0 ? -1 : 0; }

}  // namespace

// --- his feet

MoveTrigger::MoveTrigger(CharacterBase& owner, Size size, Vec2 pos) : owner(owner), size_(size), pos_(pos) {
  mTag = TAG_MoveTrigger;
}

BodyRef MoveTrigger::onCreateBody() {
  if (!owner.hasBody()) return nullptr;
  FixtureOptions options = kind::move.options();
  options.bullet = true;
  const BodyRef body = world().role(pos_, size_, options);
  body->setGravityScale(0);
  return body;
}

// Who is in the air passes over everything but the ends of the field.
void MoveTrigger::onPreSolve(Contact& contact, CollisionBaseEx* other) {
  const bool passes = owner.motion.isJump || owner.motion.isOver() || comesIn;
  const bool flies = passes && !(other && other->mTag == TAG_EDGEGROUND);
  contact.enabled = !flies && !owner.placement.isnpc && !nocontact;
}

bool Motion::haveBody() const { return me.hasBody() && moveArea && moveArea->hasBody(); }

Vec2 Motion::getPosition() const { return haveBody() ? moveArea->body()->position() : me.position(); }

void Motion::setBodyPosition(Vec2 point) {
  if (!haveBody()) return;
  moveArea->body()->setPosition(point);
  me.body()->setPosition(moveArea->body()->position());
}

void Motion::halt() {
  if (!haveBody()) return;
  me.body()->setVelocity({});
  moveArea->body()->setVelocity({});
}

// --- what he is told to do

void Motion::doStay() { me.doStay(me.isRight()); }

// Who lets go of a direction in which he no longer looks goes on walking.
void Motion::doStay(bool right) {
  moveLRTag = moveUDTag = Way::none;
  if (me.isRight() != right) return;
  mMoving = false;
  if (me.states.is(State::running)) me.states.doEvent(Do::stay);
}

void Motion::doRun(bool right) {
  if (me.isDead() || !me.status.isCanMove() || me.buffs.info[buff::jg] > 0) return;
  me.setRight(right);
  if (me.mAutoAttack && !isSkillMove) return;
  mMoving = true;
  if (!isJump) me.states.doEvent(Do::run);
}

void Motion::doJump(bool fly) {
  if (me.isDead() || !me.status.isCanMove() || me.buffs.info[buff::ds] > 0) return;
  if (!isJump) {
    me.states.doEvent(Do::jump);
    mFly = fly;
  } else if (!mUseFly) {
    mFly = fly;
    mUseFly = true;
  }
}

void Motion::takeOff() {
  if (isJump) return;
  if (!mStandPlatform) me.setGroundPos(getPosition().y);
  isJump = true;
  mStandPlatform = false;
}

void Motion::setJump() {
  if (isJump) return;
  takeOff();
  vg0 = mJumpSpeed;
}

void Motion::stopJump() {
  isJump = false;
  vg0 = 0;
  me.contactWithGround(false);
}

bool Motion::isRooted() const {
  return !haveBody() || me.buffs.info[buff::ds] > 0 || me.mModel.movetype == 2;
}

void Motion::setKeepMove(double seconds, Vec2 speed) {
  if (isRooted()) return;
  vg0 += speed.y / 50;
  if (vg0 != 0) takeOff();

  const double vx = speed.x / 32;
  vx0 = seconds > 0 ? vx : vx0 + vx;
  if (!isMoving && std::abs(vx0) <= 0.3) return;
  isMoving = true;
  if (seconds > 0) {
    isYSMove = true;
    moveTotalCount = int(std::lround(seconds * 60));
    moveCount = 0;
  }
}

void Motion::stopKeepMove() {
  vx0 = 0;
  moveCount = moveTotalCount = 0;
  isMoving = isYSMove = false;
}

void Motion::setFixed() {
  stopKeepMove();
  halt();
}

void Motion::wantMoveTo(float x, float ground, std::function<void()> there) {
  wantMove = true;
  endPosX = x;
  endPosG = std::clamp(ground, field().limitAreaBeginY, field().limitAreaEndY);  // where feet can go
  wantMoveCallback = std::move(there);
}

void Motion::stopMoveTo() {
  wantMove = false;
  wantMoveCallback = nullptr;
  doStay();
}

void Motion::startTrace(CharacterBase* target, double seconds, double speed) {
  mTraceTarget = target;
  mTraceTime = seconds;
  mTraceSpeed = speed;
  halt();
}

// --- one frame

void Motion::update(double seconds) {
  using enum State;
  const State state = me.states.getMoveState();
  if (vg0 > 1) me.look.setShadowVisible(false);
  if (!mHutrFly && vg0 < -2 && (state == jumpup || state == idle || state == running)) {
    me.states.doEvent(Do::down);
    mInAir = true;
    me.look.setShadowVisible(false);
  }
  if (mHutrFly && !isJump) me.contactWithGround(mStandPlatform);  // a throw that didn't lift him

  me.updateJump();
  updateMove();
  updateGroundMove();
  updateMoveToPos();
  walk(seconds, state);
  if (state != hurting) pull();
  trace(seconds);
  makeRoom();
  me.look.updateTraceShadow();
  keepInside();
  me.setPosition(getPosition());
}

void Motion::keepInside() {
  Vec2 at = getPosition();
  const Field& f = field();
  if (f.sceneWidth > 0 && !me.placement.isnpc) at.x = std::clamp(at.x, 0.f, f.sceneWidth);
  // No blow carries anybody out of sight, and she is seen whole at the ends of the field.
  const bool isHeld = mHutrFly || isMoving || (me.isPlayer() && !f.isLocked());
  if (const auto ends = f.ends(); ends && isHeld && !me.placement.isnpc) {
    const float rim = f.isLocked() ? kRim : kHalf;
    const float before = me.position().x;  // whoever is outside comes in, and is thrown no further out
    at.x = std::clamp(at.x, std::min(ends->left + rim, before), std::max(ends->right - rim, before));
  }
  if (at.y < kDeepest) {
    halt();
    at.y = kDeepest;
  }
  setBodyPosition(at);  // also where walls have pushed him
}

double Motion::sped(double way) const {
  if (way == 0) return 0;
  const BuffSum& buffs = me.buffs.info;
  const double length = (std::abs(way) + buffs[buff::ms]) * (1 + buffs[buff::msp]);
  return sign(way) * std::max(0.0, length) * me.status.getActRate();  // the slowest stands still
}

Vec2 Motion::steered() {
  double x = moveLRTag == Way::left ? -mXSpeed : moveLRTag == Way::right ? mXSpeed : 0;
  double y = moveUDTag == Way::down ? -mGSpeed : moveUDTag == Way::up ? mGSpeed : 0;
  if (touch.x != 0 && touch.y != 0) {
    const double length = touch.length();
    x *= std::abs(touch.x) / length, y *= std::abs(touch.y) / length;
  }
  if (me.buffs.info[buff::hl] > 0) {  // confused
    x = -x, y = -y;
    if (x != 0) me.setRight(x > 0);
  }
  return {float(x), float(y)};
}

void Motion::passBy(const Actor::Barrier& barrier) {
  // She is steered, and a bystander passes through everything.
  if (!me.isPlayer() && !me.placement.isnpc) barrier_ = barrier;
}

bool Motion::isOver() const {
  if (!barrier_ || barrier_->low <= barrier_->high) return false;
  const float x = getPosition().x;
  return x > barrier_->left && x < barrier_->right;
}

// He keeps to the open lanes until he is past, or it is broken; where there are none he leaps.
Vec2 Motion::pastBarrier(Vec2 wish) {
  if (!barrier_) return wish;
  const auto [thing, left, right, low, high] = *barrier_;
  const Vec2 at = getPosition();
  const float half = me.mWidth / 2 + 2 * kNear;
  const bool stands = thing && thing->hasBody();
  if (!stands || at.x < left - half || at.x > right + half) return barrier_.reset(), wish;
  if (at.x < left ? wish.x <= 0 : at.x > right && wish.x >= 0) return wish;  // away from it
  if (low > high) return me.doJump(false), wish;
  const float step = std::clamp(at.y + wish.y, low, high) - at.y;
  return {wish.x, std::clamp(step, -float(mGSpeed), float(mGSpeed))};
}

void Motion::updateJump() {
  const Vec2 at = getPosition();
  if (!isJump) {
    if (mStandPlatform)
      setBodyPosition({at.x, platomY});
    else
      me.setGroundPos(at.y);
    return;
  }
  if (at.y < me.getGroundPos()) {
    stopJump();
    setBodyPosition({at.x, me.getGroundPos()});
    return;
  }

  const bool attacks = me.states.is(State::attacking);
  const double rate = me.status.getActRate();
  double along = 0;
  if (haveGavity) vg0 -= rate > 0 ? kGravity * rate : kGravity;  // blows reckon with what a halt takes
  if (attacks && mZKAttack) vg0 = 0;
  if (!me.states.is(State::hurting) && !mHutrFly) {
    if (mFly && vg0 < 0 && !attacks) vg0 = -kGlide;
    if (!isMoving && (haveGavity || (me.eq && me.eq->yujianpei))) along = sped(steered().x);
  }
  // Only just below his line: he lands there in the next frame, and not on the field's lower edge.
  setBodyPosition({float(at.x + along), std::max(float(at.y + vg0 * rate), me.getGroundPos() - 0.01f)});
}

void Motion::updateMove() {
  if (!isMoving) return;
  if (isYSMove) ++moveCount;
  if (std::abs(vx0) < 0.31 || moveCount > moveTotalCount) return stopKeepMove();
  if (!isJump && !isYSMove) vx0 *= kFriction;
  const Vec2 at = getPosition();
  setBodyPosition({float(at.x + vx0 * me.status.getActRate()), at.y});
}

void Motion::updateGroundMove() {
  if (isJump || vGround == 0) return;
  const Field& f = field();
  const float y = std::clamp(float(me.getGroundPos() + vGround), f.limitAreaBeginY, f.limitAreaEndY);
  me.setGroundPos(y);
  setBodyPosition({getPosition().x, y});
}

void Motion::updateMoveToPos() {
  if (!wantMove || isJump) return;
  const Vec2 way = Vec2{endPosX, endPosG} - getPosition();
  moveLRTag = std::abs(way.x) < kNear ? Way::none : way.x < 0 ? Way::left : Way::right;
  moveUDTag = std::abs(way.y) < kNear ? Way::none : way.y < 0 ? Way::down : Way::up;
  if (moveLRTag != Way::none) {
    me.doRun(moveLRTag == Way::right);
  } else if (moveUDTag != Way::none) {
    me.doRun(me.isRight());
  } else {
    const auto there = std::exchange(wantMoveCallback, nullptr);
    stopMoveTo();
    if (there) there();  // may send him further
  }
}

// Who is rooted stands, however much he wants to run.
void Motion::showRooted(bool rooted) {
  if (!me.states.is(State::running)) return;
  const AniNames& names = me.look.mAniName;
  const bool stands = me.look.current() == names.Stay;
  if (names.Stay != names.Run && stands != rooted)
    me.look.playAnimation(rooted ? names.Stay : names.Run, true);
}

void Motion::walk(double seconds, State state) {
  using enum State;
  const bool rooted = me.buffs.info[buff::ds] > 0 || me.buffs.info[buff::jg] > 0;
  if (isJump || !mMoving || me.isDead() || !me.status.isCanMove()) return;
  showRooted(rooted);
  if (rooted) return;
  if (!me.states.mEventRunnig || state == hurting || state == changing) return;
  if (state == attacking && !isSkillMove && !mInAir) return;
  if (state == prejump && me.look.mAniName.RunPrepareJump.empty()) return;

  const Vec2 wish = pastBarrier(steered());
  const double frames = std::min(seconds * 60, 4.0);
  Vec2 at = getPosition();
  at.x += float(sped(wish.x) * frames);
  if (!mStandPlatform) {
    const Field& f = field();
    at.y = std::clamp(float(at.y + sped(wish.y) * frames), f.limitAreaBeginY, f.limitAreaEndY);
  }
  setBodyPosition(at);
}

void Motion::pull() {
  const CharacterBase* to = yinli.get();
  if (!to) return;
  Vec2 at = getPosition();
  const auto step = [](float way, double most) {
    return float(sign(way) * std::min<double>(std::abs(way), most));
  };
  const float x = to->getPositionX() - at.x, y = to->getGroundPos() - at.y;
  if (std::abs(x) > 5) at.x += step(x, mXSpeed * 0.8);
  if (y < -2 || (y > 2 && !isJump)) at.y += step(y, mGSpeed * 0.8);  // never up in the air: he couldn't land
  setBodyPosition(at);
}

void Motion::trace(double seconds) {
  if (mTraceTime <= 0) return;
  mTraceTime -= seconds;
  const CharacterBase* target = mTraceTarget.get();
  if (!target || mTraceTime <= 0) {
    mTraceTime = 0;
    mTraceTarget.reset();
    return;
  }
  Vec2 at = getPosition();
  const float way = target->getPositionX() - at.x;
  if (std::abs(way) <= 20 || isRooted() || !me.status.isCanMove()) return;
  at.x += float(sign(way) * std::min<double>(std::abs(way), mTraceSpeed / 32) * me.status.getActRate());
  setBodyPosition(at);
}

// Two in one place look like one: whoever stands within another of his side steps slowly aside.
void Motion::makeRoom() {
  constexpr float kApart = 44, kOneLane = 14, kStep = 0.6f, kEven = 2;
  if (isJump || isRooted() || !me.status.isCanMove() || me.isDead()) return;
  if (me.isPlayer() || me.isPartner() || me.placement.isnpc) return;
  const Vec2 at = getPosition();
  float push = 0;        // to the right
  bool isBefore = true;  // of two on one point the later one goes there
  for (const Weak<Actor>& one : me.getCamp() == CAMP_FRIEND ? field().friends : field().enemys) {
    const Actor* other = one.get();
    if (other == &me) isBefore = false;
    if (!other || other == &me || other->isDead()) continue;
    const Vec2 way = at - other->getPosition();
    if (std::abs(way.x) >= kApart || std::abs(way.y) >= kOneLane) continue;
    const bool right = way.x == 0 ? isBefore : way.x > 0;
    push += (right ? 1 : -1) * (kApart - std::abs(way.x));
  }
  const Vec2 there = at + Vec2{push > 0 ? kStep : -kStep, 0};
  if (std::abs(push) > kEven && field().nearest(there) == there) setBodyPosition(there);
}

// --- where he is

int Motion::getFrameTimes(double seconds) {
  const double frames = seconds * 60;
  if (frames < 1.9) return 1;
  return int(frames < 4.49 ? std::floor(frames + 0.51) : std::ceil(frames));
}

bool Motion::isStepDown() const { return isJump && vg0 <= 0; }

bool Motion::isBianjie() const {
  const auto ends = field().ends();
  const float x = getPosition().x;
  return ends && (x < ends->left + 100 || x > ends->right - 100);
}

void Motion::contactWithGround(bool isPlatform) {
  if (vg0 > 0) return;
  mStandPlatform = isPlatform;
  mFly = mUseFly = mZKAttack = mInAir = false;
  me.look.setShadowVisible(!isPlatform);
  me.look.removeTraceShadow();

  const State state = me.states.getMoveState();
  const SkillRef& skill = me.mSkill;
  if (state == State::attacking) {
    if (!skill->landend || skill->preani.empty() || me.look.current() != skill->ani) return;
    me.look.playAnimation(skill->endani, false);
    if (skill->landshaketime > 0) field().shakeScene(skill->landshaketime, float(skill->landshakerange));
  } else if (mHutrFly) {
    mHutrFly = false;
    me.look.playAnimation(me.look.mAniName.HurtLand, false);
    if (state == State::hurting) Effect::onLandDust(me);
  } else if (state == State::jumpup || state == State::jumpdown) {
    me.states.doEvent(mMoving ? Do::landrun : Do::stay);
    if (me.buffs.info[buff::xy] > 0) me.status.dizzy();  // stunned in the air
    AudioUtil::playSoundList(me.mModel.sdland);
  }
}

// --- who touches him

void Motion::land(CollisionBaseEx& ground) {
  if (!isStepDown()) return;
  const bool platform = ground.mTag == TAG_PLATFORM;
  if (platform) {
    // Not from below: whose feet didn't reach the top falls on. Nor at the very rim, which wouldn't hold him.
    const auto& deck = static_cast<GroundPlatform&>(ground);
    const Vec2 at = getPosition();
    const float half = me.mWidth / 2 - kHold;
    if (at.x < deck.data.from.x - half || at.x > deck.data.to.x + half) return;
    if (at.y < deck.yy - kLedge + std::min(0.0, vg0)) return;
    platomY = deck.yy;
  }
  isJump = false;
  vg0 = 0;
  me.contactWithGround(platform);
}

void Motion::onContactBegin(CollisionBaseEx& other) {
  switch (other.mTag) {
    case TAG_GROUND:
    case TAG_PLATFORM:
      return land(other);
    case TAG_PRISON:
      if (me.getCamp() == CAMP_ENEMY) me.mDecision->turnDirection();
      return;
    case TAG_DEATHLINE:
      halt();
      return me.death.fellOff();
    default:
      return;
  }
}

void Motion::onContactEnd(CollisionBaseEx& other) {
  if (other.mTag != TAG_PLATFORM || !mStandPlatform) return;
  if (static_cast<GroundPlatform&>(other).yy == platomY) takeOff();
}

// A platform holds nobody up by itself: he keeps to its top once he has landed. Inside the physics step
// nothing may move, so landing waits for its end.
void Motion::onPreSolve(Contact& contact, CollisionBaseEx& other) {
  if (other.mTag == TAG_PLATFORM) contact.enabled = false;
  if ((other.mTag != TAG_PLATFORM && other.mTag != TAG_GROUND) || !isStepDown()) return;
  world().afterStep([fighter = Weak<CharacterBase>(me), ground = Weak<CollisionBaseEx>(other)] {
    if (fighter && ground) fighter->motion.land(*ground);
  });
}

}  // namespace game
