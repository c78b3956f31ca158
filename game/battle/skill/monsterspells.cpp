// What monsters do for one another, and to their foes, without a weapon: a song that heals, a ward of gold,
// orbs of fire that seek.
#include <algorithm>
#include <cmath>

#include "engine/base/random.h"
#include "game/battle/skill/families.h"

namespace game::SkillBook {

using namespace engine;

namespace {

// All of his side who are near enough, he too. Who has risen on the player's side helps her and whom she
// guards.
std::vector<CharacterBase*> about(const CharacterBase& c, double reach) {
  const bool isHers = c.getCamp() == CAMP_FRIEND;
  std::vector<CharacterBase*> near = isHers ? friendsOfField() : enemysOfField();
  if (isHers) near.insert(near.end(), {globalRole(), globalConvoy(), globalDefend()});
  std::erase_if(near, [&](const CharacterBase* who) {
    return !who || who->isDead() || std::abs(who->getPositionX() - c.getPositionX()) >= reach;
  });
  return near;
}

// --- the song heals when somebody needs it; otherwise each hears in it what he will

void onPipaBuffAttack(CharacterBase& c) {
  static constexpr struct {
    const char *buff, *frames;
    int first, count;
  } kSongs[] = {{nullptr, "PPNSkill1Export_%03d.png", 0, 13},
                {"1003", "PPNSkill2Export_%03d.png", 4, 5},
                {"1004", "PPNSkill3Export_%03d.png", 4, 5}};
  const std::vector<CharacterBase*> hearers = about(c, 360);
  if (hearers.empty()) return;
  const bool heals = std::ranges::any_of(
      hearers, [](const CharacterBase* who) { return who->stats.mLife < who->getMaxLife() / 2; });
  int song = 0;
  for (CharacterBase* who : hearers) {
    song = heals ? 0 : dice().whole(1, 100) < 50 ? 1 : 2;
    if (heals)
      who->damage.addLife(0.1 * who->getMaxLife(), true);
    else
      who->buffs.addBuff(kSongs[song].buff);
  }
  play(skeletonOf(c), {0, c.mHeight / 2}, 10,
       {.frames = kSongs[song].frames,
        .first = kSongs[song].first,
        .count = kSongs[song].count,
        .each = 0.08,
        .scale = {2, 2},
        .sheet = "animateframes/spells"});
}

void onYaoLingBuff(CharacterBase& c) {
  if (!c.mSkill) return;
  for (CharacterBase* who : about(c, c.mSkill->xmax)) {
    if (who == &c) continue;
    who->status.openInvincible(5);
    if (who->look.wdEffect) continue;
    const bool hasBone = who->look.mAni && who->look.mAni->bone("hit");
    who->look.wdEffect =
        play(hasBone ? who->look.at("hit") : skeletonOf(*who), {0, hasBone ? 0 : who->mHeight / 2}, 1,
             {.frames = "wudi%d.png",
              .first = 1,
              .count = 5,
              .each = 0.08,
              .loop = true,
              .hue = 3.2f,
              .sheet = "animateframes/wudi"});
  }
}

void dsWushiAttack(CharacterBase& c, CharacterBase& target) {
  seek(c, target, 4, 0.2,
       {.frames = "DSWSFireSphereMagicFireLoopExport_%03d.png",
        .count = 10,
        .each = 0.08,
        .anchor = {0.5f, 0.4f},
        .sheet = "animateframes/fire_pillar"},
       {.frames = "UnderAttackBombExport_%03d.png",
        .count = 10,
        .anchor = {0.496f, 0.489f},
        .sheet = "animateframes/UnderAttackFire"});
}

}  // namespace

void addMonsterSpells() {
  addFighter("onPipaBuffAttack", onPipaBuffAttack);
  addFighter("onYaoLingBuff", onYaoLingBuff);
  addAimed("dsWushiAttack", dsWushiAttack);
}

}  // namespace game::SkillBook
