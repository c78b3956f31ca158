/*
 * Works out which skeletons, sheets and map textures a target scene needs and gathers their names
 * in one LoadPlan. planLoading begins with the player's own skeletons and two sheets common to all
 * targets, adds what the target calls for, reads its map for textures, and hands battles and
 * training to planFight for the enemies. The result is a list of names; LoadScene does the
 * loading. A missing table row or map just leaves its part of the plan empty.
 */
#include "game/start/loadplan.h"

#include <algorithm>

#include "engine/system/files.h"
#include "game/core/constants.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/core/tables/maps.h"
#include "game/core/tables/modes.h"
#include "game/core/tables/stages.h"
#include "game/player/competition.h"
#include "game/player/enemies.h"
#include "game/player/preload.h"
#include "game/player/tower.h"

namespace game {
namespace {

using engine::Value;
using Util::BattleType;

constexpr int kBoss = 3;
constexpr const char* kThief = "16007";  // may turn up in any battle

// The cast isn't checked, so a number that the enum doesn't name matches no case below: it brings
// neither a map nor enemies of its own.
BattleType typeOf(const Value& cfg) { return BattleType(cfg["type"].integer()); }

// A story fight with main 2 and sub 5 gives "scene2_5.json". The types that read filename depend
// on the caller for it, and an empty name means that no map is read.
std::string mapOfFight(const Value& cfg) {
  switch (typeOf(cfg)) {
    case BattleType::None:
      return "scene" + cfg["main"].text() + "_" + cfg["sub"].text() + ".json";
    case BattleType::Arena:
      return "scenejjc.json";
    case BattleType::Tower:
      return GameDataMgr::getTowerScenery();
    case BattleType::Bounty:
    case BattleType::TreasureMap:
    case BattleType::TimeLimitMap:
      return cfg["filename"].text();
  }
  return {};
}

// Its file below "scene/"; empty where the target has no map.
std::string mapOf(int scene, const Value& cfg) {
  switch (scene) {
    case SCENE_ID_PUB:
      return "scene_jg" + cfg["part"].text() + ".json";
    case SCENE_ID_CUT:
      return "scene_cut_" + std::to_string(cfg["id"].integer(1)) + ".json";
    case SCENE_ID_TRAIN:
      return "training.json";
    case SCENE_ID_BATTLE:
      return mapOfFight(cfg);
    default:
      return {};
  }
}

// Names that contain '#' or "Effects" are left out; the others get "map/" in front and stay in
// order of first use. The search through the list keeps a picture that the map repeats from being
// counted and loaded twice.
std::vector<std::string> texturesOf(const SceneMap& map) {
  std::vector<std::string> textures;
  for (const MapLayer& layer : map.layers)
    for (const MapItem& item : layer.items) {
      if (item.src.empty() || item.src.find('#') != std::string::npos ||
          item.src.find("Effects") != std::string::npos)
        continue;
      const std::string file = "map/" + item.src;
      if (std::ranges::find(textures, file) == textures.end()) textures.push_back(file);
    }
  return textures;
}

// Two sources add up: the enemies of the battle type, then those in emids, which are appended
// whatever the scene. In training the first source gives nothing, so emids alone fill the list.
// Repeated ids aren't removed here.
Texts enemiesOf(int scene, const Value& cfg) {
  Texts enemies;
  const auto add = [&](const std::string& node) {
    if (!node.empty()) DataManager::getEnemysByNodeId(enemies, node);
  };
  if (scene == SCENE_ID_BATTLE) switch (typeOf(cfg)) {
      case BattleType::None:
        // Stage 0, the prologue, is raised to 1 here and so asks for the enemies of its chapter's
        // first stage.
        enemies = DataManager::getEnemys(int(cfg["main"].integer()), std::max(1, int(cfg["sub"].integer())));
        break;
      case BattleType::Arena:
        enemies.push_back(GameDataMgr::getCompetitor());
        break;
      case BattleType::Tower:
        enemies = GameDataMgr::getTowerEnemys();
        break;
      case BattleType::Bounty:
        if (const Offer* row = CfgMgr::getOfferCfg().find(cfg["offerid"].text())) add(row->enemy_node);
        break;
      case BattleType::TreasureMap:
        if (const TreasureMap* row = CfgMgr::getTreasureMap().find(cfg["treasureId"].text())) {
          // A column may be empty; add() passes over it.
          for (const std::string& node : {row->enemy_node1, row->enemy_node2, row->enemy_node3}) add(node);
          for (const std::string& node : row->random_node) add(node);
        }
        break;
      case BattleType::TimeLimitMap:
        if (const TimeLimitMap* row = CfgMgr::getTimeLimitMap().find(cfg["timeLimitId"].text()))
          add(row->enemy_node);
        break;
    }
  if (cfg.has("emids")) {
    Texts chosen;
    take(cfg["emids"], chosen);
    enemies.insert(enemies.end(), chosen.begin(), chosen.end());
  }
  return enemies;
}

// One character can have several skeleton names, and each adds its own pair of .json and .atlas.
void addFigure(LoadPlan& plan, std::string_view character) {
  for (const std::string& name : RoleBuilder::getSpineName(character))
    plan.skeletons.push_back({name + ".json", name + ".atlas", "", ""});
}

// The order counts: the boss and the skeletons are taken from the enemies before the stage's
// companion joins the list, so the companion only affects the skill sheets. With two bosses among
// the enemies, the later one's model stays in bossId.
void planFight(LoadPlan& plan, int scene, const Value& cfg) {
  Texts enemies = enemiesOf(scene, cfg);
  for (const std::string& id : enemies)
    if (const Enemy* row = CfgMgr::getEnemyInfo().find(id); row && row->type == kBoss)
      plan.bossId = row->model.text();

  // The list so far is moved in, so the result has to be assigned back for the plan to have its
  // skeletons again.
  plan.skeletons = Util::getEnemySpineFiles(enemies, std::move(plan.skeletons));
  addFigure(plan, kThief);

  plan.sheets = Util::getNeedFrames(std::move(plan.sheets));
  if (scene == SCENE_ID_BATTLE && typeOf(cfg) == BattleType::None)
    if (const Stage* stage = CfgMgr::getStageMainSub(int(cfg["main"].integer()), int(cfg["sub"].integer()));
        stage && !stage->companion.empty())
      enemies.push_back(stage->companion);
  for (std::string& sheet : Util::getEnemySkillFiles(enemies)) plan.sheets.push_back(std::move(sheet));
}

// The hub's own pictures, and of the pages that she opens most: read while the bar runs, so that their first
// frame doesn't stop for them.
std::vector<std::string> picturesOfHub() {
  std::vector<std::string> pictures;
  for (const char* file : {"ui2/scenery.csb", "ui2/MainEnterScene.csb", "ui2/roletopbar.csb",
                           "ui2/detailinfo.csb", "ui2/StrengthAll.csb", "ui2/board.csb"}) {
    // A layout that can't be parsed becomes an empty value, has no nodes and adds no pictures.
    const Value layout = Value::parse(engine::files().read(file)).value_or(Value());
    for (const Value& node : layout["nodes"].items())
      if (const std::string picture = node["picture"].text(); !picture.empty() && picture[0] != '#')
        pictures.push_back(picture);
  }
  const std::string folder = "ui2/mainenter/";
  // The listed names come without their folder: "level_3.png" passes the test and is stored as
  // "ui2/mainenter/level_3.png".
  for (const std::string& file : engine::files().list(folder))
    if (file.ends_with(".png") && (file.starts_with("level_") || file.starts_with("name_")))
      pictures.push_back(folder + file);
  return pictures;
}

}  // namespace

LoadPlan planLoading(int scene, const Value& cfg) {
  LoadPlan plan;
  plan.skeletons = Util::getPlayerSpineFiles();
  plan.sheets = {"icons/package/packageicons.plist", "commonUI.plist"};
  if (scene == SCENE_ID_MISSION)
    for (const char* sheet :
         {"animateframes/lamp_animation.plist", "SelectLevel1_1_4/SelectLevel1_1_4_1.plist",
          "SelectLevel1_1_4/SelectLevel1_1_4_2.plist", "SelectLevel1_1_4/SelectLevel1_1_4_3.plist"})
      plan.sheets.push_back(sheet);
  // Kept apart from the sheets and textures because total() doesn't count them: the bar can be
  // full before they are read.
  if (scene == SCENE_ID_MISSION) plan.ahead = picturesOfHub();
  if (scene == SCENE_ID_PUB)
    for (const char* sheet : {"control/controlUI.plist", "animateframes/player_dust.plist"})
      plan.sheets.push_back(sheet);
  // Without a name or a map, both the textures and the figures of a cut scene are left out; the
  // rest of the plan still stands.
  if (const std::string name = mapOf(scene, cfg); !name.empty())
    if (const auto map = CfgMgr::getMapInfoByName("scene/" + name)) {
      plan.textures = texturesOf(*map);
      if (scene == SCENE_ID_CUT)
        for (const MapPlace& person : map->npc) addFigure(plan, person.id);
    }
  if (scene == SCENE_ID_BATTLE || scene == SCENE_ID_TRAIN)
    planFight(plan, scene, cfg);
  else
    for (const char* sheet : {"control/controlUI.plist", "animateframes/jianqi.plist"})
      plan.sheets.push_back(sheet);
  return plan;
}

}  // namespace game
