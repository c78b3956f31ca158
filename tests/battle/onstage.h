// A whole battle on the game's own content, played by hand. Nobody presses a key.
#pragma once
#include <gtest/gtest.h>

#include "engine/base/random.h"
#include "engine/sound/audio.h"
#include "engine/system/files.h"
#include "game/battle/stage/basescene.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/lessonmarks.h"
#include "game/player/session.h"
#include "game/ui/uiscreens.h"
#include "tests/battle/owncontent.h"
#include "tests/engine/byhand.h"

namespace game {

class OnStage : public testing::Test, protected ByHand {
 protected:
  void SetUp() override {
    GameDataMgr::skipAllGuide();
    if (!OwnContent::isBuilt()) GTEST_SKIP() << "the content is not built";
    addUiScreens();
    addBattleScreens();
    // Left by the way home, without a loading screen.
    Screens::addPlace("app.scenes.LoadScene",
                      [this](const ScreenArguments& to) { ways_.push_back(to.data); });
    Screens::addPlace("enterPub", [this](const ScreenArguments&) {
      ways_.push_back(engine::Value::Map{{"scene", kTavern}});
    });
  }
  void TearDown() override {
    engine::director().clear();
    engine::audio().stopAll();  // none ends by itself without the app's loop
    EXPECT_EQ(engine::director().nodes(), 0);
    EXPECT_EQ(engine::world().bodies(), 0);
  }

  BaseScene& enter(int main, int sub) {
    BattleConfig config;
    config.main = main, config.sub = sub;
    return enter(config);
  }
  BaseScene& enter(const BattleConfig& config) {
    engine::director().replace(engine::Node::make<BaseScene>(config));
    engine::director().frame();
    battle = BaseScene::running();
    return *battle;
  }
  // Play has begun, and whoever would talk is silent.
  BaseScene& play(int main, int sub) {
    enter(main, sub);
    battle->row = nullptr;
    run(5);
    EXPECT_EQ(battle->phase(), BattlePhase::Playing);
    return *battle;
  }
  static void fell(CharacterBase& one) { one.damage.subtractLife(1e9); }
  std::vector<CharacterBase*> standing() const {
    std::vector<CharacterBase*> all;
    for (CharacterBase* enemy : enemysOfField())
      if (!enemy->isDead()) all.push_back(enemy);
    return all;
  }

  BaseScene* battle = nullptr;
  static constexpr int kTavern = -1;  // where scenes are told by number
  std::vector<engine::Value> ways_;
  OwnContent content_;
};

}  // namespace game
