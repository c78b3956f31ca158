// What doesn't simply fly straight on: darts in a fan, arrows one after the other, a knife and a wheel that
// come back to the hand, flames that seek whom they are meant for.
#include <cmath>

#include "engine/base/random.h"
#include "engine/figure/figure.h"
#include "game/battle/skill/families.h"
#include "game/battle/skill/steps.h"

namespace game::SkillBook {

using namespace engine;

namespace {

// --- darts

// So many degrees below straight ahead.
void throwFan(CharacterBase& c, std::initializer_list<double> below) {
  for (const double angle : below) oneDartAttack(c, angle);
}

void onTuboArrowInAir(CharacterBase& c) {
  throwFan(c, {70, 60, 50, 40, 30});
  c.doNextFrame([] { field().shakeScene(0.5, 5); }, 0.4);
}

// --- straight on

void onTuboArrowAttack(CharacterBase& c) {
  onArrowAttack(c);
  for (const double when : {0.15, 0.3}) later(c, when, [&c] { onArrowAttack(c); });
}

void onThrowDaggerAttack(CharacterBase& c) {
  HurtAreaConfig dagger = HurtArea::physics(c.getHiddenWeaponPosition(), {1400, 0}, c, 30, 1.5);
  dagger.keepspeed = dagger.oncehurt = dagger.hitfly = true;
  HurtArea& area = spawn(std::move(dagger));
  carry(area, "weapon/tail.png").setX(-40 * c.facing());
  carry(area, "weapon/dagger.png", true);
}

// --- what comes back

// As far out as the record reaches, then back to the hand, or so far beside it.
HurtArea& throwOut(CharacterBase& c, Vec2 beside, double life) {
  const Vec2 hand = c.getHiddenWeaponPosition(), far{float(c.mSkill->hxend / 0.74), hand.y};
  HurtArea& thrown = onBezierAttack(c, hand, far, far, hand + beside, life, 90);
  if (Figure* body = c.look.mAni) {  // which is empty meanwhile
    body->setSlotVisible("weapon_1", false);
    thrown.mDieCall = [body = Weak<Figure>(body)](HurtArea&) {
      if (body) body->setSlotVisible("weapon_1", true);
    };
  }
  return thrown;
}

void onTuboThrowKnife(CharacterBase& c) {
  HurtArea& knife = throwOut(c, {-60, -60}, 0.9);
  // Once on its way out, once on its way back, however often it touches whom it pushes before it.
  knife.doNextFrame([&knife] { knife.mHurtSet.clear(); }, knife.mLife / 2);
  for (const char* picture : {"animateframes/tubo_knife_light.png", "weapon/wuqi01.png"})
    carry(knife, picture).run(rotateBy(1, 1000 * c.facing()));
}

// The record strikes once for each way.
void onArrowReturnAttack(CharacterBase& c) {
  onArrowAttack(c);
  later(c, 0.5, [&c] {
    const Vec2 hand = c.ahead(c.getHiddenWeaponPosition());
    Sprite& arrow = c.layer().addChild(Node::make<Sprite>("weapon/arrow.png"), int(1000 - c.getGroundPos()));
    arrow.setScaleX(-c.facing());
    arrow.setPosition(hand + Vec2{900 * c.facing(), 0});
    arrow.run(sequence(moveTo(0.6, hand), removeSelf()));
  });
}

void onFlyWheelAttack(CharacterBase& c) {
  const float hand = c.getHiddenWeaponPosition().y, out = c.facing();
  HurtArea& wheel = throwOut(c, {}, 0.7);
  carry(wheel, {.frames = "fly_wheel_%02d.png", .count = 5, .each = 0.07, .sheet = "animateframes/spells"});
  carry(wheel, "weapon/wheel.png").run(rotateBy(1, 2800 * out));
  const auto mill = [&wheel, hand, out] {
    const float way = wheel.mLifeCount < wheel.mLife / 2 ? out : -out;
    play(*wheel.parent(), wheel.position() - Vec2{0, hand}, wheel.z(),
         {.frames = "wheel_dust_%02d.png",
          .count = 7,
          .each = 0.05,
          .anchor = {0.5f, 0.133f},
          .scale = {1.6f * way, 1.6f}});
    wheel.mHurtSet.clear();
  };
  wheel.run(repeat(11, sequence(call(mill), delay(0.065))));
}

void onDrapSkullAttack(CharacterBase& c, CharacterBase& target) {
  seek(c, target, 2 + dice().whole(1, 4), 0.5,
       {.frames = "ghost_fire_%02d.png", .count = 7, .each = 0.08, .anchor = {59.f / 140, 52.f / 185}});
}

}  // namespace

void seek(CharacterBase& c, CharacterBase& target, int flames, double stay, FrameShow fire,
          const FrameShow& burst) {
  fire.loop = true;
  fire.rotation = -90;  // drawn with its tip up, which trails behind
  const Vec2 middle = c.getPosition() + Vec2{0, c.mHeight / 2};
  const double ahead = c.isRight() ? 0 : 180;
  for (int i = 0; i < flames; ++i) {
    const double around = (ahead + 360.0 / flames * i) * M_PI / 180;
    const Vec2 from = middle + Vec2{float(120 * std::cos(around)), float(120 * std::sin(around))};
    HurtAreaConfig config = HurtArea::follow(from, 240 + 20 * dice().real(), ahead, c, target, 30, 5, 20);
    if (!c.mSkillList.empty()) config.skill = c.mSkillList.front();
    config.stay = stay += 0.5 * dice().real();
    config.oncehurt = config.hitfly = true;
    HurtArea& flame = spawn(std::move(config));
    flame.setGroundArea(field().limitAreaEndY);  // finds him in every lane
    carry(flame, fire);
    flame.mDieCall = [fire, burst](HurtArea& f) {
      if (f.mHitTarget) {
        if (!burst.frames.empty()) play(*f.parent(), f.position(), int(1200 - f.y()), burst);
        return;
      }
      FrameShow last = fire;
      last.rotation += f.rotation();
      play(*f.parent(), f.position(), f.z(), last).run(sequence(fadeOut(0.5), removeSelf()));
    };
  }
}

void addMissiles() {
  addFighter("onDart3Attack", [](CharacterBase& c) { throwFan(c, {0, 30, -30}); });
  addFighter("onDart5Attack", [](CharacterBase& c) { throwFan(c, {0, -15, -30, -45, -60}); });
  addFighter("onTuboArrowInAir", onTuboArrowInAir);
  addFighter("onTuboArrowAttack", onTuboArrowAttack);
  addFighter("onThrowDaggerAttack", onThrowDaggerAttack);
  addFighter("onTuboThrowKnife", onTuboThrowKnife);
  addFighter("onArrowReturnAttack", onArrowReturnAttack);
  addFighter("onFlyWheelAttack", onFlyWheelAttack);
  addAimed("onDrapSkullAttack", onDrapSkullAttack);
}

}  // namespace game::SkillBook
