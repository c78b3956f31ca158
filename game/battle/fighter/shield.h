// Takes hits in its owner's place until its own life is spent. A guard stands before a soldier and stops what
// comes from the front; a ward lies round its owner and stops everything.
#pragma once
#include "game/battle/fighter/damage.h"
#include "game/battle/world/collisionbase.h"

namespace game {

class Shield : public CollisionBaseEx {
 public:
  struct Settings {
    bool isHP = false;              // a ward
    float width = 10, height = 10;  // half of the body's box
    double maxHP = 100;
    float offsetx = 0, offsety = 0;
  };
  Shield(CharacterBase& owner, const Settings& settings);
  void init() override;
  void update(double seconds) override;
  engine::BodyRef onCreateBody() override;

  void doHurtEx(Attacker& attacker, const SkillRef& skill);
  void subHP(double life);  // damage that comes back
  double getHP() const { return mHP; }
  void resetHP() { mHP = settings_.maxHP; }
  void dunBroken();  // its owner lets go of it
  void destroy();
  Camp getCamp() const override;
  bool isDead() const override { return true; }  // whoever passes the dead over passes it over

  CharacterBase& owner;
  const bool isHPDun;
  bool mBroken = false;

 private:
  void breakGuard();
  void showHitFlyEffect();
  Settings settings_;
  double mHP;
};

}  // namespace game
