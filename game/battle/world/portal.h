// A way into a dream, which a broken obstacle may leave behind. It takes the player's role along when she
// stands on it, once.
#pragma once
#include "game/battle/world/collisionbase.h"

namespace game {

class Portal : public CollisionBaseEx {
 public:
  Portal(engine::Vec2 pos, int type);  // which dream, 1 or 2
  void init() override;
  void update(double seconds) override;
  engine::BodyRef onCreateBody() override;

  void close();  // a won fight leaves none open

 private:
  void appearAni();
  void onTrigger();
  const int type;
  bool isCanTrigge = false;            // not while it appears
  engine::Weak<engine::Node> mShadow;  // the picture of the open portal
};

}  // namespace game
