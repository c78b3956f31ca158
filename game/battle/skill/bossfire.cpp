// The lady of the lamps: oil that burns on the ground, a pillar of fire, balls that wait in the air, and a
// step out of the light.
#include "game/battle/skill/families.h"
#include "game/battle/skill/steps.h"

namespace game::SkillBook {

using namespace engine;

namespace {

// A line of flames along the lane. Places are given from his feet.
struct Fire {
  // Also passed to flames() in the tables below, so that the pictures and the burning strip start
  // from one place.
  Vec2 at;
  float middle;    // of what burns, beside that place
  float from, to;  // how it sweeps over the lane
  Ink inks[4];
};

// Holds what all these flames share, such as 0.08 s a frame and their layer, so the tables differ
// in files, frames, side anchor and place.
constexpr Ink flames(const char* frames, int first, int last, float anchor, Vec2 at) {
  return {frames, first, last, 0.08, {anchor, 0.1f}, 800, Ink::Ahead, at};
}

constexpr Vec2 kFarBlade{590, -20}, kNearBlade{480, 20}, kOil{150, 0};

// The anchor 0.95 makes the picture reach back from its place, so the strip's middle lies 262
// behind it, half the width of 525 used in burn(). That middle is 590 - 262 = 328 from his feet,
// and the strip covers about 65 to 590.
constexpr Fire bladeFire1{kFarBlade,
                          -262,
                          -5,
                          -60,
                          {flames("QiYaDeAttack1Blade1StartExport_%03d.png", 0, 7, 0.95f, kFarBlade),
                           flames("QiYaDeAttack1Blade1LoopExport_%03d.png", 0, 9, 0.95f, kFarBlade),
                           flames("QiYaDeAttack1Blade1LoopExport_%03d.png", 0, 9, 0.95f, kFarBlade),
                           flames("QiYaDeAttack1Blade1EndExport_%03d.png", 2, 9, 0.95f, kFarBlade)}};
// Sweeps from 5 to 60 where the first blade's fire goes from -5 to -60, so the two spread in
// opposite directions over the lane.
constexpr Fire bladeFire2{kNearBlade,
                          -262,
                          5,
                          60,
                          {flames("QiYaDeAttack1Blade2StartExport_%03d.png", 0, 9, 0.95f, kNearBlade),
                           flames("QiYaDeAttack1Blade2LoopExport_%03d.png", 0, 9, 0.95f, kNearBlade),
                           flames("QiYaDeAttack1Blade2LoopExport_%03d.png", 0, 9, 0.95f, kNearBlade),
                           flames("QiYaDeAttack1Blade2EndExport_%03d.png", 0, 9, 0.95f, kNearBlade)}};
// The other way round from the blades: anchor 0.05 lets the picture reach forward, so the middle
// is 150 + 262 = 412 and the strip covers about 150 to 675.
constexpr Fire lineFire{kOil,
                        262,
                        -18,
                        18,
                        {flames("QiYaDeAttack2FireStartExport_%03d.png", 0, 9, 0.05f, kOil),
                         flames("QiYaDeAttack2FireLoopExport_%03d.png", 0, 9, 0.05f, kOil),
                         flames("QiYaDeAttack2FireLoopExport_%03d.png", 0, 9, 0.05f, kOil),
                         flames("QiYaDeAttack2FireEndExport_%03d.png", 0, 9, 0.05f, kOil)}};

void burn(CharacterBase& c, const Fire& fire) {
  // Distance goes through underfoot(), while the shift across the lane is added by hand. The
  // result also gives the ground on which the strip counts.
  const Vec2 middle = underfoot(c, fire.at.x + fire.middle) + Vec2{0, fire.at.y};
  strikeAgain(c,
              {.from = middle + Vec2{0, fire.from},
               .to = middle + Vec2{0, fire.to},
               .size = {525, 10},
               .ground = middle.y},
              {4, 0.5, 0.5});
  // The pictures run beside the blows and not from them. For bladeFire1 they are 8 + 10 + 10 + 8 =
  // 36 frames, or 2.88 s; a change to one side calls for a look at the other.
  drawInTurn(c, fire.inks);
}

void qydSkillAttack1(CharacterBase& c) {
  // The first strike lights the far fire, those after it the near one.
  if (countHit(c) == 1) {
    onBezierAttack(c, {330, 188}, {375, 94}, {300, 20}, {140, -40}, 0.12, 120);
    burn(c, bladeFire1);
  } else {
    onBezierAttack(c, {175, 280}, {352, 184}, {384, 106}, {270, 39}, 0.12, 120);
    burn(c, bladeFire2);
  }
}

void qydSkillAttack2(CharacterBase& c) {
  onBezierAttack(c, {240, 289}, {295, 180}, {280, 100}, {220, 0}, 0.12, 120);
  burn(c, lineFire);
}

void qydSkillAttack3(CharacterBase& c) {
  constexpr Vec2 kPlace{250, 0};
  constexpr Ink kUp{
      "QiYaDeAttack3StartUpExport_%03d.png", 0, 12, 0.08, {0.5f, 0.1f}, 1001, Ink::Fixed, kPlace};
  constexpr Ink kCrack{
      "QiYaDeAttack3StartDownExport_%03d.png", 0, 6, 0.08, {0.5f, 0.4f}, 800, Ink::Fixed, kPlace};
  constexpr Ink kLoop{"QiYaDeAttack3LoopExport_%03d.png", 0, 4, 0.08, {0.5f, 0.1f}};
  constexpr Ink kEnd{"QiYaDeAttack3EndExport_%03d.png", 2, 9, 0.08, {0.5f, 0.1f}};
  // 7 + 5 * 5 + 8 = 40 frames at 0.08 s make 3.2 s. If the number of strikes below changes, the
  // number of loops has to follow.
  constexpr Ink kPillar[] = {kCrack, kLoop, kLoop, kLoop, kLoop, kLoop, kEnd};  // as long as it burns
  onLineAttack(c, {200, 220}, {200, 0}, 0.12, 120);
  const Vec2 at = underfoot(c, kPlace.x);
  strikeAgain(c, {.from = at, .to = at + Vec2{0, 10}, .size = {360, 100}, .ground = at.y}, {6, 0.5, 0.5});
  // Drawn beside the chain and not as part of it, so it rises in front of her while the crack
  // opens beneath.
  draw(c, kUp);
  drawInTurn(c, kPillar);
}

// --- four balls of fire that wait above her, and then go for her foe one after the other

constexpr const char* kWaiting = "qydSkillAttack4";

void oneFireBallAttack(CharacterBase& c, Vec2 from) {
  // Both ends are the same point, so the ball has nowhere to go until release() gives it a new
  // end.
  HurtArea& ball = onLineAttack(c, from, from, 0.4, 36, true);
  // The name is how later strikes, and the end of the cast, find the balls that still wait.
  ball.setName(kWaiting);
  ball.mActive = false;
  ball.oncehurt = ball.checkGPoint = true;
  // Starts at a fifth of its size and grows to full in 0.3 s.
  ball.setScale(0.2f);
  ball.run(scaleTo(0.3, 1));
  carry(ball, {.frames = "QiYaDeAttack4FireStartExport_%03d.png", .count = 10, .each = 0.08, .scale = {2, 2}},
        true);
}

void ballEnds(HurtArea& ball) {
  // The blow further down is dealt through the attacker, so with a dead owner the ball ends
  // without burst or blow.
  if (HurtArea::isOwnerDead(ball.attacker.get())) return;
  Node& layer = *ball.parent();
  const Vec2 at = ball.endpos;
  // A ball that met someone bursts at its own height and deals nothing more. One that met nobody
  // bursts on the ground and strikes a box of 260 by 90 there.
  if (ball.mHitTarget) {
    play(layer, {at.x, ball.y()}, int(1000 - at.y),
         {.frames = "UnderAttackBombExport_%03d.png", .count = 15, .anchor = {0.496f, 0.489f}});
    return;
  }
  play(layer, at, int(800 - at.y),
       {.frames = "QiYaDeAttack4BombExport_%03d.png", .count = 10, .anchor = {0.5f, 0.4f}, .scale = {2, 2}});
  onRectAttack(*ball.attacker, {.from = at - Vec2{0, 10},
                                .to = at + Vec2{0, 10},
                                .size = {260, 90},
                                .ground = at.y,
                                .skill = ball.skill});
}

void release(HurtArea& ball, CharacterBase& target) {
  const Vec2 to = underfoot(target);
  // The goal is fixed at this moment; the ball does not follow a target that moves on.
  ball.endpos = to;
  ball.setGroundPos(to.y);
  ball.angleOffset = to.x < ball.x() ? 90 : -90;  // its flames trail above it
  ball.mWeapon->stopActions();
  ball.mWeapon->run(forever(animate(Frames::numbered("QiYaDeAttack4FireLoopExport_%03d.png", 0, 10, 0.08))));
  ball.area = addMark(*ball.parent(), to);
  // Set here and not when the ball is made, so one that is put out while waiting does not burst.
  ball.mDieCall = ballEnds;
  // Comes last, when the goal, the ground and the ending are all in place.
  ball.mActive = true;
}

void qydSkillAttack4(CharacterBase& c, CharacterBase& target) {
  if (countHit(c) == 1) {
    for (const Vec2 place : {Vec2{-60, 380}, Vec2{0, 440}, Vec2{60, 380}, Vec2{0, 320}})
      oneFireBallAttack(c, Vec2{c.getPositionX(), c.getGroundPos()} + place);
    // Set up with the first strike, and it looks the balls up when the cast ends, so it finds
    // those that have kept their name.
    c.states.cast().atEnd([&c] {  // broken off: they go out
      for (HurtArea* ball : areasOf(c, kWaiting)) ball->removeFromParent();
    });
    return;
  }
  double when = 0;
  for (HurtArea* ball : areasOf(c, kWaiting)) {
    // Without its name the ball is off the waiting list: the end of the cast no longer puts it
    // out, and a further strike does not send it a second time.
    ball->setName("");
    ball->doNextFrame(
        [ball, target = Weak<CharacterBase>(target)] {
          if (target && !target->isDead())
            release(*ball, *target);
          else
            ball->removeFromParent();
        },
        when += 0.2);
  }
}

void qydSkillAttack5(CharacterBase& c, CharacterBase& target) {
  stepBehind(
      c, target,
      {.frames = "QiYaDeAttack5-1Export_%03d.png", .first = 3, .count = 7, .each = 0.08, .scale = {2, 2}},
      {.frames = "QiYaDeAttack5-4Export_%03d.png", .count = 9, .each = 0.08, .scale = {1.3f, 1.3f}});
  // She now stands behind the target, so facing the same way means looking at its back.
  c.setRight(target.isRight());
}

}  // namespace

void addBossFire() {
  addFighter("qydSkillAttack1", qydSkillAttack1);
  addFighter("qydSkillAttack2", qydSkillAttack2);
  addFighter("qydSkillAttack3", qydSkillAttack3);
  addAimed("qydSkillAttack4", qydSkillAttack4);
  addAimed("qydSkillAttack5", qydSkillAttack5);
}

}  // namespace game::SkillBook
