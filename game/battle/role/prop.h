// The hidden weapon once it has left the hand: a missile that strikes whom it passes, a charm that flies up
// and bursts, or a trap that drops and waits. It strikes by itself, with values of its own.
#pragma once
#include <set>

#include "game/battle/fighter/character.h"
#include "game/core/tables/items.h"

namespace game {

class Prop : public Attacker {
 public:
  Prop(CharacterBase& user, const HiddenWeaponInfo& row, int level);
  void init() override;
  void update(double seconds) override;
  engine::BodyRef onCreateBody() override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;

  Camp getCamp() const override { return camp_; }
  bool isRight() const override { return mRight; }
  bool isDead() const override { return mLifeCount >= mLife; }

 private:
  enum UseType { TYPE_THROW = 1, TYPE_CHARM, TYPE_TRAP };
  void useSkill(CharacterBase* target);
  void land();
  void burst();
  void destroy();
  engine::BodyRef circle(float radius) const;

  const HiddenWeaponInfo& mData;
  const int place_;  // of its level in the row's lists
  const UseType mUseType;
  const Camp camp_;
  const bool mRight;
  bool mActive = true, mInTrap = false;
  double mLife, mLifeCount = 0;
  std::set<const CollisionBaseEx*> mHurtSet;  // each is hit once
  engine::Weak<engine::Node> mIco;
};

// The attack function of the throw: the player's hidden weapon leaves her hand.
const AttackFunction& onUserProp();

}  // namespace game
