// The attack functions, one file a family. Each adds its own under the names that tables use; addSkills()
// calls them all.
#pragma once
#include "game/battle/fighter/effects.h"
#include "game/battle/skill/spawn.h"

namespace game::SkillBook {

void addCombos();         // the player's blows with each weapon
void addHitPaths();       // plain blows of enemies
void addWeaponArts();     // the player's skills
void addNamedRoles();     // the monk, the spirit, the tavern's helper
void addElites();         // what elites carry besides
void addMonsterBlows();   // hand to hand
void addMonsterShots();   // what flies straight on
void addMonsterRocks();   // in a curve, or along the ground
void addMonsterSpells();  // songs, wards, fire that seeks
void addMissiles();       // thrown in a fan, out and back, or after somebody
void addSpells();         // lightning, ice and fire that are called
void addBosses();         // of chapters and of trials
void addBossFire();       // the lady of the lamps
void addBossSpear();      // the champion of two weapons

// What several families use.
// A flying sword, between two points of the field; one that falls.
void onDanjianAttack(CharacterBase& c, engine::Vec2 from, engine::Vec2 to, double time,
                     std::function<void()> end = nullptr);
void louJianAttack(CharacterBase& c, engine::Vec2 from, engine::Vec2 to, double time,
                   std::function<void()> end = nullptr);
// A dart from his hand, so many degrees below the way he looks; an arrow, from there or from a point of his.
HurtArea& oneDartAttack(CharacterBase& c, double below = 0);
HurtArea& onArrowAttack(CharacterBase& c, std::optional<engine::Vec2> from = {});
// Flames hang in a ring about him, the first for `stay` seconds or a bit longer, and go for their target one
// after the other.
void seek(CharacterBase& c, CharacterBase& target, int flames, double stay, FrameShow fire,
          const FrameShow& burst = {});
void onTamerDashAttack(CharacterBase& c);  // a rush, without its dust
// He is gone from here and stands behind his target, with a picture at either place.
void stepBehind(CharacterBase& c, CharacterBase& target, const FrameShow& gone, const FrameShow& there);

}  // namespace game::SkillBook
