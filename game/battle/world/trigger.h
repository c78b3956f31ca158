// Lines and areas on the field that start something when the player's side reaches them.
#pragma once
#include <functional>
#include <string>

#include "game/battle/world/collisionbase.h"
#include "game/core/tables/maps.h"

namespace game {

// A line across the field. Who crosses it, or rises beyond it, calls the area's enemies, after a warning on
// the screen.
class Trigger : public CollisionBaseEx {
 public:
  enum Type {
    Wave = 1,  // warns, then calls
    Direct,    // runs its callback. The role sets it off too when she escorts somebody, a moment later
  };
  explicit Trigger(const MapArea& data, Type type = Wave, std::function<void()> callback = nullptr);
  engine::BodyRef onCreateBody() override;
  void update(double seconds) override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;

 private:
  bool isHigh() const;
  void reach(const CollisionBaseEx* other);
  void fire();
  void showWarning();
  const MapArea data;
  const Type type;
  const std::function<void()> callback;
  bool wasTrigger = false;
};

// An area on the ground that asks whether to enter a side dungeon.
class InstanceZoneTrigger : public CollisionBaseEx {
 public:
  InstanceZoneTrigger(engine::Vec2 pos, int id);
  void init() override;
  engine::BodyRef onCreateBody() override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;
  void onContactEnd(engine::Contact&, CollisionBaseEx* other) override;

 private:
  const int id;
};

}  // namespace game
