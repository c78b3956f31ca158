// The lock of a treasure: signs lit in their order, or not.
#include "game/growth/growthscreens.h"
#include "game/growth/trigrams/bagualayer.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {

// The lock reports its end only through two callbacks, which are counted here: a second call would
// show as 2.
class Trigrams : public UiTest {
 protected:
  BaguaLayer& open(int signs) {
    addGrowthScreens();
    ScreenArguments arguments{{"num", signs}};
    arguments.on("sucess", [this] { ++won; }).on("fail", [this] { ++lost; });
    return dynamic_cast<BaguaLayer&>(*Screens::openOn(*scene, 1, "app.layer.BaguaLayer", arguments));
  }
  // A sign that is gone is passed over, as the lock may have closed already.
  void tapSign(int id) {
    engine::Node* sign = find("sign_" + std::to_string(id));
    if (sign) tap(*sign);
  }
  int won = 0, lost = 0;
};

TEST_F(Trigrams, InTheirOrderTheyOpenTheLockOnce) {
  for (const int signs : {4, 8}) {
    won = 0;
    BaguaLayer& lock = open(signs);
    run(4.1);
    const std::vector<int> order = lock.order();
    ASSERT_EQ(order.size(), size_t(signs));
    EXPECT_EQ(std::set<int>(order.begin(), order.end()).size(), size_t(signs));
    tapSign(order[0]);  // they are still being shown
    // The wait grows with the number of signs, since a longer order takes longer to show.
    run(signs);
    for (const int id : order) {
      EXPECT_EQ(won, 0);
      tapSign(id), tapSign(id);  // a second tap counts for nothing
    }
    EXPECT_EQ(won, 1);
    EXPECT_EQ(lost, 0);
    run(0.5);
    EXPECT_FALSE(find("BaguaLayer"));
  }
}

TEST_F(Trigrams, TheyWaitForWhoReadsOfHerNewLevel) {
  BaguaLayer& lock = open(4);
  run(1);
  engine::Node* news = Screens::openOn(*scene, 2, "app.layer.lvlupInfoDlg");
  run(30);
  // The news lie on a higher layer; while they are there the first round must not begin, however
  // long it takes.
  EXPECT_EQ(lock.curTime, 0);
  news->removeFromParent();
  run(1);
  EXPECT_EQ(lock.curTime, 1);
}

TEST_F(Trigrams, TheyWaitForWhoLooksElsewhere) {
  BaguaLayer& lock = open(4);
  run(4.5);
  engine::director().background(true);
  // These 30 seconds must not count as showing time, or the taps below would open the lock.
  run(30);
  engine::director().background(false);
  run(0.1);
  for (const int id : lock.order()) tapSign(id);  // they are still being shown
  EXPECT_EQ(won, 0);
  run(4);
  for (const int id : lock.order()) tapSign(id);
  EXPECT_EQ(won, 1);
}

TEST_F(Trigrams, TheThirdMissIsTheLast) {
  BaguaLayer& lock = open(4);
  for (int attempt = 1; attempt <= 3; ++attempt) {
    // The first round has a lead before its signs are shown, so it needs a longer wait than the
    // later two.
    run(attempt == 1 ? 8.1 : 5.6);
    ASSERT_EQ(lock.curTime, attempt);
    EXPECT_EQ(lost, 0);
    const std::vector<int> order = lock.order();
    // The second sign before the first is a miss, and the right one afterwards doesn't mend it.
    tapSign(order[1]);
    tapSign(order[0]);  // too late
  }
  EXPECT_EQ(lost, 1);
  EXPECT_EQ(won, 0);
  run(0.5);
  EXPECT_FALSE(find("BaguaLayer"));
}

}  // namespace
}  // namespace game
