// What a fight needs on the disk: sheets and skeletons of the player and the enemies, loaded while the
// loading screen stands; and which music plays.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game/core/resourcemgr.h"

// The skeletons of a character: his own, and that of his ink. None without a row.
namespace game::RoleBuilder {
std::vector<std::string> getSpineName(std::string_view character);
}

namespace game::Util {

std::string getRoleDir(int weaponClass);  // "hero/sword/"; 2 double blades, 3 spear, 4 bow

// Lists are appended to what is given. An id without a row is left out.
std::vector<std::string> getNeedFrames(std::vector<std::string> sheets = {});
std::vector<SkeletonFiles> getPlayerSpineFiles(std::vector<SkeletonFiles> skeletons = {});
std::vector<SkeletonFiles> getEnemySpineFiles(const std::vector<std::string>& enemies,
                                              std::vector<SkeletonFiles> skeletons = {});
std::vector<std::string> getEnemySkillFiles(const std::vector<std::string>& enemies);

enum class BattleType {
  None = 0,  // a stage of the story
  Arena = 1,
  Tower = 2,
  Bounty = 3,
  TreasureMap = 4,
  TimeLimitMap = 5,
  Last = TimeLimitMap
};
// A stage's own music; chapter and stage 0 are the modes without a stage. Empty: what plays goes on.
std::string backMusic(int main, int sub, BattleType type = BattleType::None, std::string_view limitBgm = "");
void playBackMusic(int main, int sub, BattleType type = BattleType::None, std::string_view limitBgm = "");

}  // namespace game::Util
