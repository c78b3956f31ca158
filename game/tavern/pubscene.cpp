#include "game/tavern/pubscene.h"

#include <algorithm>

#include "engine/physics/world.h"
#include "game/battle/role/inputdecision.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/stage/scenery.h"
#include "game/core/audio.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/profile.h"
#include "game/tavern/pubscenemanager.h"
#include "game/tavern/pubtriggers.h"
#include "game/ui/depths.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kDoor{200, 160};
constexpr int kFront = 100000, kBack = 1;  // depths of what moves
constexpr int kArrowsZ = 1999;             // before everybody, but behind his words
constexpr float kBackShare = 0.97f;        // of the camera's way
constexpr float kLooksFrom = 1000;         // the camera, at first
constexpr double kFollows = 3;             // and how fast it comes after her
constexpr double kStep = 0.1, kWalk = 0.3, kGreeting = 0.5, kLight = 1;
constexpr int kWays[] = {EVENT_TOUCH_LEFT, EVENT_TOUCH_RIGHT, EVENT_TOUCH_UP, EVENT_TOUCH_DOWN};
constexpr const char* kBusy = "busy";  // hides the controls

// Where she stands after a change of floor, and which way she walks in.
struct Arrival {
  int from, to;
  Vec2 at;
  Way way;
};
constexpr Arrival kArrivals[] = {{2, 1, {1440, 230}, Way::left}, {3, 2, {2200, 180}, Way::left}};

}  // namespace

PubScene* PubScene::running() { return dynamic_cast<PubScene*>(director().running()); }

std::string PubScene::mapOf(int floor) { return "scene/scene_jg" + std::to_string(floor) + ".json"; }

PubScene::PubScene(int floor) : _part(floor), isFromOutside_(PubSceneManager::lastFloor() == 0) {
  setName("tavern");
  director().setInterval(1.0 / 30);
  if (auto map = CfgMgr::getMapInfoByName(mapOf(floor))) setMap(std::move(*map));
  camera_.cameraNode = {kLooksFrom, 0};
  camera_.steadySpeed = kFollows;
}

// The floor that she leaves still has the world and the controls while it fades: this one waits for its end.
void PubScene::onEnter() {
  if (isFromOutside_) createView();
}

void PubScene::onTransitionFinished() {
  FieldScene::onTransitionFinished();
  if (!isBuilt_) {
    createView();
    auto& dark = addChild(Node::make<ColorLayer>(Color{0, 0, 0, 255}), depth::kUILayer);
    dark.run(sequence(fadeOut(kLight), removeSelf()));
  }
  UIUtil::popAchievement(nullptr, this, UIUtil::Place::Tavern);
  after(kGreeting, [this] { greet(); });
}

void PubScene::onExit() {
  PubEventManager::onChangeFloor();
  FieldScene::onExit();
}

void PubScene::startMusic() {
  if (isFromOutside_) audio::playMusic("sound/bg/PubScene");
}

void PubScene::createView() {
  isBuilt_ = true;
  FieldScene::onEnter();
  if (PUB_DEBUG) addWorldLayer(1000).add<DebugShapes>();
  addPlayer();
  addControls();
  addThings();
  addPeople();
  enterScreen();
}

void PubScene::addPlayer() {
  player = &enemyLayer()->addChild(RoleBuilder::createPlayer({.pos = kDoor, .nobuff = true, .flat = true}));
  role = *player;
  camera_.setFocusObject(*player);
}

void PubScene::addControls() {
  auto& controls = add<ControlLayer>(0, 0);
  ctrlLayer = controls;
  controls.setClickListener([](bool pressed, int code, int) {
    InputDecision* input = InputDecision::current();
    const bool isWay = std::ranges::count(kWays, code);  // keys would strike and jump, too
    if (input && isWay) pressed ? void(input->onButtonPressed(code)) : input->onButtonRelease(code);
    return false;
  });
  controls.onFlyword = [this] { addFlyWordInputLayer(); };
  controls.onPubScene();
  controls.hide(kBusy);
}

void PubScene::addThings() {
  for (const auto& corners : sceneData.landform) enemyLayer()->add<PubLandFormBlock>(corners);
  for (const MapPlace& box : sceneData.barrir) enemyLayer()->add<pubSceneBarrier>(box);
  for (const MapPlace& place : sceneData.cats) enemyLayer()->add<PubCat>(place);
  if (!sceneData.trigger.empty()) {
    Node& ways = enemyLayer()->addChild(Node::make<Node>(), kArrowsZ);
    for (const MapPlace& way : sceneData.trigger) ways.add<PubEventPointTrigger>(way);
  }
  if (!sceneData.animationfront.empty())
    PunSceneAnim::create(addWorldLayer(kFront), sceneData.animationfront);
  if (!sceneData.animationback.empty()) {
    animationBack_ = &mainLayer()->addChild(Node::make<Node>(), kBack);
    PunSceneAnim::create(*animationBack_, sceneData.animationback);
  }
  for (const MapItem& piece : sceneData.furniture)
    if (New<Node> made = makeScenery(piece, 0))
      enemyLayer()->addChild(std::move(made)).setZ(999 - piece.pos.y);
}

void PubScene::addPeople() {
  for (const MapPlace& place : sceneData.guests)
    if (auto made = PubNpcBuilder::createPubNpc(place))
      _npcList.push_back(enemyLayer()->addChild(std::move(made)));
}

void PubScene::enterScreen() {
  Way way = Way::right;
  for (const Arrival& arrival : kArrivals)
    if (arrival.from == PubSceneManager::lastFloor() && arrival.to == _part) {
      player->putAt(arrival.at);
      way = arrival.way;
    }
  player->setRight(way == Way::right);
  after(kStep, [this, way] {  // not as if a key were down: who lets go of one would stop her
    player->motion.moveLRTag = way;
    player->doRun(way == Way::right);
  });
  after(kWalk, [this, way] {
    player->applyMove(way), player->stopMove(way);  // up and down won't turn her, either
    beginGame();
  });
}

void PubScene::beginGame() {
  newBorder();
  isStart_ = true;
}

void PubScene::greet() {
  if (!isFree() && !PubEventManager::isInEvent()) {  // she has asked for something already
    after(kGreeting, [this] { greet(); });
    return;
  }
  for (PubRoleBase* npc : npcs())
    PubEventManager::onEventTriggerBegin(Weak<PubHost>(npc), PUB_EVENT_ACTIVE_TYPE_INPUB);
  GameDataMgr::setCurBulletScreenId("pub");  // she may have looked at the rankings first
  UIUtil::requestScreenDataFromServer(*this);
}

void PubScene::update(double seconds) {
  if (!isBuilt_) return;
  FieldScene::update(seconds);
  const Vec2 camera = camera_.cameraNode;
  if (animationBack_) animationBack_->setPosition(-kBackShare * camera.x, -camera.y);
  player->setScale(1 + 0.1f * (kDoor.y - player->getPositionY()) / 400);  // larger when she is nearer
  giveControls();
  chooseSpeaker();
}

std::vector<PubRoleBase*> PubScene::npcs() const {
  std::vector<PubRoleBase*> all;
  for (const Weak<PubRoleBase>& npc : _npcList)
    if (npc) all.push_back(npc.get());
  return all;
}

bool PubScene::isFree() {
  const bool isBusy = std::ranges::any_of(npcs(), [](const PubRoleBase* npc) { return npc->isBusy(); });
  return !isBusy && topWindow() == this;
}

// Under an open window the keys would lead her out of the door. Who reaches it while she is still coming in
// would stand there for ever.
void PubScene::giveControls() {
  if (!ctrlLayer) return;
  const bool mayWalk = isStart_ && isFree() && !director().isChanging();
  mayWalk ? ctrlLayer->show(kBusy) : ctrlLayer->hide(kBusy);
}

void PubScene::chooseSpeaker() {
  const auto distance = [this](const PubRoleBase* npc) {
    return (npc->position() - player->getPosition()).length();
  };
  PubRoleBase* nearest = nullptr;
  for (PubRoleBase* npc : npcs())
    if (npc->isNear() && npc->hasToSay() && (!nearest || distance(npc) < distance(nearest))) nearest = npc;
  if (!ctrlLayer || std::exchange(speaker_, nearest) == nearest) return;
  if (nearest)
    ctrlLayer->showPubRoleIcon([nearest] { AudioUtil::press([nearest] { nearest->speak(); }); });
  else
    ctrlLayer->hidePubRoleIcon();
}

void PubScene::addFlyWordInputLayer() {
  GameDataMgr::setCurBulletScreenId("pub");  // the rankings, which open here too, have taken her words
  Screens::openOn(*this, depth::kToast, "app.layer.FlyWordsInputDlg");
}

}  // namespace game
