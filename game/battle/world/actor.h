// Whoever walks on the field, as the things that lie there know him.
#pragma once
#include <cstdint>
#include <string_view>

#include "game/battle/world/collisionbase.h"
#include "game/core/itemid.h"

namespace game {

// What the player's role does with what she finds.
struct Finder {
  virtual ~Finder() = default;
  virtual int64_t withBonus(const ItemId&, int64_t num) const { return num; }  // of copper and materials
  virtual bool takesFromAfar() const { return false; }
  virtual bool tellsFullBag() { return true; }  // about a thing out of reach: once
  virtual void collectAnimation(const ItemId&, int64_t /*num*/) {}
  virtual void onCopperTaken(int64_t /*num*/) {}
  virtual void addGas(double /*quantity*/) {}
  virtual void addGrass(std::string_view /*id*/) {}
};

class Actor : public CollisionBaseEx {
 public:
  virtual engine::Vec2 getPosition() const { return position(); }  // of the feet
  virtual engine::Size bodySize() const { return {}; }
  virtual bool isRight() const { return false; }
  virtual bool isJumping() const { return false; }
  virtual bool isBusy() const { return false; }  // casts a skill, talks, or is gone for her ultimate

  // Traps.
  virtual bool isInvincible() const { return false; }
  // Not while somebody speaks, or her ultimate runs.
  virtual bool isActive() const { return true; }
  virtual void hurtedByTrap() {}  // the reaction alone
  virtual void subtractLifeByPercent(double /*share*/) {}
  enum class Ailment { Poison, Fire };
  virtual void showAilment(Ailment, double /*seconds*/) {}
  // Something solid bars his way, and leaves him these lanes; none where `low` lies above `high`.
  struct Barrier {
    engine::Weak<const CollisionBaseEx> thing;
    float left, right, low, high;
  };
  virtual void passBy(const Barrier&) {}

  virtual Finder* finder() { return nullptr; }  // the player's role has one

  engine::Running actionContinue;  // the harm of the last trap that works on
};

}  // namespace game
