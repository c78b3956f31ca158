// The game's own tables and pictures, a new player, the same chances each time.
#pragma once
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/system/files.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/session.h"
#include "game/player/store.h"
#include "tests/ownfolder.h"

namespace game {

class OwnContent {
 public:
  OwnContent() {
    CfgMgr::clear();
    engine::files().setSearchPath({"build/res"});
    engine::files().setWritable(folder_.string());
    engine::clock().setByHand(1e9);
    engine::dice().reseed(7);
    GameDataMgr::setRecord({});
    GameDataMgr::session() = {};
  }
  ~OwnContent() {
    CfgMgr::clear();
    engine::files().setSearchPath({});
  }
  static bool isBuilt() { return engine::files().exists("settings.json"); }

 private:
  OwnFolder folder_;
};

}  // namespace game
