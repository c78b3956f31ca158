// The will of those who hold their post: walks only into a screen that was locked without him, strikes
// whoever comes within the reach of his present skill, and brings out his strong ones every few seconds.
#pragma once
#include "game/battle/role/ai.h"

namespace game {

class HoldDecision : public HuntDecision {
 public:
  HoldDecision(CharacterBase& target, const Enemy& data);
  void update(double seconds) override;
  void reset() override;
  void onHurt(double life, Attacker& attacker, HurtLevel level) override;
  void setSkills(std::vector<SkillRef> skills) override { mSkills = std::move(skills); }
  void setAttackSkills(std::vector<SkillRef> skills) override;

 private:
  bool hasBlows() const override { return !mSkills.empty(); }
  void pursueBegins() override;
  void pursuiting(double seconds) override;
  bool canAttack(const CharacterBase* target) const override {
    return mCurSkill && isWithin(target, mAttackMinX, mAttackMaxX);
  }

  std::vector<SkillRef> skills(bool power, bool far) const;
  void selectSkill();
  bool isWithin(const CharacterBase* target, double low, double high) const;

  const double mPowerGap;
  const int mTalk;
  std::vector<SkillRef> mSkills;
  double mAttackMinX = 0, mAttackMaxX = 0;  // his reach for the time being
  double mPursueTime = 0, mPursueTalkCount = 0;
  double mUseSkillTime;  // of his last strong one
  float comesIn_ = 0;    // so far, while he does
};

}  // namespace game
