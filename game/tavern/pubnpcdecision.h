// The will of somebody in the tavern: he stands and idles, or strolls about with pauses; he stops for a talk,
// turns back at walls, and says his line now and then.
#pragma once
#include "engine/base/geometry.h"

namespace game {

class PubRoleBase;

class PubNpcDecision {
 public:
  explicit PubNpcDecision(PubRoleBase& target);  // begins a moment later
  void update();                                 // each frame
  void onIdled();                                // he has played his second idle animation
  void onChatBegin() { request(State::chat); }
  void onChatEnd() { request(State::standby); }
  void turnDirectionBegin() { needTurn = true; }
  void turnDirectionEnd() { needTurn = false; }

 private:
  enum class State { none, standby, patrol, chat };
  void start();
  void request(State to);  // nothing where the present state doesn't know it
  void standby();
  void walkLeg(bool turning);
  void chat();
  void turn();
  void speakNowAndThen();
  bool hasArrived() const;

  PubRoleBase& mTarget;
  const bool stays_, patrols_, mIsCanTurnBack;
  State state_ = State::none;
  bool isChatting_ = false;  // also when a wall has sent him walking since
  bool endsLeg_ = false;     // the first one after he came has no end but a wall, a talk, or her passing by
  bool hasLeg_ = false, mMoveRight = false, mMoveUp = false, needTurn = false;
  engine::Vec2 mTargetPos;
};

}  // namespace game
