/*
 * Keeps the skills a player owns in the save record, with a level for each, and the three chosen
 * for use. Skill ids are built from the school's number and a running number, so the lists per
 * weapon follow from counting rows in the skill table. refreshSkillUnlockStatus compares the
 * player's level with that table and hands what is due to addSkill, which also notes new skills in
 * the session for the marks on the skill page. Changes go into the record without a call to save
 * here.
 */
#include "game/player/skills.h"

#include <algorithm>

#include "game/core/schools.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/skills.h"
#include "game/player/kongfu.h"
#include "game/player/playerlevel.h"
#include "game/player/ports.h"
#include "game/player/session.h"

namespace game::GameDataMgr {
namespace {

constexpr int kUltimate = 4;  // type of a school's last skill, which no list counts

// Points into the record's list, so the pointer is good until addSkill lets that list grow.
WornPart::OwnedSkill* owned(std::string_view id) {
  auto& all = record().skills;
  const auto found = std::ranges::find(all, id, &WornPart::OwnedSkill::id);
  return found == all.end() ? nullptr : &*found;
}

bool isStartingSkill(std::string_view id) { return id.size() == 5 && id.ends_with("001"); }

// Numbers run from 1 without gaps: a school with skills 41 and a count of 3 gives "41001", "41002"
// and "41003". The ultimate is left out because the count leaves it out.
Texts skillsOf(const School& school) {
  Texts list;
  for (int n = 1; n <= getSkillCountByType(school.weapons); ++n)
    list.push_back(std::to_string(school.skills * 1000 + n));
  return list;
}

// A member of the record for each school.
auto chosen(int kind) {
  constexpr std::array<std::string, 3> WornPart::*lists[] = {&WornPart::useSkills1, &WornPart::useSkills2,
                                                             &WornPart::useSkills3, &WornPart::useSkills4};
  // A further school without its own list in the record stops the build here instead of reading
  // past the table.
  static_assert(std::size(lists) == School::Last);
  // A kind outside the range falls to the nearest school, so 0 reads the first list and nothing is
  // read outside the table.
  return lists[std::clamp(kind, 1, int(School::Last)) - 1];
}

bool isPlace(int index) { return index >= 1 && index <= 3; }

}  // namespace

void initSkills() {
  // Replaces the whole list, so levels gained before are gone after this call.
  record().skills = {{"41001", 1}};
  if (!switches().DEBUG_SKILL) return;
  for (const School& school : schools())
    for (const std::string& id : skillsOf(school)) addSkill(id);
}

const std::vector<WornPart::OwnedSkill>& getSkills(const SaveRecord& userdata) { return userdata.skills; }

const WornPart::OwnedSkill* getSkill(std::string_view id, const SaveRecord& userdata) {
  const auto found = std::ranges::find(userdata.skills, id, &WornPart::OwnedSkill::id);
  return found == userdata.skills.end() ? nullptr : &*found;
}

int getSkillLv(std::string_view id, const SaveRecord& userdata) {
  const auto* skill = getSkill(id, userdata);
  return skill ? skill->lv : 1;
}

void addSkill(std::string_view id) {
  // A skill already owned keeps its level and brings neither mark nor dialog, which lets
  // refreshSkillUnlockStatus offer the same ids again and again.
  if (owned(id)) return;
  record().skills.push_back({std::string(id), 1});
  // The size is taken after the push: the fourth skill is the first to be marked.
  if (record().skills.size() > 3) session().newSkills.emplace_back(id);
  if (isStartingSkill(id) || switches().DEBUG_SKILL) return;
  engine::Value data;
  data.set("skillId", id);
  ports().ui->pushLvlUpDialog(kNewSkill, data);
}

bool hasSkill(std::string_view id, const SaveRecord& userdata) {
  const Skill* row = CfgMgr::getSkillConfig(id);
  // A skill whose first data entry has the event "null" counts as not had, even when it is in the
  // list. An id without a row is judged by the list alone.
  if (row && !row->data.empty() && row->data.front().evt == "null") return false;
  return getSkill(id, userdata);
}

int lvUpSkill(std::string_view id) {
  WornPart::OwnedSkill* skill = owned(id);
  const Skill* row = CfgMgr::getSkillConfig(id);
  // Without an entry or a row nothing is raised; the answer is the level held, or 1 when not
  // owned.
  if (!skill || !row) return getSkillLv(id);
  if (skill->lv < row->top) {
    ports().stats->eventStat("技能升级_" + skill->id + row->name[0]);
    ++skill->lv;
  }
  // Also brings down a level above the table's top: 7 with a top of 5 becomes 5. A top of 0 still
  // leaves level 1.
  return skill->lv = std::min(skill->lv, std::max(row->top, 1));
}

int getSkillFullLevelCount() {
  return int(std::ranges::count_if(record().skills, [](const WornPart::OwnedSkill& skill) {
    const Skill* row = CfgMgr::getSkillConfig(skill.id);
    return row && skill.lv >= row->top;
  }));
}

void refreshSkillUnlockStatus() {
  const bool all = switches().DEBUG_SKILL;
  const int level = PlayerDataManager::getPlayerLvl();
  for (const School& school : schools()) {
    // Without the debug switch a school's skills wait until its weapon is learnt, whatever the
    // player's level.
    if (!all && !isStudyKongFu(ItemId(int64_t(school.weapons)))) continue;
    for (const std::string& id : skillsOf(school)) {
      const Skill* row = CfgMgr::getSkillConfig(id);
      if (all || (row && level >= row->unlock)) addSkill(id);
    }
  }
}

Texts getCurSkills(const SaveRecord& userdata) {
  // While a weapon is being tried, the player's own record answers with the first school's list.
  // The comparison of addresses keeps another player's record on its real choice.
  const auto& list =
      session().isTryWeapon && &userdata == &record() ? userdata.useSkills1 : userdata.curSkills;
  return {list.begin(), list.end()};
}

void setCurSkill(int index, std::string_view id) {
  // Ignored during a trial, as getCurSkills shows another list then and the real choice would
  // change unseen.
  if (isPlace(index) && !session().isTryWeapon) record().curSkills[size_t(index - 1)] = id;
}

bool isInCurSkills(std::string_view id) {
  return std::ranges::find(record().curSkills, id) != record().curSkills.end();
}

void swapSkill() { std::swap(record().curSkills[0], record().curSkills[1]); }

std::string getUseSkills(int kind, int index, const SaveRecord& userdata) {
  return isPlace(index) ? (userdata.*chosen(kind))[size_t(index - 1)] : std::string();
}

void setUseSkills(int kind, int index, std::string_view id) {
  if (isPlace(index)) (record().*chosen(kind))[size_t(index - 1)] = id;
}

Texts getSkillListByWeaponType(int type) {
  const School* school = schoolOf(ItemId(int64_t(type)));
  // An unknown weapon type gets the sword's list, not an empty one.
  return skillsOf(school ? *school : schoolOf(School::Sword));
}
Texts getSkillListByIndex(int kind) { return skillsOf(schoolOf(kind)); }

int getSkillCountByType(int type) {
  if (!schoolOf(ItemId(int64_t(type)))) return 0;
  return int(std::ranges::count_if(CfgMgr::getWeaponSkill(), [&](const Skill& row) {
    // Ids of another length are not counted, nor is the ultimate, so the count is also the highest
    // number that skillsOf builds.
    return row.id.size() == 5 && row.type != kUltimate && getWeaponIdBySkillId(row.id) == type;
  }));
}

int getWeaponIdBySkillId(std::string_view id) {
  const School* school = schoolOfSkill(id);
  return school ? school->weapons : 0;
}

bool needSkillMark() { return !session().newSkills.empty(); }

bool skillItemNeedMark(std::string_view id) {
  return std::ranges::find(session().newSkills, id) != session().newSkills.end();
}

void removeSkillItemMark(std::string_view id) { std::erase(session().newSkills, id); }
void clearSkillMark() { session().newSkills.clear(); }

}  // namespace game::GameDataMgr
