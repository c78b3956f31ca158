// How a fighter moves: along the field and in its depth, up and down under a gravity of his own, pushed and
// pulled. Speeds are pixels a frame, up is positive. Walls are the world's: his move area is pushed out of
// them, and he stands where that stands.
#pragma once
#include <functional>
#include <optional>

#include "engine/base/owner.h"
#include "engine/physics/world.h"
#include "game/battle/world/actor.h"

namespace game {

class CharacterBase;
enum class State;

enum class Way { none, left, right, up, down };

// The thin box at his feet, his child. Walls and blocks push it while he is on the ground; traps notice him
// by it.
class MoveTrigger : public CollisionBaseEx {
 public:
  MoveTrigger(CharacterBase& owner, engine::Size size, engine::Vec2 pos);
  engine::BodyRef onCreateBody() override;
  void onPreSolve(engine::Contact&, CollisionBaseEx* other) override;
  CharacterBase& owner;
  bool nocontact = false;  // passes through everything
  bool comesIn = false;    // … but the ends of the field

 private:
  const engine::Size size_;
  const engine::Vec2 pos_;
};

class Motion {
 public:
  explicit Motion(CharacterBase& me) : me(me) {}

  // Where he stands. All movement reads and writes through these.
  engine::Vec2 getPosition() const;
  void setBodyPosition(engine::Vec2 point);

  // Commands; `right` where he shall look.
  void doStay();  // as he looks
  void doStay(bool right);
  void doRun(bool right);
  void doJump(bool fly);  // fly: glides from the top for as long as it is held
  void stopFly() { mFly = false; }
  void setJump();
  void stopJump();
  // A push. Speed in the tables' measure: 32 along x and 50 upwards make one pixel a frame. Without a time it
  // is an impulse that dies away.
  void setKeepMove(double seconds, engine::Vec2 speed);
  void stopKeepMove();
  void passBy(const Actor::Barrier& barrier);
  bool isOver() const;  // what bars all lanes: he climbs over it
  void setFixed();      // no push carries him on
  void halt();          // takes the speed from his bodies, not his push
  void wantMoveTo(float x, float ground, std::function<void()> there = nullptr);
  void stopMoveTo();
  void startTrace(CharacterBase* target, double seconds, double speed);  // rushes after him
  void stopTrace() { mTraceTime = 0; }

  void update(double seconds);  // the steps of one frame, in their order
  void updateJump();
  void contactWithGround(bool isPlatform);
  bool isStepDown() const;
  bool isBianjie() const;  // near an end of the field, or of the locked screen
  bool haveBody() const;
  static int getFrameTimes(double seconds);  // how many frames of a sixtieth make up a longer one

  void onContactBegin(CollisionBaseEx& other);
  void onContactEnd(CollisionBaseEx& other);
  void onPreSolve(engine::Contact& contact, CollisionBaseEx& other);

  bool mMoving = false;
  Way moveLRTag = Way::none, moveUDTag = Way::none;
  double mXSpeed = 8, mGSpeed = 4, mMoveSpeed = 400, mJumpMoveSpeed = 400, mJumpSpeed = 40;
  bool isJump = false, mInAir = false, haveGavity = true;
  double vg0 = 0, vx0 = 0, vGround = 0;
  bool mFly = false, mUseFly = false, mFlyMode = false;
  bool mStandPlatform = false;
  float platomY = 0;
  bool mZKAttack = false;                             // hovers while he strikes
  bool isSkillMove = false;                           // walks while he attacks
  bool mHutrFly = false, mHurtFlyInvincible = false;  // was knocked into the air
  engine::Weak<CharacterBase> yinli;                  // pulls him
  engine::Vec2 touch;  // where the stick points; while neither part is 0 he walks along it, not at 45 degrees
  MoveTrigger* moveArea = nullptr;

 private:
  void updateMove();
  void updateGroundMove();
  void updateMoveToPos();
  void walk(double seconds, State state);
  void showRooted(bool rooted);
  void pull();
  void makeRoom();
  void trace(double seconds);
  void keepInside();
  void takeOff();
  void land(CollisionBaseEx& ground);
  bool isRooted() const;          // takes no push
  double sped(double way) const;  // a step with what buffs do to it
  engine::Vec2 steered();         // where he wants to go, in steps of a frame
  engine::Vec2 pastBarrier(engine::Vec2 wish);
  CharacterBase& me;
  bool isMoving = false, isYSMove = false;  // pushed; for a time
  int moveCount = 0, moveTotalCount = 0;
  std::optional<Actor::Barrier> barrier_;  // that he has touched and not yet passed
  bool wantMove = false;
  float endPosX = 0, endPosG = 0;
  std::function<void()> wantMoveCallback;
  double mTraceTime = 0, mTraceSpeed = 0;
  engine::Weak<CharacterBase> mTraceTarget;
};

}  // namespace game
