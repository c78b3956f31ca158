// Attacks that strike several times in one cast. What differs only in numbers is a row of a table: which hit
// of the cast it is, where that strikes, and the ink that it leaves.
//
//   {"onMonkAttack1", 1, line({0, 110}, {480, 110}, 0.12, 110), {…}}
#pragma once
#include <span>

#include "game/battle/skill/spawn.h"
#include "game/battle/world/oneshot.h"

namespace game::SkillBook {

// Frames that play once, from the feet of the caster on his ground line. Points are for one who looks right.
struct Ink {
  const char* frames = nullptr;
  int first = 0, last = 0;
  double each = 0.08;
  engine::Vec2 anchor{0.5f, 0.5f};
  int depth = 1000;  // less the ground line; below 0: behind everybody
  enum Turn : int8_t { Fixed = 0, Ahead = 1, Behind = -1 } turn = Fixed;  // the way that it is drawn
  engine::Vec2 at = {};
  float scale = 2;
};
FrameShow showOf(const Ink& ink, float facing);
engine::Sprite& draw(CharacterBase& c, const Ink& ink);
engine::Sprite& drawAt(CharacterBase& c, const Ink& ink, engine::Vec2 field);  // y: the ground line
// One after the other in one place, that of the first.
void drawInTurn(CharacterBase& c, std::span<const Ink> inks);
// Behind his own body, and with it.
engine::Sprite& drawOn(CharacterBase& c, const Ink& ink);

struct StepRow {
  const char* name;  // of the attack function
  int hit;           // of the cast, from 1; 0: all that have no row of their own
  Path path;
  Ink ink = {}, more = {};
};
void addSteps(std::span<const StepRow> rows);  // those of one function stand together

// The number of this hit in its cast, from 1.
inline int countHit(CharacterBase& c) { return ++c.states.cast().skillcount; }

// Later, and still with the record of this cast, whatever he does by then. Nothing if he has fallen, or
// stands still for a talk or an ultimate.
void later(CharacterBase& c, double seconds, std::function<void()> f);
// The same against somebody, unless he has fallen by then.
void later(CharacterBase& c, CharacterBase& target, double seconds, std::function<void(CharacterBase&)> f);

// What burns, falls or bursts on one spot again and again, by the record of this cast.
struct Beats {
  int times = 1;
  double gap = 0, first = 0;
};
void strikeAgain(CharacterBase& c, const RectArea& area, Beats beats);

// On the ground under him, or so far ahead of that.
engine::Vec2 underfoot(const CharacterBase& c, float ahead = 0);
// The way to the end of the field that he has reached, -1 or 1; 0: he is at neither.
float endOfField(const CharacterBase& c);

// Out of sight and out of reach, until he comes back or the cast ends.
void vanish(CharacterBase& c);
void comeBack(CharacterBase& c);

}  // namespace game::SkillBook
