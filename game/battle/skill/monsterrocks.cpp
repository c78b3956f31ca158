// What monsters hurl in a curve, drop or roll: stones, burning rocks, an egg. Where a burning one misses, the
// ground burns for a while.
#include <cmath>

#include "engine/base/random.h"
#include "game/battle/skill/families.h"
#include "game/battle/skill/steps.h"
#include "game/core/audio.h"

namespace game::SkillBook {

using namespace engine;

namespace {

// Throws the monsters' missiles and decides what each leaves behind. A function fills a record,
// spawns it or has lob do so, then sets up the area that it gets back: gravity, ground, pictures,
// and mostly an mDieCall. That call runs once at the end and reads mHitTarget, and for the siege
// rocks mIsHitDie, to choose between a plain burst and burning ground. As thrower and target may
// be gone by then, the calls keep lanes as plain numbers and check the owner before they strike in
// his name.
constexpr double kTurnEvery = 0.03;

// A flame that streams behind: the picture stands upright, its way turns it.
void streamBehind(HurtArea& area) {
  area.uTotalCount = kTurnEvery;
  area.updateBack = [&area] {
    const Vec2 way = area.velocity();
    // Flying right, atan2 gives 0 and the turn is -90, so the tip trails to the left; falling
    // straight down it gives -90 and the turn is 0, with the flame upright. At rest there is no
    // direction, and the last turn stays.
    if (!(way == Vec2{})) area.setRotation(float(-90 - std::atan2(way.y, way.x) * 180 / M_PI));
  };
  // Once at once, or the flame would stand unturned until the first interval of 0.03 seconds is
  // over.
  area.updateBack();
}

// The depth is handed in because a rock thrown at somebody cracks in his lane, while a dropped
// stone uses its own.
void crack(HurtArea& area, float depth) {
  play(*area.parent(), area.position(), int(1000 - depth),
       {.frames = "stone_crack_%02d.png", .count = 10, .each = 0.08, .anchor = {0.496f, 0.489f}});
}

// --- the siege engine

void burn(HurtArea& rock) {
  constexpr const char* kFire = "FireRockExport_%03d.png";
  carry(rock, {.frames = kFire, .count = 5, .sheet = "animateframes/fire_pillar"});
  streamBehind(rock);
}

void burst(HurtArea& rock, float targetGround) {
  if (!rock.parent()) return;
  // A rock that met a fighter or was struck down only cracks; fire is left just by one that ended
  // otherwise.
  if (rock.mHitTarget || rock.mIsHitDie) return crack(rock, targetGround);
  const Vec2 at = rock.position();
  audio::playSound("sound/s/20010");
  play(*rock.parent(), at, -1,
       {.frames = "FireRockBombExport_%03d.png",
        .count = 20,
        .anchor = {0.5f, 0.3f},
        .scale = {2, 2},
        .sheet = "animateframes/fire_pillar"});
  // The ground strikes three times, after 0.1, 0.5 and 1 second. It does so with the rock's own
  // record, as the thrower may have gone on to another skill during the flight.
  if (!HurtArea::isOwnerDead(rock.attacker.get()))
    for (const double when : {0.1, 0.5, 1.0}) onAreaAttack(*rock.attacker, rock.skill, at, 230, 80, when);
}

void onToushicheAttack(CharacterBase& c, CharacterBase& target) {
  // The aim is taken at the throw: whoever walks on afterwards can escape it.
  const Vec2 to = underfoot(target);
  HurtArea& rock = lob(c, {120, 256}, to, float(800 + 50 * dice().real()), 45);
  burn(rock);
  rock.mDieCall = [ground = to.y](HurtArea& a) { burst(a, ground); };
}

// Up and out of sight; then a mark shows where it will come down.
void onToushicheSkill(CharacterBase& c, CharacterBase& target) {
  HurtAreaConfig config = HurtArea::physics({-78, 230}, {200, 1000}, c, 45, 6);
  config.oncehurt = true;
  HurtArea& rock = spawn(std::move(config));
  // Harmless on its way up; the step below makes it hurt once it has a mark to fall on.
  rock.checkGPoint = rock.noHurt = true;
  rock.setGravityScale(1);
  burn(rock);
  rock.doNextFrame(
      [&rock, target = Weak<CharacterBase>(target)] {
        // Nine places around the target, the first right under him. The dice below draw 0 to 8, so
        // the range must change with the list.
        static constexpr Vec2 kPlaces[] = {{0, 0},   {-150, 0},  {160, 0},   {15, 80},  {-10, -120},
                                           {50, 50}, {-60, 120}, {66, -100}, {-66, -80}};
        // No mDieCall is set yet, so the rock vanishes without burst or fire.
        if (!target || target->isDead()) return rock.removeFromParent();
        const Vec2 stands = underfoot(*target), to = stands + kPlaces[dice().whole(0, 8)];
        Sprite& mark = addMark(*rock.parent(), to);
        mark.setOpacity(229.5);
        rock.area = mark;
        rock.noHurt = false;
        // Without gravity it flies straight, and a speed equal to the whole distance brings it to
        // the mark in one second: from {300, 1300} to {500, 200} that is {200, -1100}. Any gravity
        // would carry it off the mark.
        rock.setGravityScale(0);
        // The lane in which the mark lies becomes the rock's ground, where checkGPoint ends it.
        rock.setGroundPos(to.y);
        rock.setVelocity(to - rock.position());
        rock.mDieCall = [ground = stands.y](HurtArea& a) { burst(a, ground); };
      },
      1.2);
}

// --- from above: the flying armour's fire

void tfFeijiaSkill(CharacterBase& c, CharacterBase& target) {
  HurtArea& fire = lob(c, {0, 456}, underfoot(target), float(200 + 50 * dice().real()), 30, 5);
  fire.fantan = true;
  carry(fire, {.frames = "TWFFJBAttack3CrumpBurnExport_%03d.png",
               .count = 5,
               .anchor = {0.5f, 0.4f},
               .scale = {2, 2},
               .sheet = "animateframes/spells"});
  // The target is held weakly, since he may be gone before the fire ends; his lane is noted now
  // for the same reason.
  fire.mDieCall = [target = Weak<CharacterBase>(target), ground = target.getGroundPos()](HurtArea& a) {
    if (!a.parent()) return;
    const Vec2 at = a.position();
    // Only a hit counts here: fire that was struck down burns the ground like a miss, unlike the
    // siege engine's rock.
    if (a.mHitTarget) {
      play(*a.parent(), {target ? target->getPositionX() : at.x, at.y}, int(1000 - ground),
           {.frames = "UnderAttackBombExport_%03d.png",
            .count = 10,
            .anchor = {0.496f, 0.489f},
            .sheet = "animateframes/UnderAttackFire"});
      return;
    }
    play(*a.parent(), at, -1,
         {.frames = "TWFFJBAttack3BombExport_%03d.png",
          .count = 9,
          .anchor = {0.5f, 0.4f},
          .scale = {2, 2},
          .sheet = "animateframes/spells"});
    if (!HurtArea::isOwnerDead(a.attacker.get()))
      onRectAttack(*a.attacker,
                   {.from = at, .to = at + Vec2{0, 10}, .size = {200, 60}, .ground = at.y, .skill = a.skill});
  };
}

// --- stones

void onDropStoneAttack(CharacterBase& c) {
  const Vec2 speed{float(1200 + 100 * dice().real()), float(400 + 50 * dice().real())};
  HurtAreaConfig config = HurtArea::physics({77, 160}, speed, c, 45);
  // It can be struck down, and the larger body made below lets a blow reach it from further away.
  // As oncehurt isn't set here, it is the ground that is meant to end it.
  config.hitdie = true;
  HurtArea& stone = spawn(std::move(config));
  stone.setGravityScale(5);
  stone.checkGPoint = true;
  stone.onCreateHurtIndep();
  carry(stone, "weapon/stone.png").setScale(1.05f);
  stone.mDieCall = [](HurtArea& a) {
    if (!a.parent()) return;
    audio::playSound("sound/s/20010");
    crack(a, a.getGroundPos());
  };
}

void onLuoluoAttack(CharacterBase& c, CharacterBase& target) {
  constexpr const char* kSheet = "animateframes/KLBLLAttack1Rock";
  // Thrown almost flat and not aimed: the target serves only for the depth at which the crushed
  // rock is drawn.
  HurtAreaConfig config = HurtArea::physics({60, 228}, {1000, 20}, c, 45);
  config.oncehurt = true;
  HurtArea& rock = spawn(std::move(config));
  rock.setGravityScale(3);
  rock.checkGPoint = true;
  rock.onCreateHurtIndep();
  carry(rock, {.frames = "KLBLLAttack1RockExport_%03d.png", .count = 5, .scale = {2, 2}, .sheet = kSheet});
  rock.mDieCall = [ground = target.getGroundPos()](HurtArea& a) {
    if (!a.parent()) return;
    play(*a.parent(), a.position(), int(1000 - ground),
         {.frames = "KLBLLAttack1RockCrushExport_%03d.png",
          .count = 15,
          .anchor = {0.5f, 0.3f},
          .scale = {2, 2},
          .sheet = kSheet});
  };
}

void onLuoluoSkill(CharacterBase& c, CharacterBase& target) {
  HurtArea& ball = lob(c, {70, 240}, underfoot(target), float(200 + 50 * dice().real()), 45);
  // Added to the speed that lob worked out, always forwards, so the ball comes down beyond the
  // target's feet: 50 pixels for each second of flight.
  ball.setVelocity(ball.velocity() + Vec2{50 * c.facing(), 0});
  ball.onCreateHurtIndep();
  carry(ball, {.frames = "KLBLLAttack2EffectExport_%03d.png",
               .count = 5,
               .scale = {2, 2},
               .sheet = "animateframes/KLBLLAttack2Effect"});
}

// --- an egg: laid in the lane of who shall fear it, it lies a moment and rolls off

void xiadanAttack(CharacterBase& c, CharacterBase& target) {
  HurtAreaConfig config = HurtArea::physics({}, {}, c, 30, 3.5);
  // Set after the record is made, because this is a point of the field: 50 pixels behind the
  // layer, but in the target's lane. The other throws give physics a small offset from the thrower
  // instead.
  config.startpos = {underfoot(c, -50).x, target.getGroundPos()};
  config.oncehurt = true;
  HurtArea& egg = spawn(std::move(config));
  egg.needHurtGround = false;
  egg.setGroundPos(target.getGroundPos());
  Sprite& shell = carry(egg, "weapon/egg.png");
  // The direction is fixed at the laying, so a turn of the thrower doesn't matter. Of its 3.5
  // seconds the egg lies for half a one and has three left to roll.
  egg.doNextFrame(
      [&egg, &shell, side = c.facing()] {
        if (!egg.hasBody()) return;
        const float speed = float(dice().whole(400, 800));
        egg.setVelocity({side * speed, 0});
        // The spin goes with the speed: at 700 pixels a second it is 100 degrees every 0.1
        // seconds, one full turn in about 252 pixels, whichever speed was drawn.
        shell.run(forever(rotateBy(0.1, side * speed / 7)));
      },
      0.5);
  egg.mDieCall = [](HurtArea& a) {
    // An egg that hits nobody ends without a picture.
    if (a.mHitTarget && a.parent())
      play(*a.parent(), a.position(), int(1000 - a.y()),
           {.frames = "EggBombExport_%03d.png",
            .count = 10,
            .anchor = {0.5f, 0.4f},
            .scale = {1.5f, 1.5f},
            .sheet = "animateframes/EggBomb"});
  };
}

}  // namespace

// The dropped stone is the only one here that needs no target, hence its addFighter among the
// addAimed.
void addMonsterRocks() {
  addAimed("onToushicheAttack", onToushicheAttack);
  addAimed("onToushicheSkill", onToushicheSkill);
  addAimed("tfFeijiaSkill", tfFeijiaSkill);
  addFighter("onDropStoneAttack", onDropStoneAttack);
  addAimed("onLuoluoAttack", onLuoluoAttack);
  addAimed("onLuoluoSkill", onLuoluoSkill);
  addAimed("xiadanAttack", xiadanAttack);
}

}  // namespace game::SkillBook
