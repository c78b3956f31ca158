// Plain blows of enemies: a claw, a chop, a hammer's swing, each one path in time with its animation. A few
// shake the ground or leave fire behind.
#include <algorithm>

#include "game/battle/skill/families.h"
#include "game/battle/skill/steps.h"

namespace game::SkillBook {

using namespace engine;

namespace {

// As far as the weapon and its ink reach.
constexpr PathRow kPaths[] = {
    {"onTamerStrapAttack", curve({140, 250}, {410, -50}, {650, -70}, {160, 320}, 0.2, 100)},
    {"onBanditChopAttack", curve({135, 224}, {214, 140}, {184, 26}, {123, 5}, 0.12, 70)},
    {"onBanditJumpChopAttack", line({90, 200}, {160, 40}, 0.1, 70)},
    {"onBossScorpionClipAttack", line({85, 60}, {250, 80}, 0.1, 70)},
    {"onBossScorpionStabAttack", line({140, 130}, {220, 80}, 0.1, 60)},
    {"onBossTuboChopAttack", line({80, 250}, {210, 30}, 0.1, 110)},
    {"onBossWolfZhuajiAttack", curve({177, 224}, {224, 140}, {180, 30}, {161, 20}, 0.16, 60)},
    {"onBossWolfBiteAttack", line({134, 75}, {140, 93}, 0.12, 80)},
    {"onBossWolfRushAttack", still({173, 84}, 0.25, 80)},
    {"onMonkBeatAttack", curve({50, 200}, {150, 180}, {200, 110}, {190, 30}, 0.15, 70)},
    {"onMonkPokeAttack", line({90, 85}, {270, 90}, 0.2, 70)},
    {"onMonkFireAttack", line({136, 120}, {350, 70}, 0.16, 60)},
    {"onScorpionClipAttack", line({70, 50}, {170, 50}, 0.2, 50)},
    {"onScorpionStabAttack", line({90, 100}, {120, 60}, 0.1, 50)},
    {"onWormBiteAttack", line({60, 90}, {90, 50}, 0.1, 50)},
    {"onWormRotateAttack", line({50, 60}, {120, 30}, 0.1, 50)},
    {"onTujueSoldierHammerPokeAttack", line({120, 113}, {239, 113}, 0.1, 70)},
    {"onTujueSoldierHammerBeatAttack", line({170, 100}, {200, 80}, 0.12, 90)},
    {"onTujueSoldierHammerRotateAttack", still({90, 100}, 0.16, 130)},
    {"onBossKillerNvChopAttack", curve({80, 180}, {310, 140}, {130, 30}, {70, 25}, 0.16, 50)},
    {"onBossKillerNvStickAttack", still({80, 80}, 0.4, 80)},
    {"onBossKillerNvFastChopAttack", curve({75, 220}, {400, 160}, {220, 70}, {70, 60}, 0.16, 80)},
    {"onBossKillerNvBlast", still({0, 130}, 0.16, 150)},
    {"onBossYaojiSwordAttack", curve({80, 180}, {160, 130}, {100, 40}, {70, 25}, 0.16, 50)},
    {"onBossYaojiRotateAttack", still({10, 120}, 0.16, 110)},
    {"onBossYaojiBlast", still({0, 110}, 0.16, 150)},
    {"onBossGuoshiWheelBeatAttack", curve({107, 256}, {227, 233}, {251, 76}, {217, 40}, 0.12, 72)},
    {"onBossGuoshiRolBeatAttack", curve({80, 180}, {200, 170}, {230, 60}, {220, 10}, 0.12, 90)},
    {"onMaskAssassinLightAttack", line({125, 125}, {200, 125}, 0.1, 60)},
    {"onMaskAssassinDownAttack", still({100, 55}, 0.2, 80)},
    {"onBossBrotherChopAttack", line({200, 130}, {100, 90}, 0.15, 110)},
    {"onBossBrotherHeavyChopAttack", curve({90, 270}, {210, 270}, {250, 110}, {220, 10}, 0.15, 100)},
    {"onBossBrotherThreeChop1Attack", curve({120, 0}, {200, 10}, {320, 170}, {280, 300}, 0.15, 160)},
    {"onBossBrotherThreeChop2Attack", curve({260, 240}, {400, 140}, {190, 10}, {140, 10}, 0.15, 160)},
    {"onBossBrotherThreeChop3Attack", curve({110, 300}, {260, 300}, {340, 120}, {320, 10}, 0.15, 160)},
    {"onBossBrotherJumpChopAttack", curve({100, 240}, {190, 240}, {190, 110}, {180, 10}, 0.15, 120)},
    {"onBossDevilChopAttack", line({170, 130}, {140, 110}, 0.2, 140)},
    {"onBossDevilThreeChop1Attack", still({250, 140}, 0.2, 170)},
    {"onBossDevilThreeChop2Attack", curve({10, 100}, {140, 100}, {210, 110}, {200, 330}, 0.2, 120)},
    {"onBossDevilThreeChop3Attack", curve({90, 260}, {210, 260}, {230, 110}, {200, 20}, 0.2, 130)},
};

// --- dashes

void onTamerDash(CharacterBase& c) {
  // The area of the rush lasts 0.8 seconds; the two clouds come shortly before its end and shortly
  // after it.
  onTamerDashAttack(c);
  for (const double when : {0.65, 0.85})
    c.doNextFrame(
        [&c] {
          Effect::beside(
              c, {80, 0},
              {.frames = "dash_stop_%02d.png", .count = 8, .anchor = {0.75f, 51.f / 410}, .scale = {-1, 1}});
        },
        when);
}

void onScorpionDashAttack(CharacterBase& c) {
  onLineAttack(c, {80, 50}, {80, 50}, 0.2, 50);
  Effect::beside(
      c, {},
      {.frames = "xiezi_dash_%02d.png", .count = 11, .each = 0.065, .anchor = {69.f / 434, 28.f / 87}});
}

void onBossKillerNvDashAttack(CharacterBase& c) {
  // A rect takes the place of the circle when the body is made, so the radius of 0 plays no part.
  // The spot is raised by 90, half of the box's height of 180.
  HurtAreaConfig area = HurtArea::line({0, 90}, {0, 90}, c, 0.16, 0);
  area.rect = Size{160, 180};
  spawn(std::move(area));
}

FrameShow devilDust() {
  return {.frames = "devil_dash_%02d.png",
          .count = 10,
          .anchor = {157.f / 300, 97.f / 594},
          .scale = {1.5f, 1.5f}};
}

void onBossDevilDashAttack(CharacterBase& c) {
  // The clouds start at 0, 0.12, 0.24, 0.36 and 0.48 seconds, well beyond the area's 0.2. Each
  // place is worked out when its turn comes, so the trail follows him.
  onLineAttack(c, {160, 130}, {160, 130}, 0.2, 130);
  for (int i = 0; i < 5; ++i)
    c.doNextFrame([&c] { play(c.layer(), c.ahead({180, 0}), c.z(), devilDust()); }, 0.12 * i);
}

// Sweeps to both sides at once.
void onBossDevilStepAttack(CharacterBase& c) {
  if (!c.mSkill) return;
  // Two areas start from his middle, one towards hxstart and one towards hxend; the signs of these
  // decide the sides. Each keeps its own list of whom it has hit, so one does not use up the
  // other's blow.
  for (const double end : {c.mSkill->hxstart, c.mSkill->hxend}) {
    HurtAreaConfig config = HurtArea::line({0, 150}, {float(end), 150}, c, 0.5, 0);
    config.rect = Size{120, 300};
    HurtArea& area = spawn(std::move(config));
    // The area crosses its way evenly in 0.5 seconds, so the dust rises at 30, 60 and 90 percent
    // of it: for an end at 400 that is 120, 240 and 360. The last comes just before the area's
    // life is over. Taking 150 off puts the dust back at the height of his feet.
    for (const double when : {0.15, 0.3, 0.45})
      area.doNextFrame(
          [&area] {
            play(*area.parent(), area.position() - Vec2{0, 150}, area.z(), devilDust());
          },
          when);
  }
}

// --- slams: where his shadow lies

void slam(CharacterBase& c, double delay, std::vector<FrameShow> ink) {
  // The place is fixed now, not after the delay, so the ink lands where he struck even if he moves
  // on meanwhile. Without a shadow his ground position serves. The scene shakes once, however many
  // pictures the ink has.
  const Node* shadow = c.look.mTraceShadow.get();
  const Vec2 spot{c.getPositionX(), shadow ? shadow->y() : c.getGroundPos()};
  c.doNextFrame(
      [&c, spot, ink = std::move(ink)] {
        for (const FrameShow& show : ink) play(c.layer(), spot, c.z(), show);
        field().shakeScene(0.3, 50);
      },
      delay);
}

void onTamerFlyBeatAttack(CharacterBase& c) {
  onLineAttack(c, {0, 110}, {0, 110}, 1, 220);
  // The smaller of the two ratios counts, so a tall but narrow fighter gets dust by his width: 330
  // wide and 240 high give 1.5 and 2, thus a scale of 3.
  const float size = 2 * std::min(c.mWidth / 220, c.mHeight / 120);
  slam(c, 0.4,
       {{.frames = "site_down_%02d.png",
         .count = 9,
         .each = 0.065,
         .anchor = {205.f / 419, 29.f / 115},
         .scale = {c.facing(), 1}},
        {.frames = "land_dust_%02d.png",
         .count = 10,
         .each = 0.065,
         .anchor = {195.f / 388, 60.f / 163},
         .scale = {size, size}}});
}

void onBossGuoshiFlyBeatAttack(CharacterBase& c) {
  onLineAttack(c, {0, 96}, {0, 96}, 0.45, 96);
  slam(c, 0.25,
       {{.frames = "fly_beat_%02d.png",
         .count = 20,
         .each = 0.05,
         .anchor = {143.f / 281, 59.f / 165},
         .scale = {1.6f * c.facing(), 1.6f}}});
}

// --- a stick thrust out of a jump: it gathers light, and bursts at the end

void onBossKillerNvJumpStickAttack(CharacterBase& c) {
  // Works in two stages over several calls. Until the skill's end animation runs, a call strikes
  // with a small area and keeps one gathering light; a call during the end animation strikes with
  // twice the radius, sets off the blasts and takes the light away.
  constexpr const char *kCharge = "charge", *kSheet = "animateframes/jump_stick";
  const float f = c.facing();
  const FrameShow light{.frames = "jump_stick_light_%02d.png",
                        .count = 4,
                        .each = 0.25,
                        .anchor = {0.95f, 137.f / 241},
                        .scale = {f, 1},
                        .rotation = 45 * f,
                        .sheet = kSheet};
  // The light is found again by its name among his children, which keeps repeated calls from
  // hanging up a second one.
  Node* charge = c.child(kCharge);
  // Without a skill there is no end animation to compare with, so that counts as gathering.
  if (!c.mSkill || c.look.current() != c.mSkill->endani) {
    onLineAttack(c, {170, 10}, {170, 10}, 0.15, 70);
    if (!charge) play(c, {270 * f, 0}, 20, light).setName(kCharge);
    return;
  }
  onLineAttack(c, {170, 80}, {170, 80}, 0.2, 140);
  Effect::beside(c, {230, 40},
                 {.frames = "jump_stick_light_%02d.png",
                  .first = 10,
                  .count = 7,
                  .each = 0.065,
                  .anchor = {0.6f, 52.f / 109},
                  .sheet = kSheet});
  const Vec2 blasts[] = {{240, -15}, {360, 50}, {270, 110}};
  // The place is copied into each callback, since the array is gone by the time the later blasts
  // start at 0.05 and 0.1 seconds.
  for (int i = 0; i < 3; ++i)
    c.doNextFrame(
        [&c, place = blasts[i]] {
          Effect::beside(
              c, place, {.frames = "jump_stick_blast_%02d.png", .count = 14, .each = 0.065, .sheet = kSheet});
        },
        0.05 * i);
  if (!charge) return;
  // The same four pictures now run off in 0.26 seconds instead of one. The old light gives its
  // position first and is removed last, as it may not outlive its removal.
  FrameShow last = light;
  last.each = 0.065;
  play(c, charge->position(), 20, last);
  charge->removeFromParent();
}

// --- fire pillars where the target stands

void onThornAttack(CharacterBase& c, CharacterBase& target) {
  // The spot is fixed when the mark appears, so the target can walk out of it: the pillar comes
  // after 0.7 seconds, the blow after 0.82. The mark's 11 pictures take 0.715 seconds and so last
  // until the pillar rises.
  const Vec2 spot{target.getPositionX(), c.getPositionY()};
  const float f = c.facing();
  play(c.layer(), spot, c.z(),
       {.frames = "fire_mark_%02d.png",
        .count = 11,
        .each = 0.065,
        .scale = {f, 1},
        .sheet = "animateframes/fire_pillar"});
  later(c, 0.7, [&c, spot, f] {
    play(c.layer(), spot, 0,
         {.frames = "fire_pillar_%02d.png",
          .first = 1,
          .count = 12,
          .each = 0.065,
          .anchor = {173.f / 357, 7.f / 60},
          .scale = {f, 1},
          .sheet = "animateframes/fire_pillar"});
  });
  later(c, 0.82, [&c, spot] {
    // With selfhurtdir the struck are thrown away from the pillar's middle, not the way the caster
    // looks.
    onRectAttack(c, {.from = spot + Vec2{0, 200}, .size = {180, 400}, .life = 0.5}).selfhurtdir = true;
  });
}

void onBossBrotherCallThornAttack(CharacterBase& c, CharacterBase& target) {
  if (!c.mSkill) return;
  // The skill is read now, while the delays are set; the target's place is read in onThornAttack,
  // so each pillar aims anew. With htime 3, hdelay 0.5 and hgap 0.4 they start at 0.5, 0.9 and 1.3
  // seconds.
  for (int i = 0; i < c.mSkill->htime; ++i)
    later(c, target, c.mSkill->hdelay + i * c.mSkill->hgap,
          [&c](CharacterBase& target) { onThornAttack(c, target); });
}

}  // namespace

void onTamerDashAttack(CharacterBase& c) { onLineAttack(c, {110, 140}, {110, 140}, 0.8, 100); }

void addHitPaths() {
  addPaths(kPaths);
  // The table's name leads to the version with dust; the function of this very name is the bare
  // rush that families.h shares.
  addFighter("onTamerDashAttack", onTamerDash);
  addFighter("onScorpionDashAttack", onScorpionDashAttack);
  addFighter("onBossKillerNvDashAttack", onBossKillerNvDashAttack);
  addFighter("onBossDevilDashAttack", onBossDevilDashAttack);
  addFighter("onBossDevilStepAttack", onBossDevilStepAttack);
  addFighter("onTamerFlyBeatAttack", onTamerFlyBeatAttack);
  addFighter("onBossGuoshiFlyBeatAttack", onBossGuoshiFlyBeatAttack);
  addFighter("onBossKillerNvJumpStickAttack", onBossKillerNvJumpStickAttack);
  addAimed("onThornAttack", onThornAttack);
  addAimed("onBossBrotherCallThornAttack", onBossBrotherCallThornAttack);
}

}  // namespace game::SkillBook
