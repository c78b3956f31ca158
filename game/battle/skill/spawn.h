// The few ways in which attack functions put hit areas on the field, and how they get their names. Points are
// given from the attacker's feet, for one who looks right; those called `field` are absolute. Delays run on
// the attacker and are lost with him:
//
//   void onSlam(CharacterBase& c, CharacterBase& target) {
//     onLineAttack(c, {0, 300}, {0, 0}, 0.1, 120);
//     const Vec2 at{target.getPositionX(), target.getGroundPos()};
//     c.doNextFrame([&c, at] { onRectAttack(c, {.from = at, .size = {300, 100}, .ground = at.y}); }, 0.3);
//   }
//   addAimed("onSlam", onSlam);
//
// What an area needs beyond its path is set on it afterwards: onLineAttack(…).hitback = true.
#pragma once
#include <span>

#include "game/battle/skill/hurtarea.h"
#include "game/battle/world/oneshot.h"

namespace game::SkillBook {

// Into the layer that holds the attacker, at once.
HurtArea& spawn(HurtAreaConfig config);

// Circles that go with their attacker, unless `nobind`: then the points are the field's.
HurtArea& onLineAttack(Attacker& attacker, engine::Vec2 from, engine::Vec2 to, double life, float radius,
                       bool nobind = false);
HurtArea& onBezierAttack(Attacker& attacker, engine::Vec2 from, engine::Vec2 control1, engine::Vec2 control2,
                         engine::Vec2 to, double life, float radius);
// Degrees against the clock, 0 ahead; turns missiles back. The offset isn't mirrored.
HurtArea& newCircleAttack(float R, double startAngle, double endAngle, engine::Vec2 offset,
                          Attacker& attacker, double life, float radius);

// The same as rows of a table:  {"onWormBiteAttack", line({60, 90}, {90, 50}, 0.1, 50)}
struct Path {
  enum Kind : uint8_t { Line, Curve, Arc } kind = Line;
  engine::Vec2 from = {}, control1 = {}, control2 = {}, to = {};
  double life = 0.12;
  float radius = 80;
  float R = 0, startAngle = 0, endAngle = 0;
  engine::Vec2 offset = {};
};
constexpr Path line(engine::Vec2 from, engine::Vec2 to, double life, float radius) {
  return {.from = from, .to = to, .life = life, .radius = radius};
}
constexpr Path still(engine::Vec2 at, double life, float radius) { return line(at, at, life, radius); }
constexpr Path curve(engine::Vec2 from, engine::Vec2 control1, engine::Vec2 control2, engine::Vec2 to,
                     double life, float radius) {
  return {.kind = Path::Curve,
          .from = from,
          .control1 = control1,
          .control2 = control2,
          .to = to,
          .life = life,
          .radius = radius};
}
constexpr Path arc(float R, float startAngle, float endAngle, engine::Vec2 offset, double life,
                   float radius) {
  return {.kind = Path::Arc,
          .life = life,
          .radius = radius,
          .R = R,
          .startAngle = startAngle,
          .endAngle = endAngle,
          .offset = offset};
}
HurtArea& strike(Attacker& attacker, const Path& path);

struct PathRow {
  const char* name;  // of the attack function that is this path and nothing else
  Path path;
};

// A rectangle between two field points, which stands or sweeps.
struct RectArea {
  engine::Vec2 from, to = from;
  engine::Size size{100, 100};
  double life = 0.1;
  std::optional<float> ground = {};  // his own
  SkillRef skill = nullptr;          // his present one
};
HurtArea& onRectAttack(Attacker& attacker, const RectArea& area);
// One that stands on its own ground line, after a while.
void onAreaAttack(Attacker& attacker, SkillRef skill, engine::Vec2 field, float width, float height,
                  double delay = 0);
// The repeated hits of a record of type 1, over the whole height of the field.
void onRangeSkillAttack(Attacker& attacker, SkillRef skill = nullptr);

// What flies through an air of its own: thrown from the hand so that it comes down on a field point, always
// ahead. Ends at its first hit or on the ground.
HurtArea& lob(Attacker& attacker, engine::Vec2 hand, engine::Vec2 field, float up, float radius,
              double life = 10);
// The picture of what flies, drawn looking right; `turns`: it looks along its way.
engine::Sprite& carry(HurtArea& area, std::string_view picture, bool turns = false);
engine::Sprite& carry(HurtArea& area, FrameShow frames, bool turns = false);
void carryArrow(HurtArea& area);                     // with the air that it draws along
void raiseDust(HurtArea& area, double each = 0.06);  // where it meets the ground
// An arrow, straight from one field point to another: stuck in the ground there, unless it hits somebody.
HurtArea& applyPosArrow(Attacker& attacker, engine::Vec2 from, engine::Vec2 to, double time,
                        std::function<void()> end = nullptr);

// What hangs on it moves and turns with him; himself, where he has none.
inline engine::Node& skeletonOf(CharacterBase& c) {
  return c.look.mAni ? static_cast<engine::Node&>(*c.look.mAni) : c;
}
// Anywhere on the ground that the screen shows.
engine::Vec2 somewhere();
// Where something will come down.
engine::Sprite& addMark(engine::Node& layer, engine::Vec2 at, std::string_view picture = "weapon/target.png");

// What of his is on the field under that name, the oldest first.
std::vector<HurtArea*> areasOf(const Attacker& attacker, std::string_view name);

void onCallEnemy(CharacterBase& attacker);  // whom his record summons
void onEleAttack(CharacterBase& attacker);  // one stroke of the storm
// An enemy has fallen: where one of those who are left spreads frenzy, it takes hold of them all.
void checkKuangbao(const std::vector<CharacterBase*>& enemys);

// --- names for the tables
void addPaths(std::span<const PathRow> rows);
void add(std::string_view name, void (*f)(Attacker&));              // thrown things use it, too
void addFighter(std::string_view name, void (*f)(CharacterBase&));  // things skip it
void addAimed(std::string_view name, void (*f)(CharacterBase&, CharacterBase& target));  // a living one

// All families of attack functions into the registry, once at start.
void addSkills();

}  // namespace game::SkillBook
