/*
 * Shows the brief pictures of a fight, such as dust, bursts, wounds, sparks and sword lights, and
 * gives them the names by which tables call them. What beside() makes is put on the layer at the
 * fighter's place and mirrored by his facing, so it stays behind when he moves on; wounds and
 * sparks are placed relative to the struck one. addEffects() must run before any name is looked
 * up: it fills hitEffects(), whose entries get attacker, target and skill, and dieEffects(), whose
 * entries get one fighter and are called from Death::onDead().
 */
#include "game/battle/fighter/effects.h"

#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "game/battle/fighter/bodydebris.h"
#include "game/battle/fighter/hud.h"
#include "game/core/nodeeffects.h"
#include "game/core/switches.h"

namespace game::Effect {

using namespace engine;

namespace {

// His size against that of a man, for whom the picture was drawn.
float sizeOf(const CharacterBase& c, float width, float height) {
  // The mean of both ratios: 330 by 110 against 220 by 110 gives (1.5 + 1) / 2 = 1.25.
  return (c.mWidth / width + c.mHeight / height) / 2;
}

void dust(CharacterBase& c, Vec2 ahead, const char* frames, int count, Vec2 anchor, Vec2 scale) {
  beside(c, ahead,
         {.frames = frames, .count = count, .each = 0.065, .anchor = anchor, .scale = scale, .opacity = 150});
}

}  // namespace

// The show is taken by value, so mirroring it leaves the caller's own untouched. The rotation
// changes sign with the scale, or a slanted picture would lean the wrong way when he faces left.
Sprite& beside(Attacker& c, Vec2 ahead, FrameShow show) {
  show.scale.x *= c.facing();
  show.rotation *= c.facing();
  return play(c.layer(), c.position() + Vec2{ahead.x * c.facing(), ahead.y}, c.z(), show);
}

// --- of one fighter

void onDestroy(CharacterBase& c) {
  if (c.motion.mFlyMode) return;
  const float scale = sizeOf(c, 220, 110);
  // A movetype 3 body gets its puff 420 higher than his position.
  play(c.layer(), c.position() + Vec2{0, c.mModel.movetype == 3 ? 420.f : 0}, c.z(),
       {.skeleton = "spine/MonstersDie", .animation = "MonstersDie", .stay = 1.3, .scale = {scale, scale}});
}

void onDieBlast(CharacterBase& c) {
  // Holds c by reference, so he must still exist in the next frame; after Death::fall() he does,
  // as he leaves only 0.8 s after destroy().
  c.doNextFrame([&c] {
    for (int i = 1; i <= c.mModel.diedebrisnum; ++i) {
      // Speed from 1000 to 2000, angle from 60 to 120 degrees, so every piece goes up, at most 30
      // degrees off the vertical. Draws of 0.5 and 0 give 1500 at 60 degrees, about {750, 1299}.
      const double speed = 1000 + 1000 * dice().real(), angle = (60 + 60 * dice().real()) * M_PI / 180;
      // Pictures count from 01 with two digits: 3 becomes "03", 12 stays "12". A diedebrisnum of 0
      // throws nothing.
      const std::string number = (i < 10 ? "0" : "") + std::to_string(i);
      auto piece =
          Node::make<BodyDebris>(c.position() + Vec2{0, c.mHeight / 2},
                                 Vec2{float(speed * std::cos(angle)), float(speed * std::sin(angle))},
                                 c.mModel.diedebris + number + ".png");
      // Each piece lands up to 80 above or below his ground, so they don't end in one line.
      piece->setGroundPos(c.getGroundPos() + float(dice().whole(-80, 80)));
      // A fighter with a hue of his own leaves pieces of the same hue.
      if (c.data.hue) Util::changeSpriteHue(piece->mImage, {.angle = float(*c.data.hue)});
      c.layer().addChild(std::move(piece));
    }
  });
}

void onLandDust(CharacterBase& c) {
  const float scale = sizeOf(c, 220, 120);
  // The anchor is a point of the picture in pixels over its size, here 195 of 388 across and 60 of
  // 163 up.
  at(c, {},
     {.frames = "land_dust_%02d.png",
      .count = 11,
      .each = 0.065,
      .anchor = {195.f / 388, 60.f / 163},
      .scale = {scale, scale},
      .opacity = 150});
}

void onJumpUpDust(CharacterBase& c) {
  dust(c, {}, "jump_dust_%02d.png", 6, {28.f / 57, 30.f / 163}, {1, 0.5f});
}

void onFlicker(CharacterBase& c, bool leaves) {
  beside(c, {0, c.mHeight * 0.35f},
         {.frames = leaves ? "4ShanShuo1Export_%03d.png" : "4ShanShuo2Export_%03d.png",
          .count = 10,
          .each = 0.035,
          .scale = {2, 2},
          .sheet = "animateframes/HunLuan"});
}

void onRunDust(CharacterBase& c) {
  if (!hud().layer()) return;  // runs on a screen, not on a field
  // 40 behind him, as beside() turns the offset with his facing; the dust of stopping lies 80
  // ahead.
  dust(c, {-40, 0}, "move_dust_%02d.png", 7, {29.f / 61, 43.f / 109}, {0.5f, 0.5f});
}

void onStopDust(CharacterBase& c) {
  dust(c, {80, 0}, "stop_dust_%02d.png", 6, {98.f / 159, 72.f / 137}, {0.5f, 0.5f});
}

void onDoorDestory(CharacterBase& c) {
  struct Blast {
    Vec2 pos;
    double delay;
  };
  constexpr Blast blasts[] = {{{10, 350}, 0}, {{-20, 50}, 0.02}, {{-40, 250}, 0.04}, {{20, 180}, 0.05}};
  // On his layer: he is gone before the last one.
  Node& layer = c.layer();
  // Place and z are worked out now and copied, since neither the fighter nor the local array can
  // be asked when the delay is over. Only the layer is held by reference.
  for (const Blast& b : blasts)
    layer.run(sequence(delay(b.delay), call([&layer, pos = c.position() + b.pos, z = c.z()] {
                         play(layer, pos, z,
                              {.frames = "door_destory_%02d.png",
                               .count = 14,
                               .each = 0.02,
                               .anchor = {0.5f, 0},
                               .sheet = "animateframes/door_destory"});
                       })));
}

// --- on the struck one

Figure& show(CharacterBase& target, Wound wound, double seconds, bool loop) {
  // Indexed by the value of Wound, so the order must match that enum.
  constexpr const char* kNames[] = {"Poison", "Ice", "Fire", "Arrow", "Blade"};
  std::string animation = std::string("UnderAttack") + kNames[int(wound)];
  // Only arrows and blades have a milder figure. Blade gives traps/effect/UnderAttackBlade, or
  // traps/effect/GOV_REVIEW/UnderAttackBladeSS with the switch on; the animation bears the same
  // last name.
  const bool milder = switches().CONFIG_GOV_REVIEW && (wound == Wound::Arrow || wound == Wound::Blade);
  if (milder) animation += "SS";
  const std::string skeleton = std::string("traps/effect/") + (milder ? "GOV_REVIEW/" : "") + animation;
  const SpineShow figure{.skeleton = skeleton, .animation = animation, .stay = seconds, .loop = loop};
  // On the bone the wound follows the animation; a body without that bone, or without a skeleton,
  // gets it at half its height.
  const bool hasBone = target.look.mAni && target.look.mAni->bone("hit");
  if (hasBone) return play(target.look.at("hit"), {}, 1, figure);
  return play(target, {0, target.mHeight / 2}, 2, figure);
}

namespace {

void onHurtBloodMark(Attacker& attacker, CharacterBase& target, const SkillRecord& skill) {
  Figure& mark = show(target, Wound::Blade);
  // The smaller ratio decides, so the mark doesn't outgrow a narrow or a low body: 280 by 220
  // gives 1.5 * min(2, 1) = 1.5.
  const float size = 1.5f * std::min(target.mWidth / 140, target.mHeight / 220);
  // It hangs on the target's skeleton and may be mirrored with that.
  const float flip = mark.parent()->toWorld().a < 0 ? -1.f : 1.f;
  // A negative a means the parent is mirrored, and flip cancels that. For facing 1 and size 1.5
  // under a mirrored parent the x scale is -1.5, which the parent turns back to 1.5 on the screen.
  mark.setScale(size * attacker.facing() * flip, size);
  // Strays up to 40 degrees either way from the skill's angle: hurtrot 30, facing -1 and a draw of
  // 0.75 give -30 + 60 - 40 = -10, before flip.
  mark.setRotation(float(attacker.facing() * skill.hurtrot + 80 * dice().real() - 40) * flip);
}

void XRUnderAttack(Attacker& attacker, CharacterBase& target, const SkillRecord&) {
  const float size = 2 * std::min(target.mWidth / 200, target.mHeight / 150);
  at(target, {0, target.mHeight / 2},
     {.frames = "XRUnderAttackExport_%03d.png",
      .count = 10,
      .each = 0.08,
      .anchor = {0.395f, 0.5f},
      .scale = {size * attacker.facing(), size},
      .sheet = "animateframes/XRUnderAttack"});
}

// A spark where the blow meets the body; each step of a combo strikes at a height of its own.
struct Spark {
  const char *name, *frames;
  int first, count;
  float height;
};
constexpr Spark kSparks[] = {
    {"onJianHitEffect1", "SwordUnderAttackNothing1Export_%03d.png", 4, 11, 110},
    {"onJianHitEffect2", "SwordUnderAttackNothing2Export_%03d.png", 10, 6, 90},
    {"onJianHitEffect3", "SwordUnderAttackNothing3Export_%03d.png", 17, 12, 110},
    {"onJianHitEffect4", "SwordUnderAttackNothing4Export_%03d.png", 23, 13, 180},
    {"onJianHitEffect5", "SwordUnderAttackNothing5Export_%03d.png", 29, 15, 110},
};

void showSpark(const Spark& spark, const Attacker& attacker, CharacterBase& target) {
  // The height of the blow seen from the target's feet. An attacker at 300 with a spark at 110
  // against a target at 200 gives 210; for a body 200 tall that is held to 160, within 0.2 and 0.8
  // of its height.
  const float up = attacker.getPosition().y + spark.height - target.getPositionY();
  const float tall = target.mHeight;
  // A quarter of the width off the middle, against the attacker's facing, which is the side he
  // strikes from when he faces the target.
  at(target, {-attacker.facing() * target.mWidth / 4, std::clamp(up, 0.2f * tall, 0.8f * tall)},
     {.frames = spark.frames,
      .first = spark.first,
      .count = spark.count,
      .scale = {2 * attacker.facing(), 2}});
}

// What an archer's blows leave about her.
struct Light {
  const char *name, *frames;
  int count;
  Vec2 ahead;
  float scale = 0.8f;
};
constexpr Light kLights[] = {
    {"onPlayerStandJianAttack1", "sword_light_1_%02d.png", 7, {50, 137}},
    {"onPlayerStandJianAttack2", "sword_light_2_%02d.png", 6, {165, 160}},
    {"onPlayerStandJianAttack3", "sword_light_3_%02d.png", 7, {70, 124}},
    {"onPlayerStandJianAttack4", "sword_light_4_%02d.png", 7, {30, 180}},
    {"onPlayerStandJianAttack5", "sword_light_5_%02d.png", 7, {40, 110}},
    {"onPlayerAirJianAttack1", "sword_light_air_1_%02d.png", 5, {40, 110}, 1},
    {"onPlayerAirJianAttack2", "sword_light_air_2_%02d.png", 6, {50, 110}, 1},
};

void showLight(const Light& light, Attacker& attacker) {
  const CharacterBase* c = asFighter(&attacker);
  // Strikers that aren't fighters, and fighters of another model, may have these names in their
  // tables too; they show nothing.
  if (!c || c->mModel.id != "3") return;
  beside(attacker, light.ahead,
         {.frames = light.frames, .count = light.count, .scale = {light.scale, light.scale}});
}

}  // namespace

// --- names for the tables

void addEffects() {
  // The entries keep a reference to the row, which is good after the return only because kSparks
  // lives as long as the program. The same goes for kLights below.
  for (const Spark& spark : kSparks)
    hitEffects().add(spark.name, [&spark](Attacker& attacker, CharacterBase& target, const SkillRecord&) {
      showSpark(spark, attacker, target);
    });
  for (const Light& light : kLights)
    hitEffects().add(light.name, [&light](Attacker& attacker, CharacterBase&, const SkillRecord&) {
      showLight(light, attacker);
    });
  hitEffects().add("onHurtBloodMark", onHurtBloodMark);
  hitEffects().add("XRUnderAttack", XRUnderAttack);
  // Tables may name these, but nothing is seen.
  for (const char* name : {"onPlayerAirJianAttack3", "onPlayerAirJianAttack4", "onPlayerAirJianAttack5",
                           "onHurtJianqiFront", "onHurtJianqiUp", "onHurtLight", "onHurtBloodSplash"})
    hitEffects().add(name, [](Attacker&, CharacterBase&, const SkillRecord&) {});

  // Plain function pointers, so the lambdas here may capture nothing. They adapt functions that
  // don't fit the type as they are, such as onDecorationLine with its second argument.
  const std::pair<const char*, void (*)(CharacterBase&)> ofOne[] = {
      {"onDestroy", onDestroy},
      {"onDieBlast", onDieBlast},
      {"onLandDust", onLandDust},
      {"onDoorDestory", onDoorDestory},
      {"onJumpUpDust", onJumpUpDust},
      {"onJumpLandDust", [](CharacterBase&) {}},
      {"onRunDust", onRunDust},
      {"onStopDust", onStopDust},
      {"onBigBoxLight", [](CharacterBase& c) { onBigBoxLight(c); }},
      {"onSmallBoxLight", [](CharacterBase& c) { onSmallBoxLight(c); }},
      {"onOpennedBoxEffect", [](CharacterBase& c) { onOpennedBoxEffect(c); }},
      {"onOpenningBoxEffect", [](CharacterBase& c) { onOpenningBoxEffect(c); }},
      {"onChampionLight", [](CharacterBase& c) { onChampionLight(c); }},
      {"onCommonLight", [](CharacterBase& c) { onCommonLight(c); }},
      {"onVictoryLight", [](CharacterBase& c) { onVictoryLight(c); }},
      {"onDecorationLine", [](CharacterBase& c) { onDecorationLine(c, {}); }},
      {"onDecorationStar", [](CharacterBase& c) { onDecorationStar(c); }},
  };
  for (const auto& [name, f] : ofOne) {
    // f is copied into both tables, since ofOne ends with this function.
    dieEffects().add(name, f);
    // In a list of hits they show on who strikes.
    hitEffects().add(name, [f](Attacker& attacker, CharacterBase&, const SkillRecord&) {
      // The target plays no part, and a striker that is no fighter shows nothing.
      if (CharacterBase* c = asFighter(&attacker)) f(*c);
    });
  }
}

}  // namespace game::Effect
