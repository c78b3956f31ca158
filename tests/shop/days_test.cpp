// What the player gets each day, while the service refuses, talks nonsense, or its answers get lost on the
// way.
#include <algorithm>

#include "game/player/delivery.h"
#include "game/player/invites.h"
#include "game/player/lottery.h"
#include "game/player/playerlevel.h"
#include "game/player/session.h"
#include "game/player/tasks.h"
#include "game/shop/days/invitedlg.h"
#include "game/shop/days/mailclaim.h"
#include "game/shop/days/maildlg.h"
#include "game/shop/days/signindlg.h"
#include "game/ui/toast.h"
#include "game/ui/util/notices.h"
#include "tests/ui/answers.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {
using namespace engine;

// The second of a month of thirty-one days.
std::string month(int first, int second, int number = 3) {
  // Today is day 2 in this sheet, so day 1 can only be signed late. signdata goes out as text, a
  // list written into a string, and not as a nested list.
  Value days = Value::list();
  for (int day = 1; day <= 31; ++day) days.push(day == 1 ? first : day == 2 ? second : 0);
  return Value(Value::Map{{"error_code", 1},
                          {"year", 2026},
                          {"month", number},
                          {"dayscount", 31},
                          {"currentday", 2},
                          {"signdata", days.write()}})
      .write();
}
// For signing and letters an error_code of 1 means success and 0 a refusal. The invitations below
// use errorcode instead, where 0 is the good answer.
constexpr const char *kYes = R"({"error_code":1})", *kNo = R"({"error_code":0})";

class Days : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    // A skip inside UiTest::SetUp returns from that function alone, so without this check the
    // lines below would still run.
    if (IsSkipped()) return;
    // The two prizes differ so that a sum tells which days were paid: 5 is day 1, 7 is day 2, and
    // 12 is both, once each.
    CfgMgr::install("sigindayscfg.txt",
                    R"({"1":{"prizeid":"96000","prizenum":5},"2":{"prizeid":"96000","prizenum":7}})");
    CfgMgr::install("sigincontinuecfg.txt", R"({"1":{"days":2,"prizecfg":"98001*1"}})");
    CfgMgr::install("signintotalcfg.txt", R"({"1":{"days":2,"prizecfg":"98002*1"}})");
    CfgMgr::install("loginprizecfg.txt", R"({"1":{"gift_name":"酒","gift_content":"96000*5"}})");
    // The price of a late day: signing day 1 afterwards takes 92000 from 100 to 80.
    CfgMgr::install("shop.txt", R"({"9":{"12":{"9001":{"cost_type":"92000","price":20}}}})");
  }
  // The service says this to the next question and to those that follow.
  void says(std::string answer) { service_.next = std::move(answer); }
  // The scene owns the dialog, so the reference holds until the dialog is removed. The half second
  // lets the answer to its first question arrive.
  template <class T>
  T& open() {
    T& dialog = scene->addChild(Node::make<T>());
    run(0.5);
    return dialog;
  }
  // The assertion ends press() and not the test that called it, so a missing widget is reported by
  // name and the test goes on.
  void press(std::string_view name) {
    auto* widget = dynamic_cast<Widget*>(find(name));
    ASSERT_TRUE(widget) << name;
    widget->click();
    run(0.3);
  }
  bool isToasted(std::string_view text) {
    const auto toasts = all<Toast>();
    return std::ranges::any_of(toasts, [&](const Toast* toast) { return toast->getString() == text; });
  }
  static int64_t own(const char* id) { return GameDataMgr::getItem(id); }

 private:
  Answers service_;
};

// A refusal gives no prize and takes no money, for today as for a late day. Once the service
// agrees, day 2 brings 7 and a second press nothing more, then day 1 brings 5 for a price of 20.
// Both days count towards the total, but day 1 signed after day 2 makes no row.
TEST_F(Days, ADayIsPaidForWhenTheServiceHasBookedIt) {
  says(month(0, 0));
  open<SignInDlg>();
  says(kNo);
  press("day_2");
  EXPECT_TRUE(isToasted("签到失败哦!请检查你的网络!"));
  press("day_1");  // late, for money
  ASSERT_TRUE(question());
  question()->onOK();
  run(0.3);
  EXPECT_EQ(own("96000"), 0);
  EXPECT_EQ(own("92000"), 100);

  says(kYes);
  press("day_2");
  EXPECT_EQ(own("96000"), 7);
  press("day_2");  // signed already
  press("day_1");
  question()->onOK();
  run(0.3);
  EXPECT_EQ(own("96000"), 12);
  EXPECT_EQ(own("92000"), 80);
  EXPECT_EQ(own("98002"), 1) << "two days in all";
  EXPECT_EQ(own("98001"), 0) << "but not in a row";
}

// The sheet shows both days as signed while the record knows of no prize, so the first opening
// pays 5 + 7 = 12 and the gift for two days in a row. Later openings find this in the record and
// add nothing.
TEST_F(Days, WhatALostAnswerOwesComesWithTheNextSheet) {
  says(month(1, 1));
  for (int opening = 0; opening < 3; ++opening) {
    open<SignInDlg>().removeFromParent();
    EXPECT_EQ(own("96000"), 12) << opening;
    EXPECT_EQ(own("98001"), 1) << opening;
  }
  // Month 5 pays its own 12, which makes 24. Going back to 3 and on to 5 again must pay nothing,
  // so a change of month alone is no reason to pay.
  for (const int number : {5, 3, 5}) {  // the date goes back over a month's first day
    says(month(1, 1, number));
    open<SignInDlg>().removeFromParent();
    EXPECT_EQ(own("96000"), 24) << number;
  }
  // A 2 in the sheet marks day 1 as signed late. The record lists day 2 alone, under year * 100 +
  // month, so day 1 is still open; opening the sheet neither takes the price nor hands out the
  // prize.
  says(month(2, 1));  // who paid nothing for a late day is asked again
  record().signInDays = {202603, {2}, 0};
  open<SignInDlg>();
  EXPECT_EQ(own("96000"), 24);
  EXPECT_EQ(own("92000"), 100);
}

TEST_F(Days, TheLastDayOfAMonthIsNotForgotten) {
  says(month(0, 0));
  open<SignInDlg>();
  // The empty answer can't be read, so it stays unknown whether the service booked the day. The
  // record has to remember the attempt.
  says("");
  press("day_2");  // and the game ends
  says(month(0, 1));
  UIUtil::checkCanSignToday();
  run(0.3);
  EXPECT_TRUE(GameDataMgr::session().canSignToday) << "its prize waits";
  // Moves the open attempt into February, so that the March sheet can no longer tell what became
  // of it. Its 7 are paid all the same, and the second opening shows that this happens once.
  record().signInDays.month = 202602;
  says(month(0, 0));
  open<SignInDlg>();
  EXPECT_EQ(own("96000"), 7);
  open<SignInDlg>();
  EXPECT_EQ(own("96000"), 7);

  says(kNo);
  press("day_2");
  record().signInDays.month = 202602;
  says(month(0, 0));
  open<SignInDlg>();
  EXPECT_EQ(own("96000"), 7) << "the service had said no";
}

// The sheets lack their fields, have two entries for 31 days, name day 32 of 31, give month 13
// with an absurd length, or are no object at all. Each must end in the toast without a single day
// being drawn.
TEST_F(Days, OddSheetsAndLettersAreFailures) {
  for (const char* bad :
       {R"({"error_code":1})",
        R"({"error_code":1,"year":2026,"month":3,"dayscount":31,"currentday":2,"signdata":"[1,0]"})",
        R"({"error_code":1,"year":2026,"month":3,"dayscount":31,"currentday":32,"signdata":"[]"})",
        R"({"error_code":1,"year":2026,"month":13,"dayscount":1e12,"currentday":1,"signdata":7})", "[]"}) {
    says(bad);
    SignInDlg& dialog = open<SignInDlg>();
    EXPECT_TRUE(isToasted("获取签到数据失败!请检查你的网络!")) << bad;
    EXPECT_FALSE(find("day_1")) << bad;
    dialog.removeFromParent();
    // Lets the toast go away, or the next round would find this one and pass without a toast of
    // its own.
    run(3);
  }
  says(R"({"error_code":1,"result":7})");
  open<MailDlg>();
  EXPECT_TRUE(isToasted("获取邮件数据失败!"));
}

// A letter that is no object, has an id, state or content of the wrong kind, or is far too long is
// dropped by itself. The good letter after it in the same answer must still show.
TEST_F(Days, AnOddLetterHidesNoOther) {
  for (const std::string& bad :
       {std::string("7"), std::string(R"({"mail_id":-1})"), std::string(R"({"mail_id":1,"status_read":9})"),
        std::string(R"({"mail_id":1,"content":[1]})"),
        R"({"mail_id":1,"content":")" + std::string(9000, 'a') + "\"}"}) {
    says(R"({"error_code":1,"result":[)" + bad + R"(,{"mail_id":2,"content":"喜"}]})");
    MailDlg& dialog = open<MailDlg>();
    EXPECT_TRUE(find("mail_2")) << bad.substr(0, 80);
    EXPECT_FALSE(find("mail_1")) << bad.substr(0, 80);
    dialog.removeFromParent();
  }
}

TEST_F(Days, ALettersGiftComesOnceWhateverGetsLost) {
  const auto letter = [](int claimed) {
    return R"({"error_code":1,"result":[{"mail_id":3,"status_read":1,"status_get":)" +
           std::to_string(claimed) + R"(,"content":"喜","exchange_code":"X1","exchange_data":"96000*5"}]})";
  };
  const std::string gift = R"({"error_code":1,"type":"awards","pack_data":"96000*5"})";
  says(letter(0));
  open<MailDlg>();
  press("btn_gift_3");
  // The claim stays open after this: nothing is given, and the same button may ask again.
  says("");  // no answer that could be read
  press("btn_claim");
  EXPECT_EQ(own("96000"), 0);
  says(gift);
  press("btn_claim");
  EXPECT_EQ(own("96000"), 5);
  EXPECT_EQ(GameDataMgr::findMail("3")->status_get, 1);

  says(letter(0));  // the service has not heard that it was claimed
  // Shows that this letter can be read, so the mark checked below doesn't stand merely because the
  // answer was thrown away.
  ASSERT_TRUE(GameDataMgr::readMails(*Value::parse(letter(0))));
  open<MailDlg>();
  EXPECT_EQ(GameDataMgr::findMail("3")->status_get, 1);
  says(gift);
  int given = 0;
  // The claim ends as Given a second time, yet the 5 stay 5: what was already delivered counts as
  // success and isn't added again.
  claimMail(*GameDataMgr::findMail("3"), [&](Claim end, const Rewards&) { given += end == Claim::Given; });
  run(0.3);
  EXPECT_EQ(given, 1);
  EXPECT_EQ(own("96000"), 5);
}

TEST_F(Days, AnInvitationBringsItsGiftAlsoWithoutItsWindow) {
  const std::string nobody = R"({"errorcode":0,"invitordata":{"state":0}})",
                    invited = R"({"errorcode":0,"invitordata":{"state":1,"name":"阿七"}})";
  says(nobody);
  InviteDlg& dialog = open<InviteDlg>();
  find("freindkey_input")->setName("field");
  dynamic_cast<TextField*>(find("field"))->setText("K7Q2M9");
  // Without a network the failed question must not be taken for an invitation that was already
  // used.
  setNetwork(0, 0);
  press("btn_invite");
  EXPECT_FALSE(isToasted("你已经被邀请过了~"));
  setNetwork(1, 1);
  says(R"({"errorcode":0})");
  // Clicks without press(), which would let time pass. The window has to be gone before the answer
  // comes, and the 300 must arrive nevertheless.
  dynamic_cast<Widget*>(find("btn_invite"))->click();
  dialog.removeFromParent();
  run(0.3);
  EXPECT_EQ(own("92000"), 400);
  says(invited);
  open<InviteDlg>();
  EXPECT_EQ(own("92000"), 400);

  // With the list of deliveries empty, the service's word that he was invited is enough to give
  // the 300 again: 400 + 300 = 700. While the list held the gift, the same answer gave nothing.
  record().deliveredOrders.clear();  // the game had ended before it could give anything
  open<InviteDlg>();
  EXPECT_EQ(own("92000"), 700);
}

TEST_F(Days, GiftsOfTheFirstWeekComeOnce) {
  using namespace PlayerDataManager;
  EXPECT_FALSE(takeNewBieLoginGift(1));
  setNewBieLoginGiftState(1, Gift_STATE_REACHED);
  EXPECT_TRUE(takeNewBieLoginGift(1));
  EXPECT_FALSE(takeNewBieLoginGift(1));
  EXPECT_EQ(own("96000"), 5);
}

// The reward of 30 must fit whole. With 29 free the task is refused and stays achieved, so that it
// can be taken as soon as 30 are free.
TEST_F(Days, StaminaThatACardBringsWaitsForRoom) {
  CfgMgr::install("taskcfg.txt", R"({"1":{"id":"1","eventid":99003,"descnum":1,"reward":"93000*30"}})");
  record().taskData["1"].state = TaskMgr::TASK_STATE_ACHIEVE;
  GameDataMgr::setItem("93000", GameDataMgr::getVitMax() - 29);
  EXPECT_FALSE(TaskMgr::takeTask("1"));
  GameDataMgr::setItem("93000", GameDataMgr::getVitMax() - 30);
  EXPECT_TRUE(TaskMgr::takeTask("1"));
  EXPECT_EQ(GameDataMgr::getVit(), GameDataMgr::getVitMax());
}

// Nine draws in ten pass zone 1, which leaves it 400 of 4000. Zone 3 has no prize to give, so the
// other 3600 all end in zone 2 and split 1 to 3, into 900 and 2700. The margins are over four
// standard deviations wide, so chance rarely fails the test.
TEST_F(Days, EveryDrawHasAPrize) {
  CfgMgr::install("lottery_cfg_1.txt", R"({"1":[
      {"zone":1,"type":1,"per":90},{"zone":1,"type":2,"per":1,"itemid":"91000","itemnum":1},
      {"zone":2,"type":1,"per":100},{"zone":2,"type":2,"per":1,"itemid":"96000","itemnum":1},
      {"zone":2,"type":2,"per":3,"itemid":"98001","itemnum":1},{"zone":3,"type":1,"per":50}]})");
  std::map<std::string, int> drawn;
  for (int i = 0; i < 4000; ++i) {
    const Rewards prize = Lottery::drawPrize(1, "1");
    ASSERT_EQ(prize.size(), 1u);
    ++drawn[prize.front().id.text()];
  }
  EXPECT_NEAR(drawn["91000"], 400, 80);
  EXPECT_NEAR(drawn["96000"], 900, 120);
  EXPECT_NEAR(drawn["98001"], 2700, 150);
}

}  // namespace
}  // namespace game
