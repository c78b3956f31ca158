/*
 * Runs the tower as one battle over many floors. A won floor opens the clearing page, which calls
 * settle and perhaps nextTower; that changes waves and room, fetches the new people under a black
 * cover and ends in climb, which restores the role and starts the countdown. The floor's number,
 * node and scenery come from GameDataMgr, so winTower must have run before the next floor is read.
 */
#include "game/battle/stage/towermode.h"

#include "game/battle/stage/basescene.h"
#include "game/battle/stage/things.h"
#include "game/battle/world/trap.h"
#include "game/core/resourcemgr.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/texts.h"
#include "game/online/dataeye.h"
#include "game/player/fighting.h"
#include "game/player/playerlevel.h"
#include "game/player/preload.h"
#include "game/player/results.h"
#include "game/player/session.h"
#include "game/player/tower.h"
#include "game/ui/depths.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kArrives{260, 100};

}  // namespace

std::string TowerMode::missionName() const { return "qht_" + std::to_string(GameDataMgr::getTowerLevel()); }
std::string TowerMode::map() const { return "scene/" + GameDataMgr::getTowerScenery(); }

void TowerMode::build() {
  DataEye::eventStat("qht_enter");
  scene.waves.addEnemyNode(GameDataMgr::getTowerNode());
}

int TowerMode::countEnemies() const { return Waves::mustDieOf(GameDataMgr::getTowerNode()); }

std::string TowerMode::headline() const {
  return "第" + Util::getCNNumber(GameDataMgr::getTowerLevel()) + "层";
}

void TowerMode::begin() { scene.waves.beginAddEnemy(); }

const TowerMode::Cleared& TowerMode::settle() {
  // The braces are worked out from left to right, so the floor is read before winTower can change
  // it. While end_ is filled, further calls return the same result and give no second reward.
  if (!end_) end_ = {GameDataMgr::getTowerLevel(), Results::winTower()};
  return *end_;
}

void TowerMode::won() { Screens::openOn(scene, depth::kUILayer, "app.layer.TowerClearingLayer"); }

void TowerMode::lost() {
  DataEye::levelFail(missionName(), "关卡失败");
  Screens::openOn(scene, depth::kUILayer, "app.layer.OverLayer", {{"result", false}});
}

// The waves are emptied before the new node goes in, and counted after it, so that the count is of
// this floor alone.
void TowerMode::nextTower() {
  scene.waves.clear();
  scene.waves.addEnemyNode(GameDataMgr::getTowerNode());
  scene.waves.countEnemyAmount();
  // Without map data the old room and its things stay. Otherwise sceneData comes first, because
  // placeThings reads it.
  if (auto storey = CfgMgr::getMapInfoByName(map())) {
    scene.sceneData = std::move(*storey);
    scene.scenery->rebuild();
    // Runs over a copy of the list, since removeFromParent changes the children themselves.
    for (Node* thing : std::vector(scene.enemyLayer()->children()))  // what the last room had
      if (dynamic_cast<Trap*>(thing)) thing->removeFromParent();
    placeThings(scene);
  }
  // Level and fighting strength are recorded anew for each floor.
  GameDataMgr::session().roleLevelRecord = PlayerDataManager::getPlayerLvl();
  GameDataMgr::session().roleFightLevelRecord = GameDataMgr::getFightLevel();

  const Texts& people = GameDataMgr::getTowerEnemys();
  const std::vector<std::string> sheets = Util::getEnemySkillFiles(people);
  const std::vector<SkeletonFiles> skeletons = Util::getEnemySpineFiles(people);
  Node& cover = scene.addChild(Node::make<ColorLayer>(Color{0, 0, 0, 255}), depth::kCover);
  // What can't be fetched counts as well: the floor always begins.
  const auto left = std::make_shared<size_t>(sheets.size() + skeletons.size() + 1);
  const auto arrived = [this, left, &cover](const std::string&, bool) {
    if (--*left == 0) climb(cover);
  };
  ResourceMgr::loadFramesAsync(sheets, scene, arrived);
  ResourceMgr::loadSpineAsync(skeletons, scene, arrived);
  arrived({}, true);
}

void TowerMode::climb(Node& cover) {
  Player& role = *scene.player;
  role.motion.stopJump();  // she may have won on what the last room had to stand on
  role.putAt(kArrives);
  role.setRight(true);
  scene.camera_.cameraNode.x = 0;
  role.buffs.clearShortBuff();
  if (role.mDun) role.mDun->dunBroken();
  role.resetMp();
  role.resetHp();
  scene.ctrlLayer->reset();
  scene.ctrlLayer->resetCooling();
  cover.run(sequence(fadeOut(1.5), removeSelf()));
  // Forgets the last floor's result before the battle opens again; otherwise settle would return
  // it for the new floor and give nothing.
  end_.reset();
  scene.openAgain();
  role.fightOn();
  scene.opening.countdownStartGame();
}

}  // namespace game
