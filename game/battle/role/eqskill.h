// The powers of worn equipment. Each is a small struct that exists while the item is worn, installed when the
// player's role is built; the hooks ask the struct. The rules of the fight call most hooks through
// fighter/worn.h; those below are called by the role, the controls and the scene.
#pragma once
#include <array>

#include "game/battle/fighter/character.h"

namespace game {

class Player;

namespace Powers {

void install(Player& role);  // all that she wears
// One, by the name that equipment gives it, with the numbers of such an item. An unknown one is passed over.
void putOn(CharacterBase& role, std::string_view name, std::array<double, 5> a, std::array<double, 5> b);

void combo(CharacterBase& role, int count);
void checkChanyi(CharacterBase& role, int count);
void gasChanged(CharacterBase& role, double gas, double most);  // checkNuhun, checkYingnu, checkShouxi
void updateYuanhua(CharacterBase& role, int enemies);
void checkGenDun(CharacterBase& role);

struct Ranling {
  bool can = false;
  double life = 0;
};
Ranling checkRanling(const CharacterBase& role, double magic);  // pays a skill with life
bool hasRanling(const CharacterBase& role);
void shUseSkill(CharacterBase& role);
void skillEnded(Player& role, const SkillRecord& skill);  // skillAttack, zzjSkillEnd
void fiveAttackComplte(CharacterBase& role);
void zhongqiUpdate(CharacterBase& role);
void checkMzgAdd(CharacterBase& role, int64_t copper);
double baihua(const CharacterBase& role);  // share that food heals besides
bool tellsFullBag(CharacterBase& role);    // once, until the bag has grown

}  // namespace Powers
}  // namespace game
