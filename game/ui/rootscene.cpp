/*
 * Gives a playable scene its regular chores, its back key and its stack of layers. update() counts
 * frames and starts a chore when its counter is full, which needs addFrameEvent(). pushLayer()
 * tells the layer below when it is covered and when it is free again. Pauses of the enemies are
 * counted, and holdEnemies() is called only for the first pause and the last resume.
 */
#include "game/ui/rootscene.h"

#include "game/core/audio.h"
#include "game/core/gametime.h"
#include "game/core/identity.h"
#include "game/core/notification.h"
#include "game/core/switches.h"
#include "game/online/savesync.h"
#include "game/online/statutil.h"
#include "game/player/currency.h"
#include "game/player/lessonmarks.h"
#include "game/player/session.h"
#include "game/ui/baselayer.h"
#include "game/ui/depths.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

// At 60 frames a second these are 1, 60 and 50 seconds; a slower game stretches them.
constexpr int kStaminaFrames = 60, kStatisticFrames = 3600, kNetworkFrames = 3000;

// Chooses between onEnter() and onTransitionFinished() as the place that starts the music.
bool isMusicLate() { return GameDataMgr::getSP() == "oppo"; }

}  // namespace

RootScene* RootScene::running() { return dynamic_cast<RootScene*>(director().running()); }

void RootScene::init() {
  listenBack([this] { close(); });
  gameAddListener("isblocked", *this, [this](const Value&) {
    constexpr const char* kDialog = "app.layer.ForbidDlg";
    // openOn() gives an unnamed screen this name, by which an open one is found. A repeated notice
    // would otherwise pause the enemies a second time.
    if (child(kDialog)) return;
    pauseAllEnemy();
    Screens::openOn(*this, depth::kDetail, kDialog);
  });
  updateTire();
}

void RootScene::onEnter() {
  if (!isMusicLate()) startMusic();
}

void RootScene::onTransitionFinished() {
  if (isMusicLate()) startMusic();
  if (const std::string why = nf::haltedBy(); !why.empty()) gameDispatcher(why);
}

void RootScene::update(double) {
  ++count, ++pulseCount, ++netCheckCount;
  if (count >= kStaminaFrames) count = 0, updateTire();
  if (pulseCount >= kStatisticFrames) pulseCount = 0, StatUtil::onlineStat();
  // The counter isn't reset while the network is there, so once it is full a loss is told at once.
  if (netCheckCount >= kNetworkFrames && switches().platform == "ios" && !Util::hasNetWork()) {
    netCheckCount = 0;
    UIUtil::toast("请检查网络连接！");
  }
}

void RootScene::updateTire() { GameDataMgr::recoverVit(Util::checkLocalTime()); }

void RootScene::onBack() {
  const Node* window = topWindow();
  if (GameDataMgr::isCanTouchKeyBack() && window && window->answersBack())
    AudioUtil::press([this] { Scene::onBack(); });
}

Node* RootScene::addUILayer(std::string_view name, const ScreenArguments& arguments) {
  return Screens::openOn(*this, depth::kUILayer, name, arguments);
}

BaseLayer& RootScene::pushLayer(New<BaseLayer> layer, int z) {
  // Asked before the new layer is added and may become the top itself. Held weakly, because the
  // layer below can be gone when the upper one closes.
  const Weak<BaseLayer> below(dynamic_cast<BaseLayer*>(topWindow()));
  if (below) below->onInActive();
  BaseLayer& top = addChild(std::move(layer), z);
  top.onClosed(*this, [below] {
    if (below) below->onActive();
  });
  return top;
}

void RootScene::pauseAllEnemy() {
  if (enemyPauses_++ == 0) holdEnemies(true);
}

void RootScene::resumeAllEnemy() {
  // A resume without a pause is ignored, so the count never drops below 0.
  if (enemyPauses_ > 0 && --enemyPauses_ == 0) holdEnemies(false);
}

}  // namespace game
