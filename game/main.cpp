// Wires the rooms together: the only file that knows them all.
#include <cstdio>
#include <cstdlib>

#include "engine/app/app.h"
#include "engine/app/play.h"
#include "engine/draw/texture.h"
#include "engine/system/shell.h"
#include "gallery/gallery.h"
<<<<<<< HEAD
#include "game/core/constants.h"
#include "game/core/switches.h"
#include "game/hub/mainenterscene.h"
#include "game/player/guide.h"
#include "game/start/loadscene.h"
#include "game/start/myapp.h"
#include "game/start/nativecallbacks.h"
#include "game/start/playwords.h"
#include "game/ui/playerui.h"
#include "game/ui/screens.h"
#include "game/ui/uiscreens.h"

namespace {

// Until there is a way to log in: a player of this device alone.
void enterWithoutLogin(const game::ScreenArguments&) {
  if (!game::SaveManager::initData()) game::GameDataMgr::setRecord({});
  game::SaveManager::upgradeData();
  game::GameDataMgr::skipAllGuide();
  game::Screens::open("app.scenes.LoadScene", {{"scene", game::SCENE_ID_MISSION}, {"tag", "dlyx"}});
}

void wire() {
  game::switches().boot();
  game::bindPlayerUi();
  game::bindShell();
  game::addUiScreens();
  game::addStartScenes();
  game::addHubScreens();
  game::addPlayWords();
  if (!game::Screens::knows("app.scenes.UpdateScene"))
    game::Screens::addPlace("app.scenes.UpdateScene", enterWithoutLogin);
  // What every screen is made of.
  for (const char* sheet : {"ui/kit.plist", "ui/menu.plist", "ui/goods.plist"})
    engine::pictures().loadSheet(sheet);
}

// A play asks for it while the game's first scene is still coming.
void openGallery(const std::string& show) {
  if (engine::director().isChanging()) return engine::director().post([show] { openGallery(show); });
  engine::director().replace(gallery::open(show));
}

}  // namespace
=======
#include "game/core/switches.h"
#include "game/start/loginscreens.h"
#include "game/start/nativecallbacks.h"
#include "game/start/startservice.h"
#include "game/ui/playerui.h"
#include "game/ui/screens.h"
#include "game/ui/uiscreens.h"
>>>>>>> b888c67 (Add the title page, the update and the dialogs about the account)

int main(int argc, char** argv) {
  std::vector<std::string> words;
  engine::AppOptions options = engine::AppOptions::parse(argc, argv, words);
  options.title = "江湖";
  game::MyApp::seedFromClock = options.seed == 0 && options.script.empty();
  engine::App app(std::move(options));
  engine::setShell(engine::desktopShell());
  if (!words.empty() && words[0] != "gallery") {
    std::fprintf(stderr, "There is no \"%s\" to start. Try: gallery, --script FILE\n", words[0].c_str());
    return 1;
  }
<<<<<<< HEAD
  wire();
  engine::Play::addCommand("gallery", openGallery);
  if (words.empty())
    game::Screens::open("app.scenes.LogoScene");
=======
  game::switches().boot();
  if (const char* address = std::getenv("GAME_SERVICE"))
    game::switches().CONFIG_SERVER_MAIN_ADDRESS = address;
  game::bindPlayerUi();
  game::bindShell();
  game::bindStartService();
  game::addUiScreens();
  game::addLoginScreens();
  game::loadKit();
  game::Screens::addPlace("app.scenes.LogoScene",
                          [](auto&) { game::Screens::open("app.scenes.UpdateScene"); });
  engine::Play::addCommand("gallery",
                           [](const std::string& show) { engine::director().replace(gallery::open(show)); });
  if (words.empty())
    game::Screens::open("app.scenes.HotUpdateScene");
>>>>>>> b888c67 (Add the title page, the update and the dialogs about the account)
  else
    engine::director().replace(gallery::open(words.size() > 1 ? words[1] : ""));
  return app.run();
}
