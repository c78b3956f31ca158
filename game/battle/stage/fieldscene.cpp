/*
 * Builds a field from a SceneMap and drives it frame by frame. setMap() has to come before
 * onEnter(), where buildField() makes layers, scenery and ground out of sceneData. After that
 * update() shifts the layers against the camera, lets the camera follow and steps the physics
 * world. Named pauses and the holding of enemies meet in applyPauses(), which works out from both
 * what stands still.
 */
#include "game/battle/stage/fieldscene.h"

#include "engine/physics/world.h"
#include "game/battle/world/ground.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/skills.h"
#include "game/online/dataeye.h"
#include "game/player/clothes.h"
#include "game/player/fighting.h"
#include "game/player/newday.h"
#include "game/player/session.h"
#include "game/player/skills.h"
#include "game/player/weapons.h"
#include "game/ui/util/items.h"

namespace game {
using namespace engine;
namespace {

// A frame that took 0.2 seconds counts as 0.05, so a hitch can't throw bodies far in a single
// step.
constexpr double kLongestStep = 1.0 / 20;
constexpr float kRoleBorder = 10;

}  // namespace

void FieldScene::setMap(SceneMap map) {
  sceneData = std::move(map);
  sceneWidth = sceneData.size.width;
  limitAreaBeginY = sceneData.limitBeginY;
  limitAreaEndY = sceneData.limitEndY;
  camera_.followRect = {0, 0, sceneData.size.width, sceneData.size.height};
}

void FieldScene::buildField() {
  world().clear();
  mainLayer_ = &add<Layer>();
  scenery = std::make_unique<SceneUtil>(*mainLayer_, sceneData);
  enemyLayer_ = &addWorldLayer(sceneData.enemyOrder - 1);
  scenery->addSceneEffect();
  // Whatever is listed in worldLayers_ scrolls with the camera; a map may have nothing to collect.
  if (Node* collected = scenery->addCollect()) worldLayers_.push_back(collected);
  scenery->createGround(*this);
  if (switches().DEBUG_BOX2D) addWorldLayer(1000).add<DebugShapes>();
}

Node& FieldScene::addWorldLayer(int z) {
  worldLayers_.push_back(&mainLayer_->addChild(Node::make<Node>(), z));
  return *worldLayers_.back();
}

// The walls reach up to twice the map's height, where the last edge closes the top. No edge closes
// the bottom: that is left to createGround(). Of the two flagged edges the left one stands 10
// inside the field, the right one exactly at its end.
void FieldScene::newBorder() {
  const float width = sceneData.size.width, height = 2 * sceneData.size.height;
  enemyLayer_->add<EdgeGround>(Vec2{0, 0}, Vec2{0, height});
  enemyLayer_->add<EdgeGround>(Vec2{kRoleBorder, 0}, Vec2{kRoleBorder, height}, true);
  enemyLayer_->add<EdgeGround>(Vec2{width, height}, Vec2{width, 0});
  enemyLayer_->add<EdgeGround>(Vec2{width, height}, Vec2{width, 0}, true);
  enemyLayer_->add<EdgeGround>(Vec2{0, height}, Vec2{width, height});
}

void FieldScene::onEnter() {
  useField(Weak<Field>(this));
  GameDataMgr::setCalcDamage(true);  // whoever else wants it says so later
  buildField();
  RootScene::onEnter();
  addFrameEvent();
}

void FieldScene::noteEntry() const {
  using namespace GameDataMgr;
  addInLevelTimes();
  const std::string mission = getMissionName();
  const auto tell = [&](const std::string& what) {
    DataEye::eventStat(what, Value::Map{{"label", mission}});
  };
  DataEye::levelBegin(mission);
  for (const std::string& id : getCurSkills())
    if (const Skill* skill = CfgMgr::getSkillConfig(id)) tell("skill_equip_" + id + skill->name[0]);
  tell("weapon_equip_" + getCurWeapons().base().text() + getCurWeaponName());
  tell("clothes_equip_" + getCurClothes().base().text() + getCurClothesName());
  for (int i = 1; i <= 3; ++i)
    if (const ItemId id = getCurDecorIdByIndex(i); id.isPiece())
      tell("decor_equip_" + id.base().text() + UIUtil::getNameById(id));
}

void FieldScene::onExit() {
  picture.reset();
  // The nodes go first, while world() still holds the bodies they may refer to.
  removeChildren();
  world().clear();
  RootScene::onExit();
}

void FieldScene::onLeaving() {
  // pauseGame() stops the field alone; pauseBelow() takes in what hangs on the scene beside it.
  pauseGame("leaving");
  pauseBelow();
}

void FieldScene::update(double seconds) {
  RootScene::update(seconds);
  NewDay::beginIfDue();  // after midnight her deeds count for the new day
  if (isPausedGame()) return;
  // Scenery and layers share this one position, so they can't drift apart; what follow() changes
  // is seen in the next frame.
  const Vec2 camera = camera_.cameraNode;
  scenery->update(camera);
  for (Node* layer : worldLayers_) layer->setPosition(-camera.x, -camera.y);
  camera_.follow(seconds);
  if (!enemiesHeld_) world().step(picture.worldTime(std::min(seconds, kLongestStep)));
  picture.update();
}

void FieldScene::pauseGame(std::string_view reason) {
  if (pauses_.add(reason)) applyPauses();
}

void FieldScene::resumeGame(std::string_view reason) {
  if (pauses_.drop(reason)) applyPauses();
}

void FieldScene::holdEnemies(bool on) {
  enemiesHeld_ = on;
  applyPauses();
}

// The whole field, or only those who stand on it: then nothing flies, and nobody else comes.
void FieldScene::applyPauses() {
  // Before buildField() there is nothing to halt.
  if (!mainLayer_) return;
  // Everything is set going and then halted anew. Otherwise a change from a full pause to held
  // enemies would leave the other layers standing. If both are wanted, the full pause wins.
  mainLayer_->resumeBelow();
  if (isPausedGame())
    setTimeScale(1), mainLayer_->pauseBelow();  // pages and talks never run slowly
  else if (enemiesHeld_)
    mainLayer_->pause(), enemyLayer_->pauseBelow();
}

}  // namespace game
