// What lies on the tavern's floors besides its people: the ways out, the areas round those who have something
// to say, what is solid, and things that move.
#pragma once
#include <functional>

#include "engine/figure/figure.h"
#include "game/battle/world/collisionbase.h"
#include "game/core/tables/maps.h"

namespace game {

// Up, down or out, for the player's role alone.
class PubEventPointTrigger : public CollisionBaseEx {
 public:
  explicit PubEventPointTrigger(const MapPlace& entry);
  void init() override;
  engine::BodyRef onCreateBody() override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;

 private:
  const MapPlace data;
  const int id;
  bool isNew_ = false;  // she has only just come by the stairs
};

// Goes with somebody and tells him when she comes and goes.
class PubNpcBaseTrigger : public CollisionBaseEx {
 public:
  explicit PubNpcBaseTrigger(engine::Size size) : size_(size) {}
  void init() override;
  engine::BodyRef onCreateBody() override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;
  void onContactEnd(engine::Contact&, CollisionBaseEx* other) override;
  void setContactBeginEvent(std::function<void()> f) { begin_ = std::move(f); }
  void setContactEndEvent(std::function<void()> f) { end_ = std::move(f); }

 private:
  const engine::Size size_;
  std::function<void()> begin_, end_;
  bool isActive_ = false;
};

// Round a table: nobody walks through it.
class pubSceneBarrier : public CollisionBaseEx {
 public:
  explicit pubSceneBarrier(const MapPlace& entry);
  void init() override;
  engine::BodyRef onCreateBody() override;

 private:
  const MapPlace data;
};

// The same for what is no box. Convex, its corners on the map.
class PubLandFormBlock : public CollisionBaseEx {
 public:
  explicit PubLandFormBlock(std::vector<engine::Vec2> corners);
  engine::BodyRef onCreateBody() override;

 private:
  const std::vector<engine::Vec2> corners_;
};

// The house's cat, wherever it lies: it has an answer for whoever strokes it.
class PubCat : public engine::Node {
 public:
  explicit PubCat(const MapPlace& place);
  void onEnter() override;

 private:
  void answer();
  engine::Weak<engine::Node> words_;
};

// Lanterns, flags and the light of windows.
namespace PunSceneAnim {

struct Res {
  int id;
  const char *res, *animation;
  engine::Vec2 offset;
};
const Res* getRes(std::string_view id);  // none for an unknown one
// All of a section, in a layer; they begin one after another, out of step.
void create(engine::Node& layer, const std::vector<MapPlace>& section);

}  // namespace PunSceneAnim
}  // namespace game
