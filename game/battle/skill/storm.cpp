// The thunderstorm of time-limited maps: a mark on the ground, then a bolt from the sky.
#include "engine/base/random.h"
#include "game/battle/fighter/effects.h"
#include "game/battle/skill/spawn.h"
#include "game/core/audio.h"

namespace game::SkillBook {

using namespace engine;

namespace {

void showBlast(Node& layer, Vec2 at) {
  audio::playSound("sound/s/lei");
  play(layer, at, int(at.y),
       {.frames = "ele_blast_%02d.png",
        .count = 12,
        .each = 0.08,
        .anchor = {0.5f, 0.06f},
        .sheet = "animateframes/ele_blast"});
  // Two bolts on the same spot, one full and one half size, each mirrored at random so that
  // repeated strikes look different.
  for (const float size : {1.f, 0.5f})
    play(layer, at, int(1000 - at.y),
         {.frames = "big_lightning_%02d.png",
          .count = 8,
          .each = 0.05,
          .anchor = {0.68f, 0.96f},
          .scale = {dice().real() < 0.5 ? size : -size, size},
          .rotation = 180,
          .sheet = "animateframes/big_lightning"});
}

}  // namespace

void onEleAttack(CharacterBase& attacker) {
  // The blow takes the first record of the list; with an empty list the present one stays.
  if (!attacker.mSkillList.empty()) attacker.mSkill = attacker.mSkillList.front();
  const Vec2 spot = somewhere();
  Sprite& mark = addMark(attacker.layer(), spot, "weapon/target_gold.png");
  mark.setOpacity(229.5);
  mark.setScale(0.2f);
  // The mark grows for 1.46 s and lasts 2.96 s in all. The bolt comes at 1.5 s, just after it has
  // reached full size, so a change here must keep to the delay below.
  mark.run(sequence(scaleTo(1.46, 1.4f), delay(1.5), removeSelf()));
  attacker.doNextFrame(
      [&attacker, spot, mark = Weak<Node>(mark)] {
        HurtAreaConfig config = HurtArea::physics({}, {0, -2500}, attacker, 100, 1);
        // From 150 above the spot at a speed of 2500, the fall takes about 0.06 s.
        config.startpos = spot + Vec2{0, 150};
        config.keepspeed = config.oncehurt = true;
        HurtArea& bolt = spawn(std::move(config));
        bolt.checkGPoint = true;
        // The ground line is that of the marked spot, not of the attacker, so the bolt ends there
        // and the blast is drawn there.
        bolt.setGroundPos(spot.y);
        bolt.setGroundArea(100);
        bolt.area = mark;
        bolt.mDieCall = [](HurtArea& b) { showBlast(*b.parent(), {b.x(), b.getGroundPos()}); };
      },
      1.5);
}

}  // namespace game::SkillBook
