// What monsters shoot and throw: darts, arrows, bolts, knives, spears. All fly straight on, as fast as an
// arrow, in the lane of their thrower.
#include <algorithm>
#include <cmath>

#include "game/battle/skill/families.h"
#include "game/battle/skill/steps.h"

namespace game::SkillBook {

using namespace engine;

namespace {

constexpr float kSpeed = 1500;               // pixels a second
// At 1500 pixels a second a dart gets at most 1500 * 1.5 = 2250 pixels far before its time is up.
constexpr double FLY_KNIFE_LIFE_TIME = 1.5;  // seconds

// Without a skeleton, or without that bone in it, the answer is {0, 0}: the shot then starts at
// the height of the feet.
Vec2 boneOf(const CharacterBase& c, std::string_view bone) {
  return (c.look.mAni ? c.look.mAni->bone(bone) : std::nullopt).value_or(Vec2{});
}

// Multiplies what is there instead of setting it, because carry may have mirrored the sprite with
// a negative x scale, and that sign has to survive.
Sprite& larger(Sprite& sprite, float size) {
  sprite.setScale(sprite.scaleX() * size, sprite.scaleY() * size);
  return sprite;
}

struct Shot {
  Vec2 from;
  float radius;
  double life = 10;
  bool hitfly = true;  // may be struck back
  float speed = kSpeed;
};

// The level shot: `from` counts from the feet of one who looks right, and the speed has no upward
// part. It is spent on its first hit. Its ground line is one below the thrower's; callers that
// want another one set it afterwards.
HurtArea& shoot(CharacterBase& c, const Shot& shot) {
  HurtAreaConfig config = HurtArea::physics(shot.from, {shot.speed, 0}, c, shot.radius, shot.life);
  config.oncehurt = true;
  config.hitfly = shot.hitfly;
  HurtArea& area = spawn(std::move(config));
  area.setGroundPos(c.getGroundPos() - 1);
  return area;
}

// Keeps its way from one field point over another one.
HurtArea& throwAt(CharacterBase& c, Vec2 from, Vec2 to, float radius) {
  // The way is scaled to the common speed: from {0, 0} to {300, -400} the length is 500, so the
  // speed becomes {900, -1200}, which is 1500 along the way. The lower bound of 1 keeps the
  // division sound when both points coincide.
  const Vec2 way = to - from;
  const float length = std::max(std::hypot(way.x, way.y), 1.f);
  HurtAreaConfig config = HurtArea::physics({}, {}, c, radius, 3);
  // Start and speed are put in after physics() has built the rest with zeros, as they are field
  // values here and not measured from the attacker's feet.
  config.startpos = from;
  config.speed = way * (kSpeed / length);
  config.keepspeed = config.oncehurt = config.hitfly = true;
  HurtArea& area = spawn(std::move(config));
  area.setGroundPos(c.getGroundPos() + 1);
  area.checkGPoint = true;
  return area;
}

// --- arrows

// The player's role aims at nobody: it falls on the nearest before her.
CharacterBase* nearestAhead(const CharacterBase& c) {
  CharacterBase* found = nullptr;
  // The search begins at one screen's width, so whoever is that far off or farther is never found.
  // Among equals the first in the list stays.
  float nearest = kScreen.width;
  for (CharacterBase* other : enemysOfField()) {
    // Positive on the side he looks to: facing left (-1) from x 500, somebody at 300 is -1 * -200
    // = 200 ahead.
    const float ahead = c.facing() * (other->getPositionX() - c.getPositionX());
    if (other->getCamp() == c.getCamp() || other->isDead() || ahead < 0 || ahead >= nearest) continue;
    found = other, nearest = ahead;
  }
  return found;
}

void onArrowFallAttack(CharacterBase& c, CharacterBase* aim) {
  const Vec2 hand = boneOf(c, "youshou"), from = c.ahead({-hand.x, hand.y});
  // The arrow that is seen leaving, up at 45 degrees. applyPosArrow has put its ground line near
  // its end point, so the -100 must be set after that; the later dust is raised at that height
  // too.
  applyPosArrow(c, from, from + Vec2{1000 * c.facing(), 1000}, 0.6).setGroundPos(-100);
  if (!aim) aim = nearestAhead(c);
  if (!aim || aim->isDead()) return;
  later(c, *aim, 0.3, [&c](CharacterBase& target) {
    // The spot is taken 0.3 seconds after the shot and then stays. The arrow starts 0.5 seconds
    // later and flies for 0.5, so the target has about a second to step off the mark.
    const Vec2 at = underfoot(target);
    Sprite& mark = addMark(c.layer(), at);
    // 1.2 seconds outlast the 0.5 of waiting and the 0.5 of flight; a shorter time would take the
    // mark away under a falling arrow.
    mark.run(sequence(delay(1.2), removeSelf()));  // should he fall before the arrow does
    later(c, 0.5, [&c, at, mark = Weak<Node>(mark)] {
      // The arrow comes in from the shooter's side: for a target to the right of her it starts 100
      // to the left of the mark and 1000 above it.
      const float side = at.x > c.getPositionX() ? -100.f : 100.f;
      applyPosArrow(c, at + Vec2{side, 1000}, at, 0.5).area = mark;
    });
  });
}

// Up over whoever stands between, and down on him.
void onArrowTurnAttack(CharacterBase& c) {
  const CharacterBase* aim = nearestAhead(c);
  if (!aim) return void(onArrowAttack(c));
  const Vec2 from = c.ahead(c.getHiddenWeaponPosition()), to = underfoot(*aim);
  // The first control point lies halfway and 350 above the hand, the second at the same height
  // right over the target, so the end of the way is vertical. From {100, 150} to {500, 80} they
  // are {300, 500} and {500, 500}.
  const Vec2 up{(from.x + to.x) / 2, from.y + 350};
  HurtAreaConfig way = HurtArea::bezier(from, up, {to.x, up.y}, to, c, 0.55, 30, true);
  way.oncehurt = true;
  HurtArea& arrow = spawn(std::move(way));
  arrow.setGroundPos(to.y - 1);
  carryArrow(arrow);
  // A curve sets out towards its first control point. This has to follow carryArrow, which gives
  // the area a rotation of its own.
  arrow.setRotation(float(HurtArea::getAngle(from, up)));
}

// Takes only the height from the bone and always starts 100 ahead. The ground line moves from one
// below his, as shoot left it, to one above.
void onSGArrowAttack(CharacterBase& c) {
  onArrowAttack(c, Vec2{100, boneOf(c, "hiddenweapon").y}).setGroundPos(c.getGroundPos() + 1);
}

// --- bolts

// Out of the crossbow, also when he kneels.
float muzzle(const CharacterBase& c) {
  const float hand = c.getHiddenWeaponPosition().y;
  return hand > 0 ? hand : 150;
}

void onJunubingAttack(CharacterBase& c) {
  HurtArea& bolt = shoot(c, {.from = {120, muzzle(c)}, .radius = 15, .life = 6, .hitfly = false});
  bolt.checkGPoint = true;
  carry(bolt, "weapon/junujian.png");
}

// Goes through everybody in its lane, which lies so far behind his.
void junuOnceAttack(CharacterBase& c, float lane = 0) {
  // The lane is added to the height here and to the ground line below, so that each bolt flies
  // equally high above its own line.
  HurtAreaConfig config = HurtArea::physics({100, muzzle(c) + lane}, {kSpeed, 0}, c, 30, 3);
  config.keepspeed = true;
  HurtArea& bolt = spawn(std::move(config));
  bolt.setGroundPos(c.getGroundPos() + lane);
  carry(bolt, "weapon/junujian.png");
}

void onJunubingSkill(CharacterBase& c) {
  // Three bolts at once, in lanes 15 and 5 behind his own and 4 before it.
  for (const float lane : {15.f, 5.f, -4.f}) junuOnceAttack(c, lane);
}

// --- small knives, poison, a burning talisman

void onBossFeiCiAttack(CharacterBase& c) {
  larger(carry(shoot(c, {.from = {100, 30}, .radius = 0.5f}), "weapon/dart.png"), 0.8f);
}

void onBossDuCiAttack(CharacterBase& c) {
  carry(
      shoot(c, {.from = {50, 68}, .radius = 1}),
      {.frames = "XZAttack3VenomExport_%03d.png", .count = 3, .each = 0.08, .sheet = "animateframes/spells"});
}

void onHuoFuAttack(CharacterBase& c) {
  carry(shoot(c, {.from = {160, 80}, .radius = 0.5f, .speed = 1200}),
        {.frames = "talisman_fire_%02d.png",
         .count = 7,
         .each = 0.08,
         .anchor = {0.421f, 0.281f},
         .rotation = -90 * c.facing(),  // the flame stays behind
         .sheet = "animateframes/ghost_fire"});
}

// --- what is aimed

// The flying armour's blade comes down from where he hovers.
void tfFeijiaAttack(CharacterBase& c, CharacterBase& target) {
  HurtArea& blade = throwAt(c, c.ahead({0, 456}), underfoot(target), 20);
  carry(blade,
        {.frames = "TWFFJBAttack1BladeExport_%03d.png",
         .count = 5,
         .scale = {2, 2},
         .sheet = "animateframes/spells"},
        true);
  // The blade owns this callback, so the reference it captures can't outlive the blade.
  blade.groundCall = [&blade] { raiseDust(blade, 0.05); };
}

void onChangmaoAttack(CharacterBase& c, CharacterBase& target) {
  constexpr float kHand = 120;
  // The starting point is fixed when the gesture begins, but the aim is taken 0.2 seconds later,
  // when the spear leaves: the target's steps in between count, the thrower's don't.
  later(c, target, 0.2, [&c, from = c.getPosition() + Vec2{0, kHand}](CharacterBase& target) {
    HurtArea& spear = throwAt(c, from, underfoot(target), 30);
    carry(spear, "weapon/qiang.png", true).setAnchor(0.8f, 0.5f);  // it is its head that strikes
    spear.groundCall = [&spear] {
      const FrameShow dirt{.frames = "DSCMSAttack3HitGroundExport_%03d.png",
                           .count = 10,
                           .each = 0.08,
                           .anchor = {0.5f, 0.3f},
                           .sheet = "animateframes/DSCMSAttack3ShootHit"};
      FrameShow burst = dirt;
      burst.frames = "DSCMSAttack3ShootHitExport_%03d.png";
      burst.anchor = {0.5f, 0.5f};
      burst.rotation = spear.rotation();
      // Both pictures hang on the spear's parent and not on the spear, so they play to their end
      // when it is gone. The dirt lies one layer lower, and only the burst keeps the spear's
      // slant.
      const Vec2 at{spear.x(), spear.getGroundPos()};
      play(*spear.parent(), at, -1, dirt);
      play(*spear.parent(), at, 0, burst);
    };
  });
}

// A dance with the spear, which leaves his hand at the second gesture.
void dsChangSkill(CharacterBase& c, CharacterBase& target) {
  // Called once for each hit of the animation. The second throws, the fourth sets the skill count
  // back to 0, and the others only count.
  const int hit = countHit(c);
  if (hit == 2) onChangmaoAttack(c, target);
  if (hit == 4) c.states.cast().skillcount = 0;
}

}  // namespace

HurtArea& oneDartAttack(CharacterBase& c, double below) {
  // Degrees below the horizontal. With 30 the speed is about {1299, -750}, with 60 about {750,
  // -1299}; its length stays 1500.
  const double angle = below * M_PI / 180;
  HurtAreaConfig config = HurtArea::physics(
      {0, boneOf(c, "hiddenweapon").y}, {float(kSpeed * std::cos(angle)), float(-kSpeed * std::sin(angle))},
      c, 30, FLY_KNIFE_LIFE_TIME);
  config.keepspeed = config.oncehurt = config.hitfly = true;
  HurtArea& dart = spawn(std::move(config));
  dart.setGroundPos(c.getGroundPos() + 1);
  dart.checkGPoint = true;
  if (c.mModel.id == "3")  // a bow sends arrows
    carryArrow(dart);
  else
    larger(carry(dart, "weapon/anqi.png", true), 1.8f);
  dart.groundCall = [&dart] { raiseDust(dart, 0.05); };
  return dart;
}

HurtArea& onArrowAttack(CharacterBase& c, std::optional<Vec2> from) {
  // A given start replaces the hand's position as a whole, height included.
  HurtArea& arrow = shoot(c, {.from = from.value_or(c.getHiddenWeaponPosition()), .radius = 0.5f});
  arrow.checkGPoint = true;
  carryArrow(arrow);
  return arrow;
}

void addMonsterShots() {
  for (const char* name : {"onDartAttack", "onMazeiAttack", "oneDartAttack"})
    addFighter(name, [](CharacterBase& c) { oneDartAttack(c); });
  addFighter("onDart3DownAttack", [](CharacterBase& c) {
    for (const double below : {30, 45, 60}) oneDartAttack(c, below);
  });
  for (const char* name : {"onArrowAttack", "onGongAttack"})
    addFighter(name, [](CharacterBase& c) { onArrowAttack(c); });
  addFighter("onArrowTurnAttack", onArrowTurnAttack);
  addFighter("onSGArrowAttack", onSGArrowAttack);
  // Registered by hand because addAimed drops a call without a target, and this attack then looks
  // for one itself.
  attackFunctions().add("onArrowFallAttack", [](Attacker& attacker, CharacterBase* target) {
    if (CharacterBase* fighter = asFighter(&attacker)) onArrowFallAttack(*fighter, target);
  });
  addAimed("applyPosArrow", [](CharacterBase& c, CharacterBase& target) {
    applyPosArrow(c, c.ahead(c.getHiddenWeaponPosition()), underfoot(target), 0.5);
  });
  addFighter("onJunubingAttack", onJunubingAttack);
  addFighter("junuOnceAttack", [](CharacterBase& c) { junuOnceAttack(c); });
  addFighter("onJunubingSkill", onJunubingSkill);
  addFighter("onBossFeiCiAttack", onBossFeiCiAttack);
  addFighter("onBossDuCiAttack", onBossDuCiAttack);
  addFighter("onHuoFuAttack", onHuoFuAttack);
  addAimed("tfFeijiaAttack", tfFeijiaAttack);
  addAimed("onChangmaoAttack", onChangmaoAttack);
  addAimed("dsChangSkill", dsChangSkill);
}

}  // namespace game::SkillBook
