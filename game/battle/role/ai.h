// What the wills of fighters without a player have in common: whom they see, whom they can reach, what they
// say, and the round of those who hunt: wait, pursue, strike, draw breath.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/random.h"
#include "game/battle/fighter/character.h"

namespace game {

template <class T>
T any(const std::vector<T>& list) {  // none of none
  return list.empty() ? T() : list[size_t(engine::dice().whole(0, int64_t(list.size()) - 1))];
}

// One of all that are offered, each with the same chance; none when there are none.
template <class T>
struct Lot {
  T drawn{};
  int count = 0;
  void offer(T one) {
    if (engine::dice().whole(1, ++count) == 1) drawn = std::move(one);
  }
};

// One of the lines over his head, in so many of a hundred cases.
bool remark(CharacterBase& who, const std::vector<std::string>& lines, double rate);

// What an enemy's row may set, with the defaults of his kind of AI.
struct Manners {
  double pst = 1, pstr = 1;  // shortest stay, random rest of it
  double pag = 2, pagr = 2;  // the same of the pause after a blow
  double pv = 800, par = 100, phbr = 30;
  Manners with(const Enemy& data) const;
};

class AIDecision : public Decision {
 public:
  AIDecision(CharacterBase& target, const Manners& manners)
      : Decision(target), manners_(manners), mView(manners.pv) {}
  void forgetTarget() override { mPursueTarget.reset(); }

 protected:
  bool isFriend() const { return mTarget.getCamp() == CAMP_FRIEND; }
  // Enemies hunt whom the player protects, then her friends, then herself; her friends the nearest enemy, for
  // whom they look twice a second.
  CharacterBase* searchTarget(double seconds);
  bool isInView(const CharacterBase& other) const;
  bool isFacing(const CharacterBase& other) const;
  double distanceTo(const CharacterBase& other) const;

  void run(bool right, Way lane);
  void run(bool right);  // in the lane direction that he has
  void stay() { mTarget.doStay(mTarget.isRight()); }

  // One of the lines, now and then: at most once in seven seconds, and while no enemy speaks.
  void say(const std::vector<std::string>& lines, double rate);
  bool strike(CharacterBase* at);  // with mCurSkill; false when the blow didn't begin

  virtual double attackGap() const { return between(manners_.pag, manners_.pag + manners_.pagr); }

  static double chance() { return engine::dice().real(); }
  static bool percent(double rate) { return happens(rate / 100); }
  // A whole number of steps above `low`, up to `high`.
  static double between(double low, double high);

  const Manners manners_;
  double mView;
  bool mSeesFriends = true, mSeesHidden = false;  // the player's helpers; who is in stealth
  engine::Weak<CharacterBase> mPursueTarget, mAttackTarget;
  SkillRef mCurSkill;
  std::optional<double> mTalkTime;  // of the last remark, or of the first that was held back

 private:
  double mSearchEnemyCount = 0;
};

class HuntDecision : public AIDecision {
 public:
  HuntDecision(CharacterBase& target, const Manners& manners);
  void update(double seconds) override;
  void reset() override;
  void onHurt(double life, Attacker& attacker, HurtLevel level) override;
  void onAnimComplete(const std::string& animation) override;

 protected:
  enum PursueState {
    PD_STATE_UNACTIVE = 0,
    PD_STATE_STAY = 1,
    PD_STATE_MOVE = 2,
    PD_STATE_PURSUE = 3,
    PD_STATE_ATTACK = 4,
    PD_STATE_ATTACKGAP = 6,
    PD_STATE_RAOXING = 8,
  };
  virtual bool hasBlows() const = 0;  // without any he never pursues
  virtual void pursueBegins() {}
  virtual void pursuiting(double seconds) = 0;  // one frame of it
  virtual void moveNext() {}                    // a stay is over
  virtual void roam(double /*seconds*/) {}      // in a state of his kind of AI
  virtual void attackEnded() {}                 // and no other follows it

  void startPursue();
  void meet();  // somebody came into view
  void dropPursuit();
  void goOn() { mPursueTarget ? startPursue() : dropPursuit(); }
  void checkTarget();  // drops who is out of reach of his eyes
  // Whom he pursues, or whoever else is within reach of his present skill.
  virtual bool canAttack(const CharacterBase* target) const = 0;
  CharacterBase* whomToAttack() const;
  void attack(CharacterBase* at);  // with mCurSkill; a blow that doesn't begin leaves him looking round
  // Which way he must run to come into the locked screen, past whatever lies across its edge: she couldn't
  // get at him. True is right; none when he is so far within.
  std::optional<bool> wayIn(float within = 0) const;
  double anotherStay() const { return manners_.pst + manners_.pstr * chance(); }

  static constexpr double kLongestBlow = 3;  // seconds; one that came to nothing is then forgotten
  PursueState mState = PD_STATE_UNACTIVE;
  double mStayCount = 0.7, mAttGapCount = 0, mAttackTime = 0;
};

}  // namespace game
