/*
 * Drives the toasts, questions, shops, layers and notices of the game's UI inside a scene that the
 * fixture holds. Each test sets up player data or a config table, calls a UI helper, lets time
 * pass with run(), presses what appeared with tap() and then reads the balance, the items or the
 * windows that remain. Callbacks mostly count into locals, so a test can tell "ran once" from "ran
 * twice" and "did not run". The waits matter: windows need time to come and go, so shortening a
 * run() may press or count the wrong thing. The notice tests at the end answer requests with
 * prepared JSON and listen for the event that follows.
 */
#include "game/player/bag.h"
#include "game/player/competition.h"
#include "game/player/daily.h"
#include "game/player/mails.h"
#include "game/player/playerlevel.h"
#include "game/player/profile.h"
#include "game/player/trade.h"
#include "game/ui/baselayer.h"
#include "game/ui/numselectdlg.h"
#include "game/ui/toast.h"
#include "game/ui/uiutil.h"
#include "tests/ui/answers.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {
using namespace engine;

class ScreensTest : public UiTest {
 protected:
  // Reads the toasts that still exist in the scene, including one that is fading, so the size
  // counts objects rather than messages a player can still read.
  std::vector<std::string> toasts() {
    std::vector<std::string> texts;
    for (const Toast* toast : all<Toast>()) texts.push_back(toast->getString());
    return texts;
  }
};

TEST_F(ScreensTest, EqualMessagesAreShownOnce) {
  int ended = 0, other = 0;
  // The second call with an equal text is dropped together with its callback, which is why other
  // stays 0 to the end. A different text gets a toast of its own.
  UIUtil::toast("体力不足", [&] { ++ended; });
  UIUtil::toast("体力不足", [&] { ++other; });
  EXPECT_EQ(toasts().size(), 1u);
  UIUtil::toast("元宝不足");
  EXPECT_EQ(toasts(), (std::vector<std::string>{"体力不足", "元宝不足"}));
  // After 1.7 seconds the first two are fading but still exist. An equal text is therefore
  // accepted again and makes the third toast.
  run(1.7);
  UIUtil::toast("元宝不足");
  EXPECT_EQ(toasts().back(), "元宝不足");
  EXPECT_EQ(toasts().size(), 3u) << "one that fades already tells nothing more";
  run(2.5);
  EXPECT_TRUE(toasts().empty());
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(other, 0);
}

TEST_F(ScreensTest, AchievementsAreAnnouncedWhereTheyBelong) {
  CfgMgr::install("achieve.txt", R"({"21":{"name":"甲","popids":"1#3"},"103":{"name":"乙","popids":"10"},
                                     "7":{"name":"丙","popids":"2"}})");
  // The queue gets 103 twice, yet three pops empty it, so a repeated id must be kept once.
  for (const char* id : {"103", "21", "103", "7"}) UIUtil::pushAchievement(id);
  int over = 0;
  // The battle takes an entry whose popids hold 1 as a whole item: "1#3" of 21 fits, "10" of 103
  // must not match by its first digit.
  EXPECT_TRUE(UIUtil::popAchievement([&] { ++over; }, nullptr, UIUtil::Place::Battle));
  run(0.5);
  EXPECT_EQ(toasts(), std::vector<std::string>{"达成成就: 甲"});
  run(2);
  EXPECT_EQ(over, 1) << "10 is not 1";
  // Without a place the lowest number comes first, so 7 goes before 103, although "103" sorts
  // before "7" as text.
  EXPECT_TRUE(UIUtil::popAchievement());
  EXPECT_EQ(toasts(), std::vector<std::string>{"达成成就: 丙"}) << "by number, not by text";
  run(2);
  EXPECT_EQ(toasts(), std::vector<std::string>{"达成成就: 乙"});
  run(2);
  EXPECT_FALSE(UIUtil::popAchievement());
  bindPlayerUi();
  UIUtil::pushAchievement("21");
  // The queue belongs to one player. The 21 pushed just before must be gone after the change, or
  // the next player would be told of it.
  gameDispatcher("anotherplayer");  // who comes next has done nothing yet
  EXPECT_FALSE(UIUtil::popAchievement());
}

// Tasks count what was read and heard, not what could not be reached.
TEST_F(ScreensTest, ReadingAndMusicAskForTheNetworkFirst) {
  // Static, so the builders need no capture and the counter outlives the test body should one of
  // them be called later.
  static int corners = 0;
  for (const char* name : {"app.layer.ReaderLayer", "app.layer.MusicEnjoyLayer"})
    Screens::add(name, [](const ScreenArguments&) { return ++corners, Node::make<Layer>(); });
  CfgMgr::install("config.txt", R"({"comic":"https://comic.test","reader":"https://novel.test"})");
  EventPointMgr::init();
  // The offline pass comes first: it must leave both task values and corners at 0, so that the
  // online pass can show a rise to exactly 1.
  for (const int isOnline : {0, 1}) {
    engine::setNetwork(isOnline, isOnline);
    for (const int task : {10021, 10022, 10023}) {
      goTask(std::to_string(task));
      const Texts told = toasts();
      EXPECT_EQ(told == Texts{"请检查网络连接"}, !isOnline) << task;
      // Lets the toast go before the next task. Otherwise the equal text would be swallowed, or
      // found again and taken for the answer to the wrong task.
      run(3);
    }
    EXPECT_EQ(EventPointMgr::getValue("10021"), isOnline);
    EXPECT_EQ(EventPointMgr::getValue("10022"), isOnline);
    EXPECT_EQ(corners, isOnline) << "music";
  }
  // A channel's package has the novel built in.
  const std::string platform = std::exchange(switches().platform, "android");
  // With the platform changed, the task that needed the network above opens its layer offline,
  // which takes corners from 1 to 2.
  engine::setNetwork(0, 0);
  goTask("10021");
  run(0.5);
  EXPECT_EQ(corners, 2);
  // The switches and the network state are shared beyond this test and must be put back. A failed
  // EXPECT does not return, so these lines are still reached.
  switches().platform = platform;
  engine::setNetwork(-1, -1);
}

TEST_F(ScreensTest, QuestionsTellHowTheyWereAnswered) {
  std::string told;
  // Clears the record before each question, so told holds the callbacks of one answer, in the
  // order they ran.
  const auto open = [&] {
    told.clear();
    UIUtil::ask({.content = "?",
                 .surefunc = [&] { told += "yes "; },
                 .nofunc = [&] { told += "no "; },
                 .closefunc = [&] { told += "closed "; }});
    run(0.4);
    return question();
  };
  // Closing counts as a refusal: closefunc runs first and nofunc after it. Agreeing runs surefunc
  // alone.
  tap(*open()->closeBtn);
  EXPECT_EQ(told, "closed no ");
  run(0.2);
  EXPECT_FALSE(question());
  tap(*open()->sureBtn);
  EXPECT_EQ(told, "yes ");

  int below = 0;
  auto& button = scene->add<ControlButton>(ControlButton::Settings{.normal = "ui2/top_bar_back.png"});
  button.setPosition(640, 200);
  button.onButtonClicked([&] { ++below; });
  run(0.3);
  // The question is opened after the button was placed, so it lies above it and must swallow the
  // tap.
  open();
  tap(button);
  EXPECT_EQ(below, 0) << "nothing below a question can be pressed";
}

TEST_F(ScreensTest, SocketsArePaidForAndOpened) {
  // A closed socket reads -1 and an opened one 0. Sockets are numbered from 1 in the call but from
  // 0 in the data, so socket 2 is index 1.
  const ItemId sword = PackageDataManager::addItem("211050111")[0];
  const int64_t money = GameDataMgr::getMoney();
  ASSERT_EQ(PackageDataManager::getXQData(sword), (std::vector<int64_t>{-1, -1, -1}));
  int opened = 0;
  UIUtil::promptUnlockXQ(*scene, 60, sword, 2, [&] { ++opened; });
  run(0.4);
  tap(*question()->sureBtn);
  EXPECT_EQ(PackageDataManager::getXQData(sword)[1], 0);
  EXPECT_EQ(GameDataMgr::getMoney(), money - 60);
  run(0.3);

  // Agreeing to open a socket twice takes no money and does not run the callback, so opened is
  // still 1 at the end.
  UIUtil::promptUnlockXQ(*scene, 10, sword, 2, [&] { ++opened; });  // is open already
  run(0.4);
  tap(*question()->sureBtn);
  EXPECT_EQ(GameDataMgr::getMoney(), money - 60);
  run(0.3);

  // The 500 are more than is left after paying 60. The socket stays at -1 and the callback silent,
  // while the offer to charge opens over the first question, which is still there.
  UIUtil::promptUnlockXQ(*scene, 500, sword, 1, [&] { ++opened; });  // too dear
  run(0.4);
  tap(*question()->sureBtn);
  EXPECT_EQ(all<DialogSureLayer>().size(), 2u) << "asks for a charge above it";
  EXPECT_EQ(PackageDataManager::getXQData(sword)[0], -1);
  EXPECT_EQ(opened, 1);
  run(0.4);
  tap(*question()->sureBtn);
  run(0.3);
  EXPECT_FALSE(question()) << "both are settled";
}

TEST_F(ScreensTest, NothingIsSoldThatWouldBeLost) {
  // Buys for 10 and returns the balance, so an unchanged result means a refusal. The question has
  // to close in either case.
  const auto buy = [&](const char* type) {
    UIUtil::ask({.type = type, .message = DialogSureLayer::Price{GameDataMgr::ID_YB, 10}});
    run(0.4);
    tap(*question()->sureBtn);
    run(0.3);
    EXPECT_FALSE(question());
    return GameDataMgr::getMoney();
  };
  // Sets the limit for stamina to 200. From 50 a purchase of 150 ends exactly there and is
  // allowed; from 51 it would reach 201, so it is refused and the balance stays at 90.
  CfgMgr::install("player_lvl_attr.txt", R"({"1":{"power":200}})");
  EXPECT_EQ(buy("BUY_VIT"), 90);  // 150 fit just so
  EXPECT_EQ(GameDataMgr::getVit(), 200);
  GameDataMgr::setItem("93000", 51);
  EXPECT_EQ(buy("BUY_VIT"), 90);
  EXPECT_EQ(GameDataMgr::getVit(), 51);

  // An entry that is left blocks buying another. At 0 the purchase goes through, the balance falls
  // from 90 to 80 and one entry is there.
  EXPECT_EQ(buy("BUY_COMPETITION_COUNT"), 90);  // today's entry is still there
  GameDataMgr::setCompetitionLeftCount(0);
  EXPECT_EQ(buy("BUY_COMPETITION_COUNT"), 80);
  EXPECT_EQ(GameDataMgr::getCompetitionLeftCount(), 1);
}

TEST_F(ScreensTest, PayingSpendsAllOrNothing) {
  int paid = 0;
  // One short of the price: nothing is taken, the callback stays silent and a question opens. With
  // exactly 500 the payment succeeds and leaves 0.
  GameDataMgr::setItem("91000", 499);
  EXPECT_FALSE(UIUtil::consumeGameCurrency("91000", 500, [&] { ++paid; }));
  EXPECT_EQ(GameDataMgr::getCoin(), 499);
  EXPECT_TRUE(question());
  GameDataMgr::setItem("91000", 500);
  EXPECT_TRUE(UIUtil::consumeGameCurrency("91000", 500, [&] { ++paid; }));
  EXPECT_EQ(GameDataMgr::getCoin(), 0);
  EXPECT_EQ(paid, 1);

  // The two calls cost 8 and 5, which takes 50 down to 37, and the shop's counter rises by the
  // same 13.
  EXPECT_TRUE(UIUtil::consumeVit("50103"));  // 8 by its row
  EXPECT_TRUE(UIUtil::consumeVit("1"));      // 5 without one
  EXPECT_EQ(GameDataMgr::getVit(), 50 - 13);
  EXPECT_EQ(GameDataMgr::getShopDB(), 13);
  GameDataMgr::setItem("93000", 4);
  EXPECT_FALSE(UIUtil::consumeVit("1"));
  // With 4 left a cost of 5 is refused. Once this buff is set the same call succeeds and takes
  // nothing, so the 4 remain.
  record().playerBuffData["3028"] = {"3028", engine::clock().now()};
  EXPECT_TRUE(UIUtil::consumeVit("1"));
  EXPECT_EQ(GameDataMgr::getVit(), 4);
}

TEST_F(ScreensTest, EnemiesWaitUntilTheLastWindowIsClosed) {
  std::function<void()> leaveShop;
  // Stands in for the shop with an empty node and keeps its "endback" callback, so the test
  // decides when the shop reports that it was left.
  Screens::add("app.layer.ShopDlg", [&](const ScreenArguments& arguments) {
    leaveShop = arguments.callback("endback");
    return Node::make<Node>();
  });
  // Needs an open shop, as the result of find() is used unchecked. The node goes first and the
  // report follows, so no shop window is left when the pause is decided.
  const auto leave = [&] {
    find("app.layer.ShopDlg")->removeFromParent();
    leaveShop();
  };
  UIUtil::openShop(2);
  UIUtil::askCharge("92000");
  run(0.4);
  tap(*question()->closeBtn);
  run(0.3);
  EXPECT_TRUE(scene->paused) << "the shop is still open";
  leave();
  EXPECT_FALSE(scene->paused);

  // Both ways lead from a question into the shop. The pause must survive the change of windows and
  // end when the shop is left. The second way pauses the enemies itself before it asks.
  for (const auto& ask :
       {std::function<void()>([] { UIUtil::askCharge("91000"); }), std::function<void()>([&] {
          scene->pauseAllEnemy();
          UIUtil::showFoodCharge();
        })}) {
    ask();
    run(0.4);
    tap(*question()->sureBtn);
    run(0.3);
    EXPECT_TRUE(scene->paused);
    leave();
    EXPECT_FALSE(scene->paused);
  }
}

TEST_F(ScreensTest, OneBagOfferAtATimeThatGoesByItself) {
  const int cells = PackageDataManager::getMax();
  UIUtil::askUpgradePackage();
  UIUtil::askUpgradePackage();
  run(1);
  ASSERT_TRUE(find("btn_widen"));
  // Takes the offer away without its buttons. The rule of one offer at a time must depend on
  // whether one exists, or the next request would be refused for good.
  find("bag_offer")->removeFromParent();
  UIUtil::askUpgradePackage();  // however the last one went
  run(1);
  tap(*find("btn_widen"));
  // Six cells for 60: the balance goes from 100 to 40. The last offer is left alone and has to be
  // gone after 5 seconds.
  EXPECT_EQ(PackageDataManager::getMax(), cells + 6);
  EXPECT_EQ(GameDataMgr::getMoney(), 40);
  UIUtil::askUpgradePackage();
  run(5);
  EXPECT_FALSE(find("bag_offer"));
}

TEST_F(ScreensTest, BoughtIsWhatWasShown) {
  CfgMgr::install("shop.txt",
                  R"({"4":{"8":{"4100":{"price":30,"origin":50,"cost_type":"92000","items":"31101*2"},
                                          "4101":{"price":0,"cost_type":"92000","items":"31101*1"},
                                          "4102":{"price":5,"cost_type":"92000","items":""}}}})");
  auto& dialog =
      scene->addChild(Node::make<NumSelectDlg>(NumSelectDlg::Settings{.shop = 4, .page = 8, .id = "4100"}));
  run(0.4);
  // A balance of 100 pays for three at 30, so 99 is cut to 3. One press of minus leaves 2, which
  // cost 60 and bring 4 items, since each purchase holds two.
  EXPECT_EQ(dialog.maxNum(), 3);
  dialog.choose(99);
  EXPECT_EQ(dialog.selectNum(), 3);
  tap(*find("btn_minus"));
  tap(*find("btn_confirm"));
  run(0.4);
  tap(*question()->sureBtn);
  EXPECT_EQ(GameDataMgr::getMoney(), 40);
  EXPECT_EQ(PackageDataManager::getItemNum("31101"), 4);
  run(0.3);

  // The price of 5 could be paid, but the row gives no items, so the purchase is refused before
  // money is taken.
  EXPECT_FALSE(Trade::buy(4, 8, "4102")) << "nothing is in it";
  EXPECT_EQ(GameDataMgr::getMoney(), 40);

  auto& free =
      scene->addChild(Node::make<NumSelectDlg>(NumSelectDlg::Settings{.shop = 4, .page = 8, .id = "4101"}));
  EXPECT_EQ(free.maxNum(), 1) << "a price of 0 is no division";
}

TEST_F(ScreensTest, ALikeIsThankedForOnce) {
  const int64_t money = GameDataMgr::getMoney();
  // The same pair of arguments earns its 5 once, however often it is sent. Another second argument
  // earns 5 again.
  for (int i = 0; i < 2; ++i) UIUtil::doThumbsUp("7", 1);
  EXPECT_EQ(GameDataMgr::getMoney(), money + 5);
  UIUtil::doThumbsUp("7", 2);
  EXPECT_EQ(GameDataMgr::getMoney(), money + 10);
}

TEST_F(ScreensTest, CoversTakeEveryTouch) {
  // Showing is not counted: one hide ends two shows, and a further hide without a cover has to be
  // accepted.
  UIUtil::showLoading();
  UIUtil::showLoading();
  EXPECT_TRUE(UIUtil::isLoading());
  UIUtil::hideLoading();
  EXPECT_FALSE(UIUtil::isLoading());
  UIUtil::hideLoading();

  int pressed = 0, dark = 0;
  auto& button = scene->add<ControlButton>(ControlButton::Settings{.normal = "ui2/top_bar_back.png"});
  button.setPosition(640, 360);
  button.onButtonClicked([&] { ++pressed; });
  // After 0.2 seconds the cover already takes touches, but its callback has not run. After 1.1 it
  // has run once and the button can be pressed again.
  UIUtil::transitionFade([&] { ++dark; });
  run(0.2);
  tap(button);
  EXPECT_EQ(pressed, 0);
  EXPECT_EQ(dark, 0);
  run(0.9);
  tap(button);
  EXPECT_EQ(pressed, 1);
  EXPECT_EQ(dark, 1);
}

TEST_F(ScreensTest, LayersTellThatTheyClosed) {
  int closed = 0, fresh = 0;
  struct Other : BaseLayer {
    explicit Other(int& count) : fresh(count) {}
    // Counts a closing only if the name of the layer that went arrives with it.
    void onFresh(const Value& gone) override { fresh += gone["name"].text() == "bag"; }
    int& fresh;
  };
  auto& other = scene->add<Other>(fresh);
  auto& first = scene->pushLayer(Node::make<BaseLayer>("", true));
  // Pushing the second layer hides the first, which must be shown again once the second has
  // closed.
  auto& second = scene->pushLayer(Node::make<BaseLayer>());
  EXPECT_FALSE(first.isVisible());
  second.setName("bag");
  // Counts only if the layer still has its parent, so the callback has to run before the layer is
  // taken out of the scene.
  second.onClosed(*scene, [&] { closed += second.parent() != nullptr; });
  second.close();
  EXPECT_EQ(closed, 1);
  EXPECT_EQ(fresh, 1);
  EXPECT_TRUE(first.isVisible());
  EXPECT_EQ(scene->topWindow(), &first);
  scene->onBack();
  EXPECT_EQ(scene->closed, 0) << "the top layer has the back key";
  // Both remaining layers must go first, or they could take the back key and hide whether the
  // scene itself obeys the switch.
  first.close();
  other.close();
  GameDataMgr::setCanTouchKeyBack(false);
  scene->onBack();
  EXPECT_EQ(scene->closed, 0);
  GameDataMgr::setCanTouchKeyBack(true);
  scene->onBack();
  EXPECT_EQ(scene->closed, 1);
}

TEST_F(ScreensTest, StaminaComesBackWhileASceneRuns) {
  scene->addFrameEvent();
  GameDataMgr::setItem("93000", 10);
  // Ten points become 13 after the clock has jumped by 1000 and the scene has run for a little
  // over a second.
  engine::clock().advance(1000);
  engine::clock().correct(engine::clock().now());
  run(1.1);
  EXPECT_EQ(GameDataMgr::getVit(), 13);
}

class Notices : public ScreensTest {
 protected:
  // What was announced, or -1.
  int64_t told(const char* event, const std::function<void()>& check) {
    int64_t num = -1;
    Token ear;
    // Listens before check() runs, so an announcement made at once is heard too. If several come,
    // the last one counts.
    events().listen(event, ear, [&](const Event& e) { num = (*e.get<Value>())["num"].integer(); });
    check();
    run(0.1);
    return num;
  }
  Answers service;
};

TEST_F(Notices, CountWhatWaits) {
  // A map sorts its keys, so the cases run in the order of their texts. On day 2 the second entry
  // of signdata is 0 and one sign-in waits; on day 1 the entry is 1 and none does. Day 31 of 30
  // lies past the list and counts as none, while an error or an empty answer announces nothing.
  for (const auto& [answer, num] : std::map<std::string, int>{
           {R"({"error_code":1,"dayscount":31,"currentday":2,"signdata":"[1,0,0]"})", 1},
           {R"({"error_code":1,"dayscount":31,"currentday":1,"signdata":"[1,0,0]"})", 0},
           {R"({"error_code":1,"dayscount":30,"currentday":31,"signdata":"[]"})", 0},
           {R"({"error_code":5})", -1},
           {"{}", -1}}) {
    service.next = answer;
    EXPECT_EQ(told("signInnotice", UIUtil::checkCanSignToday), num) << answer;
  }
  // The id 7 as a number and "7" as text are one mail, so two mails are kept, and of these one is
  // unread.
  service.next =
      R"({"error_code":1,"result":[{"mail_id":7,"status_read":0},{"mail_id":"7"},{"mail_id":8,"status_read":1}]})";
  EXPECT_EQ(told("mailnotice", UIUtil::getMailData), 1);
  EXPECT_EQ(GameDataMgr::getMailData().size(), 2u);
  service.next = "{}";
  EXPECT_EQ(told("mailnotice", UIUtil::getMailData), -1);
  EXPECT_EQ(GameDataMgr::getMailData().size(), 2u) << "a bad answer changes nothing";

  UIUtil::setCanSignToday(true);
  EXPECT_EQ(told("signInnotice", [] { UIUtil::checkSignInData(); }), 1) << "today still waits";
  UIUtil::setCanSignToday(false);
  EXPECT_EQ(told("signInnotice", [] { UIUtil::checkSignInData(); }), -1);
  // Two of these entries hold 1 and are counted, the one that holds 2 is not. Today's sign-in was
  // switched off above and adds nothing.
  record().signInPrizeStateData = {{"10001", 1}, {"10002", 2}, {"20001", 1}};
  EXPECT_EQ(told("signInnotice", [] { UIUtil::checkHintStateAll(); }), 2);
  PlayerDataManager::setNewBieLoginGiftState(3, PlayerDataManager::Gift_STATE_REACHED);
  EXPECT_EQ(told("loginRewardNotice", UIUtil::checkLoginPrizeReward), 1);
}

}  // namespace
}  // namespace game
