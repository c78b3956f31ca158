// Wires the rooms together: the only file that knows them all.
#include <cstdio>
#include <cstdlib>

#include "engine/app/app.h"
#include "engine/app/play.h"
#include "engine/system/http.h"
#include "engine/system/shell.h"
#include "gallery/gallery.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/world/battlethings.h"
#include "game/core/switches.h"
#include "game/growth/growthscreens.h"
#include "game/hub/mainenterscene.h"
#include "game/modes/modescreens.h"
#include "game/online/hotupdate.h"
#include "game/online/onlineports.h"
#include "game/shop/shopscreens.h"
#include "game/start/faults.h"
#include "game/start/loadscene.h"
#include "game/start/loginscreens.h"
#include "game/start/myapp.h"
#include "game/start/nativecallbacks.h"
#include "game/start/playwords.h"
#include "game/tavern/tavernscreens.h"
#include "game/ui/playerui.h"
#include "game/ui/screens.h"
#include "game/ui/uiscreens.h"

namespace {

void wire() {
  game::switches().boot();
  game::bindFaults();
  // ./play starts a web service beside the game and tells where. It can be reached without any network.
  if (const char* address = std::getenv("GAME_SERVICE"); address && *address) {
    game::switches().CONFIG_SERVER_MAIN_ADDRESS = address;
    engine::setNetwork(1, 1);
  }
  game::bindPlayerUi();
  game::bindBattleThings();
  game::bindShell();
  game::bindOnline();
  game::addUiScreens();
  game::addStartScenes();
  game::addLoginScreens();
  game::addHubScreens();
  game::addBattleScreens();
  game::addGrowthScreens();
  game::addShopScreens();
  game::addModeScreens();
  game::addTavernScreens();
  game::addPlayWords();
  game::DownLoadUpdateRes::dropOld();
  game::DownLoadUpdateRes::useFiles();
  game::loadKit();
}

// A play asks for it while the game's first scene is still coming.
void openGallery(const std::string& show) {
  if (engine::director().isChanging()) return engine::director().post([show] { openGallery(show); });
  engine::director().replace(gallery::open(show));
}

}  // namespace

int main(int argc, char** argv) {
  std::vector<std::string> words;
  engine::AppOptions options = engine::AppOptions::parse(argc, argv, words);
  options.title = "江湖";
  options.name = "jianghu";
  options.icon = "logo/icon.png";
  options.statistics |= game::switches().DEBUG_FPS;
  game::MyApp::seedFromClock = options.seed == 0 && options.script.empty();
  const std::string what = words.empty() ? "" : words[0];
  if (what != "" && what != "developer" && what != "gallery") {
    std::fprintf(stderr, "There is no \"%s\" to start. \"./play --help\" tells what there is.\n",
                 what.c_str());
    return 1;
  }
  game::switches().STARTS_IN_TOWN = !options.script.empty();  // a play says "do prologue" to see it
  if (what == "developer") {
    game::switches().openAll();
    game::switches().IS_SDK_TEST = words.size() > 1 && words[1] == "screens";
    // What is tried here must not reach the player's own record.
    if (options.writable.empty() && options.script.empty()) options.writable = "build/developer";
  }
  engine::App app(std::move(options));
  engine::setShell(engine::desktopShell());
  wire();
  engine::Play::addCommand("gallery", openGallery);
  if (what == "gallery")
    engine::director().replace(gallery::open(words.size() > 1 ? words[1] : ""));
  else
    game::Screens::open("app.scenes.HotUpdateScene");
  return app.run();
}
