/*
 * Builds hit areas from paths and rectangles, gives them pictures and registers attack functions
 * by name. The makers end in spawn, which puts the area into the attacker's layer and returns it,
 * so that callers can still change it. Pictures come after that, because carry reads the area's
 * way to mirror and turn them.
 */
#include "game/battle/skill/spawn.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "game/core/audio.h"

namespace game::SkillBook {

using namespace engine;

HurtArea& spawn(HurtAreaConfig config) {
  // The layer is fetched before the config is moved away; the config must have an attacker.
  Node& layer = config.attacker->layer();
  return layer.addChild(Node::make<HurtArea>(std::move(config)));
}

HurtArea& onLineAttack(Attacker& attacker, Vec2 from, Vec2 to, double life, float radius, bool nobind) {
  return spawn(HurtArea::line(from, to, attacker, life, radius, nobind));
}

HurtArea& onBezierAttack(Attacker& attacker, Vec2 from, Vec2 control1, Vec2 control2, Vec2 to, double life,
                         float radius) {
  return spawn(HurtArea::bezier(from, control1, control2, to, attacker, life, radius));
}

HurtArea& newCircleAttack(float R, double startAngle, double endAngle, Vec2 offset, Attacker& attacker,
                          double life, float radius) {
  HurtArea& area = spawn(HurtArea::circle(R, startAngle, endAngle, offset, attacker, life, radius));
  area.hitback = true;
  return area;
}

HurtArea& strike(Attacker& attacker, const Path& p) {
  switch (p.kind) {
    case Path::Curve:
      return onBezierAttack(attacker, p.from, p.control1, p.control2, p.to, p.life, p.radius);
    case Path::Arc:
      return newCircleAttack(p.R, p.startAngle, p.endAngle, p.offset, attacker, p.life, p.radius);
    case Path::Line:
      // Lines are made after the switch, which leaves a return for every kind.
      break;
  }
  return onLineAttack(attacker, p.from, p.to, p.life, p.radius);
}

HurtArea& onRectAttack(Attacker& attacker, const RectArea& area) {
  // The points are the field's, so the area isn't bound to the attacker. The radius is 0 because
  // the rectangle set below gives the size.
  HurtAreaConfig c = HurtArea::line(area.from, area.to, attacker, area.life, 0, true);
  c.rect = area.size;
  c.skill = area.skill;
  HurtArea& made = spawn(std::move(c));
  if (area.ground) made.setGroundPos(*area.ground);
  return made;
}

void onAreaAttack(Attacker& attacker, SkillRef skill, Vec2 field, float width, float height, double delay) {
  // The rectangle is copied into the action, as the arguments are gone when it runs. Its ground
  // line is the height of the given point.
  attacker.doNextFrame(
      [&attacker,
       area = RectArea{.from = field, .size = {width, height}, .ground = field.y, .skill = skill}] {
        onRectAttack(attacker, area);
      },
      delay);
}

// Without a given skill the attacker's present one is taken, and without either nothing happens.
// The rectangle is worked out once, so all hits fall where he stood at the start.
void onRangeSkillAttack(Attacker& attacker, SkillRef skill) {
  if (!skill) skill = attacker.mSkill;
  if (!skill) return;
  const float middle = float(skill->hxstart + skill->hxend) / 2;
  const RectArea area{.from = attacker.ahead({middle, 0}),
                      .size = {std::abs(float(skill->hxend - skill->hxstart)), 2 * kScreen.height},
                      .skill = skill};
  for (int i = 1; i <= skill->htime; ++i) {
    // Only the last hit may judge a fly. With htime 3, hdelay 0.2 and hgap 0.1 the hits come at
    // 0.2, 0.3 and 0.4 seconds, the one at 0.4 being the last.
    const bool last = i == skill->htime;
    attacker.doNextFrame(
        [&attacker, area, last] {
          HurtArea& hit = onRectAttack(attacker, area);
          hit.judgefly = last;
          hit.selfhurtdir = hit.hitback = true;
        },
        skill->hdelay + (i - 1) * skill->hgap);
  }
}

// --- missiles

HurtArea& lob(Attacker& attacker, Vec2 hand, Vec2 field, float up, float radius, double life) {
  constexpr float kGravityScale = 5, kGravity = 15 * 32 * kGravityScale;  // pixels a second, each second
  const Vec2 from{attacker.ahead(hand).x, attacker.getGroundPos() + hand.y};
  // With gravity at 2400, an upward speed of 1200 rises for 0.5 seconds to 300 above the hand. If
  // the hand is 132 above the goal, the fall of 432 takes 0.6 seconds; a goal 550 away then needs
  // 550 / 1.1 = 500 along.
  const float rise = up / kGravity, top = up * rise / 2;
  const float fall = std::sqrt(2 * (top + std::abs(from.y - field.y)) / kGravity);
  // The distance has no sign, so the throw always goes ahead. The bound of 0.01 keeps a flight
  // without duration from dividing by zero.
  const float along = std::abs(from.x - field.x) / std::max(rise + fall, 0.01f);
  HurtArea& area = spawn(HurtArea::physics(hand, {along, up}, attacker, radius, life));
  // The same factor is already in kGravity; if the two differed, the throw would miss its point.
  area.setGravityScale(kGravityScale);
  area.checkGPoint = area.oncehurt = true;
  return area;
}

namespace {

Sprite& hold(HurtArea& area, Sprite& sprite, bool turns) {
  // A line knows its way from its end points, other kinds from their speed, so these must be set
  // before a picture is carried. Without any way the attacker's facing decides, if he still
  // exists.
  const Vec2 way = area.movetype == HurtArea::Line ? area.endpos - area.startpos : area.speed;
  const bool left = way == Vec2{} ? area.attacker && !area.attacker->isRight() : way.x < 0;
  // What homes in turns full circle and is never mirrored.
  if (left && area.movetype != HurtArea::Follow) sprite.setScaleX(-sprite.scaleX());
  if (turns) {
    area.mWeapon = area.mTail = sprite;
    area.setRotation(float(HurtArea::getAngle({}, way)));
  }
  return sprite;
}

}  // namespace

Sprite& carry(HurtArea& area, std::string_view picture, bool turns) {
  return hold(area, area.add<Sprite>(picture), turns);
}

Sprite& carry(HurtArea& area, FrameShow frames, bool turns) {
  // A flight may last longer than one round of the frames. The parameter is a copy, so the
  // caller's own description stays as it was.
  frames.loop = true;
  return hold(area, play(area, {}, 0, frames), turns);
}

void carryArrow(HurtArea& area) {
  Sprite& air = carry(area, "weapon/tail.png");
  // 40 behind the arrow: to the left when it looks right, to the right when carry has mirrored it.
  air.setX(air.scaleX() < 0 ? 40 : -40);
  // Carried last and with `turns`, which makes the arrow the area's weapon and tilts the whole
  // area, the air included.
  carry(area, "weapon/arrow.png", true);
}

void raiseDust(HurtArea& area, double each) {
  if (!area.parent()) return;
  const float ground = area.getGroundPos();
  // Hangs on the parent, so it stays when the area goes. The nearer the ground line, the higher
  // the layer: a ground of 200 gives 799.
  play(*area.parent(), {area.x(), ground}, int(999 - ground),
       {.frames = "arrowDust_%d.png",
        .count = 13,
        .each = each,
        .anchor = {0.5f, 0.3f},
        .sheet = "animateframes/arrowDustExport"});
}

HurtArea& applyPosArrow(Attacker& attacker, Vec2 from, Vec2 to, double time, std::function<void()> end) {
  HurtArea& arrow = onLineAttack(attacker, from, to, time, 10, true);
  arrow.oncehurt = true;
  arrow.setGroundPos(to.y - 1);
  carryArrow(arrow);
  // Dust and sound are for an arrow that hit nobody; `end` is called in both cases.
  arrow.mDieCall = [end = std::move(end)](HurtArea& a) {
    if (!a.mHitTarget) {
      raiseDust(a);
      audio::playSound("sound/s/71101");
    }
    if (end) end();
  };
  return arrow;
}

Vec2 somewhere() {
  const Field& f = field();
  // Only x comes from the screen, from 50 to 1230 across it; y is drawn between the limits of the
  // walkable field.
  return {f.fromScreen({float(dice().whole(50, 1230)), 0}).x,
          float(dice().whole(int64_t(f.limitAreaBeginY), int64_t(f.limitAreaEndY)))};
}

Sprite& addMark(Node& layer, Vec2 at, std::string_view picture) {
  Sprite& mark = layer.addChild(Node::make<Sprite>(picture), -1);
  mark.setPosition(at);
  return mark;
}

std::vector<HurtArea*> areasOf(const Attacker& attacker, std::string_view name) {
  std::vector<HurtArea*> his;
  // Areas are looked for among the attacker's siblings, where spawn puts them. One who is off the
  // field has none.
  if (!attacker.parent()) return his;
  for (Node* node : attacker.parent()->children())
    if (auto* area = dynamic_cast<HurtArea*>(node))
      if (area->name() == name && area->attacker.get() == &attacker) his.push_back(area);
  return his;
}

// --- summons

void onCallEnemy(CharacterBase& attacker) {
  const SkillRef skill = attacker.mSkill;
  if (!skill) return;
  for (int i = 0; i < skill->callnum; ++i) {
    // Each one gets its own random place, up to about 100 to either side and a little higher than
    // the summoner.
    const Vec2 beside{float(dice().whole(1, 200) - 100), float(dice().whole(1, 50))};
    attacker.callEnemy(std::to_string(skill->callid), attacker.getPosition() + beside, skill->calltime);
  }
}

// --- names for the tables

void addPaths(std::span<const PathRow> rows) {
  // Each function keeps a copy of its path, so the rows needn't outlive this call.
  for (const PathRow& row : rows)
    attackFunctions().add(row.name,
                          [path = row.path](Attacker& attacker, CharacterBase*) { strike(attacker, path); });
}

void add(std::string_view name, void (*f)(Attacker&)) {
  attackFunctions().add(name, [f](Attacker& attacker, CharacterBase*) { f(attacker); });
}

void addFighter(std::string_view name, void (*f)(CharacterBase&)) {
  attackFunctions().add(name, [f](Attacker& attacker, CharacterBase*) {
    // An attacker who is no fighter makes the call do nothing.
    if (CharacterBase* fighter = asFighter(&attacker)) f(*fighter);
  });
}

void addAimed(std::string_view name, void (*f)(CharacterBase&, CharacterBase&)) {
  attackFunctions().add(name, [f](Attacker& attacker, CharacterBase* target) {
    CharacterBase* fighter = asFighter(&attacker);
    // Without a fighter, or with a target that is missing or dead, the attack is silently dropped,
    // so the functions can take both as references.
    if (fighter && target && !target->isDead()) f(*fighter, *target);
  });
}

}  // namespace game::SkillBook
