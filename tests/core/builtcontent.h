// Tests on the game's own content, as the builder left it in build/res.
#pragma once
#include <gtest/gtest.h>

#include "engine/system/files.h"
#include "game/core/tables/cfg_mgr.h"

namespace game {

class BuiltContent : public testing::Test {
 protected:
  void SetUp() override {
    CfgMgr::clear();
    engine::files().setSearchPath({"build/res"});
    if (!engine::files().exists("settings.json")) GTEST_SKIP() << "the content is not built";
  }
  void TearDown() override {
    CfgMgr::clear();
    engine::files().setSearchPath({});
  }
};

}  // namespace game
