// One attack, ready to be cast: a row of the skill table at one level, its names joined to their functions.
// Each load makes a record of its own, which its holder may change.
#pragma once
#include <memory>
#include <vector>

#include "game/battle/fighter/registry.h"
#include "game/core/tables/skills.h"

namespace game {

struct SkillRecord : SkillLevel {
  int id = 0;
  std::string name;
  int type = 0;       // 1 also strikes a range, 2 hits without an area, 4 passive
  int kind = 3;       // 1 player's skill, 2 may be reflected, 4 power attack
  double cdtime = 0;  // of the last cast, on the clock that runs on in pauses; at first the time of loading

  std::vector<const AttackFunction*> functions;
  std::vector<const HitEffect*> hitEffects, hurtEffects;  // the first hit of a cast; every hit
  const StatusFunction *slowdownFunction = nullptr, *bleedFunction = nullptr;

  // Set by whoever holds it.
  bool power = false, isJY = false;  // a strong one; an elite's
  bool loop = false;                 // ani repeats until something ends it
  bool isqte = false;                // of the ultimate: passes shields, earns no gas
  bool nohurt = false;               // takes no life
  bool noeffect = false;             // passes shields, heals nobody, is never reflected
  bool norepeat = false;             // an extra blow that calls no further one
  double tBuffTime = 0;              // above 0: how long tBuff lasts
};
using SkillRef = std::shared_ptr<SkillRecord>;

namespace SkillBook {  // `Skill` is the table's row

SkillRef loadSkill(int id);  // none for 0; a record that does nothing for an unknown id
SkillRef copyOf(const SkillRecord& record);
const std::string& lastAnimation(const SkillRecord& skill);
bool isEnd(const SkillRecord* skill, std::string_view animation);  // that animation is its last
bool isReady(const SkillRecord& skill);                            // its cool-down is over
void played(SkillRecord& skill);                                   // it was cast just now

}  // namespace SkillBook
}  // namespace game
