// The skills of the heroine's buttons: 41… with the sword, 42… with double blades, 43… with the spear. Most
// strike once for each hit of their animation.
#include "engine/base/random.h"
#include "game/battle/skill/families.h"
#include "game/battle/skill/steps.h"

namespace game::SkillBook {

using namespace engine;

namespace {

// Rows of one function must stand next to each other, since addSteps() groups neighbours only. Hit
// 5 of onAttack43009 has its own row and its other hits use row 0; onAttack42006 has no row 0, so
// a third hit would do nothing.
constexpr StepRow kArts[] = {
    {"onAttack41008", 0, line({100, 120}, {200, 120}, 0.12, 100)},

    {"onAttack42001", 0, line({80, 120}, {200, 120}, 0.1, 80)},
    {"onAttack42006", 1, line({300, 80}, {80, 80}, 0.16, 70)},
    {"onAttack42006", 2, line({-250, 100}, {250, 100}, 0.2, 80)},

    {"onAttack43003", 0, line({-220, 110}, {220, 110}, 0.16, 100)},

    {"onAttack43004", 1, line({120, 110}, {320, 150}, 0.1, 100)},
    {"onAttack43004", 2, line({120, 110}, {320, 60}, 0.1, 100)},
    {"onAttack43004", 3, line({120, 110}, {320, 120}, 0.1, 100)},
    {"onAttack43004", 4, line({120, 110}, {320, 50}, 0.1, 100)},
    {"onAttack43004", 5, line({120, 110}, {320, 130}, 0.1, 100)},
    {"onAttack43004", 6, line({120, 110}, {320, 110}, 0.1, 100)},

    {"onAttack43006", 1, arc(200, 160, -70, {10, 126}, 0.12, 90)},
    {"onAttack43006", 2, arc(200, -100, 220, {-10, 120}, 0.15, 90)},
    {"onAttack43006", 3, curve({150, 24}, {280, 121}, {75, 244}, {-150, 168}, 0.15, 100)},
    {"onAttack43006", 4, curve({203, 78}, {279, 173}, {9, 232}, {-227, 153}, 0.15, 100)},
    {"onAttack43006", 5, arc(210, -100, 220, {-160, 160}, 0.2, 90)},
    {"onAttack43006", 6, line({110, 0}, {110, 240}, 0.08, 90)},
    {"onAttack43006",
     7,
     line({110, 240}, {110, 0}, 0.12, 160),
     {"SpearSkill43006Effect2Export_%03d.png", 0, 9, 0.08, {0.5f, 0.1875f}, 1000, Ink::Fixed, {110, 0}},
     {"SpearSkill43006Effect1Export_%03d.png", 0, 7, 0.08, {0.5f, 0.3f}, 998, Ink::Fixed, {110, 0}}},

    {"onAttack43008",
     1,
     line({250, 100}, {-200, 160}, 0.16, 150),
     {"SpearSkill43008Export_%03d.png", 1, 19, 0.08, {0.2667f, 0.2057f}, 1000, Ink::Ahead}},
    {"onAttack43008", 2, line({-100, 120}, {1200, 120}, 0.5, 200)},

    {"onAttack43009", 0, line({80, 120}, {420, 120}, 0.1, 120)},
    {"onAttack43009",
     5,
     line({0, 110}, {700, 110}, 0.1, 130),
     {"SpearSkill43009_4Export_%03d.png", 4, 11, 0.08, {0.1953f, 0.52f}, 1001, Ink::Ahead, {0, 110}}},
};

// A line from a point to itself: the area keeps its place for its whole life.
HurtArea& rest(CharacterBase& c, Vec2 at, double life, float radius) {
  HurtArea& area = onLineAttack(c, at, at, life, radius);
  area.hitback = true;
  return area;
}

// --- the sword

// A blade of air runs along the ground, as far as its record reaches.
void onAttack41001(CharacterBase& c) {
  constexpr Ink kBlade{"SwordSkill41001BladeExport_%03d.png", 0, 1, 0.05, {1, 0.5f}, 0, Ink::Ahead};
  // Half her height above her position, so the blade's path runs level with the middle of her
  // body.
  const float height = c.getPositionY() + c.mHeight / 2;
  // The points are positions in the field, already mirrored by hand, from 50 to 1200 ahead. The
  // life is the span between hxstart and hxend in the record divided by 1800, so a longer span
  // keeps the blade up longer.
  HurtArea& area = onRectAttack(c, {.from = {c.getPositionX() + c.facing() * 50, height},
                                    .to = {c.getPositionX() + c.facing() * 1200, height},
                                    .size = {10, 520},
                                    .life = (c.mSkill->hxend - c.mSkill->hxstart) / 1800});
  area.hitback = true;
  FrameShow blade = showOf(kBlade, c.facing());
  // Two frames of 0.05 s would be over long before the flight. The picture loops and hangs on the
  // area, so it travels with it.
  blade.loop = true;
  play(area, {5, 0}, 0, blade);
}

// She turns and turns; the last swing goes out and may throw.
void onAttack41002(CharacterBase& c) {
  // Which swing this is comes from the running animation, not from a count: only endani, the
  // closing one, strikes outward along the curve. All others hit round her with judgefly off.
  if (c.look.current() == c.mSkill->endani)
    strike(c, curve({30, 160}, {160, 160}, {140, 20}, {230, 20}, 0.12, 80)).hitback = true;
  else
    rest(c, {16, 96}, 0.12, 120).judgefly = false;
}

// Up into the moonlight, and down on all that the screen shows.
void onAttack41003(CharacterBase& c) {
  constexpr Ink kLeap{"SwordSkill41003_1Export_%03d.png", 0, 11, 0.08, {0.476f, 0.165f}};
  constexpr Ink kAbove{"SwordSkill41003EffectUpExport_%03d.png", 0, 14, 0.08, {0.5f, 0.1857f}};
  constexpr Ink kBelow{"SwordSkill41003EffectDownExport_%03d.png", 0, 14, 0.08, {0.5f, 0.1857f}, -1};
  // The three parts of the animation drive this function. She vanishes in the first, strikes in
  // the second and returns in the third; if the cast ends early, the hook set by vanish() brings
  // her back.
  const std::string& now = c.look.current();
  if (now == "jineng_5-1") {
    // The leap is drawn in the layer and not on her body, so it stays visible when she is hidden
    // right after.
    draw(c, kLeap);
    vanish(c);
  } else if (now == "jineng_5-2") {
    // The centre is taken from the screen, so the blow covers what is in view wherever she stands
    // herself.
    onRectAttack(c, {.from = field().fromScreen({kScreen.width / 2, 360}), .size = {1200, 680}}).mUpdateGpos =
        true;
    field().shakeScene(0.5, 20);
    // She is put on her ground line before the two pictures are drawn there, one in front of
    // everybody and one behind.
    c.putAt(underfoot(c));
    draw(c, kAbove);
    draw(c, kBelow);
  } else if (now == "jineng_5-3") {
    comeBack(c);
  }
}

void onAttack41004(CharacterBase& c) { rest(c, {150, 110}, 0.15, 130); }

// Swords that fly down from above her, each to a foe of its own; where nobody stands before her, to a place
// of its own. The last one leaves the larger burst.
constexpr Ink kBursts[] = {{.frames = "SwordSkill41005BombSmallExport_%03d.png",
                            .last = 9,
                            .each = 1 / 15.0,
                            .anchor = {0.5f, 0.375f},
                            .scale = 2.4f},
                           {.frames = "SwordSkill41005BombLargeExport_%03d.png",
                            .last = 9,
                            .each = 1 / 15.0,
                            .anchor = {0.5f, 0.375f},
                            .scale = 2.4f}};

// The number must be from 1 to 5. It picks the place, the foe and the burst, and only 5 gets the
// large one.
void flySword(CharacterBase& c, int which) {
  constexpr Vec2 kPlaces[] = {{50, 20}, {180, 0}, {80, -40}, {120, 60}, {100, 0}};
  // The tangent of 40 degrees: for each step back from the target the sword starts 0.8391 higher,
  // so all of them fall at the same slant.
  constexpr float kSlope = 0.8391f;  // 40 degrees
  const Vec2 place = kPlaces[which - 1];
  // With nobody before her, sword 1 lands 450 ahead. It starts 450 back from there, which is right
  // above her, and about 378 higher.
  const float reach = 400 + place.x;
  Vec2 to = underfoot(c, reach) + Vec2{0, place.y};
  std::vector<CharacterBase*> foes = enemysOfField();
  // Leaves only living foes on the screen and on the side that she faces.
  std::erase_if(foes, [&c](const CharacterBase* foe) {
    return foe->isDead() || !foe->isInScreen() || (foe->getPositionX() > c.getPositionX()) != c.isRight();
  });
  if (!foes.empty())  // through him into the ground, also when he is just being pushed back
    to = underfoot(*foes[size_t(which - 1) % foes.size()]) + Vec2{50 * c.facing(), 0};
  // The burst is tied to the end of the flight and drawn at the target point, so flight time and
  // picture cannot drift apart.
  onDanjianAttack(c, to + Vec2{-c.facing() * reach, reach * kSlope}, to, 0.24,
                  [&c, to, which] { drawAt(c, kBursts[which == 5], to); });
}

void onAttack41005(CharacterBase& c) {
  const int hit = countHit(c);
  // One sword for each of the first five hits; later hits send none.
  if (hit <= 5) flySword(c, hit);
  if (hit != 1) return;
  // The additional swords are ordered once, on the first hit, and come 0.1 s apart. Their numbers
  // stop at 4, so none of them sets off the large burst.
  for (int i = 1; i <= EQSkill::lijianCount(c); ++i)
    later(c, 0.1 * i, [&c] { flySword(c, int(dice().whole(1, 4))); });
}

// Four fountains of swords, one behind the other.
void onAttack41006(CharacterBase& c) {
  for (int j = 0; j < 4; ++j) {
    // The four stand 150, 400, 650 and 900 away, with the facing already in the sign. The sizes
    // are 1.6, 1.7, 1.8 and 2.0, as the last one skips a step.
    const float ahead = c.facing() * (150 + 250 * float(j)), size = 1.6f + 0.1f * float(j + (j == 3));
    const Vec2 at = underfoot(c) + Vec2{ahead, 0};
    later(c, 0.15 * j, [&c, ahead, size, at] {
      // The middle is 300 up and the height 600, so the rectangle stands with its lower edge on
      // the ground line.
      onRectAttack(c, {.from = {c.getPositionX() + ahead, at.y + 300}, .size = {180, 600}, .ground = at.y})
          .selfhurtdir = true;
      play(c.layer(), at, int(999 - at.y),
           {.frames = "SwordSkill41006Export_%03d.png",
            .first = 3,  // the swords are out when they strike
            .count = 12,
            .each = 1 / 15.0,
            .anchor = {0.481f, 0.0474f},
            .scale = {ahead > 0 ? size : -size, size},
            .hue = c.getHueAngle()});
    });
  }
}

// The sky opens, and five fall.
void onAttack41007(CharacterBase& c) {
  // Both pictures begin at frame 3 and have 25 frames; this one takes 1.25 s and the upper one
  // about 0.86 s. Its depth of 998 puts it just behind the other.
  constexpr Ink kBelow{"SwordSkill41007DownExport_%03d.png", 3, 27, 0.05, {0.5f, 0.1867f}, 998};
  constexpr Ink kAbove{"SwordSkill41007UpExport_%03d.png", 3, 27, 1 / 29.0, {0.5f, 0.1667f}};
  draw(c, kBelow);
  draw(c, kAbove);
  // The place is fixed now, so the five come down where the sky opened even if she has moved in
  // that quarter of a second.
  later(c, 0.25, [&c, at = underfoot(c)] {
    for (float beside : {-110.f, -50.f, 0.f, 60.f, 100.f})
      louJianAttack(c, at + Vec2{beside, 300}, at + Vec2{beside, -5}, 0.2);
  });
}

void onAttack41009(CharacterBase& c) {
  // The points are not mirrored: the rectangle goes from 500 left of her to 500 right, whichever
  // way she looks.
  onRectAttack(c,
               {.from = underfoot(c) - Vec2{500, 0}, .to = underfoot(c) + Vec2{500, 0}, .size = {1280, 400}})
      .selfhurtdir = true;
}

// --- double blades

// She spins like a top, and the stick steers her.
void onAttack42002(CharacterBase& c) {
  constexpr Ink kSpin{"BothEdgeSkill42002_2DownExport_%03d.png", 0, 6, 0.06, {0.5f, 0.2857f}};
  constexpr Ink kLast{"BothEdgeSkill42002_3DownExport_%03d.png", 0, 2, 0.06, {0.5f, 0.2857f}};
  const int hit = countHit(c);
  if (hit > 5) return;
  // Steering is switched on once per cast, in the spinning part of the animation and only if she
  // has a body. The flag itself keeps later hits from doing it again.
  if (c.look.current() == "jineng_2-2" && c.hasBody() && !c.motion.isSkillMove) {
    c.motion.isSkillMove = c.motion.mMoving = true;
    if (const Way way = c.motion.moveLRTag; way != Way::none) c.setRight(way == Way::right);  // pushed before
    // The flags must not outlast the cast, or she would go on moving; this clears them also when
    // it is cut short.
    c.states.cast().atEnd([&c] { c.motion.isSkillMove = c.motion.mMoving = false; });
  }
  onLineAttack(c, {-200, 100}, {200, 100}, 0.1, 90);
  // Drawn on her body, so the whirl goes where she is steered. The fifth hit has the short closing
  // picture.
  drawOn(c, hit < 5 ? kSpin : kLast);
  // Steering ends 0.2 s after the last hit and does not wait for the end of the cast.
  if (hit == 5) c.doNextFrame([&c] { c.motion.isSkillMove = false; }, 0.2);
}

// Both blades into the ground; fire comes out of it.
void onAttack42003(CharacterBase& c) {
  constexpr Ink kCrack{"BothEdgeSkill42003DownExport_%03d.png", 13, 24, 0.06, {0.5f, 0.5f}, -1};
  constexpr Ink kFire{"BothEdgeSkill42003FireExport_%03d.png", 0, 16, 0.06, {0.5f, 0.1714f}};
  // The first hit is the stab downward with the crack, the second the fire over a wide area.
  // Further hits are counted but do nothing.
  const int hit = countHit(c);
  const Vec2 at = underfoot(c);
  if (hit == 1) {
    onLineAttack(c, {10, 250}, {10, -10}, 0.12, 220);
    field().shakeScene(0.12, 20);
    draw(c, kCrack);
  } else if (hit == 2) {
    onAreaAttack(c, c.mSkill, at, 900, 220, 0.1);
    // The offsets also shift the ground line that drawAt() takes the depth from, so the two inner
    // fires, 50 lower, stand before the outer ones.
    for (Vec2 beside : {Vec2{-200, 0}, Vec2{-100, -50}, Vec2{100, -50}, Vec2{200, 0}})
      drawAt(c, kFire, at + beside);
    field().shakeScene(0.5, 20);
  }
}

void onAttack42004(CharacterBase& c) {
  constexpr Ink kAura{"BothEdgeSkill42004Export_%03d.png", 0, 7, 0.06, {0.5f, 0.1667f}};
  // The buff is looked up by its number as text, and the number comes from the record of this
  // skill.
  c.buffs.addBuff(std::to_string(c.mSkill->tBuff));
  drawOn(c, kAura);
}

// Five shadows strike before she moves.
void onAttack42005(CharacterBase& c) {
  constexpr Ink kShadow{
      "BothEdgeSkill42005ShadowExport_%03d.png", 5, 30, 0.06, {0.328f, 0.16f}, 1000, Ink::Ahead};
  // Both ends are fixed in the field before any shadow strikes, so the five blows, from 0 to 0.96
  // s, hit the same stretch even if she moves.
  const Vec2 from = underfoot(c, 160) + Vec2{0, 90}, to = underfoot(c, 540) + Vec2{0, 90};
  for (int i = 0; i < 5; ++i)
    later(c, 0.24 * i,
          [&c, from, to] { onLineAttack(c, from, to, 0.1, 100, true).setGroundPos(from.y - 90); });
  draw(c, kShadow);
}

// Gone, four cuts across the field, and back with the last one.
void onAttack42007(CharacterBase& c) {
  constexpr Ink kCross{
      "BothEdgeSkill42007_2Export_%03d.png", 0, 3, 0.06, {0.4333f, 0.5f}, 1005, Ink::Fixed, {0, 100}};
  constexpr Ink kSlam{"BothEdgeSkill42007_3Export_%03d.png", 0, 14, 0.06, {0.5f, 0.176f}};
  constexpr float kTurns[] = {0, -15, 15, 0};
  if (c.look.current() == "jineng7_2") {
    const int hit = countHit(c);
    // Also keeps the index into kTurns within its four entries.
    if (hit > 4) return;
    onLineAttack(c, {-450, 120}, {450, 120}, 0.1, 180);
    Sprite& cut = draw(c, kCross);
    // Every other cut is reversed. Both scales take the sign, which is the same as half a turn,
    // and the tilt from kTurns comes on top of it.
    const float side = c.facing() * (hit % 2 ? 1.f : -1.f);
    cut.setScale(2 * side, 2 * side);
    cut.setRotation(c.facing() * kTurns[hit - 1]);
    // She hides with the first cut only. The slam shows her again after 0.2 s, and the hook of
    // vanish() does so if the slam never comes.
    if (hit == 1) vanish(c);
  } else if (c.look.current() == "jineng7_3") {
    onLineAttack(c, {0, 300}, {0, 0}, 0.1, 120);
    draw(c, kSlam);
    c.doNextFrame([&c] { comeBack(c); }, 0.2);
  }
}

// --- the spear

void onAttack43001(CharacterBase& c) {
  // Static, because the delayed callback below still refers to it after this function has
  // returned.
  static constexpr Ink kBomb{
      "SpearSkill43001BombExport_%03d.png", 0, 7, 0.08, {0.5f, 0.5f}, 1000, Ink::Fixed, {400, 110}};
  onLineAttack(c, {180, 110}, {250, 110}, 0.16, 100);
  // Each hit is a thrust, but only the fourth is followed by the bomb, which hits 0.1 s later
  // around the point where it is drawn.
  if (countHit(c) != 4) return;
  later(c, 0.1, [&c] {
    onLineAttack(c, {400, 110}, {400, 110}, 0.12, 130);
    draw(c, kBomb);
  });
}

// Round her head, then down on the ground; and once more.
void onAttack43002(CharacterBase& c) {
  constexpr Ink kBurst{
      "SpearSkill43002EffectExport_%03d.png", 0, 9, 0.08, {0.5f, 0.245f}, 1000, Ink::Fixed, {300, 0}};
  // Odd hits swing round and even hits come down, so four hits make swing, slam, swing, slam.
  if (countHit(c) % 2 == 1) {
    newCircleAttack(240, -90, 220, {0, 210}, c, 0.2, 120);
    return;
  }
  draw(c, kBurst);
  // The area is centred 300 ahead on the ground, the same point at which the burst is drawn.
  onAreaAttack(c, c.mSkill, underfoot(c, 300), 450, 150);
}

void onAttack43005(CharacterBase& c) {
  constexpr Ink kImpact{
      "SpearSkill43005EffectExport_%03d.png", 0, 9, 0.08, {0.5f, 0.265f}, 1000, Ink::Fixed, {195, 0}};
  switch (countHit(c)) {
    case 1:
      newCircleAttack(180, -90, 220, {48, 160}, c, 0.2, 80);
      break;
    case 2:
      onBezierAttack(c, {154, 262}, {196, 215}, {195, 100}, {195, 0}, 0.15, 100);
      draw(c, kImpact);
      break;
    case 3:  // up to the lanterns
      // The throw is written into the record before the blow is made. These values stay in it
      // after this hit.
      c.mSkill->flyx = 200;
      c.mSkill->flyy = 1500;
      c.mSkill->flyrate = 1;
      onLineAttack(c, {50, 110}, {320, 110}, 0.12, 100);
      break;
  }
}

void atEnd(HurtArea& sword, CharacterBase& c, std::function<void()> f) {
  // Without an f the area keeps no callback. With one it is wrapped together with the fighter,
  // since the sword can end long after the cast.
  if (f) sword.mDieCall = [f = guarded(c, std::move(f))](HurtArea&) mutable { f(); };
}

void onAttack43007(CharacterBase& c) { c.buffs.addBuff(std::to_string(c.mSkill->aBuff)); }

}  // namespace

// Flies a visible sword between two points of the field and calls end when its area dies. The area
// is turned to the line of flight, and the sword in it turns along.
void onDanjianAttack(CharacterBase& c, Vec2 from, Vec2 to, double time, std::function<void()> end) {
  EQSkill::checkLingjian(c);
  HurtArea& area = onLineAttack(c, from, to, time, 30, true);
  // The ground line is that of the target, not of the one who sends the sword, so it can reach a
  // foe who stands higher or lower than she does.
  area.setGroundPos(to.y - 1);
  atEnd(area, c, std::move(end));
  auto& sword = area.add<Sprite>("weapon/sword.png");
  // The anchor is close to one end of the sword, so that end, and not the middle, sits on the
  // moving point that hurts.
  sword.setAnchor(0.9524f, 0.5f);
  sword.setScale(1.5f * c.facing(), 1.5f);
  area.mWeapon = area.mTail = sword;
  area.setRotation(float(HurtArea::getAngle(from, to)));
}

// The plain sister of the flying sword: no picture, twice the radius, and the ground line of the
// caster instead of the target.
void louJianAttack(CharacterBase& c, Vec2 from, Vec2 to, double time, std::function<void()> end) {
  HurtArea& area = onLineAttack(c, from, to, time, 60, true);
  area.setGroundPos(c.getGroundPos() - 1);
  atEnd(area, c, std::move(end));
}

// A name belongs either in the table of rows or in this one. Skills that need animation names,
// delays or state of their own are written out as functions here.
void addWeaponArts() {
  addSteps(kArts);
  constexpr struct {
    const char* name;
    void (*f)(CharacterBase&);
  } kOthers[] = {
      {"onAttack41001", onAttack41001}, {"onAttack41002", onAttack41002}, {"onAttack41003", onAttack41003},
      {"onAttack41004", onAttack41004}, {"onAttack41005", onAttack41005}, {"onAttack41006", onAttack41006},
      {"onAttack41007", onAttack41007}, {"onAttack41009", onAttack41009}, {"onAttack42002", onAttack42002},
      {"onAttack42003", onAttack42003}, {"onAttack42004", onAttack42004}, {"onAttack42005", onAttack42005},
      {"onAttack42007", onAttack42007}, {"onAttack43001", onAttack43001}, {"onAttack43002", onAttack43002},
      {"onAttack43005", onAttack43005}, {"onAttack43007", onAttack43007}};
  for (const auto& [name, f] : kOthers) addFighter(name, f);
}

}  // namespace game::SkillBook
