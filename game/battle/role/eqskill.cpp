#include "game/battle/role/eqskill.h"

namespace game::Powers {

void install(Player&) {}
void combo(CharacterBase&, int) {}
void checkChanyi(CharacterBase&, int) {}
void gasChanged(CharacterBase&, double, double) {}
void updateYuanhua(CharacterBase&, int) {}
void checkGenDun(CharacterBase&) {}
Ranling checkRanling(const CharacterBase& role, double magic) { return {role.stats.mMagic >= magic, 0}; }
bool hasRanling(const CharacterBase&) { return false; }
void shUseSkill(CharacterBase&) {}
void skillEnded(CharacterBase&, const SkillRecord&) {}
void fiveAttackComplte(CharacterBase&) {}
void zhongqiUpdate(CharacterBase&) {}
void checkMzgAdd(CharacterBase&, int64_t) {}
double baihua(const CharacterBase&) { return 0; }
bool tellsFullBag(CharacterBase&) { return true; }

}  // namespace game::Powers
