// Somebody who stands on the field and talks to the player's role when she comes near. She starts the talk;
// when it has ended the scene calls remove().
#pragma once
#include <string>

#include "engine/figure/figure.h"
#include "game/battle/world/collisionbase.h"
#include "game/core/tables/story.h"

namespace game {

class NPC : public CollisionBaseEx {
 public:
  // `sub` is the stage's number; 99 stands for the cut scenes.
  NPC(const Dialogue& talk, engine::Vec2 pos, int sub = 1, engine::Size size = {800, 200});
  engine::BodyRef onCreateBody() override;
  void turnTo(float x);  // towards who stands there
  void remove();         // vanishes, or stays without a word

  const std::string npcid, dlgid;
  const engine::Vec2 pos;

 private:
  const bool disappear, trriger;
  const engine::Size size;
  engine::Figure* mMainNode = nullptr;  // none: only a place
};

}  // namespace game
