// What bosses do: a swing is one path in time with its animation; the rest they throw, call up, or draw their
// foes into. The fire of lamps and the champion of two weapons have files of their own.
#include "engine/base/random.h"
#include "game/battle/skill/families.h"
#include "game/battle/skill/steps.h"
#include "game/core/audio.h"

namespace game::SkillBook {

using namespace engine;

namespace {

// These swings need no function of their own: addBosses() hands the whole table to addPaths(),
// which gets the skill name and the path from each row.
constexpr PathRow kPaths[] = {
    {"onChuidiAttack", line({180, 150}, {180, 1}, 0.15, 120)},
    {"ztNormalAttack", line({0, 120}, {150, 120}, 0.1, 100)},
    {"klNormalAttack", curve({144, 299}, {210, 240}, {260, 170}, {340, 0}, 0.12, 150)},
    {"klSkillAttack2", curve({210, 100}, {210, 100}, {270, 0}, {270, 0}, 0.15, 130)},
    {"xnzNormalAttack", curve({129, 76}, {203, 135}, {230, 183}, {145, 227}, 0.12, 80)},
    {"fcqNormalAttack", curve({120, 90}, {280, 90}, {310, 90}, {120, 90}, 0.12, 80)},
    {"abuNormalAttack", curve({170, 270}, {220, 200}, {210, 100}, {140, 25}, 0.12, 100)},
};

// Something comes out of the ground, or down on it, about where the target stands. That shows before it
// strikes three times.
void spout(CharacterBase& c, CharacterBase& target, const Ink& ink, int plays, double after) {
  // Up to 50 to either side and 20 in depth. It is drawn once, so that the blows and the picture
  // share one place.
  const Vec2 at = underfoot(target) + Vec2{float(dice().whole(-50, 50)), float(dice().whole(-20, 20))};
  strikeAgain(c, {.from = at, .to = at + Vec2{0, 10}, .size = {360, 100}, .ground = at.y}, {3, 0.3, after});
  // Each play starts when the one before has shown its frames. For frames 0 to 6 at 0.08 s that is
  // 7 * 0.08, so the second play starts after 0.56 s.
  for (int i = 0; i < plays; ++i)
    later(c, i * ink.each * (ink.last - ink.first + 1), [&c, ink, at] { drawAt(c, ink, at); });
}

// He lets go of whom it holds when he is interrupted.
void endWithCast(HurtArea& area, CharacterBase& boss) {
  // The area can be gone before the cast ends. The callback holds a bare reference to it, which is
  // why it is wrapped with the area as its guard.
  boss.states.cast().atEnd(guarded(area, [&area] { area.die(); }));
}

// Whom he draws to himself comes nearer for as long as the area lives.
void pull(HurtArea& area, CharacterBase& boss, std::vector<Weak<CharacterBase>> whom) {
  for (const auto& who : whom)
    if (who) who->motion.yinli = boss;
  endWithCast(area, boss);
  // The callback takes the list over, so that just those who were bound are let go. It must come
  // after the loop above, which still reads the list; the weak references are tested again because
  // someone may have vanished meanwhile.
  area.mDieCall = [whom = std::move(whom)](HurtArea&) {
    for (const auto& who : whom)
      if (who) who->motion.yinli = nullptr;
  };
}

// --- the machine: three shots, one in each lane of the field

void onDandaoAttack(CharacterBase& c, Vec2 from) {
  HurtAreaConfig shot = HurtArea::physics({}, {1000, 0}, c, 60, 2);
  // Takes the place of the empty offset given above: the caller has already worked out where in
  // the lane the shot begins.
  shot.startpos = from;
  HurtArea& area = spawn(std::move(shot));
  area.setGroundPos(from.y);
  carry(area, {.frames = "RobotAttack2OutE_%03d.png", .count = 4, .scale = {1.2f, 1.2f}}).setY(40);
}

void onShuangdaoAttack(CharacterBase& c) {
  const Field& f = field();
  // The lanes lie at a tenth, a half and nine tenths of the field's depth. With limits of 0 and
  // 300 the shots would run at 30, 150 and 270.
  for (const float lane : {0.1f, 0.5f, 0.9f})
    onDandaoAttack(c, {underfoot(c, 20).x, f.limitAreaBeginY + lane * (f.limitAreaEndY - f.limitAreaBeginY)});
}

// --- arrows rain round the target

void onJianyuAttack(CharacterBase& c, CharacterBase& target) {
  // Offsets from the target, one arrow for each. The first lands where the target stood, the
  // others scatter about it.
  static constexpr Vec2 kPlaces[] = {{0, 0},   {-150, 0}, {10, 0},  {25, 80}, {15, -40},
                                     {65, 10}, {5, 130},  {71, 30}, {5, -50}};
  later(c, target, 0.4, [&c](CharacterBase& target) {
    // Read after the wait of 0.4 s and then kept for the whole rain, so a target that walks on
    // afterwards leaves the arrows behind.
    const Vec2 middle = underfoot(target);
    const float side = middle.x > c.getPositionX() ? -1.f : 1.f;  // they come from behind him
    double when = 0.4;
    // The time is raised before it is used: the first arrow is due after 0.45 s, the ninth after
    // 0.85 s. The landing place is worked out now and caught by value.
    for (const Vec2 place : kPlaces)
      later(c, when += 0.05, [&c, at = field().nearest(middle + place), side] {
        Sprite& mark = addMark(c.layer(), at);
        mark.setScale(0.9f);
        mark.setOpacity(229.5);
        // The arrow starts 1000 above its mark and 80 to 100 to the side, so the mark is on the
        // ground before the arrow comes down.
        const Vec2 from = at + Vec2{side * float(dice().whole(80, 100)), 1000};
        applyPosArrow(c, from, at, 0.6).area = mark;
      });
  });
}

// --- one who seizes

void ztSkillAttack1(CharacterBase& c) {
  // The first strike of the cast is the grip further down; those after it are plain swings.
  if (countHit(c) > 1) {
    onBezierAttack(c, {180, 266}, {240, 196}, {206, 90}, {140, 35}, 0.12, 80);
    return;
  }
  HurtArea& grip = onLineAttack(c, {140, 120}, {140, 120}, 0.4, 110);
  grip.isCatch = true;
  // Without this the grip would live out its 0.4 s even when the cast has been broken off.
  endWithCast(grip, c);
}

void ztSkillAttack2(CharacterBase& c, CharacterBase& target) {
  spout(c, target, {"ZTSkill1Export_%03d.png", 1, 29, 0.06, {0.5f, 0.15f}, -1}, 1, 0.5);
}

void ztSkillAttack3(CharacterBase& c, CharacterBase& target) {
  if (countHit(c) > 1) {
    onLineAttack(c, {0, 120}, {0, 120}, 0.2, 160);
    return;
  }
  HurtArea& area = onLineAttack(c, {100, 120}, {100, 120}, 1, 110);
  // The first strike is there to carry the pull for a second. The blows come with the strikes
  // after it.
  area.noHurt = true;
  // If the target is globalRole() as well, the pull is set twice and cleared twice, which changes
  // nothing.
  pull(area, c, {target, globalRole()});
}

// --- one who sweeps through all lanes, and never comes alone

void klSkillAttack1(CharacterBase& c) {
  constexpr double kDrift = 6;
  // Asked once and kept, since three decisions below depend on the same number.
  const int hit = countHit(c);
  // Set up with the first strike, so that a cast broken off halfway does not leave him drifting.
  if (hit == 1) c.states.cast().atEnd([&c] { c.motion.vGround = 0; });
  // Odd strikes turn the drift round. From rest, strike 1 gives 6, strike 3 gives -6, strike 5
  // gives 6 again; even strikes leave it alone.
  if (hit % 2 == 1) c.motion.vGround = c.motion.vGround == kDrift ? -kDrift : kDrift;
  // The ninth strike has just turned the drift once more, and this ends it a tenth of a second
  // later.
  if (hit >= 9) c.doNextFrame([&c] { c.motion.vGround = 0; }, 0.1);
  HurtAreaConfig sweep = HurtArea::line({0, 120}, {0, 120}, c, 0.1, 0);
  // A wide box set by hand takes the place of the size 0 passed above.
  sweep.rect = Size{640, 240};
  spawn(std::move(sweep));
}

void klSkillAttack3(CharacterBase& c) {
  // Static, because the delayed calls below keep references to these rows after the function has
  // returned.
  static constexpr struct {
    const char* enemy;
    Vec2 place;
  } kCalled[] = {{"2011", {50, 120}},
                 {"2011", {-20, -80}},
                 {"2012", {-150, 60}},
                 {"2012", {-100, -50}},
                 {"2011", {-120, 0}}};
  // Tested once for the whole group and not for each call: with five followers listed, all five
  // rows are still called.
  if (field().mIsTrain || c.callees().size() >= 6) return;
  double when = 0;
  for (const auto& called : kCalled)
    c.doNextFrame(
        [&c, &called] {
          // The calls are spread over a quarter of a second, and he may die between two of them.
          // Where he stands is also read anew for each.
          if (!c.isDead())
            c.callEnemy(called.enemy,
                        field().nearest(underfoot(c, called.place.x) + Vec2{0, called.place.y}));
        },
        when += 0.05);
}

// --- one with poisoned knives

void xnzSkillAttack1(CharacterBase& c) {
  HurtAreaConfig blade = HurtArea::physics({100, 120}, {1400, 0}, c, 0.5, 3);
  blade.oncehurt = blade.hitfly = true;
  HurtArea& area = spawn(std::move(blade));
  area.setGroundPos(c.getGroundPos() - 1);
  carry(area, {.frames = "DuDaoBladeExport_%03d.png",
               .count = 4,
               .each = 0.05,
               .anchor = {0.84f, 0.5f},
               .scale = {1.5f, 1.5f},
               .backwards = true});
}

// Five times blades shoot out of the ground where the target stands just then.
void xnzSkillAttack2(CharacterBase& c, CharacterBase& target) {
  // Static, so that the delayed lambdas can use it without catching it.
  static constexpr Ink kSpike{
      "FeiDaoTuCiEffectExport_%03d.png", 0, 19, 0.05, {0.5f, 0.0775f}, -1, Ink::Fixed, {}, 1.8f};
  // The waves come after 0, 0.8, 1.6, 2.4 and 3.2 s. Each looks up the target afresh, shows the
  // spikes there, and strikes that same spot 0.6 s later, which leaves time to step off it.
  for (int i = 0; i < 5; ++i)
    later(c, target, 0.8 * i, [&c](CharacterBase& target) {
      const Vec2 at = underfoot(target);
      drawAt(c, kSpike, at);
      later(c, 0.6, [&c, at] {
        // The closing true goes with points that are already places on the field and not offsets
        // from him.
        onLineAttack(c, at + Vec2{0, 120}, {at.x, 730}, 0.3, 10, true).setGroundPos(at.y + 4);
      });
    });
}

// A whirlwind walks after the target.
void xnzSkillAttack3(CharacterBase& c, CharacterBase& target) {
  HurtAreaConfig config = HurtArea::groundFollow(underfoot(c), 240, c, target, 30, 5);
  config.stay = 0.2;
  // With an empty list the skill that groundFollow() put into the config stays as it is.
  if (!c.mSkillList.empty()) config.skill = c.mSkillList.front();
  HurtArea& wind = spawn(std::move(config));
  // The wind itself does no harm. The short blows that updateBack sends out do.
  wind.noHurt = wind.mUpdateGpos = true;
  wind.followSpeedX = 5, wind.followSpeedY = 4;
  wind.uTotalCount = 1;
  // The wind holds this callback itself, so the reference to it lasts as long as the callback
  // does.
  wind.updateBack = [&wind] {
    const Vec2 at = wind.position();
    HurtAreaConfig blow = HurtArea::line(at, at + Vec2{0, 100}, *wind.attacker, 0.05, 100, true);
    // The blow takes its skill from the wind, as the caster may have gone on to another by then.
    blow.skill = wind.skill;
    HurtArea& area = spawn(std::move(blow));
    area.setGroundPos(at.y);
    area.setGroundArea(50);
    audio::playSound("sound/s/7183170");
  };
  carry(wind,
        {.frames = "HuFengEffectLoop_%03d.png", .count = 5, .anchor = {0.5f, 0.149f}, .scale = {1.5f, 1.5f}});
}

// --- the scholar, at whose word the weather turns

void fcqSkillAttack2(CharacterBase& c) {
  constexpr Ink kStart{
      "BingXiStartExport_%03d.png", 1, 5, 0.08, {0.859375f, 0.5f}, 1000, Ink::Behind, {170, 114}, 1.8f};
  constexpr Ink kLoop{
      "BingXiLoopExport_%03d.png", 0, 5, 0.08, {0.859375f, 0.5f}, 1000, Ink::Behind, {}, 1.8f};
  constexpr Ink kEnd{"BingXiEndExport_%03d.png", 0, 2, 0.08, {0.859375f, 0.5f}, 1000, Ink::Behind, {}, 1.8f};
  constexpr Ink kBreath[] = {kStart, kLoop, kLoop, kEnd};
  onLineAttack(c, {230, 120}, {500, 120}, 0.12, 100);
  // Strikes 1, 5, 9 and so on start the breath; those between only hurt. The chain is 5 + 6 + 6 +
  // 3 = 20 frames at 0.08 s, so it shows for 1.6 s.
  if (countHit(c) % 4 == 1) drawInTurn(c, kBreath);
}

// Lightning, from near to far.
void fcqSkillAttack3(CharacterBase& c) {
  constexpr float kSizes[] = {1.5f, 1.6f, 1.8f, 2};
  for (int i = 0; i < 4; ++i) {
    // 360, 540, 720 and 900 from him. All four are fixed when the cast strikes, so the row stays
    // straight if he turns or moves while it runs. Only the pictures grow along it; the struck box
    // stays the same.
    const Vec2 at = underfoot(c, 360 + 180 * float(i));
    later(c, 0.2 * i, [&c, at, size = kSizes[i]] {
      onRectAttack(c, {.from = at + Vec2{0, 60}, .size = {150, 120}, .ground = at.y}).selfhurtdir = true;
      drawAt(c, {"LeiJiEffectExport_%03d.png", 0, 11, 0.08, {0.565f, 0.17f}, 998, Ink::Ahead, {}, size}, at);
    });
  }
}

void fcqSkillAttack4(CharacterBase& c, CharacterBase& target) {
  spout(c, target, {"YanYuEffectLoop_%03d.png", 0, 6, 0.08, {0.5f, 0.336f}, -1, Ink::Fixed, {}, 1.8f}, 2,
        0.4);
}

// --- the one-eyed

constexpr Ink kDust{
    "ABuAttack3RockStopExport_%03d.png", 0, 5, 0.08, {0.5f, 0.3f}, 1000, Ink::Fixed, {}, 1.2f};

// Draws her in for as long as he roars; then the ground shakes under all who stand on it.
void abuSkillAttack1(CharacterBase& c, CharacterBase& target) {
  constexpr const char* kPull = "abuSkillAttack1";
  const std::string& now = c.look.current();
  // One skill serves two clips: the roar, which pulls, and the stamp after it, which strikes.
  if (now == "gongji_1-2") {
    const std::vector<HurtArea*> pulls = areasOf(c, kPull);
    if (!pulls.empty()) {
      // A pull that still lives gets its count put back to zero instead of a second one being laid
      // over it. So it lasts while strikes follow each other within its half second, and runs out
      // soon after the last.
      pulls.back()->mLifeCount = 0;
      return;
    }
    HurtArea& area = onLineAttack(c, {0, 0}, {0, 10}, 0.5, 10);
    area.setName(kPull);
    area.oncehurt = true;
    pull(area, c, {target});
  } else if (now == "gongji_1-3") {
    field().shakeScene(0.2, 20);
    // Measured from the middle of the screen and not from him, so the quake covers what is in
    // view.
    const float middle = field().fromScreen({kScreen.width / 2, 0}).x;
    // Eight puffs of dust, 160 apart, from 560 on one side to 560 on the other.
    for (float beside = -560; beside <= 560; beside += 160)
      drawAt(c, kDust, {middle + beside, c.getGroundPos()});
    onRectAttack(c, {.from = {middle, 10}, .to = {middle, 380}, .size = {kScreen.width, 20}}).flyNoHurt =
        true;
  }
}

// Runs to the end of the field and back again.
void abuSkillAttack2(CharacterBase& c) {
  // Once he has turned, this no longer holds until he reaches the other end, so each arrival turns
  // him once.
  if (endOfField(c) == c.facing()) {
    c.setRight(!c.isRight());
    // Asked only when he turns, so it counts turns and not strikes: the first sends him back, the
    // second ends the run.
    if (countHit(c) == 2) {
      c.motion.stopKeepMove();
      const std::string last = c.mSkill->endani;
      if (c.look.has(last)) {
        c.look.playAnimation(last, false);
      } else {
        // There is no closing clip to lead him out of the run, so the pose is reset and the state
        // changed by hand.
        c.look.setToSetupPose();
        c.states.doEvent(Do::stay);
      }
    }
  }
  onLineAttack(c, {100, 150}, {110, 150}, 0.1, 150);
}

void abuSkillAttack3(CharacterBase& c, CharacterBase& target) {
  // Read as he throws. The rock, its dust and its blow all keep to this place, even if the target
  // walks off.
  const Vec2 to = underfoot(target);
  HurtArea& rock = lob(c, {224, 384}, to, float(200 + 50 * dice().real()), 45);
  rock.hitdie = true;
  rock.onCreateHurtIndep();
  rock.setGroundPos(to.y);
  carry(rock, {.frames = "ABuAttack3RockLoopExport_%03d.png", .count = 5, .scale = {1.4f, 1.4f}});
  // The rock can come down after he is gone, and the callback draws and strikes through him, so it
  // is guarded by him.
  rock.groundCall = guarded(c, [&c, to] {
    audio::playSound("sound/s/20010");
    drawAt(c, kDust, to);
    onRectAttack(c, {.from = to, .to = to + Vec2{0, 10}, .size = {300, 180}, .ground = to.y});
  });
  rock.mDieCall = [](HurtArea& a) {
    // A rock that meets only the ground leaves no shards; groundCall has raised the dust for it.
    if (a.mHitTarget || a.mIsHitDie)
      play(*a.parent(), a.position(), int(1000 - a.getGroundPos()),
           {.frames = "stone_crack_%02d.png",
            .count = 10,
            .each = 0.08,
            .anchor = {0.496f, 0.489f},
            .scale = {1, a.mIsHitDie ? 1.f : -1.f}});
  };
}

// A wave of sand runs along the ground.
void abuSkillAttack5(CharacterBase& c) {
  const FrameShow wave{.frames = "ABuAttack5LoopExport_%03d.png",
                       .count = 4,
                       .anchor = {0.558f, 0.333f},
                       .scale = {1.5f, 1.5f}};
  HurtArea& area =
      onLineAttack(c, underfoot(c, 110) + Vec2{0, 100}, underfoot(c, 1000) + Vec2{0, 100}, 1.5, 100, true);
  // The area runs 100 above the ground, so the picture is let down by the same 100 to run along
  // it.
  carry(area, wave).setY(-100);
  // Facing is caught at the start, because he may have turned before the wave ends. The picture
  // data is caught by value, as the local is gone by then.
  area.mDieCall = [wave, f = c.facing()](HurtArea& a) {
    FrameShow end = wave;
    end.frames = "ABuAttack5EndExport_%03d.png";
    end.count = 8;
    end.scale.x *= f;
    play(*a.parent(), {a.x(), a.getGroundPos()}, a.z(), end);
  };
}

}  // namespace

// addFighter() takes handlers that need nothing but him, addAimed() those that are given a target
// too. A handler's parameters decide which of the two it goes to.
void addBosses() {
  addPaths(kPaths);
  addFighter("onGouAttack", [](CharacterBase&) {});  // his hook only hangs there
  addFighter("onShuangdaoAttack", onShuangdaoAttack);
  addAimed("onJianyuAttack", onJianyuAttack);
  addFighter("ztSkillAttack1", ztSkillAttack1);
  addAimed("ztSkillAttack2", ztSkillAttack2);
  addAimed("ztSkillAttack3", ztSkillAttack3);
  addFighter("klSkillAttack1", klSkillAttack1);
  addFighter("klSkillAttack3", klSkillAttack3);
  addFighter("xnzSkillAttack1", xnzSkillAttack1);
  addAimed("xnzSkillAttack2", xnzSkillAttack2);
  addAimed("xnzSkillAttack3", xnzSkillAttack3);
  addFighter("fcqSkillAttack1", [](CharacterBase& c) { c.buffs.addBuff("1011"); });
  addFighter("fcqSkillAttack2", fcqSkillAttack2);
  addFighter("fcqSkillAttack3", fcqSkillAttack3);
  addAimed("fcqSkillAttack4", fcqSkillAttack4);
  addAimed("abuSkillAttack1", abuSkillAttack1);
  addFighter("abuSkillAttack2", abuSkillAttack2);
  addAimed("abuSkillAttack3", abuSkillAttack3);
  addAimed("abuSkillAttack4", [](CharacterBase&, CharacterBase& target) { target.buffs.addBuff("2019"); });
  addFighter("abuSkillAttack5", abuSkillAttack5);
}

}  // namespace game::SkillBook
