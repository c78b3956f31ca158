// However the game ends: what the player did here is on the service first.
#include "game/core/identity.h"
#include "game/online/netfunctions.h"
#include "game/start/myapp.h"
#include "tests/online/fixture.h"

namespace game {
namespace {

using engine::director;
using engine::kForever;

class Leave : public OnlineTest {
 protected:
  void SetUp() override {
    OnlineTest::SetUp();
    record().userId = ask([](auto done) {
                        nf::registerLogin(kForever, done, {"YOUKE", "YOUKE"});
                      })["uuid"]
                          .text();
    Util::setDataFileName("1.cfg");
    app().IS_IN_GAME_SCENE = true;
  }
  void TearDown() override {
    app().IS_IN_GAME_SCENE = false;
    director().clear();
    OnlineTest::TearDown();
  }
  static int64_t keptCopper() { return kept().path("asset.91000").integer(-1); }
};

TEST_F(Leave, SendsTheRecordFirst) {
  GameDataMgr::addItem("91000", 5);
  director().end();
  EXPECT_FALSE(director().hasEnded());
  frames();
  EXPECT_TRUE(director().hasEnded());
  EXPECT_EQ(keptCopper(), 5);
  GameDataMgr::setRecord({});
  EXPECT_TRUE(SaveManager::initData());
  EXPECT_EQ(GameDataMgr::getItem("91000"), 5);  // and on this device
}

// Neither a service that is away nor one that refuses holds the player, who may also have nothing to lose.
TEST_F(Leave, IsNeverHeldUp) {
  weather("refuse saveApi");
  director().end();
  frames();
  EXPECT_TRUE(director().hasEnded());
  director().clear();

  app().IS_IN_GAME_SCENE = true;
  engine::setNetwork(0, 0);
  director().end();
  EXPECT_TRUE(director().hasEnded());
  director().clear();

  engine::setNetwork(1, 1);
  director().end();  // by now he isn't in the game any more
  EXPECT_TRUE(director().hasEnded());
}

// He went on elsewhere, comes back and closes what is still open here.
TEST_F(Leave, ReplacesNothingThatWasDoneElsewhere) {
  GameDataMgr::setItem("91000", 1000);
  record().saveRuns = {"elsewhere"};
  upload();
  GameDataMgr::setItem("91000", 5);
  record().saveRuns = {"here"};
  director().end();
  frames();
  EXPECT_TRUE(director().hasEnded());
  EXPECT_EQ(keptCopper(), 1000);
}

}  // namespace
}  // namespace game
