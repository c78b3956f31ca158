// The ground of a field and its edges: where one walks, lands, turns back, dies or arrives. None of it moves.
// Most of it is only a line that says what it is; who touches it decides what that means.
#pragma once
#include <string>
#include <vector>

#include "engine/draw/sprite.h"
#include "game/battle/world/collisionbase.h"
#include "game/core/tables/maps.h"

namespace game {

// The hills through the map's key points: half waves, flat at each point.
class Ground : public CollisionBaseEx {
 public:
  explicit Ground(const MapGround& pointData);
  engine::BodyRef onCreateBody() override;

  static std::vector<engine::Vec2> hills(const std::vector<engine::Vec2>& keys);
  const std::vector<engine::Vec2> borderVerticesPoints;
};

class Line : public CollisionBaseEx {
 public:
  engine::BodyRef onCreateBody() override;
  const engine::Vec2 startpoint, endpoint;

 protected:
  Line(Tag tag, engine::Vec2 from, engine::Vec2 to, BodyKind kind);
  const BodyKind kind_;
};

// A wall or the sky. A role border stops the player's side alone.
struct EdgeGround : Line {
  EdgeGround(engine::Vec2 p1, engine::Vec2 p2, bool roleBorder = false)
      : Line(TAG_EDGEGROUND, p1, p2, roleBorder ? kind::roleBorder : kind::ground) {}
};

// Enemies turn back here.
struct Prison : Line {
  explicit Prison(const MapSegment& at) : Line(TAG_PRISON, at.from, at.to, kind::prison) {}
};

// Whoever falls this deep dies.
struct DeathLine : Line {
  explicit DeathLine(const MapSegment& at) : Line(TAG_DEATHLINE, at.from, at.to, kind::groundLine) {}
};

// Where an escort ends, with a light that shows it.
class Destination : public Line {
 public:
  explicit Destination(float x)
      : Line(TAG_DESTINATION, {x + 35, 0}, {x + 35, engine::kScreen.height}, kind::groundLine), x_(x) {
    qteHide = true;
  }
  void init() override;

 private:
  float x_;
};

// Fighters jump through it from below and land on it.
class GroundPlatform : public CollisionBaseEx {
 public:
  explicit GroundPlatform(const MapPlatform& data);
  void init() override;
  engine::BodyRef onCreateBody() override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;

  const MapPlatform data;
  const float yy;         // its top
  const bool isTreeLeaf;  // shakes under the player's role

 private:
  engine::Sprite* sp = nullptr;
};

// Leaves that shake when somebody runs through them, wherever their layer and group put them.
class LeafShake : public CollisionBaseEx {
 public:
  LeafShake(engine::Vec2 pos, std::string_view src);
  void onEnter() override;
  void onContactBegin(engine::Contact&, CollisionBaseEx* other) override;

 private:
  engine::Sprite& move;
};

// Marks a way out of the field by an arrow.
class EdgePoint : public CollisionBaseEx {
 public:
  explicit EdgePoint(const MapPlace& item);
  engine::BodyRef onCreateBody() override;
  const std::string index;
};

}  // namespace game
