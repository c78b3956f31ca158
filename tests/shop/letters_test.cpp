// Gifts that come by letter, with the service and a second device.
#include <set>

#include "game/core/identity.h"
#include "game/online/login.h"
#include "game/online/netfunctions.h"
#include "game/player/currency.h"
#include "game/player/stages.h"
#include "game/shop/days/mailclaim.h"
#include "tests/online/fixture.h"

namespace game {
namespace {

using engine::kForever;

// Plays against the test service. weather() sets how the service behaves, frames() lets answers
// arrive, and the helpers turn questions with callbacks into plain return values.
class Letters : public OnlineTest {
 protected:
  void SetUp() override {
    OnlineTest::SetUp();
    enter({"YOUKE", "YOUKE"});
    GameDataMgr::skipAllGuide();
    upload();
  }
  static void enter(const nf::Account& account) {
    login(account, kForever, [](LoginEnd) {});
    frames();
  }
  // The account is read first, because the store is empty once it has been reloaded from the new
  // folder. After that the service's copy is all there is to start from.
  void sitAtNewDevice() {
    const auto account = storedAccount();
    engine::store().flush();
    engine::files().setWritable((folder_ / "elsewhere").string());
    engine::store().reload();
    enter(*account);
  }
  static const std::vector<GameDataMgr::Mail>& fetch() {
    auto& mails = GameDataMgr::getMailData();
    const auto answer = ask([](auto done) { nf::getMailData(kForever, done); });
    // An answer that can't be read leaves an empty list, so the at(0) in claim() and drop() throws
    // instead of using an old letter.
    mails = GameDataMgr::readMails(answer).value_or(std::vector<GameDataMgr::Mail>());
    return mails;
  }
  static Claim claim() {
    Claim how = Claim::NoAnswer;
    claimMail(GameDataMgr::getMailData().at(0), [&](Claim end, const Rewards&) { how = end; });
    frames(10);
    return how;
  }
  static bool drop() {
    bool dropped = false;
    dropMail(GameDataMgr::getMailData().at(0), [&](bool good) { dropped = good; });
    frames(10);
    return dropped;
  }
};

// While uploads are refused, the 500 and the claimed mark exist on this device alone, and the
// letter can't be dropped. The new device therefore starts with 100 and an open letter, and can
// claim it again. Once the record is uploaded, dropping works.
TEST_F(Letters, AGiftWaitsUntilTheServiceHoldsItsRecord) {
  weather("mail 喜 MOON 92000*500");
  ASSERT_EQ(fetch().size(), 1u);
  weather("refuse /saveApi");
  EXPECT_EQ(claim(), Claim::Given);
  EXPECT_EQ(GameDataMgr::getMoney(), 600);
  EXPECT_EQ(fetch().at(0).status_get, 1);
  EXPECT_FALSE(drop());

  sitAtNewDevice();  // the machine is lost, and with it what it held
  EXPECT_EQ(GameDataMgr::getMoney(), 100);
  EXPECT_EQ(fetch().at(0).status_get, 0);
  weather("good");
  EXPECT_EQ(claim(), Claim::Given);
  EXPECT_EQ(GameDataMgr::getMoney(), 600);
  EXPECT_TRUE(drop());
  EXPECT_TRUE(fetch().empty());
}

TEST_F(Letters, StaminaWaitsForRoom) {
  weather("mail 喜 MOON 93000*20#91000*5");
  fetch();
  const int64_t most = GameDataMgr::getVitMax();
  GameDataMgr::setItem(ItemId("93000"), most - 19);
  // Room for 19 of 20 refuses the whole letter, the 91000 included, and leaves it unclaimed.
  EXPECT_EQ(claim(), Claim::NoRoom);
  EXPECT_EQ(fetch().at(0).status_get, 0);
  GameDataMgr::setItem(ItemId("93000"), most - 20);
  EXPECT_EQ(claim(), Claim::Given);
  EXPECT_EQ(GameDataMgr::getVit(), most);
}

// Fights cost five points each, and the bar rarely ends at none.
TEST_F(Letters, MoreStaminaThanTheBarHoldsIsTakenOnceSheIsTired) {
  // A gift of 500 could never fit, so here the rule is how little is left: 5 is still too much, 4
  // will do. The bar is then filled to its maximum and the rest is lost, while the 92000 come in
  // full.
  weather("mail 喜 MOON 93000*500#92000*500");
  fetch();
  GameDataMgr::setItem(ItemId("93000"), 5);
  EXPECT_EQ(claim(), Claim::NoRoom);
  GameDataMgr::setItem(ItemId("93000"), 4);
  EXPECT_EQ(claim(), Claim::Given);
  EXPECT_EQ(GameDataMgr::getVit(), GameDataMgr::getVitMax());
  EXPECT_EQ(GameDataMgr::getMoney(), 600);
}

TEST_F(Letters, AChapterWonBringsOneLetterForEver) {
  EXPECT_TRUE(fetch().empty());
  for (const int chapter : {1, 2}) StageMgr::setStarAndScore(chapter, 10, 3, 0);
  upload();
  EXPECT_EQ(fetch().size(), 2u);
  EXPECT_TRUE(drop());

  // Neither a restarted service nor a new device may bring back the dropped letter, though its
  // chapter still counts as won.
  startService();
  sitAtNewDevice();
  EXPECT_EQ(fetch().size(), 1u);
  EXPECT_TRUE(drop());
  EXPECT_TRUE(fetch().empty());
}

TEST_F(Letters, WhenTheStoryIsToldOneComesOnEachDayThatSheIsThere) {
  StageMgr::setStarAndScore(6, 10, 3, 0);
  upload();
  EXPECT_EQ(fetch().size(), 1u);
  EXPECT_EQ(fetch().size(), 1u);
  // Five days away bring one letter and not five, as letters come for days on which she asks.
  engine::clock().advance(5 * 86400);
  EXPECT_EQ(fetch().size(), 2u);
  EXPECT_TRUE(drop());
  EXPECT_EQ(fetch().size(), 1u);
  std::set<std::string> words;
  for (int day = 0; day < 20; ++day) {
    engine::clock().advance(86400);
    for (const GameDataMgr::Mail& mail : fetch()) words.insert(mail.content);
  }
  EXPECT_EQ(words.size(), 14u);  // with the chapter's, and without the one that was thrown away
}

// Whoever wrote the letter may have left out the sign that ends a list.
TEST_F(Letters, FriendsAndFamilyAreKnownByTheirGifts) {
  // The gift must be that one item and nothing else: with 92000 beside it, a friend's item no
  // longer marks a friend's letter.
  const std::pair<const char*, GiftKind> cases[] = {
      {"99001*1#", GiftKind::Friend}, {"99001*1", GiftKind::Friend},       {"99002*1#", GiftKind::Family},
      {"99002*1", GiftKind::Family},  {"99001*1#92000*5", GiftKind::None}, {"92000*1", GiftKind::None}};
  for (const auto& [gift, kind] : cases) {
    GameDataMgr::Mail mail;
    mail.exchange_data = gift;
    EXPECT_EQ(giftKindOf(mail), kind) << gift;
  }
}

}  // namespace
}  // namespace game
