// Whoever a blow comes from: a fighter, or a thing that he threw.
#pragma once
#include <memory>

#include "game/battle/fighter/buff.h"
#include "game/battle/fighter/skillrecord.h"
#include "game/battle/fighter/worn.h"
#include "game/battle/world/field.h"

namespace game {

// What he was born with; what a life changes stands here, never in the table's row.
struct Stats {
  double mDamage = 0, mMaxLife = 0, mLife = 0, mMaxMagic = 0, mMagic = 0;
  double mDefense = 0, mDefensePer = 0, mCrit = 1, mCritPer = 0;
  double mSuckBlood = 0, mHurtBack = 0;  // shares of damage: healed, returned
  double mAttackAdd = 0, mHurtAdd = 0;   // added to the factors of damage dealt and taken
  double dizzRate = 0;                   // chance that a hit stuns
  double fierceRate = 0;                 // … that it is critical, and worth a whole blow more than others
  int mAttr = 0, mAttrLv = 1;            // element of his blows: 1 ice, 2 fire, 3 thunder
  int mDttr = 0, mDttrLv = 1;            // and of what protects him
};

class Attacker : public Actor {
 public:
  Stats stats;
  SkillRef mSkill;                  // being cast, or cast last
  int attackid = 0;                 // of the hit area that strikes; a combo counts each once
  bool ShowSkillHitEffect = false;  // this cast has shown its effect already
  std::unique_ptr<Worn> eq;         // none for who wears no powers

  virtual const BuffSum& buffInfo() const;  // all zero unless he is a fighter
  virtual void updateBuffInfoIfNeeded() {}
  virtual float getHueAngle() const { return 0; }                      // of his effects, by his element
  virtual engine::Vec2 getHiddenWeaponPosition() const { return {}; }  // of the hand, x ahead
  engine::Node& layer() { return parent() ? *parent() : *this; }       // where his blows and their ink go
  float facing() const { return isRight() ? 1.f : -1.f; }
  engine::Vec2 ahead(engine::Vec2 p) const {  // a point given for one who looks right, on the field
    return getPosition() + engine::Vec2{facing() * p.x, p.y};
  }
};

}  // namespace game
