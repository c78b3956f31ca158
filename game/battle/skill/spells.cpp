// Lightning, ice and fire that are called rather than thrown, and the bursts that they leave. Much of it is
// only seen: the record's other functions do the harm.
#include <algorithm>
#include <numeric>

#include "engine/base/random.h"
#include "game/battle/skill/families.h"
#include "game/battle/skill/steps.h"
#include "game/core/nodeeffects.h"

namespace game::SkillBook {

using namespace engine;

namespace {

// Most pictures here are cut from this sheet; shows that need another one overwrite the field
// after the helper has filled it in.
constexpr const char* kSpells = "animateframes/spells";
enum Element { Ice = 1, Fire, Thunder };

// The pictures have the colour of their own element; who has another gives them his.
float hueOf(const CharacterBase& c, Element drawn) {
  // A fighter whose mAttr is 0 gets no shift and sees the pictures as they were drawn. For the
  // others only the difference is passed on: if his own angle equals that of the drawn element,
  // the result is 0 as well.
  return c.stats.mAttr == 0 ? 0 : c.getHueAngle() - Util::elementHue(drawn);
}

float upTo(double most) { return float(most * dice().real()); }

// Only x is mirrored by the way he faces, so the result suits play(c, …), which places a picture
// relative to him, and not a position in the field.
Vec2 handOf(const CharacterBase& c) {  // from his feet
  const Vec2 hand = c.getHiddenWeaponPosition();
  return {c.facing() * hand.x, hand.y};
}

// The node lives for after + over seconds and then removes itself. Its frames must still be there
// when the fade begins, so callers play them with stays set.
void fadeAway(Node& node, double after, double over) {
  node.run(sequence(delay(after), fadeOut(over), removeSelf()));
}

// A rectangle ahead that throws away from itself.
void sweep(CharacterBase& c, Vec2 middle, Size size, double when) {
  // The place is worked out when the blow falls, not when it is ordered, so the rectangle follows
  // him if he has moved or turned during the delay.
  later(c, when, [&c, middle, size] {
    HurtArea& area = onRectAttack(c, {.from = c.ahead(middle), .size = size});
    area.selfhurtdir = area.hitback = true;
  });
}

// --- a whirl of blades

void onTuboLuanWu(CharacterBase& c) { sweep(c, {150, 200}, {480, 400}, 0); }

// Leaves a trail of seven clouds, 110 apart from 110 to 770 ahead, one every 1/15 s, so the last
// appears after 0.4 s.
void onTuboDash(CharacterBase& c) {
  onTamerDashAttack(c);
  constexpr double kEach = 0.16;
  // Place and direction are fixed here for all seven, so the trail stays straight even if he moves
  // on or turns before the last cloud shows.
  for (int i = 1; i <= 7; ++i)
    c.doNextFrame(
        [&c, at = c.ahead({110.f * float(i), 0}), way = c.facing()] {
          // The frames take 7 * 0.16 = 1.12 s. The last one is held by stays, and the fade of 0.4
          // s starts just then.
          fadeAway(play(c.layer(), at, c.z(),
                        {.frames = "tubo_fog_%02d.png",
                         .count = 7,
                         .each = kEach,
                         .anchor = {0.5f, 0.2f},
                         .scale = {2 * way, 2},
                         .stays = true}),
                   7 * kEach, 0.4);
        },
        (i - 1) / 15.0);
}

// --- lightning

FrameShow lightning(const CharacterBase& c, const char* frames, int count, double each = 0.06) {
  // The base for every lightning picture: callers take the returned copy and change scale, anchor,
  // loop or sheet before they play it.
  return {.frames = frames, .count = count, .each = each, .hue = hueOf(c, Thunder), .sheet = kSpells};
}

// The anchor lies near the lower end of the picture, so turning or scaling a bolt keeps that end
// where it is placed. Its eight frames last 0.4 s.
FrameShow bolt(const CharacterBase& c) {
  FrameShow show = lightning(c, "big_lightning_%02d.png", 8, 0.05);
  show.sheet = "animateframes/big_lightning";
  show.anchor = {0.68f, 0.96f};
  return show;
}

// All round him, one after the other, each a bit larger or smaller.
void flashes(CharacterBase& c, Vec2 from, int count, float hue) {
  // The delays add up, with 0.03 s and a random bit between neighbours, so the flashes keep their
  // order but not an even beat.
  double when = 0;
  for (int i = 1; i <= count; ++i) {
    when += 0.03 + upTo(0.03);
    FrameShow flash = bolt(c);
    flash.hue = hue;
    // Each flash starts a quarter turn after the one before and strays by up to 60 degrees. Four
    // of them go once round, and the fifth begins again at 450, which is the same as 90.
    flash.rotation = 90.f * float(i) + upTo(60);
    flash.scale.x = flash.scale.y = 1 + upTo(0.2);
    // The show is copied into the callback, since the local one is gone by then. It is played on
    // the fighter, so from is an offset that moves along with him.
    c.doNextFrame([&c, from, flash] { play(c, from, 1, flash); }, when);
  }
}

// The large burst is mirrored through the sign of its x scale; the twelve flashes need no
// mirroring, as they point all round anyway.
void onLightningStrike(CharacterBase& c) {
  FrameShow burst = lightning(c, "lightning_allaround_%02d.png", 14, 0.065);
  burst.scale = {2 * c.facing(), 2};
  play(c, handOf(c), 1, burst);
  flashes(c, handOf(c), 12, hueOf(c, Thunder));
}

void onLightningCutSkillAttack(CharacterBase& c) {
  // Both ends of the line are the same point, so the area stays in one place for its 0.35 s.
  onLineAttack(c, {56, 96}, {56, 96}, 0.35, 120).hitback = true;
}

void onLightningBallSkillAttack(CharacterBase& c) {
  constexpr const char* kBall = "lightningball";
  sweep(c, {100, 100}, {400, 200}, 0.2);
  // The blow above is ordered on every call, but the picture is looked up by its name first. A
  // further hit within the 0.85 s that it plays would otherwise lay a second ball over the first.
  if (c.child(kBall)) return;
  FrameShow ball = lightning(c, "skill_10_%02d.png", 17, 0.05);
  ball.scale = {1.5f * c.facing(), 1.5f};
  play(c, {60 * c.facing(), 130}, 10, ball).setName(kBall);
}

// Loops, so it never ends by itself: whoever plays it must remove it or hang it on something that
// goes away.
FrameShow ballOf(const CharacterBase& c, float size) {
  FrameShow ball = lightning(c, "lightning_ball_%02d.png", 10, 0.05);
  ball.loop = true;
  ball.scale = {size, size};
  return ball;
}

// Runs while the ball is dying. Place, depth, layer and record are therefore taken from the ball,
// and the pictures go into its parent layer, where they outlast it.
void discharge(CharacterBase& c, const HurtArea& ball) {
  Node& layer = *ball.parent();
  const Vec2 at = ball.position();
  const int z = ball.z();
  FrameShow net = lightning(c, "lightning_network_%02d.png", 6);
  net.scale = {1.1f, 1.6f};
  // Three nets side by side, 100 apart and 80 above the landing point, make one wide web.
  for (const float x : {-100.f, 0.f, 100.f}) play(layer, at + Vec2{x, 80}, z, net);
  FrameShow point = lightning(c, "lightning_point_%02d.png", 6);
  point.anchor = {0.5f, 0};
  play(layer, at, z, point);
  // The falling bolt borrows the usual frames but is slowed from 0.05 to 0.06 s each, like the net
  // and the point, and stands on the middle of its lower edge.
  FrameShow fall = bolt(c);
  fall.each = 0.06;
  fall.anchor = {0.5f, 0};
  fall.scale.x = 0.8f * c.facing();
  play(layer, at - Vec2{0, 20}, z, fall);
  Sprite& ring = layer.addChild(Node::make<Sprite>("animateframes/lightning_ring.png"), z);
  ring.setPosition(at);
  ring.setScale(0.4f, 0.15f);  // it lies on the ground
  ring.run(sequence(scaleTo(0.25, 1.2f, 0.45f), removeSelf()));
  // Start and end are the same, so the burst stays where the ball landed, for 0.2 s.
  HurtAreaConfig burst = HurtArea::line(at, at, c, 0.2, 140, true);
  // The burst strikes with the record that the ball was thrown with; the thrower may have begun
  // another skill in the meantime.
  burst.skill = ball.skill;
  burst.hitback = true;
  spawn(std::move(burst));
}

// It grows in the hand, then falls and bursts where it lands; only the burst hurts.
void onLightningBallSkillAttackOld(CharacterBase& c) {
  const Vec2 hand = c.getHiddenWeaponPosition();
  // The picture in the hand starts at size 0, grows for 0.3 s and waits 0.4 s. It goes at 0.7 s,
  // just when the flying ball appears with the same final size of 1.5, so the two look like one.
  // Change these times together.
  play(c, handOf(c), 20, ballOf(c, 0)).run(sequence(scaleTo(0.3, 1.5f), delay(0.4), removeSelf()));
  later(c, 0.7, [&c, hand] {
    HurtAreaConfig config = HurtArea::physics(hand, {1000, -1000}, c, 40);
    config.sensor = true;
    HurtArea& ball = spawn(std::move(config));
    ball.setGravityScale(5);
    ball.checkGPoint = true;
    carry(ball, ballOf(c, 1.5f));
    ball.mDieCall = [](HurtArea& b) {
      // The thrower can be gone or fallen before the ball lands. Everything else comes from the
      // ball itself, so the callback captures nothing that could go stale.
      CharacterBase* thrower = asFighter(b.attacker.get());
      if (thrower && !thrower->isDead()) discharge(*thrower, b);
    };
  });
}

// --- ice

FrameShow ice(const CharacterBase& c, const char* frames, int first, int count) {
  // Takes the first frame as well as the count, because one strip can hold several phases, as that
  // of the cone does.
  return {
      .frames = frames, .first = first, .count = count, .each = 0.05, .hue = hueOf(c, Ice), .sheet = kSpells};
}

// Frames 0 to 3 are the falling cone and 4 to 9 the breaking one. The tilt of -45 is for flight to
// the right; callers multiply it by 1 or -1.
FrameShow cone(const CharacterBase& c, int first, int count) {
  FrameShow show = ice(c, "ice_cone_%02d.png", first, count);
  show.anchor = {0.5f, 0.05f};
  show.scale = {1.5f, 1.5f};
  show.rotation = -45;
  return show;
}

// Down from above the screen, from a point of the field. It hurts nobody.
void oneIceConeAttack(CharacterBase& c, Vec2 from, double when) {
  later(c, when, [&c, from] {
    HurtAreaConfig config = HurtArea::physics({}, {3000, -3000}, c, 30);
    // The start is a point of the field worked out beforehand, so it replaces the empty offset
    // given above.
    config.startpos = from;
    config.keepspeed = config.sensor = true;
    HurtArea& area = spawn(std::move(config));
    area.checkGPoint = true;
    FrameShow falling = cone(c, 0, 4);
    // Sideways and downward speed are equal, so the tilt of 45 degrees, mirrored with him, lies
    // along the flight.
    falling.rotation *= c.facing();
    carry(area, falling);
    area.mDieCall = [](HurtArea& a) {
      CharacterBase* caster = asFighter(a.attacker.get());
      if (!caster || caster->isDead()) return;
      // The direction is read from the cone's own speed, since the caster may have turned while it
      // fell.
      const float way = a.speed.x < 0 ? -1.f : 1.f;
      // The height is that of the ground line, not of the cone, so that the splinters and the
      // blast stand on the ground.
      const Vec2 at{a.x(), a.getGroundPos()};
      FrameShow broken = cone(*caster, 4, 6);
      broken.rotation *= way;
      play(*a.parent(), at, a.z(), broken);
      FrameShow blast = ice(*caster, "ice_blast_%02d.png", 0, 16);
      blast.anchor = {0.5f, 0.3f};
      blast.scale.x = way;
      play(*a.parent(), at, a.z(), blast);
    };
  });
}

void onIceConeAttack(CharacterBase& c) {
  constexpr int kCones = 9;
  const float f = c.facing();
  // The row begins 300 outside the screen edge at his back, level with the top of the screen, and
  // runs on the way he looks. A cone moves as far across as down, which carries it into view.
  const Vec2 start = field().fromScreen({c.isRight() ? -300 : kScreen.width + 300, kScreen.height});
  std::array<int, kCones> order;
  // The nine places are shuffled, so that each is used exactly once but the cones do not come down
  // in a row.
  std::iota(order.begin(), order.end(), 0);
  for (int i = kCones - 1; i > 0; --i) std::swap(order[size_t(i)], order[size_t(dice().whole(0, i))]);
  double when = 0;
  for (const int i : order) {
    // Places are 110 apart and each is shifted by at most 25 either way, so neighbours keep at
    // least 60 between them. The height varies by up to 100 up or down.
    const Vec2 from = start + Vec2{f * (110 * float(i) + upTo(50) - 25), upTo(200) - 100};
    oneIceConeAttack(c, from, when);
    when += 0.05 + upTo(0.1);
  }
}

// All along the lower edge of the screen, nearer than everybody.
void onIcePillarAttack(CharacterBase& c) {
  if (!field().mainLayer()) return;
  for (int i = 0; i < 15; ++i) {
    // Counted from the edge at his back: the first pillar is within 20 of it and the fifteenth
    // 1190 to 1210 away.
    const float f = c.facing(), along = 85 * float(i) + upTo(20);
    const Vec2 at{c.isRight() ? along : kScreen.width - along, -30 - upTo(20)};
    FrameShow pillar = ice(c, "ice_pillar_%02d.png", 0, 4), grains = ice(c, "ice_particle_%02d.png", 0, 14);
    const float size = 1 + upTo(0.5);
    // Pillar and grains share size and tilt, so the grains fit the pillar that they belong to.
    pillar.scale = grains.scale = {f * size, size};
    pillar.rotation = grains.rotation = f * (10 + upTo(50));
    pillar.anchor = {0.518f, 0.071f};
    pillar.stays = true;
    grains.anchor = {0.5f, 0.3f};
    // Everything is captured by value, and neither picture depends on the caster any more. Depth
    // falls by one with each pillar, so earlier ones stand before later ones.
    c.doNextFrame(
        [at, pillar, grains, z = 1000 - i] {
          // Asked for again, because a pillar may appear as late as 0.44 s after the check above
          // and the layer may have gone by then.
          Node* screen = field().mainLayer();
          if (!screen) return;
          // The four frames are over after 0.2 s; stays keeps the full pillar until the fade
          // begins at 0.7 s.
          fadeAway(play(*screen, at, z, pillar), 0.7, 0.5);
          play(*screen, at, z - 1, grains);
        },
        i * 0.03 + upTo(0.02));
  }
}

// --- fire

void onFireBurnAttack(CharacterBase& c) {
  // The strip holds two pictures: frames 14 to 24 are the flame on the ground, and 0 to 12 are
  // played higher up from the same settings.
  FrameShow flame{.frames = "fire_up_%02d.png",
                  .first = 14,
                  .count = 11,
                  .each = 0.08,
                  .anchor = {0.5f, 0.05f},
                  .scale = {1.5f * c.facing(), 1.5f},
                  .hue = hueOf(c, Fire),
                  .sheet = "animateframes/fire_pillar"};
  play(c, {handOf(c).x, 0}, -1, flame);
  flame.first = 0, flame.count = 13;
  play(c, handOf(c) + Vec2{0, 100}, -1, flame);                // sparks and tongues that fly off it
  flashes(c, handOf(c) - Vec2{0, 50}, 8, hueOf(c, Fire) - 4);  // embers, not thunder
}

// The show is given without a hue, so these two bursts do not take on the caster's colour.
void blast(CharacterBase& c, const char* frames, int count, double each) {
  Effect::beside(c, {0, 20},
                 {.frames = frames,
                  .count = count,
                  .each = each,
                  .anchor = {0.5f, 0.2f},
                  .sheet = "animateframes/fire_pillar"});
}

void onFireBlastAttack(CharacterBase& c) { blast(c, "fireball_blast_%02d.png", 8, 0.09); }
void onIronEggBlastAttack(CharacterBase& c) { blast(c, "ironegg_blast_%02d.png", 13, 0.08); }

}  // namespace

// The spells are local to this file, so this table is how they are reached from outside. A new
// spell needs a row here.
void addSpells() {
  constexpr struct {
    const char* name;
    void (*f)(CharacterBase&);
  } kAll[] = {{"onTuboLuanWu", onTuboLuanWu},
              {"onTuboDash", onTuboDash},
              {"onLightningStrike", onLightningStrike},
              {"onLightningCutSkillAttack", onLightningCutSkillAttack},
              {"onLightningBallSkillAttack", onLightningBallSkillAttack},
              {"onLightningBallSkillAttackOld", onLightningBallSkillAttackOld},
              {"onIceConeAttack", onIceConeAttack},
              {"onIcePillarAttack", onIcePillarAttack},
              {"onFireBurnAttack", onFireBurnAttack},
              {"onFireBlastAttack", onFireBlastAttack},
              {"onIronEggBlastAttack", onIronEggBlastAttack}};
  for (const auto& [name, f] : kAll) addFighter(name, f);
}

}  // namespace game::SkillBook
