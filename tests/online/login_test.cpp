#include "game/online/login.h"

#include <sstream>

#include "game/player/playerlevel.h"
#include "tests/online/fixture.h"

namespace game {
namespace {

using engine::kForever;
using engine::Value;

class LoginTest : public OnlineTest {
 protected:
  LoginEnd enter(const nf::Account& account = {"YOUKE", "YOUKE"}) {
    std::vector<LoginEnd> ends;
    login(account, kForever, [&](LoginEnd end) { ends.push_back(end); });
    frames();
    EXPECT_EQ(ends.size(), 1u);
    return ends.empty() ? LoginEnd::Unreachable : ends[0];
  }
  // Plays on: some copper more, written to the disk.
  void earn(int64_t copper) {
    GameDataMgr::skipAllGuide();
    GameDataMgr::addItem(ItemId("91000"), copper);
    GameDataMgr::save();
    GameDataMgr::writeNow();
  }
  int64_t copper() { return GameDataMgr::getItem(ItemId("91000")); }
  std::string file() { return record().userId + "cfg.save"; }
  // The player goes over to another device; each has a disk of its own, and the game stays open on both.
  void sitAt(const std::string& device) {
    engine::store().flush();
    open_[device_] = record();
    device_ = device;
    engine::files().setWritable((folder_ / device).string());
    engine::store().reload();
    GameDataMgr::setRecord(open_[device]);
  }

 private:
  std::string device_ = ".";
  std::map<std::string, SaveRecord> open_;
};

// The six digits of the message that a phone would get.
std::string codeIn(const Value& answer) {
  const std::string text = answer["message"].text();
  const size_t at = text.find_first_of("0123456789");
  return at == text.npos ? "" : text.substr(at, 6);
}

TEST_F(LoginTest, TheNewerRecordGoesOn) {
  ASSERT_EQ(enter(), LoginEnd::New);
  ASSERT_EQ(copper(), 1000);
  const auto account = storedAccount();
  ASSERT_TRUE(account && account->id != "YOUKE");

  earn(1), upload();
  earn(10);  // the service doesn't know of it yet
  EXPECT_EQ(enter(*account), LoginEnd::Known);
  EXPECT_EQ(copper(), 1011);  // kept, and sent:
  ASSERT_TRUE(engine::files().remove(file()));
  enter(*account);
  EXPECT_EQ(copper(), 1011);

  // The player goes on elsewhere: this device's later record isn't newer, but another branch.
  sitAt("elsewhere");
  enter(*account);
  earn(100), upload();
  sitAt(".");
  earn(1000);
  enter(*account);
  EXPECT_EQ(copper(), 1111);
  earn(5);  // from here on the two go together again
  enter(*account);
  EXPECT_EQ(copper(), 1116);

  weather("cut saveApi");  // it takes the record, and the answer is lost
  earn(20), upload();
  earn(200);
  weather("good");
  enter(*account);
  EXPECT_EQ(copper(), 1336);

  weather("forget");  // the service has none
  earn(2);
  enter(*account);
  EXPECT_EQ(copper(), 1338);
}

// The service took the first, its answer was lost; the next ones never arrived.
TEST_F(LoginTest, LostAnswersCostNothing) {
  enter();
  const nf::Account account = *storedAccount();
  earn(1), upload();
  weather("cut saveApi"), earn(10), upload();
  weather("refuse saveApi");
  for (int i = 0; i < 3; ++i) earn(100), upload();
  weather("good");
  enter(account);
  EXPECT_EQ(copper(), 1311);
}

TEST_F(LoginTest, DaysGoOnFromDeviceToDevice) {
  enter();
  const nf::Account account = *storedAccount();
  for (int day = 2; day <= 3; ++day) {
    earn(1), upload();
    engine::files().remove("settings.json");
    engine::store().reload();
    nextDay();
    EXPECT_EQ(enter(account), LoginEnd::Known);
    EXPECT_EQ(copper(), 999 + day);
    EXPECT_EQ(PlayerDataManager::getNewBieLoginDays(), day);
  }
}

// Two devices go on from the same record: neither takes the other's next copy for its own.
TEST_F(LoginTest, NoTwoCopiesHaveOneName) {
  enter();
  earn(1), upload();
  const SaveRecord start = record();
  const auto sendNext = [&] {
    GameDataMgr::setRecord(start);
    earn(5), upload();
    return kept()["saveCopy"].text();
  };
  EXPECT_NE(sendNext(), sendNext());
}

TEST_F(LoginTest, ADamagedRecordChangesNothing) {
  enter();
  earn(1), upload();
  earn(10);
  const std::string before = engine::files().readWritable(file());
  ASSERT_NE(before, "");
  nf::Account account = *storedAccount();
  for (const char* bad : {"rubbish pullsave", "cut pullsave", "silent pullsave"}) {
    weather(bad);
    EXPECT_EQ(enter(account), LoginEnd::NoRecord) << bad;
  }
  // An answer in good form whose record is nonsense, or another player's.
  weather("good");
  const std::string user = record().userId;
  const auto hold = [&](const char* text) {
    ask([&](auto done) {
      HttpClient::netCall("/saveApi.class.php",
                          signedRecord({{"uuid", user}, {"up_data", engine::base64(nf::ys(text))}}), kForever,
                          done);
    });
  };
  for (const char* bad : {"[1,2,3]", R"({"userId":"1","asset":{"91000":5}})"}) {
    hold(bad);
    EXPECT_EQ(enter(account), LoginEnd::NoRecord) << bad;
  }
  EXPECT_EQ(engine::files().readWritable(file()), before);
  EXPECT_EQ(copper(), 1011);
  hold("{}");  // an empty one is none
  EXPECT_EQ(enter(account), LoginEnd::Known);
  EXPECT_EQ(copper(), 1011);
  EXPECT_FALSE(nf::unYs(nf::ys(std::string(20 << 20, ' '))));  // far more than it looks
}

TEST_F(LoginTest, OnlyAcceptedAccountsAreRemembered) {
  EXPECT_EQ(enter({"SELFACCOUNT", "13800000000", "secret"}), LoginEnd::Refused);
  EXPECT_FALSE(storedAccount());
  EXPECT_EQ(Util::getPassword(), "");

  const std::string sent = codeIn(
      ask([](auto done) { nf::selfAccountRegisterGetCheckCode(kForever, done, "13800000000"); }));
  const auto sign = [](const std::string& code) {
    return ask([&](auto done) { nf::selfAccountRegister(kForever, done, "13800000000", "secret", code); });
  };
  EXPECT_EQ(sign(sent == "111111" ? "222222" : "111111")["error_code"].integer(), 0);
  EXPECT_EQ(sign(sent)["error_code"].integer(), 1);
  EXPECT_EQ(enter({"SELFACCOUNT", "13800000000", "wrong"}), LoginEnd::Refused);
  EXPECT_EQ(enter({"SELFACCOUNT", "13800000000", "secret"}), LoginEnd::Known);
  EXPECT_EQ(storedAccount()->password, "secret");
  EXPECT_EQ(enter({"QQ", "13800000000"}), LoginEnd::Refused);  // his number alone opens nothing
  EXPECT_EQ(enter({"SELFACCOUNT", "13800000000", "secret"}), LoginEnd::Known);
  for (const auto& entry : std::filesystem::directory_iterator(folder_ / "service")) {
    std::ifstream in(entry.path(), std::ios::binary);
    EXPECT_EQ(std::string(std::istreambuf_iterator<char>(in), {}).find("secret"), std::string::npos)
        << entry.path();
  }

  // Silence and rubbish say nothing about the account; a refusal does.
  for (const char* bad : {"silent", "rubbish", "status 500"}) {
    weather(bad);
    EXPECT_EQ(enter(*storedAccount()), LoginEnd::Unreachable);
    EXPECT_TRUE(storedAccount());
  }
  weather("good"), weather("ban");
  EXPECT_EQ(enter(*storedAccount()), LoginEnd::Banned);
  std::filesystem::remove_all(folder_ / "service");
  std::filesystem::create_directories(folder_ / "service");
  startService();
  EXPECT_EQ(enter(*storedAccount()), LoginEnd::Refused);
  EXPECT_FALSE(storedAccount());
}

// Two devices, one player, and answers that are lost. At A and B he logs "in"; "+10" is earned and on the
// disk, "*10" only in memory. "send" uploads; from "cut" on only the answers are lost, from "refuse" on all.
// "blind": what the service holds isn't told once.
TEST_F(LoginTest, WhoPlayedLastGoesOn) {
  const struct {
    const char* story;
    int64_t copper;
  } cases[] = {
      {"A in +1 send +10 in", 1011},
      {"A in +1 *10 send in", 1011},
      {"A in +1 cut send +10 refuse send +100 send in", 1111},
      {"A in +1 send +10 refuse in +100 in", 1111},
      {"A in +1 send B in +10 send A +100 in", 1011},
      // B has the first record, but nobody hears of it; A sends another one.
      {"A in +1 cut send refuse B in +10 good A +100 send B in", 1101},
      {"A in +1 send refuse B in good A +10 cut send B +100 refuse send in", 1011},
      {"A in +1 cut send +10 send B in +100 good send A +1000 in", 1111},
      {"A in +1 cut send +10 send +100 refuse send B in A in", 1111},
      // A keeps what it has, but B was first with the service.
      {"A in +1 send +10 refuse in B good in +100 send A +1000 in", 1101},
      // A was left open while he went on at B: it sends nothing more.
      {"A in +1 send B in +10 A +100 send B in", 1011},
      {"A in +1 send B in +10 send A +100 send in", 1011},
      {"A in +1 send B in +10 send A +100 blind send in", 1011},
  };
  int player = 0;
  for (const auto& c : cases) {
    const nf::Account account{"QQ", "player" + std::to_string(++player)};
    const std::string own = std::to_string(player);  // a disk for each
    std::istringstream story(c.story);
    for (std::string word; story >> word;) {
      const int64_t earned = std::atoi(word.c_str() + 1);
      if (word == "A" || word == "B") {
        sitAt(word + own);
      } else if (word == "in") {
        enter(account);
      } else if (word == "send") {
        upload();
      } else if (word[0] == '+') {
        earn(earned);
      } else if (word[0] == '*') {
        GameDataMgr::addItem(ItemId("91000"), earned);
      } else if (word == "blind") {
        weather("cut 1 /pullsave");
      } else {
        weather(word + " /saveApi");
      }
    }
    EXPECT_EQ(copper(), c.copper) << c.story;
    weather("good");
  }
}

TEST_F(LoginTest, ADeviceThatWasLeftOpenIsTold) {
  const nf::Account account{"QQ", "player"};
  const Heard elsewhere("iselsewhere");
  enter(account);
  earn(1), upload();
  sitAt("elsewhere");
  enter(account);
  earn(10), upload();
  EXPECT_EQ(elsewhere.times, 0);
  sitAt(".");
  earn(100);
  const Value answer = ask([](auto done) { nf::uploadUserData(kForever, done); });
  EXPECT_NE(answer["error_code"].integer(), 1);
  EXPECT_EQ(elsewhere.times, 1);
  EXPECT_GT(nf::countUploadUserData(), 0);
}

// The laptop was closed while it looked, and he went on elsewhere before he opened it again.
TEST_F(LoginTest, WhatWasSeenBeforeSleepIsLookedAtAgain) {
  enter();
  earn(1);
  SaveRecord later = record();
  later.saveRuns = {"elsewhere"};
  int looks = 0, saves = 0;
  const webservice::HttpServer desk(0, [&](const webservice::Request& request) {
    if (request.path.find("pullsave") == std::string::npos) return ++saves, webservice::Reply{.body = "{}"};
    if (looks++ > 0)
      return webservice::Reply{.body = R"({"error_code":1,"data":")" + nf::pack(later) + "\"}"};
    engine::clock().advance(3600);
    return webservice::Reply{.body = R"({"error_code":2})"};
  });
  switches().CONFIG_SERVER_MAIN_ADDRESS = "http://127.0.0.1:" + std::to_string(desk.port());
  const Heard elsewhere("iselsewhere");
  upload();
  EXPECT_EQ(saves, 0);
  EXPECT_EQ(elsewhere.times, 1);
}

TEST_F(LoginTest, WhoLosesWhatWasNeverSentIsTold) {
  const auto goOnAt = [&](const char* device, const char* player = "player") {
    sitAt(device);
    const LoginEnd end = enter({"QQ", player});
    nf::startIntervalUploadUserData();
    earn(10), upload();
    return end;
  };
  goOnAt(".");
  EXPECT_EQ(goOnAt("elsewhere"), LoginEnd::Known);
  EXPECT_EQ(goOnAt("."), LoginEnd::Known);
  weather("refuse /saveApi"), earn(100), upload(), weather("good");
  EXPECT_EQ(goOnAt(".", "sister"), LoginEnd::New);
  EXPECT_EQ(goOnAt("elsewhere"), LoginEnd::Known);
  EXPECT_EQ(goOnAt("."), LoginEnd::Replaced);
  EXPECT_EQ(copper(), 1050);
  EXPECT_EQ(goOnAt("."), LoginEnd::Known);

  // Left open while he went on elsewhere it tells him so when he is back. He closes it, and starts it again.
  earn(0);
  EXPECT_EQ(goOnAt("elsewhere"), LoginEnd::Known);
  sitAt("."), upload(), earn(0), upload();
  nf::startIntervalUploadUserData();
  EXPECT_EQ(goOnAt("."), LoginEnd::Known);

  // One device alone is never another: it was killed at once, and had heard nothing of what the service took.
  weather("refuse /saveApi"), earn(1), upload();
  weather("cut /saveApi");
  for (int start = 0; start < 2; ++start) EXPECT_EQ(enter({"QQ", "player"}), LoginEnd::Known);
}

TEST_F(LoginTest, ALostAnswerLosesNoBinding) {
  const std::string tel = "13800000000";
  std::string sent;
  const auto code = [&] {
    const Value answer = ask([&](auto done) { nf::bindAccount(kForever, done, tel); });
    if (answer.has("message")) sent = codeIn(answer);
    return answer;
  };
  const auto bind = [&] { return ask([&](auto done) { nf::bindAccount(kForever, done, tel, sent); }); };
  const auto bindQQ = [] {
    return ask([](auto done) { nf::bindThirdAccount(kForever, done, "QQ1", "QQ"); })["error_code"].integer();
  };
  enter();
  const std::string user = record().userId;
  EXPECT_EQ(code()["error_code"].integer(), 1);
  weather("cut 1 bindvalidate");
  EXPECT_EQ(bind()["error_code"].integer(), 1);

  // No answer at all, and he comes back later. His password is a new one.
  weather("cut bindvalidate");
  EXPECT_NE(bind()["error_code"].integer(), 1);
  weather("good");
  engine::clock().advance(600);
  EXPECT_NE(bind()["error_code"].integer(), 1);  // the code is too old
  EXPECT_EQ(code()["error_code"].integer(), 1);
  const std::string password = bind()["password"].text();
  ASSERT_EQ(enter({"SELFACCOUNT", tel, password}), LoginEnd::Known);
  EXPECT_EQ(record().userId, user);

  ASSERT_EQ(enter({"WX", "WX1"}), LoginEnd::New);
  EXPECT_EQ(code()["error_code"].integer(), 2);  // another player's
  sitAt("elsewhere");
  ASSERT_EQ(enter(), LoginEnd::New);
  weather("cut 1 bindThird");
  EXPECT_EQ(bindQQ(), 1);
  EXPECT_EQ(bindQQ(), 1);
  sitAt("a third");
  ASSERT_EQ(enter(), LoginEnd::New);
  EXPECT_EQ(bindQQ(), 2);
}

// What a service says of an account, and what is only said by the way there.
TEST_F(LoginTest, OnlyARefusalForgetsTheAccount) {
  const struct {
    const char* answer;
    LoginEnd end;
  } cases[] = {{R"({"error_code":0})", LoginEnd::Refused},
               {R"({"error_code":"0","message":"ACCOUNT"})", LoginEnd::Refused},
               {R"({"error_code":-3})", LoginEnd::Refused},
               {R"({"error_code":0,"message":"BIGVERSION"})", LoginEnd::Unreachable},
               {R"({"error_code":2})", LoginEnd::Unreachable},
               {"{}", LoginEnd::Unreachable},
               {"[]", LoginEnd::Unreachable},
               {"please log in to the network", LoginEnd::Unreachable}};
  std::string answer;
  const webservice::HttpServer desk(
      0, [&](const webservice::Request&) { return webservice::Reply{.body = answer}; });
  switches().CONFIG_SERVER_MAIN_ADDRESS = "http://127.0.0.1:" + std::to_string(desk.port());
  for (const auto& c : cases) {
    answer = c.answer;
    Util::setAccountId("YK1");
    EXPECT_EQ(enter({"YOUKE", "YK1"}), c.end) << answer;
    EXPECT_EQ(storedAccount().has_value(), c.end != LoginEnd::Refused) << answer;
  }
}

TEST_F(LoginTest, AReviewNeedsNoService) {
  service.reset();
  switches().CONFIG_GOV_REVIEW = true;
  const LoginEnd end = enter({"WX", "any"});
  switches().CONFIG_GOV_REVIEW = false;
  EXPECT_EQ(end, LoginEnd::New);
  EXPECT_EQ(record().userId, "123456");
  EXPECT_FALSE(storedAccount());
}

TEST_F(LoginTest, TheUploadedRecordOpensNoAccount) {
  enter();
  record().deviceId = Util::getDeviceId();
  upload();
  const std::string sent = kept().write();
  EXPECT_EQ(sent.find(storedAccount()->id), std::string::npos);
  EXPECT_EQ(sent.find(Util::getDeviceId()), std::string::npos);
  EXPECT_NE(sent.find(record().userId), std::string::npos);
}

// The upload of a won fight fails; a minute later she stands at the anvil and has spent what the lesson
// needs.
TEST_F(LoginTest, NobodyComesBackToTheMiddleOfALesson) {
  const auto minute = [] {
    const double interval = engine::director().interval();
    engine::director().setInterval(61);
    frames(1);
    engine::director().setInterval(interval);
    frames();
  };
  enter();
  nf::startIntervalUploadUserData();
  weather("refuse /saveApi");
  GameDataMgr::savePaid();
  frames();
  weather("good");
  GameDataMgr::addItem(ItemId("91000"), -400);
  minute();
  EXPECT_EQ(kept()["asset"]["91000"].integer(), 1000);
  GameDataMgr::skipAllGuide();
  minute();
  EXPECT_EQ(kept()["asset"]["91000"].integer(), 600);
}

TEST_F(LoginTest, OverlappingUploadsLoseNothing) {
  enter();
  upload();
  const int64_t before = nf::countUploadUserData();
  int answers = 0;
  const auto send = [&] { nf::uploadUserData(kForever, [&](const Value&) { ++answers; }); };
  for (int i = 0; i < 3; ++i) nf::addCountUploadUserData();
  send();
  for (int i = 0; i < 2; ++i) nf::addCountUploadUserData();
  send(), send();  // the last one takes the place of who waits
  nf::addCountUploadUserData();
  frames();
  EXPECT_EQ(answers, 3);
  EXPECT_EQ(before, 0);
  EXPECT_EQ(nf::countUploadUserData(), 1);
  weather("refuse"), upload();
  EXPECT_EQ(nf::countUploadUserData(), 1);
}

}  // namespace
}  // namespace game
