// What a fighter is doing: one state at a time, each with its animation; and his attacks, which the named
// keys of their animations drive.
#pragma once
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/owner.h"
#include "game/battle/fighter/cast.h"
#include "game/battle/fighter/skillrecord.h"

namespace game {

class CharacterBase;

enum class State { idle, prejump, jumpup, jumpdown, running, attacking, hurting, dead, changing };
enum class Do { stay, jump, up, down, run, attack, landrun, hurt, kill, relive, change, changeover };

class States {
 public:
  explicit States(CharacterBase& me) : me(me) {}

  bool doEvent(Do event);  // nothing where the present state doesn't know it
  // Brings him to rest from any state but death: he was switched off, or stunned.
  void forceStay();
  State getMoveState() const { return state_; }
  bool is(State s) const { return state_ == s; }

  // True when the cast has begun. A record without animations strikes at once, whatever he is doing.
  bool doAttack(SkillRef skill, CharacterBase* target);
  void doChange(std::string animation, std::function<void()> then);
  Cast& cast() { return cast_; }
  void endCast();        // undoes what it changed; the record stays as the last one
  void skipAnimation();  // he lacks the one that his state waits for

  // From the skeleton, through the fighter's hooks of the same names.
  void onAnimStart(const std::string& animation);
  void onAnimComplete(const std::string& animation);
  void onAnimEvent(const std::string& event);

  // On entering a state; the fighter's own hooks call these.
  void onIdle(State from);
  void onPreJump();
  void onJumpUp();
  void onJumpDown();
  void onRunning(State from);
  void onAttacking();
  void onChanging();

  engine::Weak<CharacterBase> mTarget;
  std::map<int, double> mSkillTime;  // when each skill was cast last
  bool mEventRunnig = true;          // the animation lets him walk
  bool mSkillDemo = false;           // shown on a screen, not fought
  bool mHurtToAttack = false;
  bool needStayDie = false;                                // a story keeps him down
  std::function<void(const std::string& event)> eventfun;  // a story listens to his animations
  double mRunTime = 0;                                     // seconds of the present run

 private:
  void enter(State to);
  void stageEnded();
  void attackEnded();
  void strike();
  void castEvent(const std::string& event);
  void flicker();
  CharacterBase& me;
  State state_ = State::idle;
  Cast cast_;
  // Of an attack in several parts: rounds that its animation still has, or its stage and rounds of that.
  bool mMultipleAttack = false;
  int mAttackTime = 0;
  size_t mMutiAttackTag = 0;
  int mMutiTimes = 0;
  struct Change {
    std::string ani;
    std::function<void()> fun;
  } mChange;
};

}  // namespace game
