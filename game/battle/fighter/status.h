// What ails or protects a fighter for a while: slowed, frozen for a hit's moment, stunned, bleeding, burning,
// icy, under current; invincible; unseen. Of two durations the longer holds.
#pragma once
#include "engine/base/owner.h"
#include "engine/scene/node.h"
#include "game/battle/fighter/decision.h"

namespace game {

class Status {
 public:
  explicit Status(CharacterBase& me) : me(me) {}

  // The side effects of a hit; a killing blow has no level.
  void hurtEffect(Attacker& attacker, const SkillRef& skill, std::optional<HurtLevel> level);
  void slowdown(double seconds, double rate);  // the run's animation
  void stopSlowdown();
  void slowAct(double rate, double seconds);  // all of him; 0 stands still
  void stopSlowAct();
  double getActRate() const { return mSlowActTime > 0 ? mSlowActRate : 1; }
  void breakOff();  // whatever he was about to do
  void dizzy();     // the stun's look; its time is the buff's
  void bleed(double seconds, double life);
  void stopBleed();

  enum Look { Frozen, Burn, Ice, Electric, kLooks };
  void show(Look look, double seconds);
  void stop(Look look);
  bool has(Look look) const { return times_[look] > 0; }
  void setEffectVisible(bool on);

  void openInvincible(double seconds = 0.5, bool hide = false);  // hide: half transparent
  void closeInvincible();
  bool isInvincible() const { return mInvincibleTime > 0 || mSkillInvincible; }
  void setQianxing();  // stealth
  void removeQianxing();
  bool isQianxing() const { return mQianxing; }

  bool isYichang() const;  // something ails him
  bool isCanMove() const;
  bool isCanAttack() const;
  bool isStill() const;  // in ice or stone

  void updateEffect(double seconds);
  void updateInvincible(double seconds);
  void die();  // what death ends at once

  bool mSkillInvincible = false;
  double animationRate(const std::string& animation) const;  // while slowed, or still
  void showPace();                                           // of his present one

 private:
  void showOpacity();
  void setPace(double rate);
  CharacterBase& me;
  double mSlowndownTime = 0, mSlowndownRate = 0, mSlowActTime = 0, mSlowActRate = 0;
  double mBleedTime = 0, mBleedCount = 0, mBleedDamge = 0;
  double times_[kLooks] = {};
  engine::Weak<engine::Node> sprites_[kLooks];
  double mInvincibleTime = 0;
  bool mInvincibleHide = false, mQianxing = false;
};

}  // namespace game
