// The few ways in which attack functions put hit areas on the field. Points are given for an attacker who
// looks right, from his feet; `field` points are absolute. Delays run on the attacker and are lost with him.
#pragma once
#include "game/battle/skill/hurtarea.h"

namespace game::SkillBook {

// Into the layer that holds the attacker, at once.
HurtArea& spawn(HurtAreaConfig config);

HurtArea& onLineAttack(Attacker& attacker, engine::Vec2 from, engine::Vec2 to, double life, float size,
                       bool nobind = false);
HurtArea& onBezierAttack(Attacker& attacker, engine::Vec2 from, engine::Vec2 control1, engine::Vec2 control2,
                         engine::Vec2 to, double life, float size);
HurtArea& newCircleAttack(float R, double startAngle, double endAngle, engine::Vec2 offset,
                          Attacker& attacker, double life, float size);
// A rectangle between two field points, which stands or sweeps.
struct RectArea {
  engine::Vec2 from, to;
  float width = 100, height = 100;
  double life = 0.1;
  std::optional<float> ground = {};
};
HurtArea& onRectAttack(Attacker& attacker, const RectArea& area);
void onAreaAttack(Attacker& attacker, SkillRef skill, engine::Vec2 field, float width, float height,
                  double delay = 0);
void onRangeSkillAttack(Attacker& attacker, SkillRef skill = nullptr);
void onCallEnemy(Attacker& attacker);
void onEleAttack(CharacterBase& attacker);  // one stroke of the storm

// All families of attack functions into the registry, once at start.
void addSkills();

}  // namespace game::SkillBook
