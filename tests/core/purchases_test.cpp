/*
 * Takes orders through Purchases and records what its ports are told to deliver, show or say. An
 * order begins with doOnlinePay and is settled by onBuySuccess or onBuyFail; a paid one is
 * delivered when the record is ready and its buyer is logged in, and again until confirm names it.
 * Orders lie in the writable folder, so a second Purchases can stand for the game after a restart.
 * Files, store, network and shell belong to the process, which is why the fixture sets them up for
 * each case.
 */
#include "game/core/purchases.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>

#include "engine/system/files.h"
#include "engine/system/http.h"
#include "engine/system/store.h"
#include "tests/core/till.h"
#include "tests/ownfolder.h"

using namespace game;

class PurchasesTest : public testing::Test {
 protected:
  void SetUp() override {
    engine::files().setWritable(folder_);
    engine::store().reload();
    engine::setNetwork(1, 1);
    bind(shop_);
  }
  void TearDown() override { engine::setNetwork(-1, -1); }
  // The ports read the fixture's fields when they are called, so a case can change user_ or ready_
  // after binding. Goods that nobody is waiting for are recorded with " late".
  void bind(Purchases& shop) {
    Purchases::Ports ports;
    ports.userId = [this] { return user_; };
    ports.isRecordReady = [this] { return ready_; };
    ports.deliver = [this](const Order& order, bool isAwaited) {
      delivered_.push_back(order.goodsId + (isAwaited ? "" : " late"));
    };
    ports.spinner = [this](bool on) { spinner_ = on; };
    ports.toast = [this](std::string_view text) { toast_ = text; };
    shop.bind(ports);
    shop.initPayCode("xiaomi");
  }

  // Declared first, so the till opens before the shop is made and closes after it is gone.
  OpenTill till_;
  OwnFolder folder_;
  Purchases shop_;
  bool ready_ = true, spinner_ = false;
  std::string toast_, user_ = "42";
  std::vector<std::string> delivered_;
};

TEST_F(PurchasesTest, GoodsThatShareACodeDeliverWhatWasOrdered) {
  ASSERT_TRUE(shop_.doOnlinePay("1013", 30, "card"));
  EXPECT_TRUE(spinner_);
  const std::string order = shop_.orders().back().id;
  shop_.onBuySuccess(order);
  // A payment may be reported twice, but the order is delivered once.
  shop_.onBuySuccess(order);
  EXPECT_EQ(delivered_, std::vector<std::string>{"1013"});
  EXPECT_FALSE(spinner_);
}

TEST_F(PurchasesTest, PaidStaysPaidUntilARecordThatListsItIsConfirmed) {
  ASSERT_TRUE(shop_.doOnlinePay("1001", 6, "money"));
  const std::string order = shop_.orders().back().id;
  // Knows the order only from what shop_ has written down, and nobody waits for it here, hence
  // "late".
  Purchases later;  // the game was closed
  bind(later);
  ready_ = false;
  later.onBuySuccess(order);
  EXPECT_TRUE(delivered_.empty());
  ready_ = true;
  user_ = "43";  // somebody else logs in on this device
  later.deliverPaid();
  EXPECT_TRUE(delivered_.empty());
  user_ = "42";
  later.deliverPaid();
  // A confirmation that does not list the order leaves it open, so the next call delivers it a
  // second time. After the one that lists it the third call adds nothing, which makes two.
  later.confirm({"another"});
  later.deliverPaid();
  later.confirm({"another", order});
  later.deliverPaid();
  EXPECT_EQ(delivered_, std::vector<std::string>(2, "1001 late"));
}

TEST_F(PurchasesTest, TwoGamesThatSellAtOnceKeepEveryOrder) {
  Purchases::Ports ports;
  ports.isFree = [] { return true; };  // each is paid at once
  shop_.bind(ports);
  const pid_t other = fork();
  ASSERT_GE(other, 0);
  for (int i = 0; i < 20; ++i) shop_.doOnlinePay("1001", 6, "money");
  // The child leaves without running destructors or the rest of the tests; those belong to the
  // parent, which waits for it before counting 20 + 20 orders.
  if (other == 0) _exit(0);
  waitpid(other, nullptr, 0);
  EXPECT_EQ(shop_.orders().size(), 40);
}

// Older builds kept the list among the settings.
TEST_F(PurchasesTest, NobodyWritesPaidIntoTheListByHand) {
  engine::store().set("orders", R"([{"id":"42x","user":"42","goods":"1001","code":"x1","state":"paid"}])");
  // The old list is taken over, but its word "paid" is not believed.
  shop_.deliverPaid();
  EXPECT_TRUE(delivered_.empty());
  shop_.onBuySuccess("42x");  // but the payment's own notice still finds it
  EXPECT_EQ(delivered_, std::vector<std::string>{"1001 late"});
  EXPECT_FALSE(engine::store().has("orders"));
  EXPECT_EQ(engine::files().readWritable("orders.save").find("1001"), std::string::npos);
}

TEST_F(PurchasesTest, EveryFailureEndsTheSpinnerAndSaysSo) {
  ASSERT_TRUE(shop_.doOnlinePay("1001", 6, "money"));
  shop_.onBuyFail(shop_.orders().back().id);
  EXPECT_FALSE(spinner_);
  EXPECT_EQ(toast_, "支付失败，请重试");
  EXPECT_FALSE(shop_.doOnlinePay("9999", 6, "no such goods"));
  engine::setShell(std::make_unique<engine::Shell>());  // where no payment ever begins
  toast_.clear();
  EXPECT_FALSE(shop_.doOnlinePay("1001", 6, "money"));
  EXPECT_EQ(toast_, "支付失败，请重试");
  EXPECT_FALSE(spinner_);
  // The shell still begins no payment, so the other message shows that the network is asked first.
  engine::setNetwork(0, 0);
  EXPECT_FALSE(shop_.doOnlinePay("1001", 6, "money"));
  EXPECT_EQ(toast_, "请检查网络连接~");
  EXPECT_FALSE(spinner_);
  EXPECT_TRUE(delivered_.empty());
}
