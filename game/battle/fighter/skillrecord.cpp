/*
 * Builds attack records from the skill table and keeps their cool-down. loadSkill copies the row's
 * values at the level GameDataMgr gives, then joins names to registered functions, so the
 * registries must be filled before it runs; isReady and played work on the record's own cdtime.
 */
#include "game/battle/fighter/skillrecord.h"

#include "engine/base/clock.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/skills.h"

namespace game::SkillBook {
namespace {

// Keeps the order of names and drops unknown ones, so the result may be shorter.
template <class F>
std::vector<const F*> join(const std::vector<std::string>& names, const Registry<F>& registry) {
  std::vector<const F*> found;
  for (const std::string& name : names)
    if (const F* f = registry.find(name)) found.push_back(f);
  return found;
}

}  // namespace

SkillRef loadSkill(int id) {
  if (id == 0) return nullptr;
  auto record = std::make_shared<SkillRecord>();
  if (const Skill* row = CfgMgr::getSkillConfig(id)) {
    // Assigns the SkillLevel part alone; the record's own fields keep their defaults unless set
    // below.
    static_cast<SkillLevel&>(*record) = row->level(GameDataMgr::getSkillLv(row->id));
    record->name = row->name[1];
    record->type = row->type;
    record->kind = row->kind;
  }
  record->id = id;
  record->cdtime = engine::clock().monotonic();
  record->functions = join(record->fun, attackFunctions());
  record->hitEffects = join(record->hiteft, hitEffects());
  record->hurtEffects = join(record->hurteft, hitEffects());
  record->slowdownFunction = statusFunctions().find(record->slowdowneffect);
  record->bleedFunction = statusFunctions().find(record->bleedeffect);
  return record;
}

SkillRef copyOf(const SkillRecord& record) { return std::make_shared<SkillRecord>(record); }

const std::string& lastAnimation(const SkillRecord& skill) {
  // An endani without a preani is passed over, and ani counts as the last.
  return skill.preani.empty() || skill.endani.empty() ? skill.ani : skill.endani;
}

bool isEnd(const SkillRecord* skill, std::string_view animation) {
  return skill && animation == lastAnimation(*skill);
}

// With cd 5, a record loaded or cast at 100 is ready only after 105.
bool isReady(const SkillRecord& skill) { return engine::clock().monotonic() - skill.cdtime > skill.cd; }

void played(SkillRecord& skill) { skill.cdtime = engine::clock().monotonic(); }

}  // namespace game::SkillBook
