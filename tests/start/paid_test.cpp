// Real money with all that stands around it: the shell's notice, the record, the service, a second device.
#include "engine/system/shell.h"
#include "game/core/purchases.h"
#include "game/online/login.h"
#include "game/online/netfunctions.h"
#include "game/player/currency.h"
#include "game/player/delivery.h"
#include "game/start/nativecallbacks.h"
#include "tests/core/till.h"
#include "tests/online/fixture.h"

namespace game {
namespace {

using GameDataMgr::getMoney;

class Paid : public OnlineTest {
 protected:
  OpenTill till_;
  void SetUp() override {
    OnlineTest::SetUp();
    bindShell();
    purchases().initPayCode("");
    login({"YOUKE", "YOUKE"}, engine::kForever, [](LoginEnd) {});
    frames();
    GameDataMgr::skipAllGuide();
    upload();
    ASSERT_EQ(getMoney(), 100);
  }
  // Sixty for six yuan, and as many again for the first time.
  void buy() {
    ASSERT_TRUE(purchases().doOnlinePay("1001", 6, "元宝"));
    engine::shell().onPayment(purchases().orders().back().id, engine::Shell::Payment::Success);
    frames();
  }
  // The game is closed and started again, on the device whose folder this is.
  void start(const std::string& device) {
    const auto account = storedAccount();
    GameDataMgr::writeNow();
    engine::store().flush();
    engine::files().setWritable((folder_ / device).string());
    engine::store().reload();
    GameDataMgr::session() = {};
    GameDataMgr::setRecord({});
    login(*account, engine::kForever, [](LoginEnd end) {
      EXPECT_EQ(end, LoginEnd::Known);
      purchases().deliverPaid();
    });
    frames(10);
  }
  static size_t open() { return purchases().orders().size(); }
};

TEST_F(Paid, IsDoneWithWhenALoginFindsItOnTheService) {
  weather("refuse /saveApi");
  buy();
  EXPECT_EQ(getMoney(), 220);
  EXPECT_EQ(open(), 1u);
  start("");  // his record lists it
  EXPECT_EQ(getMoney(), 220);
  EXPECT_EQ(open(), 1u);
  weather("good"), upload();
  EXPECT_EQ(open(), 1u);
  start("");
  EXPECT_EQ(open(), 0u);

  weather("cut /saveApi");  // the service has it, and nobody heard so
  buy();
  EXPECT_EQ(open(), 1u);
  weather("good"), start("");
  EXPECT_EQ(getMoney(), 286);
  EXPECT_EQ(open(), 0u);
}

TEST_F(Paid, ComesAgainWhenAnotherDevicesRecordTakesOver) {
  weather("refuse /saveApi");
  buy();
  weather("good"), start("second");
  EXPECT_EQ(getMoney(), 100);
  GameDataMgr::addCoin(500);
  upload();
  start("");
  EXPECT_EQ(GameDataMgr::getCoin(), 1500);
  EXPECT_EQ(getMoney(), 220);
  EXPECT_EQ(GameDataMgr::session().arrived, (Rewards{{"92000", 120}}));  // and the hub will tell
  start("second"), start("");
  EXPECT_EQ(getMoney(), 220);
  EXPECT_EQ(open(), 0u);
}

// Another device saw the service's copy just before, and what it sends arrives just after. The record that he
// ends up with doesn't know what was paid for and redeemed here.
TEST_F(Paid, ComesAgainWhenUploadsCross) {
  const std::string user = record().userId;
  SaveRecord other = record();
  other.saveRuns = {"elsewhere"};
  const auto exchange = [] {
    return ask([](auto done) { nf::exchangeGiftCode(engine::kForever, done, "HELLO"); });
  };
  weather("code HELLO 91000*5");
  GameDataMgr::redeem({"HELLO", "awards", "91000*5"}, "giftcode");
  frames();
  buy();
  EXPECT_EQ(exchange()["error_code"].integer(), 2);
  ask([&](auto done) {
    HttpClient::netCall("/saveApi.class.php", signedRecord({{"uuid", user}, {"up_data", nf::pack(other)}}),
                        engine::kForever, done);
  });
  start("");
  EXPECT_EQ(getMoney(), 220);
  EXPECT_EQ(exchange()["pack_data"].text(), "91000*5");
}

}  // namespace
}  // namespace game
