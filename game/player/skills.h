// Owned skills, their levels, and the three in use. Skills are named by their ids as text: "41001".
#pragma once
#include "game/player/store.h"

namespace game::GameDataMgr {

void initSkills();
const std::vector<WornPart::OwnedSkill>& getSkills(const SaveRecord& userdata = record());
const WornPart::OwnedSkill* getSkill(std::string_view id, const SaveRecord& userdata = record());
int getSkillLv(std::string_view id, const SaveRecord& userdata = record());  // 1 when not owned
void addSkill(std::string_view id);
bool hasSkill(std::string_view id, const SaveRecord& userdata = record());
int lvUpSkill(std::string_view id);
int getSkillFullLevelCount();
void refreshSkillUnlockStatus();

Texts getCurSkills(const SaveRecord& userdata = record());
void setCurSkill(int index, std::string_view id);  // 1 to 3
bool isInCurSkills(std::string_view id);
void swapSkill();
// Kinds 1 to 4: sword, double blades, spear, bow.
std::string getUseSkills(int kind, int index, const SaveRecord& userdata = record());
void setUseSkills(int kind, int index, std::string_view id);
Texts getSkillListByWeaponType(int type);  // 211 to 214
Texts getSkillListByIndex(int kind);
int getSkillCountByType(int type);              // without the ultimate
int getWeaponIdBySkillId(std::string_view id);  // 211 to 214, 0 for others

// Skills gained beyond the third, until they were looked at.
bool needSkillMark();
bool skillItemNeedMark(std::string_view id);
void removeSkillItemMark(std::string_view id);
void clearSkillMark();

}  // namespace game::GameDataMgr
