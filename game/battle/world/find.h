// Things on the field that only the player's role finds: everybody else walks through them.
#pragma once
#include <string>

#include "engine/draw/sprite.h"
#include "game/battle/world/actor.h"
#include "game/core/reward.h"
#include "game/core/tables/maps.h"

namespace game {

class Find : public CollisionBaseEx {
 public:
  Find(engine::Vec2 pos, engine::Size sensor);
  engine::BodyRef onCreateBody() override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;

 protected:
  virtual void touched(Actor& role) = 0;

 private:
  const engine::Size sensor_;
};

// A fallen one's soul, which circles until she comes, then flies to her and gives gas.
class LifeGas : public Find {
 public:
  explicit LifeGas(engine::Vec2 pos, double quantity = 1);
  void init() override;
  void update(double seconds) override;

 private:
  void touched(Actor& role) override;
  void fly(double seconds);
  const double quantity;
  const engine::Vec2 center;
  bool take = false;
  double angle = 1, mTakeCount = 0;
  engine::Vec2 mTakeStart, mTakeControl1, mTakeControl2;
};

// A treasure box; each mission's is opened once.
class Box : public Find {
 public:
  Box(const Reward& item, engine::Vec2 pos);

 private:
  void touched(Actor& role) override;
  const Reward item;
  bool take = false;
  engine::Sprite& img;
};

// A tuft of healing grass.
class Grass : public Find {
 public:
  explicit Grass(const MapPlace& place);
  void init() override;

 private:
  void touched(Actor& role) override;
  const std::string id;
  bool take = false;
  engine::Weak<engine::Sprite> node;
};

}  // namespace game
