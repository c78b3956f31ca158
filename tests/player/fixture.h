// A player on a small world of tables, with a clock that stands still and an empty folder to write into.
#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <map>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/scene/events.h"
#include "engine/system/files.h"
#include "engine/system/store.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/lessonmarks.h"
#include "game/player/ports.h"
#include "game/player/session.h"
#include "game/player/store.h"
#include "tests/ownfolder.h"

namespace game {

// Comes before the record is reset in SetUp, so the new record meets these tables and not those of
// the test before.
void installTables();

class PlayerTest : public testing::Test {
 protected:
  // The order counts. The store reads again once the folder is set, and the guide is skipped in
  // the new record, since an earlier skip would go with the old one. The clock stands at noon on
  // Monday, 2 March 2026, and the dice start from 7, so a test draws the same each time it runs.
  void SetUp() override {
    engine::files().setWritable(folder_.string());
    engine::store().reload();
    engine::clock().setByHand(engine::localTime({.year = 2026, .month = 3, .day = 2, .hour = 12}));
    engine::clock().correct(engine::clock().now());
    engine::dice().reseed(7);
    installTables();
    GameDataMgr::session() = {};
    GameDataMgr::setRecord({});
    GameDataMgr::skipAllGuide();
    ports().bind(&ui);
    ports().bind(&net);
  }
  void TearDown() override {
    // The fixture owns ui and net, and the ports outlive it, so both are unbound before they die.
    // The cast chooses the overload of bind.
    ports().bind((PlayerPorts::Ui*)nullptr);
    ports().bind((PlayerPorts::Net*)nullptr);
  }

  static void nextDay(int days = 1) { engine::clock().advance(86400.0 * days); }
  static SaveRecord& record() { return GameDataMgr::record(); }

  // How often a message came since this was made.
  class Heard {
   public:
    explicit Heard(std::string_view name) {
      // Both channels call into this object through a captured pointer, so a Heard must stay where
      // it was made. A message sent on both counts twice.
      Notification::addListener(token_, name, [this](const engine::Value&) { ++times; });
      engine::events().listen(name, token_, [this](const engine::Event&) { ++times; });
    }
    int times = 0;

   private:
    engine::Token token_;
  };

  struct Ui : PlayerPorts::Ui {
    void toast(std::string_view text) override { toasts.emplace_back(text); }
    void pushAchievement(std::string_view id) override { achievements.emplace_back(id); }
    Texts toasts, achievements;
  } ui;

  struct Net : PlayerPorts::Net {
    void addCountUploadUserData() override { ++changes; }
    void uploadUserData() override { ++uploads; }
    int changes = 0, uploads = 0;
  } net;

  OwnFolder folder_;
};

// The same, in the middle of the game.
class PlayingTest : public PlayerTest {
 protected:
  void SetUp() override;
};

}  // namespace game
