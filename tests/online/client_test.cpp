/*
 * Checks the client's network operations by what their callbacks receive from the service that the
 * fixture runs. In most tests ask starts an operation, waits for it and returns the answer; where
 * a callback must stay silent, a test counts calls and lets frames pass. weather decides how the
 * service treats the requests that follow. The number in record().userId says who is asking, so
 * the tests set it before a request and change it to speak as another player.
 */
#include "game/core/gametime.h"
#include "game/online/dataeye.h"
#include "game/online/firstgeneration.h"
#include "game/online/netfunctions.h"
#include "game/player/delivery.h"
#include "game/player/profile.h"
#include "tests/online/fixture.h"

namespace game {
namespace {

using engine::kForever;
using engine::Value;

// Text that isn't JSON throws here, so a slip in an expected answer can't pass for an empty value.
Value json(const char* text) { return Value::parse(text).value(); }

TEST_F(OnlineTest, EveryFailureIsOneAnswer) {
  // The kind of trouble and the whole answer that the caller gets for it. A refused, broken,
  // silent or late connection all look alike to him, while a reply that arrives but can't be read
  // has the other form.
  const struct {
    const char* weather;
    const char* answer;
  } cases[] = {{"refuse", R"({"code":0})"},
               {"status 500", R"({"code":0})"},
               {"cut", R"({"code":0})"},
               {"silent", R"({"code":0})"},
               {"rubbish", R"({"error_code":0})"},
               {"delay 1", R"({"code":0})"},
               {"refuse other", R"({"error_code":0})"}};  // there is no notice
  for (const auto& c : cases) {
    weather(c.weather);
    EXPECT_EQ(ask([](auto done) { nf::getNoticeData(kForever, done); }), json(c.answer)) << c.weather;
  }
  engine::setNetwork(0, 0);
  bool answered = false;
  // No frames run between the call and the check, so the callback has to be called before
  // getNoticeData returns.
  nf::getNoticeData(kForever, [&](const Value& a) { answered = a["error_code"].integer() == -1; });
  EXPECT_TRUE(answered);  // at once
}

TEST_F(OnlineTest, NobodyGetsInUnsigned) {
  // Signed first and then copied, so both changes below leave a signature that no longer fits the
  // record. The empty map has none at all.
  const Value good = signedRecord({{"uuid", "1"}});
  Value changed = good, stranger = good;
  changed.set("uuid", "2");
  stranger.set("api_key", "OTHER");
  const auto send = [](const Value& record) {
    return OnlineTest::ask(
        [&](auto done) { HttpClient::netCall("/pullmailApi.class.php", record, kForever, done); });
  };
  EXPECT_EQ(send(good)["error_code"].integer(), 1);
  for (const Value& bad : {changed, stranger, Value::map()}) EXPECT_EQ(send(bad), json(R"({"code":0})"));
}

// The old rankings know a device, not an account.
TEST_F(OnlineTest, SpeaksTheFirstLanguageToo) {
  using namespace nf::first;
  // The default of true makes an answer without the field fail, just as one that claims the device
  // is known.
  EXPECT_FALSE(ask([](auto done) { selectUser(kForever, done); })["isAdd"].truth(true));
  const auto score = [](const char* ranking) {
    // The score of 12 is the same each time. Only the registration and the name of the ranking
    // decide whether it is taken.
    return ask([=](auto done) { addRankData(kForever, done, ranking, 12); })["isAdd"].truth();
  };
  EXPECT_FALSE(score("tower"));  // not registered
  EXPECT_EQ(ask([](auto done) { registerUser(kForever, done); })["code"].integer(), 1);
  EXPECT_TRUE(ask([](auto done) { selectUser(kForever, done); })["isAdd"].truth());
  EXPECT_TRUE(score("tower"));
  EXPECT_FALSE(score("data"));  // no ranking

  // Nothing has been saved for the device yet. After the save below the same question brings back
  // the packed record.
  EXPECT_EQ(ask([](auto done) { getUserData(kForever, done); })["code"].integer(), 0);
  GameDataMgr::record().userId = "10000001";
  EXPECT_EQ(ask([](auto done) { saveUserData(kForever, done); })["code"].integer(), 1);
  const Value held = ask([](auto done) { getUserData(kForever, done); });
  // A pack that can't be opened becomes an empty value, so the comparison fails instead of an
  // exception ending the test.
  EXPECT_EQ(nf::unpack(held["data"].text()).value_or(Value())["userId"].text(), "10000001");
  EXPECT_EQ(ask([](auto done) { HttpClient::callNetFunction("unknown", {}, kForever, done); }),
            json(R"({"code":-1})"));
}

// Each step counts once a device, and none after a later one.
TEST_F(OnlineTest, TheServiceListsHowFarNewPlayersCame) {
  ASSERT_TRUE(CfgMgr::install("statnode.txt", R"({"logo_show":{"lvl":1,"info":"见到标志"},
      "startlogin":{"lvl":9,"info":"开始登录"},"login_done":{"lvl":10,"info":"登录成功"}})"));
  // The steps have levels 9, 10, 9 and 1. The first two count; the repeated one and the earlier
  // one come after level 10 and are dropped, and so is the name that isn't in the table.
  for (const char* tag : {"startlogin", "login_done", "startlogin", "logo_show", "no such step"})
    DataEye::remainsStat(tag);
  frames(20);
  std::vector<std::string> steps;
  for (const auto& step : service->funnel()) {
    // Cuts off what stands before the first underscore. A name without one stays whole, because
    // npos + 1 is 0.
    steps.push_back(step.name.substr(step.name.find('_') + 1));
    EXPECT_EQ(step.players, 1);
  }
  EXPECT_EQ(steps, (std::vector<std::string>{"开始登录", "登录成功"}));
}

TEST_F(OnlineTest, SignsStatisticsByTheirKeys) {
  const Value record = reorderRequestData(json(R"({"b":"2","a":"1"})"));
  // The values are joined in the order of their keys and not of their arrival: a gives 1, b gives
  // 2, then comes random_id, and the secret closes the text.
  EXPECT_EQ(record["signature"].text(), engine::md5("12" + record["random_id"].text() + "SECRET"));
}

TEST_F(OnlineTest, PasswordsStayOutOfTheLog) {
  // The second field lies inside a list, so the masking has to go down into nested values. The
  // keys stay readable, and fields of other names keep their values.
  EXPECT_EQ(HttpClient::masked(json(R"({"a":1,"account_id":"x","in":[{"password":"y"}]})")),
            json(R"({"a":1,"account_id":"******","in":[{"password":"******"}]})"));
}

TEST_F(OnlineTest, AnOrderThatFailsTellsThePlayer) {
  int orders = 0;
  nf::requestAlipayInfo(kForever, "6 元&x=1", [&](const std::string&) { ++orders; });
  weather("silent");
  nf::requestWechatInfo(kForever, "6", [&](const std::string&) { ++orders; });
  frames();
  EXPECT_EQ(orders, 0);
  // One toast for each of the two orders, and no callback for either.
  EXPECT_EQ(ui.toasts, Texts(2, "支付失败，请重试"));

  std::string asked;
  // Port 0 lets the system choose a free one, which is asked for when the address is set below.
  // The handler keeps the path, so that the test can see how the order was written.
  const webservice::HttpServer desk(0, [&](const webservice::Request& request) {
    asked = request.path;
    return webservice::Reply{.status = 200, .body = R"({"error_code":"1","data":"signed"})"};
  });
  switches().CONFIG_SERVER_MAIN_ADDRESS = "http://127.0.0.1:" + std::to_string(desk.port());
  nf::requestAlipayInfo(kForever, "6 元&x=1", [&](const std::string& got) { orders += got == "signed"; });
  frames();
  EXPECT_EQ(orders, 1);
  // The code of the payment holds a space, a Chinese character, an ampersand and an equals sign.
  // All of them are written as percent codes, the character as its three bytes in UTF-8. A bare
  // ampersand would end the value and begin another field.
  EXPECT_NE(asked.find("&paycode=6%20%E5%85%83%26x%3D1&signature="), std::string::npos) << asked;
}

// A code is taken, the player logs out, another comes in: the gift isn't his.
TEST_F(OnlineTest, AnswersAreForWhoAsked) {
  int heard = 0;
  record().userId = "1";
  nf::getMailData(kForever, [&](const Value&) { ++heard; });
  // The player changes before any frame has delivered the answer. The callback was given for
  // number 1, so it isn't called at all.
  record().userId = "2";
  frames();
  EXPECT_EQ(heard, 0);
}

TEST_F(OnlineTest, TakesNoTimeThatIsNone) {
  const double now = Util::getCurTime();
  // Too large twice and negative once. The comparison below is exact, so it also needs a clock
  // that doesn't move between the two readings.
  for (const double told : {1e300, 1.7e12, -5.0}) GameDataMgr::setTimeStamp(told);
  EXPECT_EQ(Util::getCurTime(), now);
}

// Each family of operations against the service that they are written for.
TEST_F(OnlineTest, TheServiceKeepsWhatItIsTold) {
  // Registers a guest and takes the number that the service gives out. All operations after this
  // speak for that account.
  record().userId = ask([](auto done) {
                      nf::registerLogin(kForever, done, {"YOUKE", "YOUKE"});
                    })["uuid"]
                        .text();
  EXPECT_EQ(ask([](auto done) { nf::rename(kForever, done, "沈青舟"); })["error_code"].integer(), 1);
  EXPECT_EQ(ask([](auto done) {
              nf::uploadRankData(kForever, done, Value::Map{{"value2", 70}}, 3);
            })["error_code"]
                .integer(),
            1);
  // Asks for the second ranking in realm 3, the same pair that value2 and 3 named in the upload.
  // The player is listed among all and once more in the part about himself.
  const Value ranking = ask([](auto done) { nf::getRankResultData(kForever, done, 2, 3); });
  EXPECT_EQ(ranking["result"].at(0)["name"].text(), "沈青舟");
  EXPECT_EQ(ranking["resultSelf"].at(0)["value"].integer(), 70);

  // The two sums differ on purpose: the ranking of spenders has to show the 78 that were paid and
  // not the 500.
  record().costAmount = 78;
  record().tongji["rmb"] = 500;  // with what was redeemed
  ask([](auto done) { nf::uploadRankData(kForever, done); });
  const Value spenders = ask([](auto done) { nf::getRankResultData(kForever, done, 3); });
  EXPECT_EQ(spenders["resultSelf"].at(0)["value"].integer(), 78);

  Value sheet = ask([](auto done) { nf::signIn(kForever, done); });
  EXPECT_EQ(sheet["currentday"].integer(), 2);  // of March, the play's own time
  // The marks travel as JSON text inside the JSON answer, so they are parsed a second time. March
  // has 31 of them, and index 1 is the second day.
  Value marks = Value::parse(sheet["signdata"].text()).value();
  ASSERT_EQ(marks.size(), 31u);
  marks.mutableItems()[1] = 1;
  // With marks the call stores them, without any it only reads the sheet.
  ask([&](auto done) { nf::signIn(kForever, done, marks.write()); });
  EXPECT_EQ(ask([](auto done) { nf::signIn(kForever, done); })["signdata"].text(), marks.write());

  weather(R"(mail "一封信" GIFT 91000*5)");
  const Value mail = ask([](auto done) { nf::getMailData(kForever, done); })["result"].at(0);
  const std::string code = mail["exchange_code"].text();
  const auto exchange = [&] {
    return ask([&](auto done) { nf::exchangeGiftCode(kForever, done, code, "mail"); });
  };
  // The connection breaks during the exchange, so the player doesn't learn what he got. The
  // service must not count the code as used up for that reason.
  weather("cut exchangeCode");
  EXPECT_EQ(exchange()["error_code"].integer(), 0);
  weather("good");
  for (int i = 0; i < 2; ++i) {  // the same again, until he saves a record that lists it
    EXPECT_EQ(exchange()["pack_data"].text(), "91000*5");
    upload();
  }
  // Now the record lists the code. Once the service has received it, the same exchange is refused
  // with 2.
  GameDataMgr::redeem({code, "awards", "91000*5"}, "mail");
  frames();
  EXPECT_EQ(exchange()["error_code"].integer(), 2);

  const std::string first = record().userId;
  const Value second = ask([](auto done) { nf::registerLogin(kForever, done, {"WX", "WX1"}); });
  const std::string invite = second["invite_code"].text();
  // The first player uses the second one's invitation, which works once and gives 1 when repeated.
  // The default of -1 keeps a missing field from reading as success.
  EXPECT_EQ(ask([&](auto done) { nf::inviteFriend(kForever, done, invite); })["errorcode"].integer(-1), 0);
  EXPECT_EQ(ask([&](auto done) { nf::inviteFriend(kForever, done, invite); })["errorcode"].integer(-1), 1);
  // From here on the second player asks. The name is taken by the first, and the list of his
  // invitations shows that player.
  record().userId = second["uuid"].text();
  EXPECT_EQ(ask([](auto done) { nf::rename(kForever, done, "沈青舟"); })["error_code"].integer(), 2);
  EXPECT_EQ(ask([](auto done) { nf::getInviteInfo(kForever, done); })["inviteddata"].at(0)["uuid"].text(),
            first);
  nf::thumbsUp(first, 1);
  nf::thumbsUp(first, 1);  // one a day
  frames();
  EXPECT_EQ(ask([&](auto done) { nf::getThumbsUpInfo(kForever, done, first, 1); })["totalnum"].integer(), 1);
}

TEST_F(OnlineTest, ADeletedPlayersNumberIsNobodyElses) {
  const auto enter = [](const char* account) {
    return ask([&](auto done) { nf::registerLogin(kForever, done, {"WX", account}); })["uuid"].text();
  };
  // The number is also written into the record, because deleteUser is called for whoever stands
  // there.
  const std::string gone = record().userId = enter("WX1");
  EXPECT_EQ(ask([](auto done) { nf::deleteUser(kForever, done); })["error_code"].integer(), 1);
  const std::string next = enter("WX2");
  // An empty number would differ from the old one too, so this is checked first.
  EXPECT_FALSE(next.empty());
  EXPECT_NE(next, gone);
}

TEST_F(OnlineTest, APlaceIsTheSameInEveryList) {
  record().userId = ask([](auto done) {
                      nf::registerLogin(kForever, done, {"YOUKE", "YOUKE"});
                    })["uuid"]
                        .text();
  weather("rivals 200");  // every eighth of them goes on to the next realm
  const int realm = 2;
  const auto ranking = [] { return ask([](auto done) { nf::getRankResultData(kForever, done, 1, realm); }); };
  const Value before = ranking();
  ASSERT_EQ(before["result"].size(), 20u);
  // The player is registered but has uploaded nothing in this realm, so he has no row of his own
  // yet.
  EXPECT_EQ(before["resultSelf"].size(), 0u);

  // The value at index 11 belongs to place 12. The player was registered before the rivals came,
  // so with an equal value he takes 12 and the rival moves down.
  const Value tied = before["result"].at(11)["value"];
  ask([&](auto done) { nf::uploadRankData(kForever, done, Value::Map{{"value1", tied}}, realm); });
  const Value after = ranking();
  EXPECT_EQ(after["resultSelf"].at(0)["id"].integer(), 12);  // the older player comes first
  // Equal values don't share a place: the numbers run from 1 to 20 without a gap, and the row in
  // the list is the same as the player's own.
  for (size_t i = 0; i < 20; ++i) EXPECT_EQ(after["result"].at(i)["id"].integer(), int64_t(i) + 1);
  EXPECT_EQ(after["result"].at(11), after["resultSelf"].at(0));
  EXPECT_EQ(after["resultAll"].at(0)["name"].text(), "一剑霜寒十四州");
}

}  // namespace
}  // namespace game
