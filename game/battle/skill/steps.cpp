/*
 * Turns rows of numbers into attacks, and holds the timing and drawing helpers that hand-written
 * skills share. A registered attack counts the hit of the cast, picks the row for it, strikes
 * along its path and draws up to two inks. Work put off through later() runs with the skill record
 * of the cast that ordered it, and is dropped if the fighter is dead or inactive by then. Drawing
 * goes through showOf(), which turns an ink into frames and mirrors it.
 */
#include "game/battle/skill/steps.h"

#include <algorithm>

namespace game::SkillBook {

using namespace engine;

// The last frame is included, so 3 to 27 gives 25 frames. A Fixed ink ignores the facing; Behind
// on one who looks left gives -1 * -1 = 1, the picture as drawn.
FrameShow showOf(const Ink& ink, float facing) {
  const float across = ink.turn == Ink::Fixed ? 1 : facing * float(ink.turn);
  return {.frames = ink.frames,
          .first = ink.first,
          .count = ink.last - ink.first + 1,
          .each = ink.each,
          .anchor = ink.anchor,
          .scale = {ink.scale * across, ink.scale}};
}

namespace {

// At depth 1000 a ground line of 200 gives 800 and one of 300 gives 700, so whoever stands lower
// is in front. Negative depths are kept as they are.
int depthOf(const Ink& ink, float ground) {
  return ink.depth < 0 ? ink.depth : int(float(ink.depth) - ground);
}

void playInTurn(Node& layer, Vec2 at, int z, std::vector<FrameShow> shows) {
  if (shows.empty()) return;
  const FrameShow now = shows.front();
  shows.erase(shows.begin());
  // The end of each show starts the rest of the list, until the list is empty.
  play(layer, at, z, now, [&layer, at, z, shows = std::move(shows)] { playInTurn(layer, at, z, shows); });
}

}  // namespace

Sprite& drawAt(CharacterBase& c, const Ink& ink, Vec2 field) {
  return play(c.layer(), field, depthOf(ink, field.y), showOf(ink, c.facing()));
}

Sprite& draw(CharacterBase& c, const Ink& ink) {
  const float ground = c.getGroundPos();
  // Depth must come from the ground line alone, so the ink's own height is added only afterwards.
  Sprite& sprite = drawAt(c, ink, {c.getPositionX() + c.facing() * ink.at.x, ground});
  sprite.setY(ground + ink.at.y);
  return sprite;
}

void drawInTurn(CharacterBase& c, std::span<const Ink> inks) {
  // The list must not be empty: place and depth are both those of its first ink.
  const Ink& first = inks.front();
  const Vec2 at = underfoot(c, first.at.x) + Vec2{0, first.at.y};
  std::vector<FrameShow> shows;
  for (const Ink& ink : inks) shows.push_back(showOf(ink, c.facing()));
  playInTurn(c.layer(), at, depthOf(first, c.getGroundPos()), std::move(shows));
}

Sprite& drawOn(CharacterBase& c, const Ink& ink) { return play(skeletonOf(c), ink.at, -1, showOf(ink, 1)); }

// Each function keeps a view of its rows, not a copy, so the table must live as long as the
// registration.
void addSteps(std::span<const StepRow> rows) {
  while (!rows.empty()) {
    const std::string_view name = rows.front().name;
    const auto end = std::ranges::find_if(rows, [&](const StepRow& row) { return row.name != name; });
    const auto mine = rows.first(size_t(end - rows.begin()));
    rows = rows.subspan(mine.size());
    attackFunctions().add(name, [mine](Attacker& attacker, CharacterBase*) {
      CharacterBase* c = asFighter(&attacker);
      if (!c) return;
      // This counts the hit, also when no row is found. The exact number wins, then row 0; with
      // neither, nothing happens.
      auto row = std::ranges::find(mine, countHit(*c), &StepRow::hit);
      if (row == mine.end()) row = std::ranges::find(mine, 0, &StepRow::hit);
      if (row == mine.end()) return;
      strike(*c, row->path);
      for (const Ink* ink : {&row->ink, &row->more})
        if (ink->frames) draw(*c, *ink);
    });
  }
}

void later(CharacterBase& c, double seconds, std::function<void()> f) {
  c.doNextFrame(
      [&c, skill = c.mSkill, f = std::move(f)] {
        if (c.isDead() || !c.isActive()) return;
        // The record is swapped in only while f runs, and the one in use is put back after it.
        const SkillRef now = std::exchange(c.mSkill, skill);
        f();
        c.mSkill = now;
      },
      seconds);
}

void later(CharacterBase& c, CharacterBase& target, double seconds, std::function<void(CharacterBase&)> f) {
  // Held weakly, because the target may be gone before the time is up.
  later(c, seconds, [target = Weak<CharacterBase>(target), f = std::move(f)] {
    if (target && !target->isDead()) f(*target);
  });
}

void strikeAgain(CharacterBase& c, const RectArea& area, Beats beats) {
  // With three times, a gap of 0.5 and a first of 0.2, the blows fall at 0.2, 0.7 and 1.2 s.
  for (int i = 0; i < beats.times; ++i)
    later(c, beats.first + i * beats.gap, [&c, area] { onRectAttack(c, area); });
}

Vec2 underfoot(const CharacterBase& c, float ahead) {
  return {c.getPositionX() + c.facing() * ahead, c.getGroundPos()};
}

float endOfField(const CharacterBase& c) {
  // He counts as being at an end when his middle is within half his width plus 10 of it.
  const float width = field().sceneWidth, x = c.getPositionX(), rim = c.mWidth / 2 + 10;
  if (width <= 0) return 0;
  return x < rim ? -1.f : x > width - rim ? 1.f : 0.f;
}

void comeBack(CharacterBase& c) {
  c.look.setVisible(true);
  c.status.mSkillInvincible = false;
}

void vanish(CharacterBase& c) {
  c.look.setVisible(false);
  c.status.mSkillInvincible = true;
  // Also covers a cast that is cut short, which would otherwise leave him unseen and invincible.
  // Coming back twice does no harm.
  c.states.cast().atEnd([&c] { comeBack(c); });
}

}  // namespace game::SkillBook
