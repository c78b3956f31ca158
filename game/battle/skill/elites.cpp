// What elites carry besides their blows. Some work by themselves, from the day their owner is born; others he
// casts before all else.
#include <algorithm>

#include "game/battle/skill/families.h"

namespace game::SkillBook {

using namespace engine;

namespace {

constexpr const char* kSheet = "animateframes/HunLuan";

FrameShow frames(const char* pattern, int count) {
  return {.frames = pattern, .count = count, .scale = {2, 2}, .sheet = kSheet};
}

// The buff goes to a player only, but the picture on the attacker plays even without a target. The
// second half starts from a callback, by which time he may be gone; hence the weak handle instead
// of the plain pointer.
void onHunluanAttack(Attacker& attacker, CharacterBase* target) {
  if (target && target->isPlayer()) target->buffs.addBuff("2006");
  CharacterBase* c = asFighter(&attacker);
  if (!c) return;
  play(skeletonOf(*c), {0, 100}, 10, frames("5HunLuanStartExport_%03d.png", 15),
       [who = Weak<CharacterBase>(c)] {
         if (who) play(skeletonOf(*who), {0, 100}, 10, frames("5HunLuanEndExport_%03d.png", 15));
       });
}

void onKongjuAttack(Attacker&, CharacterBase* target) {
  if (target && target->isPlayer()) target->buffs.addBuff("2007");
}

void onShanxianAttack(CharacterBase& c, CharacterBase& target) {
  stepBehind(c, target, frames("4ShanShuo1Export_%03d.png", 10), frames("4ShanShuo2Export_%03d.png", 10));
}

// The pulled one lands 60 before the caster and on his depth: a caster at 500 who looks left puts
// him at 440.
void onLaquAttack(CharacterBase& c, CharacterBase& target) {
  if (!target.isPartner()) target.putAt({c.getPositionX() + 60 * c.facing(), c.getGroundPos()});
}

}  // namespace

// The old place is read before putAt() moves him, or the first picture would stand at the new one.
// A target at 800 looking right gives 660, looking left 940, before field().nearest() has its say.
// The first picture stays on the layer; the second hangs on his skeleton and goes with him.
void stepBehind(CharacterBase& c, CharacterBase& target, const FrameShow& gone, const FrameShow& there) {
  const Vec2 from{c.getPositionX(), c.getGroundPos()};
  const float middle = c.mHeight / 2;
  c.putAt(field().nearest({target.getPositionX() - 140 * target.facing(), target.getGroundPos()}));
  play(c.layer(), {from.x, from.y + middle}, int(1005 - from.y), gone);
  play(skeletonOf(c), {0, middle}, 10, there);
}

// One bearer is enough to give the buff to the whole list, himself included; further bearers add
// no more, and an empty list does nothing. The flag comes from onKuangbaoAttack, which must have
// run before.
void checkKuangbao(const std::vector<CharacterBase*>& enemys) {
  if (std::any_of(enemys.begin(), enemys.end(), [](const CharacterBase* c) { return c->hasKuangbao; }))
    for (CharacterBase* c : enemys) c->buffs.addBuff("2008");
}

void addElites() {
  addFighter("onXixueAttack", [](CharacterBase& c) { c.buffs.addBuff("2001"); });
  addFighter("onFanshangAttack", [](CharacterBase& c) { c.buffs.addBuff("2002"); });
  addFighter("onHudunAttack", [](CharacterBase& c) { c.buffs.addBuff("2003"); });
  addFighter("onJituiAttack", [](CharacterBase& c) { c.buffs.addBuff("2004"); });
  addFighter("onXunjieAttack", [](CharacterBase& c) { c.buffs.addBuff("2005"); });
  addFighter("onKuangbaoAttack", [](CharacterBase& c) { c.hasKuangbao = true; });
  attackFunctions().add("onHunluanAttack", onHunluanAttack);
  attackFunctions().add("onKongjuAttack", onKongjuAttack);
  addAimed("onShanxianAttack", onShanxianAttack);
  addAimed("onLaquAttack", onLaquAttack);
}

}  // namespace game::SkillBook
