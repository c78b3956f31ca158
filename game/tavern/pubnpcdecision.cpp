/*
 * Decides for one PubRoleBase when he stands, walks, talks or turns, while the role itself does
 * the moving and the animation. Changes of state go through request(), which drops those that
 * don't fit the present state; only start() and a turn at a wall bypass it. Timers on the role end
 * his pauses, and update() ends a walk on arrival or at a wall.
 */
#include "game/tavern/pubnpcdecision.h"

#include <cmath>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "game/battle/role/player.h"
#include "game/tavern/pubeventmanager.h"
#include "game/tavern/pubrolebase.h"

namespace game {
using namespace engine;
namespace {

constexpr int kStays = 0, kPatrols = 1;
constexpr double kBegins = 0.1;
constexpr int64_t kIdle[] = {7, 20}, kRest[] = {4, 10}, kSilence[] = {7, 30};  // seconds
constexpr int64_t kFar[] = {200, 500}, kAside[] = {-10, 10}, kAway[] = {50, 80};

// All of them together turn once in a second: two who meet don't dance.
int64_t PRE_TURN_TIME = 0;

int64_t between(const int64_t (&range)[2]) { return dice().whole(range[0], range[1]); }

}  // namespace

PubNpcDecision::PubNpcDecision(PubRoleBase& target)
    : mTarget(target),
      stays_(target.data.movetype == kStays),
      patrols_(target.data.movetype == kPatrols),
      mIsCanTurnBack(target.data.turnbacktype == 1) {
  target.after(kBegins, [this] { start(); });
}

void PubNpcDecision::start() {
  // Set directly, since request() knows no way out of State::none. A talk asked for before this
  // moment is dropped.
  state_ = patrols_ ? State::patrol : State::standby;
  patrols_ ? walkLeg(false) : standby();
  speakNowAndThen();
}

void PubNpcDecision::speakNowAndThen() {
  mTarget.after(double(between(kSilence)), [this] {
    // Behind a page nobody reads it, and his voice would sound into the singer's music.
    const bool isHeard = mTarget.mayBegin() && !PubEventManager::isInEvent();
    if (isHeard && !mTarget.hearsAnother()) mTarget.doYap();
    speakNowAndThen();
  });
}

void PubNpcDecision::request(State to) {
  // Patrol follows only on standby. Standby asked for while he stands changes nothing, so update()
  // may ask for it frame after frame once he has arrived.
  const bool knows = to == State::standby  ? state_ == State::patrol || state_ == State::chat
                     : to == State::patrol ? state_ == State::standby
                                           : state_ == State::patrol || state_ == State::standby;
  if (!knows) return;
  state_ = to;
  isChatting_ = to == State::chat;
  endsLeg_ = to == State::patrol;
  if (to == State::standby) standby();
  if (to == State::patrol) walkLeg(false);
  if (to == State::chat) chat();
}

void PubNpcDecision::standby() {
  mTarget.doStay();
  if (stays_)
    mTarget.after(double(between(kIdle)), [this] { mTarget.doStayAnimation2(); });
  else
    mTarget.after(double(between(kRest)), [this] {
      // Timers of earlier pauses are not cancelled. One that fires while he walks is dropped by
      // request(); one that fires in a later pause cuts that short.
      if (!isChatting_) request(State::patrol);
    });
}

void PubNpcDecision::onIdled() {
  isChatting_ = false;
  standby();
}

// Sets a new goal and the speeds to reach it. At a wall both directions are reversed: after
// walking right and up, draws of 300 and 60 give a way of (-300, -60), and mGSpeed becomes a fifth
// of mXSpeed. way.x is at least 200 either way, so the division has no zero below it.
void PubNpcDecision::walkLeg(bool turning) {
  const Vec2 from = mTarget.position();
  Vec2 way{float(between(kFar)), float(between(turning ? kAway : kAside))};
  if (turning ? mMoveRight : dice().real() <= 0.5) way.x = -way.x;
  if (turning && mMoveUp) way.y = -way.y;
  mTargetPos = from + way;
  hasLeg_ = true;
  mMoveRight = way.x > 0;
  mMoveUp = way.y > 0;
  mTarget.mGSpeed = mTarget.mXSpeed * std::abs(way.y / way.x);  // there in both at once
  mTarget.moveLR = mMoveRight ? 1 : -1;
  mTarget.moveUD = mMoveUp ? 1 : -1;
  mTarget.doRun(mMoveRight);
}

bool PubNpcDecision::hasArrived() const {
  const Vec2 left = mTargetPos - mTarget.position();
  // Compares by direction and not by distance, as a step can carry him past the goal.
  return (mMoveRight ? left.x <= 0 : left.x >= 0) && (mMoveUp ? left.y <= 0 : left.y >= 0);
}

void PubNpcDecision::update() {
  if (endsLeg_ && hasArrived()) request(State::standby);
  if (needTurn) turn();
}

void PubNpcDecision::turn() {
  const auto now = int64_t(engine::clock().now());
  // In whole seconds and shared by all: if one turns in second 100, another at his wall waits for
  // 101. While the contact lasts, he tries again.
  if (stays_ || now - PRE_TURN_TIME < 1) return;
  PRE_TURN_TIME = now;
  if (!hasLeg_) return;
  dice().real() > 0.5 ? request(State::standby) : walkLeg(true);
}

void PubNpcDecision::chat() {
  auto* her = dynamic_cast<Player*>(globalRole());
  const bool right = her && her->getPositionX() > mTarget.x();
  if (mIsCanTurnBack) mTarget.setRight(right);
  mTarget.doStay();
  if (!her) return;
  her->stopAllOperation();
  // Opposite to his side, so that the two face each other.
  her->setRight(!right);
}

}  // namespace game
