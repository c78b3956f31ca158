// The will of most enemies, and of those who rose on the player's side: walks to and fro, hunts who comes
// into view, and picks a blow that is ready and reaches. Walks round a crowd.
#pragma once
#include <vector>

#include "game/battle/role/ai.h"

namespace game {

class PatrolDecision : public HuntDecision {
 public:
  PatrolDecision(CharacterBase& target, const Enemy& data);
  void update(double seconds) override;
  void reset() override;
  void onAnimComplete(const std::string& animation) override;

  void turnDirection() override;
  void applySkillEnd() override;
  void setSkills(std::vector<SkillRef> skills) override { allSkills = std::move(skills); }
  void setAttackSkills(std::vector<SkillRef> skills) override { allSkills = std::move(skills); }
  bool isSkippingCrowd() const override { return mState == PD_STATE_RAOXING; }

 private:
  bool hasBlows() const override { return hasBlows_; }
  void pursueBegins() override;
  void pursuiting(double seconds) override;
  // To whom he pursues he turns; others are struck when they stand before him.
  bool canAttack(const CharacterBase* target) const override {
    return mCurSkill && reaches(target, *mCurSkill) && (target == mPursueTarget.get() || isFacing(*target));
  }
  void moveNext() override;
  void roam(double seconds) override;
  double attackGap() const override;
  void attackEnded() override;

  void moveTo(float x);
  bool isForced(double seconds);  // runs where he was turned to
  SkillRef selectSkill();
  bool reaches(const CharacterBase* target, const SkillRecord& skill) const;
  bool skipsCrowd();
  void approach(CharacterBase& target, double seconds);
  void jumpAttack();
  void push(double seconds, double ahead);
  void traceAndStrike(double seconds);

  const float left_, right_;  // ends of his patrol
  const engine::Vec2 mInitPos;
  std::vector<SkillRef> allSkills;
  bool hasBlows_ = false;  // besides an elite's own skills
  float mTargetX = 0;
  bool mMoveRight = false;
  double mAttackMinX = 0;  // nearer than this he backs off
  double mMoveCheckCount = 0, keepAway_ = 0;
  float lane_ = 0;  // beside the target's: so that they don't stand on one another
  bool mWantJumpAttack = false;
  double mTraceCount = 0;
  bool mForceDirection = false;
  double mForceMoveTime = 0;
  double mRaoxingTime = 0;
  bool mRaoxingChange = false;
  engine::Token alive_;  // of blows that begin later
};

}  // namespace game
