// What a fallen enemy leaves behind. The player's role takes it by coming near; a full bag leaves it there.
#pragma once
#include "game/battle/world/find.h"
#include "game/core/reward.h"

namespace game {

class DropItem : public Find {
 public:
  DropItem(const Reward& item, engine::Vec2 pos);
  void init() override;
  void update(double seconds) override;
  void setCanTake(bool on);  // not while it jumps out

 private:
  void touched(Actor&) override { onContact = true; }
  void placeName();
  bool refused(Finder& finder);
  void onTake(Finder& finder);
  const ItemId id;
  const int64_t num;
  bool cantake = false, istake = false;
  engine::Node* name_ = nullptr;
  bool onContact = false;  // she came to it since it was refused last
};

}  // namespace game
