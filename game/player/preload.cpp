/*
 * Gathers the names of sheets and skeletons for a fight from the player's weapon, clothes and
 * skills and from the enemies' table rows, and chooses the music. The list functions only collect
 * names; playBackMusic is the one that acts. Nothing here removes duplicates, so two enemies with
 * the same model list its files twice.
 */
#include "game/player/preload.h"

#include <cstdlib>

#include "game/core/audio.h"
#include "game/core/schools.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/skills.h"
#include "game/core/tables/stages.h"
#include "game/player/clothes.h"
#include "game/player/kongfu.h"
#include "game/player/looks.h"
#include "game/player/skills.h"
#include "game/player/weapons.h"

std::vector<std::string> game::RoleBuilder::getSpineName(std::string_view character) {
  std::vector<std::string> names;
  if (const Character* row = CfgMgr::getCharacter().find(character))
    for (const std::string& name : {row->spine, row->eftspinedata})
      if (!name.empty()) names.push_back(name);
  return names;
}

namespace game::Util {
namespace {

// Skeleton and atlas share one base name, and the last two fields stay empty: "hero/sword/41009Up"
// gives "hero/sword/41009Up.json" and "hero/sword/41009Up.atlas".
SkeletonFiles plain(const std::string& name) { return {name + ".json", name + ".atlas", "", ""}; }

void addSheet(std::vector<std::string>& sheets, std::string_view name) {
  sheets.push_back("animateframes/" + std::string(name) + ".plist");
}

int weaponClass() { return GameDataMgr::roleKind(GameDataMgr::getCurWeapons()); }

const Enemy* enemyOf(std::string_view id) { return CfgMgr::getEnemyInfo().find(id); }

}  // namespace

std::string getRoleDir(int weaponClass) { return schoolOf(weaponClass).folder; }

std::vector<std::string> getNeedFrames(std::vector<std::string> sheets) {
  for (const char* sheet : {"icons/package/packageicons", "commonUI", "control/controlUI"})
    sheets.push_back(std::string(sheet) + ".plist");
  for (const char* sheet : {"qtePower",
                            "qtebg",
                            "lgqte",
                            "player_dust",
                            "jianqi",
                            "die_blast",
                            "skillname",
                            "skill_light",
                            "skill_line",
                            "land_dust",
                            "hiddenweapon_hitfly",
                            "backblood",
                            "speed_line",
                            "ghost_fire",
                            "wudi",
                            "arrowDustExport",
                            "UnderAttackFire",
                            "ProtagonistUpgrade",
                            "swoon",
                            "HunLuan",
                            "goldEffect"})
    addSheet(sheets, sheet);
  // These three sheets are listed only while the count of special gift "1001" is above zero.
  if (GameDataMgr::getPubSpecialGift("1001") > 0)
    for (const char* sheet : {"GMSkill1", "GMSkill2", "GMSkill3"}) addSheet(sheets, sheet);
  if (weaponClass() == School::Blades) addSheet(sheets, "BothEdgeFiveHitEffectExport");
  if (weaponClass() == School::Spear) addSheet(sheets, "SpearThreeHitEffect");
  return sheets;
}

std::vector<SkeletonFiles> getPlayerSpineFiles(std::vector<SkeletonFiles> skeletons) {
  const int kind = weaponClass();
  const std::string folder = getRoleDir(kind);
  // The parts come from different sources: the skeleton from the current spine data, the hero and
  // weapon atlases from the weapon class's folder, and the clothes atlas from what is worn.
  skeletons.push_back({GameDataMgr::getCurSpineData() + ".json", folder + "hero.atlas",
                       GameDataMgr::getCurClothePng() + ".atlas", folder + "wuqi.atlas"});
  // The table is asked for the class less one, so the spear, class 3, takes row 2. A missing row
  // or an empty name adds nothing.
  const Character* effects = CfgMgr::getCharacter().find(kind - 1);
  if (effects && !effects->eftspinedata.empty()) skeletons.push_back(plain(effects->eftspinedata));
  for (const std::string& id : GameDataMgr::getCurSkills()) {
    const Skill* skill = CfgMgr::getSkillConfig(id);
    if (skill && !skill->spine.empty()) skeletons.push_back(plain(skill->spine));
    // This skill needs two more skeletons than its row can name, as the row has a single spine
    // field; they are added even if the row is missing.
    if (id == "41009") {
      skeletons.push_back(plain("hero/sword/41009Down"));
      skeletons.push_back(plain("hero/sword/41009Up"));
    }
  }
  return skeletons;
}

std::vector<SkeletonFiles> getEnemySpineFiles(const std::vector<std::string>& enemies,
                                              std::vector<SkeletonFiles> skeletons) {
  for (const std::string& id : enemies) {
    const Enemy* enemy = enemyOf(id);
    // Two lookups lead to the files: the enemy's row names a model, and the model's row names the
    // skeletons. If either fails, the enemy is left out and the loop goes on.
    const Character* model = enemy ? CfgMgr::getCharacter().find(enemy->model) : nullptr;
    if (!model) continue;
    if (!model->spine.empty()) {
      SkeletonFiles files = plain(model->spine);
      // The weapon atlas of this one model lies beside its skeleton under the same name with "_1"
      // added.
      if (model->id == "12036") files.weapon = model->spine + "_1.atlas";
      skeletons.push_back(std::move(files));
    }
    if (!model->eftspinedata.empty()) skeletons.push_back(plain(model->eftspinedata));
  }
  return skeletons;
}

// Skill ids from the enemies' four fields and from the player's current skills go into one list
// first, and then each skill's row gives its sheets. The player's skills are therefore included
// even when no enemy is given.
std::vector<std::string> getEnemySkillFiles(const std::vector<std::string>& enemies) {
  std::vector<int> skills;
  for (const std::string& id : enemies) {
    const Enemy* enemy = enemyOf(id);
    if (!enemy) continue;
    skills.insert(skills.end(), enemy->attack.begin(), enemy->attack.end());
    skills.insert(skills.end(), enemy->skill.begin(), enemy->skill.end());
    skills.push_back(enemy->standattack);
    skills.insert(skills.end(), enemy->jyskills.begin(), enemy->jyskills.end());
  }
  // The player's skill ids are text and the enemies' are numbers; text that doesn't start with a
  // number becomes 0 and is passed over below.
  for (const std::string& id : GameDataMgr::getCurSkills()) skills.push_back(std::atoi(id.c_str()));
  std::vector<std::string> sheets;
  for (const int id : skills) {
    // An id of 0 or less means no skill and isn't looked up.
    const Skill* skill = id > 0 ? CfgMgr::getSkillConfig(id) : nullptr;
    if (!skill) continue;
    for (const std::string& name : skill->res)
      if (!name.empty()) addSheet(sheets, name);
  }
  return sheets;
}

// The type counts only when chapter and stage are both 0. With chapter 2 and stage 3 the stage's
// row decides, even if the type is Arena. A missing row or an empty name gives an empty path.
std::string backMusic(int main, int sub, BattleType type, std::string_view limitBgm) {
  const auto track = [](std::string_view place) { return std::string(AudioUtil::bg.at(place)); };
  if (main == 0 && sub == 0) {
    switch (type) {
      case BattleType::Arena:
        return track("JJC");
      case BattleType::Tower:
        return track("QHT");
      case BattleType::Bounty:
        return track("BaseSceneDefault");
      case BattleType::TreasureMap:
        return track("BaoZhang");
      case BattleType::TimeLimitMap:
        return std::string(limitBgm);
      case BattleType::None:
        return {};
    }
  }
  const Stage* stage = CfgMgr::getStageMainSub(main, sub);
  return stage && !stage->nsd.empty() ? "sound/bg/" + stage->nsd : std::string();
}

void playBackMusic(int main, int sub, BattleType type, std::string_view limitBgm) {
  const std::string track = backMusic(main, sub, type, limitBgm);
  // Without this test an empty path, as a stage without its own music gives, would be handed to
  // the player of music.
  if (!track.empty()) audio::goOnWithMusic(track);
}

}  // namespace game::Util
