/*
 * Holds the friends whose loss ends the game: one who walks to a goal and one who stays at a post.
 * ConvoyDecision switches between standing, moving and being scared by whether enemies are on the
 * field. Arrival wins the game, while the death of either friend leads through destroy to a
 * delayed gameOver. A flag in each class keeps that end from being run twice.
 */
#include "game/battle/role/partners.h"

#include "game/battle/fighter/effects.h"
#include "game/battle/fighter/hud.h"
#include "game/battle/role/ai.h"
#include "game/core/notification.h"

namespace game {

using namespace engine;

namespace {

constexpr double kLookGap = 0.5;  // seconds between two looks for enemies
constexpr const char *kStun = "1005", *kReason = "lost";

}  // namespace

// --- who walks

void ConvoyDecision::update(double seconds) {
  mStateTime += seconds;
  // He stands for 4 seconds before setting out; from then on the field is looked over every half
  // second, not in each frame.
  if (mState == STATE_STAND) {
    if (mStateTime > 4) {
      mState = STATE_MOVE;
      mStateTime = 0;
      runWithRemark();
    }
  } else if (mStateTime > kLookGap) {
    mStateTime = 0;
    const bool safe = enemysOfField().empty();
    if (mState == STATE_MOVE && !safe) {
      mState = STATE_SCARE;
      // Calls off a run that was still to come from the last fright.
      mWantRunTime = 0;
      mTarget.doStay(mTarget.isRight());
      mTarget.look.playAnimation("jingxia_1", false);
      mTarget.look.addAnimation("jingxia_2", true);
      remark(mTarget, mTarget.mModel.encounterruntalk, mTarget.mModel.encountertalkrate);
    } else if (mState == STATE_MOVE && !mTarget.states.is(State::running)) {
      // Sets him going again when something else has stopped his run, this time without a remark.
      run();
    } else if (mState == STATE_SCARE && safe) {
      mState = STATE_MOVE;
      mTarget.look.playAnimation("jingxia_3", false);
      mTarget.look.addAnimation(mTarget.look.mAniName.Stay, true);
      mWantRunTime = 1.5;
    }
  }
  if (mWantRunTime <= 0) return;
  mWantRunTime -= seconds;
  // Reached just once per countdown, in the frame that takes it to zero or below; the check above
  // ends later frames.
  if (mWantRunTime <= 0) runWithRemark();
}

void ConvoyDecision::run() {
  mTarget.motion.moveLRTag = Way::right;
  mTarget.doRun(true);
}

void ConvoyDecision::runWithRemark() {
  run();
  remark(mTarget, mTarget.mModel.runtalk, mTarget.mModel.runtalkrate);
}

void Convoy::init() {
  CharacterBase::init();
  setRight(true);
  hud().initFriendHpView(*this, data.id);
}

void Convoy::onContactBegin(Contact& contact, CollisionBaseEx* other) {
  CharacterBase::onContactBegin(contact, other);
  // Contacts with the goal may come again, and a dead convoy can still touch it; neither may win.
  if (other && other->mTag == TAG_DESTINATION && !isDead() && !finished_) arrive();
}

void Convoy::arrive() {
  // Set first: destroy looks at the same flag, so a convoy that has arrived can no longer lose the
  // game.
  finished_ = true;
  doStay(isRight());
  setUpdates(false);
  EventMgr().send(GB_EVENT_GAME_WIN, Value(int(field().mBattleType)));
  for (CharacterBase* enemy : enemysOfField()) enemy->death.doDie();
}

void Convoy::onDead() {
  CharacterBase::onDead();
  field().focusViewWidthScaleGap(*this);
  field().setNPCActive(false, kReason);
}

void Convoy::destroy() {  // body and picture stay
  if (finished_) return;
  finished_ = true;
  hud().releaseAll();
  // The field may hold another convoy by now, and that one must stay.
  if (globalConvoy() == this) field().convoy.reset();
  // Captures nothing, so the end of the game doesn't depend on this object's members.
  after(1.5, [] { field().gameOver(false, true); });
}

// --- who stands

Defend::Defend(Placement placement, Enemy data)
    : CharacterBase(std::move(placement), std::move(data)),
      door(mModel.id == "16009"),
      isDizzy(mModel.id == "16003") {}

void Defend::init() {
  CharacterBase::init();
  setRight(!door);
  hud().initFriendHpView(*this, data.id);
  // The stun has no end of its own; onDead takes it off.
  if (isDizzy) buffs.addBuff(kStun).forever();
  if (!door) return;
  setGroundArea(200);
  // A door has a fixed place whatever its placement said, and it is put there after the base has
  // set itself up.
  putAt({195, 205});
  setGroundPos(-1);
  if (motion.moveArea) motion.moveArea->nocontact = true;
}

void Defend::initShow() {
  // A model without a spine has no picture to build.
  if (!mModel.spine.empty()) CharacterBase::initShow();
}

void Defend::updateJump() {
  CharacterBase::updateJump();
  // Put back after each base update, which may set the depth anew, so that fighters at depth 0 or
  // more are drawn in front of the door.
  if (door) setZ(-1);
}

void Defend::onHeld() {
  CharacterBase::onHeld();
  // Follows the base so that being held ends in dizziness again for the stunned one.
  if (isDizzy) status.dizzy();
}

void Defend::onDead() {
  CharacterBase::onDead();
  buffs.removeBuff(kStun);  // no stars hang where his head was
  field().focusViewWidthScaleGap(*this);
  hud().releaseAll();
  field().setNPCActive(false, kReason);
  setRight(false);
}

void Defend::destroy() {  // the picture stays
  // Dying may lead here more than once; the loss is counted the first time.
  if (lost_) return;
  lost_ = true;
  if (globalDefend() == this) field().defend.reset();
  if (door) {
    look.playAnimation("daiji2", true);
    Effect::onDoorDestory(*this);
  }
  destroyBody();
  // A door gets half a second more than others before the game ends.
  after(door ? 2 : 1.5, [] { field().gameOver(false, true); });
}

bool isDoor(const CharacterBase& fighter) {
  // The cast gives null for other fighters, so they simply count as no door.
  const auto* defended = dynamic_cast<const Defend*>(&fighter);
  return defended && defended->door;
}

}  // namespace game
