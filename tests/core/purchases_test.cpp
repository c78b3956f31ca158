#include "game/core/purchases.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/random.h"
#include "engine/system/files.h"
#include "engine/system/http.h"
#include "engine/system/store.h"

using namespace game;

class PurchasesTest : public testing::Test {
 protected:
  void SetUp() override {
    folder_ = std::filesystem::temp_directory_path() / ("orders" + engine::secureHex(8));
    engine::files().setWritable(folder_);
    engine::store().reload();
    engine::setNetwork(1, 1);
    bind(shop_);
  }
  void TearDown() override {
    std::filesystem::remove_all(folder_);
    engine::setNetwork(-1, -1);
  }
  void bind(Purchases& shop) {
    Purchases::Ports ports;
    ports.userId = [this] { return user_; };
    ports.isRecordReady = [this] { return ready_; };
    ports.deliver = [this](const Order& order) { return delivered_.push_back(order.goodsId), true; };
    ports.spinner = [this](bool on) { spinner_ = on; };
    ports.toast = [this](std::string_view text) { toast_ = text; };
    shop.bind(ports);
    shop.initPayCode("xiaomi");
  }

  std::filesystem::path folder_;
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
  shop_.onBuySuccess(order);
  EXPECT_EQ(delivered_, std::vector<std::string>{"1013"});
  EXPECT_FALSE(spinner_);
}

TEST_F(PurchasesTest, PaidBeforeARestartIsDeliveredOnceTheRecordIsThere) {
  ASSERT_TRUE(shop_.doOnlinePay("1001", 6, "money"));
  const std::string order = shop_.orders().back().id;
  engine::store().reload();  // the game was closed
  Purchases later;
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
  later.deliverPaid();
  EXPECT_EQ(delivered_, std::vector<std::string>{"1001"});
}

TEST_F(PurchasesTest, EveryFailureEndsTheSpinnerAndSaysSo) {
  ASSERT_TRUE(shop_.doOnlinePay("1001", 6, "money"));
  shop_.onBuyFail(shop_.orders().back().id);
  EXPECT_FALSE(spinner_);
  EXPECT_EQ(toast_, "支付失败，请重试");
  EXPECT_FALSE(shop_.doOnlinePay("9999", 6, "no such goods"));
  engine::setNetwork(0, 0);
  EXPECT_FALSE(shop_.doOnlinePay("1001", 6, "money"));
  EXPECT_EQ(toast_, "请检查网络连接~");
  EXPECT_FALSE(spinner_);
  EXPECT_TRUE(delivered_.empty());
}
