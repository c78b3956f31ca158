// A new player before a running scene, with the game's own layouts; everything is played by hand.
#pragma once
#include "engine/scene/director.h"
#include "game/core/switches.h"
#include "game/core/tables/tasks.h"
#include "game/player/currency.h"
#include "game/player/tasks.h"
#include "game/ui/dialogsurelayer.h"
#include "game/ui/playerui.h"
#include "game/ui/rootscene.h"
#include "game/ui/uiscreens.h"
#include "tests/engine/byhand.h"
#include "tests/player/fixture.h"

namespace game {

struct BareScene : RootScene {
  void close() override { ++closed; }
  void holdEnemies(bool on) override { paused = on; }
  int closed = 0;
  bool paused = false;
};

class UiTest : public PlayerTest, protected ByHand {
 protected:
  void SetUp() override {
    PlayerTest::SetUp();
    engine::files().setSearchPath({"build/res"});
    if (!engine::files().exists("ui2/dialogSure.csb")) GTEST_SKIP() << "the content is not built";
    engine::pictures().loadSheet("ui/kit.plist");
    addUiScreens();
    engine::director().setInterval(1.0 / 60);
    GameDataMgr::setItem("91000", 1000);
    GameDataMgr::setItem("92000", 100);
    GameDataMgr::setItem("93000", 50);
    record().vitTime = engine::clock().now();
    auto made = engine::Node::make<BareScene>();
    scene = made.get();
    engine::director().replace(std::move(made));
    engine::director().frame();
  }
  void TearDown() override {
    engine::director().clear();
    EXPECT_EQ(engine::director().nodes(), 0);
    engine::files().setSearchPath({});
    PlayerTest::TearDown();
  }

  void touch(engine::Phase phase, engine::Vec2 at) {
    while (phase == engine::Phase::Began && !engine::director().takesTouch(at))
      step();  // as a player, who sees it first
    engine::director().touch(phase, 0, at);
    engine::director().frame();
  }
  void tap(engine::Vec2 at) {
    touch(engine::Phase::Began, at);
    touch(engine::Phase::Ended, at);
  }
  void tap(const engine::Node& node) { tap(node.worldBox().center()); }

  void back() {  // the key
    for (const bool down : {true, false}) engine::director().key("escape", down);
    engine::director().frame();
  }
  // Presses the button of a task that counts this, with the game's own screens behind it.
  static void goTask(const std::string& counter) {
    bindPlayerUi();
    DailyTaskInfo task;
    task.eventid = ItemId(counter);
    task.isjump = 1;
    TaskMgr::goTask(task);
  }

  // The first node of that name in the running scene.
  engine::Node* find(std::string_view name) {
    engine::Node* found = nullptr;
    engine::director().running()->walk([&](engine::Node& node) {
      if (!found && node.name() == name) found = &node;
    });
    return found;
  }
  template <class T>
  std::vector<T*> all() {
    std::vector<T*> found;
    engine::director().running()->walk([&](engine::Node& node) {
      if (auto* fits = dynamic_cast<T*>(&node)) found.push_back(fits);
    });
    return found;
  }
  // The newest one that waits for an answer.
  DialogSureLayer* question() {
    const auto open = all<DialogSureLayer>();
    return open.empty() ? nullptr : open.back();
  }

  BareScene* scene = nullptr;
};

}  // namespace game
