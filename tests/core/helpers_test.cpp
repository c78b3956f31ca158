/*
 * Runs the static text, numeral, identity, time, timer and notification helpers against fixed
 * answers. Most expected values are whole results, so a change in rounding, trimming or order
 * shows at once. The identity cases point engine::files() at a fresh folder and then reload
 * engine::store(), in that order, because the store reads from that folder. Clock, frame interval
 * and store are shared by the whole process, so a case that depends on one sets it first.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/clock.h"
#include "engine/base/owner.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "engine/system/store.h"
#include "game/core/gametime.h"
#include "game/core/identity.h"
#include "game/core/notification.h"
#include "game/core/texts.h"
#include "tests/ownfolder.h"

using namespace game;

TEST(Texts, Pieces) {
  using List = std::vector<std::string>;
  // split drops empty pieces, while splitWidthEmpty keeps them, even the one after the last
  // separator. An empty text still gives an empty list there, not a list with one empty piece.
  EXPECT_EQ(Util::split("#a##b#", "#"), (List{"a", "b"}));
  EXPECT_EQ(Util::splitWidthEmpty("a##b#", "#"), (List{"a", "", "b", ""}));
  EXPECT_EQ(Util::splitWidthEmpty("", "#"), List{});
  EXPECT_EQ(Util::stringsub("青石渡口", 5), "青石渡");
  EXPECT_EQ(Util::getNameFromPath("ui/icons/a.png"), "a.png");
  // A path without a slash gives nothing, not the name itself.
  EXPECT_EQ(Util::getNameFromPath("a.png"), "");
}

TEST(Texts, ChineseNumerals) {
  // A leading ten is 十 alone (15), but after a hundred it is 一十 (115). An empty tens place before
  // a unit is read as 零 (101), and zeros at the end are silent (110).
  const std::pair<int, const char*> cases[] = {{10, "十"},         {15, "十五"},      {20, "二十"},
                                               {101, "一百零一"},  {110, "一百一十"}, {115, "一百一十五"},
                                               {999, "九百九十九"}};
  for (const auto& [n, text] : cases) EXPECT_EQ(Util::getCNNumber(n), text);
}

TEST(Texts, WhatOthersWroteIsOneShortLine) {
  std::string endless, sixty;
  for (int i = 0; i < 500; ++i) endless += "江", sixty += i < 60 ? "江" : "";
  // The limit is 60 characters, not bytes: sixty is 180 bytes long. Blanks and breaks shrink to
  // one space, marks without width and broken bytes vanish, and a text of nothing visible becomes
  // empty. In the last case the cut after 60 characters leaves a space at the end, which goes too,
  // so 59 remain.
  const std::pair<std::string, std::string> cases[] = {
      {endless, sixty},
      {"灯\n油\t该添了", "灯 油 该添了"},
      {" 沈 \n\n青舟\t", "沈 青舟"},
      {"\u202e倒\u2028行\u200b", "倒 行"},
      {"\xff\xfe断", "断"},
      {" \n ", ""},
      {"\u3000\u3164\u2800\u2003\u00ad", ""},
      {std::string(80, 'a'), std::string(60, 'a')},
      {std::string(59, 'a') + " b", std::string(59, 'a')},
  };
  for (const auto& [written, line] : cases) EXPECT_EQ(Util::oneLine(written), line) << written;
}

TEST(Texts, ChancesAlwaysEnd) {
  // The rate is a power of ten that makes the chance whole. In doubles 0.07 * 100 is not exactly
  // 7, nor 0.29 * 100 exactly 29, so both go on to 1000. Zero and negative chances give 0.
  const std::pair<double, int64_t> cases[] = {{5, 1}, {0.5, 10}, {0.07, 1000}, {0.29, 1000}, {0, 0}, {-1, 0}};
  for (const auto& [chance, rate] : cases) EXPECT_EQ(Util::getFloat2IntRate(chance), rate) << chance;
  EXPECT_GT(Util::getFloat2IntRate(1.0 / 3), 0);
}

TEST(Identity, APasswordNeverLiesOpen) {
  const OwnFolder folder;
  engine::files().setWritable(folder);
  engine::store().reload();
  engine::files().write("password", "secret99");  // as it once did
  // The first round finds the plain file and must leave no readable copy behind; the second proves
  // that the password can still be had from where it went.
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(Util::getPassword(), "secret99");
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
      const std::string name = file.path().filename();
      EXPECT_EQ(engine::files().readWritable(name).find("secret99"), std::string::npos) << name;
    }
  }
  Util::setPassword("");
  EXPECT_EQ(Util::getPassword(), "");
}

// Two games on one folder: whoever logs in last is named whole, not half by either.
TEST(Identity, ALoginIsWrittenThoughAnotherGameHasChangedItMeanwhile) {
  const OwnFolder folder;
  engine::files().setWritable(folder);
  engine::store().reload();
  Util::setLoginMode("YOUKE");
  engine::Store other;
  other.set("LOGINMODE", "QQ");
  other.flush();
  // The store in memory still says YOUKE, so this sets an equal value. It has to reach the file
  // all the same, where QQ stands by now.
  Util::setLoginMode("YOUKE");
  engine::store().reload();
  EXPECT_EQ(Util::getLoginMode(), "YOUKE");
}

TEST(GameTime, Texts) {
  EXPECT_EQ(Util::getTimeCountStr(3725), "1小时2分5秒");
  EXPECT_EQ(Util::getTimeCountStr(3600), "1小时0秒");
  EXPECT_EQ(Util::getTimeFormat(59), "00:59");
  EXPECT_EQ(Util::getTimeFormat(3661), "01:01:01");
  EXPECT_EQ(Util::getTimeFormat(360000), "100:00:00");
  EXPECT_EQ(Util::isTimePeriod(20170316, 20170301, 20170315), 1);
  // With both bounds 0 the answer is 0, although 5 lies beyond them: a 0 is no date that can be
  // over.
  EXPECT_EQ(Util::isTimePeriod(5, 0, 0), 0);
}

TEST(GameTime, TheServiceHoldsTheClockAndItGoesOn) {
  engine::clock().setByHand(1'700'000'000);
  engine::clock().correct(1'700'000'500);
  engine::clock().advance(30);
  EXPECT_DOUBLE_EQ(Util::getCurTime(), 1'700'000'530);
  EXPECT_FALSE(TimeUtil::checkServerTime().islegal);
  // Only the 10 seconds of advance count after this: 530 + 10 = 540. The jump by hand moves
  // nothing once the service has given the time.
  engine::clock().setByHand(1'600'000'000);  // the player turns the clock back
  engine::clock().advance(10);
  EXPECT_DOUBLE_EQ(Util::getCurTime(), 1'700'000'540);
}

TEST(GameTime, CountdownsPauseAndBeginAgain) {
  engine::director().setInterval(1);
  const auto pass = [](int seconds) {
    for (int i = 0; i < seconds; ++i) engine::director().frame();
  };
  std::string told;
  Timer::countdown("cd", 3, [&](double left) {
    told += engine::numberText(left) + " ";
    if (left > 0) return;
    Timer::stop("cd");
    // The callback ends its own timer and starts another of the same name while it is being
    // called. The new one takes its first step a frame later, hence "next 8" in the third second
    // after resume.
    Timer::countdown("cd", 9, [&](double next) { told += "next " + engine::numberText(next) + " "; });
  });
  Timer::countdown("cd", 100);  // one runs already
  pass(1);
  Timer::pause("cd");
  pass(5);
  Timer::resume("cd");
  pass(3);
  EXPECT_EQ(told, "2 1 0 next 8 ");
  Timer::stopAll();
  pass(3);
  // Stopping ends the counting but leaves the last time to be asked for.
  EXPECT_EQ(Timer::getTime("cd"), 8);
}

TEST(Notification, ChangesDuringDelivery) {
  engine::Token a, b;
  std::string heard;
  Notification::addListener(a, "POST", [&](const engine::Value& v) {
    // The listener of b is taken away during the delivery that would have reached it, so it must
    // stay silent in this very round. The second listener of a is still served.
    heard += "a" + v.text();
    Notification::removeAllObservers(b);
  });
  Notification::addListener(a, "POST", [&](const engine::Value&) { heard += "a"; });
  Notification::addListener(b, "POST", [&](const engine::Value&) { heard += "b"; });
  Notification::postNotification("POST", "1");
  EXPECT_EQ(heard, "a1a");
  a.renew();  // the listener is gone: nothing is heard, nothing crashes
  Notification::postNotification("POST");
  EXPECT_EQ(heard, "a1a");
}
