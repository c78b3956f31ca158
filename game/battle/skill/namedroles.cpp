// What the monk, the spirit and the tavern's helper can do. The last two strike from afar: where their target
// stands, and anywhere on the screen.
#include "engine/base/random.h"
#include "game/battle/skill/families.h"
#include "game/battle/skill/steps.h"

namespace game::SkillBook {

using namespace engine;

namespace {

// Rows of one name are told apart by their second column: the first attack has strokes 1 to 3, of
// which only the first brings a picture. Names with a single row have 0 there.
constexpr StepRow kMonk[] = {
    {"onMonkAttack1",
     1,
     line({0, 110}, {480, 110}, 0.12, 110),
     {"MonkAttackExport_%03d.png", 4, 19, 0.09, {0.7167f, 0.15f}, 1020, Ink::Behind}},
    {"onMonkAttack1", 2, line({0, 110}, {500, 110}, 0.12, 60)},
    {"onMonkAttack1", 3, line({280, 240}, {280, 0}, 0.16, 120)},
    {"onMonkSkill1",
     0,
     line({0, 110}, {720, 110}, 0.16, 120),
     {"MonkSkill1Export_%03d.png", 4, 16, 0.08, {0.7714f, 0.5f}, 1020, Ink::Behind, {0, 110}}},
    {"onMonkSkill2",
     0,
     line({120, 270}, {180, 0}, 0.12, 140),
     {"MonkSkill2Export_%03d.png", 7, 14, 0.08, {0.5f, 0.335f}, 1020, Ink::Behind, {180, 0}}},
    {"onMonkSkill3", 0, line({100, 110}, {280, 110}, 0.1, 100)},
};

// --- the spirit

void strikeAt(CharacterBase& c, CharacterBase& target, const Ink& ink, int times, double gap) {
  // Taken once: all the strikes and the picture stay where the target stood at the start, even if
  // it walks away. The ground line is the target's, not the attacker's, which lets a blow from
  // afar land in the right lane.
  const Vec2 at = underfoot(target);
  strikeAgain(c, {.from = at, .size = {500, 150}, .ground = at.y}, {times, gap, gap});
  drawAt(c, ink, at);
}

void onSpiritAttack1(CharacterBase& c, CharacterBase& target) {
  const Vec2 at = underfoot(target);
  // A circle falls first, from 250 above down to the feet in 0.1 seconds. Both points are the
  // field's, hence the final `true`; otherwise it would go along with the attacker.
  onLineAttack(c, at + Vec2{0, 250}, at, 0.1, 100, true);
  strikeAt(c, target, {"SPIRITSkill1Export_%03d.png", 1, 28, 0.08, {0.5f, 0.25f}, -1}, 3, 0.3);
}

void onSpiritAttack2(CharacterBase& c, CharacterBase& target) {
  strikeAt(c, target, {"SPIRITSkill2Export_%03d.png", 1, 17, 0.08, {0.426f, 0.13f}, -1, Ink::Behind}, 6,
           0.15);
}

void onSpiritAttack3(CharacterBase& c, CharacterBase& target) {
  strikeAt(c, target, {"SPIRITSkill3Export_%03d.png", 1, 12, 0.08, {0.5f, 0.25f}, -1}, 4, 0.15);
}

// --- the tavern's helper

void onGMHurtAll(CharacterBase& c, Vec2 at) {
  // Needs a present skill, since the flag is written straight into its record.
  c.mSkill->noeffect = true;
  HurtArea& area = onRectAttack(c, {.from = at, .size = {640, 240}, .life = 0.12});
  area.mUpdateGpos = area.canhurtfly = true;
}

// Strokes all over the screen, as it stands when he begins.
void rain(CharacterBase& c, const Ink& ink, int times, double gap) {
  for (int i = 1; i <= times; ++i) {
    // The place is drawn in the capture, so every point is chosen at the start, while only the
    // strokes wait. The first comes after one gap, not at once: 10 times 0.2 gives strokes from
    // 0.2 to 2 seconds. The ink is held by reference and must outlive the last of them, as the
    // rows of kHelper do.
    later(c, gap * i, [&c, &ink, at = somewhere()] {
      drawAt(c, ink, at);
      onGMHurtAll(c, at);
    });
  }
}

constexpr Ink kHelper[] = {{"GMSkill1Export_%03d.png", 0, 21, 0.06, {0.5f, 0.1111f}, -1},
                           {"GMSkill2Export_%03d.png", 0, 18, 0.08, {0.5f, 0.1f}, -1},
                           {"GMSkill3Export_%03d.png", 0, 14, 0.06, {0.5f, 0.132f}, -1}};

}  // namespace

void addNamedRoles() {
  addSteps(kMonk);
  addAimed("onSpiritAttack1", onSpiritAttack1);
  addAimed("onSpiritAttack2", onSpiritAttack2);
  addAimed("onSpiritAttack3", onSpiritAttack3);
  // addFighter takes a plain function pointer, so these lambdas can't capture; row, number and gap
  // are written out in each.
  addFighter("onGMAttack1", [](CharacterBase& c) { rain(c, kHelper[0], 10, 0.2); });
  addFighter("onGMAttack2", [](CharacterBase& c) { rain(c, kHelper[1], 10, 0.12); });
  addFighter("onGMAttack3", [](CharacterBase& c) { rain(c, kHelper[2], 12, 0.13); });
}

}  // namespace game::SkillBook
