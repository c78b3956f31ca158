#include "game/start/myapp.h"

#include <algorithm>
#include <string>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "engine/scene/events.h"
#include "engine/scene/timer.h"
#include "engine/system/files.h"
#include "engine/system/worker.h"
#include "engine/widget/widget.h"
#include "game/core/audio.h"
#include "game/core/gametime.h"
#include "game/core/identity.h"
#include "game/core/logqueue.h"
#include "game/core/purchases.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/savesync.h"
#include "game/player/lessonmarks.h"
#include "game/player/session.h"
#include "game/player/store.h"
#include "game/start/nativecallbacks.h"
#include "game/ui/rootscene.h"
#include "game/ui/screens.h"
#include "game/ui/util/covers.h"
#include "game/ui/util/prompts.h"

namespace game {

MyApp& app() {
  static MyApp app;
  return app;
}

MyApp::MyApp() {
  engine::events().listen("APP_ENTER_BACKGROUND_EVENT", *this,
                          [this](const engine::Event&) { onEnterBackground(); });
  engine::events().listen("APP_ENTER_FOREGROUND_EVENT", *this,
                          [this](const engine::Event&) { onEnterForeground(); });
  // Another window is in front: a fight waits for the player.
  engine::events().listen("APP_LOST_FOCUS_EVENT", *this, [](const engine::Event&) {
    if (RootScene* scene = RootScene::running()) scene->onPause();
  });
  engine::events().listen("iselsewhere", *this, [this](const engine::Event&) { onElsewhere(); });
  engine::director().setInterval(0.05);
  audio::bindSwitches([] { return GameDataMgr::record().music; }, [] { return GameDataMgr::record().sound; });
  engine::Widget::aroundClick = AudioUtil::press;
  purchases().initPayCode(GameDataMgr::getSP());
  Util::logLoop();
  engine::schedule(engine::kForever, 0, [](double) { GameDataMgr::writeWhenDue(); });
  engine::director().mayEnd = [this] { return mayEnd(); };
  engine::director().onEnd = [] { GameDataMgr::writeNow(); };
}

// Read and deciphered beside the game; each table is put in place between two frames. Nothing waits for it:
// who asks earlier reads the file himself.
void MyApp::preLoadTxt() {
  totalCount = int(CfgMgr::allConfig().size());
  for (const std::string_view name : CfgMgr::allConfig())
    engine::inBackground([name, key = CfgMgr::key()] {
      const std::string text = engine::files().read(std::string(CfgMgr::folder) + std::string(name));
      engine::director().post([prepared = CfgMgr::prepare(name, text, key)]() mutable {
        CfgMgr::install(std::move(prepared));
        ++app().curCount;
      });
    });
}

void MyApp::run() {
  if (totalCount == 0) preLoadTxt();
  if (seedFromClock) {
    std::string digits = std::to_string(int64_t(engine::clock().now()));
    std::reverse(digits.begin(), digits.end());
    engine::dice().reseed(std::stoull(digits.substr(0, 6)));
  }
  Util::countEnterGameTime();
  Screens::open("app.scenes.UpdateScene");
}

void MyApp::onEnterBackground() {
  if (RootScene* scene = RootScene::running()) {
    scene->keepVictory();
    scene->after(0.2, [scene] { scene->onPause(); });
  }
  if (IS_IN_GAME_SCENE) GameDataMgr::saveNow();
  GameDataMgr::writeNow();
  audio::pauseAllSounds();
}

void MyApp::onEnterForeground() {
  if (IS_IN_GAME_SCENE) GameDataMgr::saveNow();  // finds out whether he went on elsewhere meanwhile
  if (audio::isSoundOn()) audio::resumeAllSounds();
  if (engine::Scene* scene = engine::director().running()) scene->after(1, [] { app().checkComment(); });
}

// The player went on on another device. Whatever he does here would be lost, and his place in the rankings is
// what it is there. Between two scenes nobody is asked: the next one tells it again.
void MyApp::onElsewhere() {
  static engine::Weak<DialogSureLayer> open;
  RootScene* scene = RootScene::running();
  if (open || !scene) return;
  scene->pauseAllEnemy();
  const auto logIn = [] { Screens::open("app.scenes.UpdateScene"); };
  open = UIUtil::ask({.content = "你已在别的设备上继续游戏，请重新登录。", .surefunc = logIn}, nullptr,
                     depth::kDetail);
  open->closeBtn->setVisible(false);
}

// However the player leaves, his other devices find what he did here.
bool MyApp::mayEnd() {
  if (RootScene* scene = RootScene::running()) scene->keepVictory();
  if (!IS_IN_GAME_SCENE || !GameDataMgr::allGuideOver()) return true;
  IS_IN_GAME_SCENE = false;
  if (RootScene* scene = RootScene::running()) scene->pauseAllEnemy();
  UIUtil::showLoading();
  GameDataMgr::save();
  GameDataMgr::writeNow();
  nf::uploadUserData(*this, [](const engine::Value&) { engine::director().end(); });
  return false;
}

void MyApp::checkComment() {
  const auto left = GameDataMgr::getCommentTime();
  if (!left || GameDataMgr::session().commetdlg) return;
  const bool longEnough = double(TimeUtil::getTime()) - *left > 10;
  GameDataMgr::clearCommentTime();
  if (longEnough) onCommentSuccess();
}

}  // namespace game
