// How long the local web service takes for a page of a ranking among ten thousand players.
#include <cstdio>

#include "engine/base/clock.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "engine/system/http.h"
#include "game/core/switches.h"
#include "game/online/netfunctions.h"
#include "game/player/store.h"
#include "tests/bench/works.h"
#include "tests/ownfolder.h"
#include "tools/webservice/service.h"

using namespace engine;
using namespace game;

double ranking() {
  const OwnFolder folder;
  files().setSearchPath({"build/res"});
  const Value settings = Value::parse(files().read("settings.json")).value_or(Value());
  // The service is declared after the folder, so it is destroyed first, while its folder still
  // exists. It gets the keys from the same settings file that lies on the game's search path.
  webservice::Service service({.folder = folder.string(),
                               .keys = {settings["apiKey"].text(), settings["apiSecret"].text()},
                               .port = 0,
                               .forPlay = true});
  service.command("rivals 10000", 0);
  // The port was given as 0, so the address has to be asked of the running service.
  switches().CONFIG_SERVER_MAIN_ADDRESS = service.address();
  engine::clock().setByHand(1e9);  // a frame waits for its answers
  setNetwork(1, 1);
  GameDataMgr::setRecord({});
  GameDataMgr::record().userId = "10000500";
  // Holds the shortest page of all rounds, so one short answer among many full ones is noticed.
  size_t rows = 20;
  const double result = median(
      [&] {
        // The request and the frame that waits for its answer make one round, so the whole trip is
        // timed.
        nf::getRankResultData(
            kForever, [&](const Value& answer) { rows = std::min(rows, answer["result"].size()); }, 1, 3);
        director().frame();
      },
      10, 100);
  if (rows < 20) std::fprintf(stderr, "a page had %zu rows\n", rows);
  return result;
}
