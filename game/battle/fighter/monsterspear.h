// A spear that a boss plants on the field. While one of his stands, he keeps the buff that they give him.
// Friendly blows break it, each by one point.
#pragma once
#include <vector>

#include "game/battle/fighter/character.h"

namespace game {

class MonsterSpear : public CollisionBaseEx {
 public:
  MonsterSpear(CharacterBase& owner, engine::Vec2 pos, engine::Size half = {10, 10}, int maxHP = 100);
  void init() override;
  void update(double seconds) override;
  engine::BodyRef onCreateBody() override;
  void struck() override;
  Camp getCamp() const override { return CAMP_ENEMY; }
  bool isDead() const override { return true; }  // whoever passes the dead over passes it over

  // noneed: its owner takes it back, and sees to his buff himself.
  void destroy(bool noneed = false);
  int getHP() const { return mHP; }
  void damageNumber(double life, HurtType type, Restriction restriction);

  static std::vector<MonsterSpear*> of(const CharacterBase& owner);  // those that stand

 private:
  engine::Weak<CharacterBase> owner;
  const engine::Size half;
  int mHP;
  bool mBroken = false;
  engine::Weak<engine::Sprite> mAni;
};

}  // namespace game
