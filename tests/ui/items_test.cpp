/*
 * Plays the small parts of the screen by hand on a bare scene: cells of the bag, buffs, tips,
 * prizes, things that fall and news of levels. A test adds a part, lets time run, touches it and
 * then reads the tree of nodes, by name with find() or by class with all(). Nothing moves between
 * calls of run() and the touches, so the spans of time are part of what is checked. Makers of
 * screens and the binding to a battle are held outside the scene, and whoever binds an object of
 * his own must unbind it before it goes.
 */
#include <algorithm>

#include "game/player/bag.h"
#include "game/player/buffs.h"
#include "game/ui/itemtip.h"
#include "game/ui/knapsack.h"
#include "game/ui/rolebuffbar.h"
#include "game/ui/toast.h"
#include "game/ui/uiutil.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {
using namespace engine;
namespace Bag = PackageDataManager;

// Adds the sheets with the pictures of the bag and of the common parts, which the cells and
// pop-ups here use.
class ItemsTest : public UiTest {
 protected:
  void SetUp() override {
    UiTest::SetUp();
    // A skip in the base leaves only the base's SetUp, so it has to be asked for here before going
    // on.
    if (IsSkipped()) return;
    for (const char* sheet : {"icons/package/packageicons.plist", "commonUI.plist"})
      pictures().loadSheet(sheet);
  }
  // Where the words of the newest short message are.
  Rect messageBox() {
    // The last toast in the tree is the newest, and its last child holds the words. With none
    // there the box is empty.
    const auto toasts = all<Toast>();
    return toasts.empty() ? Rect() : toasts.back()->children().back()->worldBox();
  }
};

TEST_F(ItemsTest, TellWhatTheyAreGoodFor) {
  // Small rows with one or two values each. The checks show what is told of them, and that a row
  // without any value gives an empty text.
  CfgMgr::install("material.txt",
                  R"({"31101":{"name":"赤石","gj":8,"qx":60},"31102":{"name":"大赤石","gj":20},
                                      "31301":{"name":"鹰石","bj":4},"35001":{"name":"钻","dk":30},"36001":{"name":"饼"}})");
  EXPECT_EQ(UIUtil::getMatAttrDesc("31101"), "攻击力 +8");
  EXPECT_EQ(UIUtil::getMatAttrDesc("35001"), "打孔几率:30%");
  EXPECT_EQ(UIUtil::getMatAttrDesc("36001"), "");
  EXPECT_EQ(UIUtil::getGemAttrDesc("31101"), "赤石      攻击力+8");
  // The drill has a description as a material but none as a gem, as it gives its wearer nothing.
  EXPECT_EQ(UIUtil::getGemAttrDesc("35001"), "");
  // Equal values are added up before they are written: 8 + 20 = 28 for the attack. Each part ends
  // with three spaces, the last one too.
  EXPECT_EQ(UIUtil::getGemCombineAttrDesc({"31101", "31301", "31102"}), "攻击力+28   暴击伤害+4%   ");
  EXPECT_EQ(UIUtil::getNameById("92000"), "元宝");
  // An id that no table knows gives a fixed text, not an empty one, so the mistake can be seen on
  // the screen.
  EXPECT_EQ(UIUtil::getNameById("31109"), "名字查找错误");
  EXPECT_EQ(UIUtil::getPackageItemIconById("91000"), "ui2/blankhold.png");
  EXPECT_EQ(UIUtil::getDropFromInfoById(15), "来源：未知");
}

TEST_F(ItemsTest, CellsOfTheBagShowTheirState) {
  Bag::addItem("31101", 12);
  int taps = 0;
  const auto cell = [&](const ItemId& id) -> IconEquipItem& {
    auto& icon = scene->add<IconEquipItem>(IconEquipItem::Settings{
        .id = id, .from = "ITEM_PACKAGE_BTN", .callback = [&](IconEquipItem&) { ++taps; }});
    // Set side by side by the number of children, so that a tap meets one cell alone.
    icon.setPosition(300 + 200 * float(scene->children().size() % 4), 300);
    return icon;
  };
  IconEquipItem &gem = cell("31101"), &empty = cell(Bag::ID_EMPTYSLOT), &more = cell(Bag::ID_LOCK);
  run(0.1);
  EXPECT_TRUE(gem.hasMark(SquareIcon::Mark::New));
  tap(gem), tap(empty), tap(more);
  EXPECT_EQ(taps, 2) << "an empty place can't be tapped, one to buy can";
  // The tap takes the mark from the cell and from the bag itself, so it won't come back when the
  // cell is made again.
  EXPECT_FALSE(gem.hasMark(SquareIcon::Mark::New));
  EXPECT_FALSE(Bag::getItemIsNew("31101"));

  const Vec2 from = gem.worldBox().center();
  // The finger comes down on the cell and leaves it 20 to the right, which is too far for a tap.
  touch(Phase::Began, from), touch(Phase::Ended, from + Vec2{20, 0});
  EXPECT_EQ(taps, 2) << "that finger was scrolling";
}

TEST_F(ItemsTest, AFingerOnPlusCountsUpUntilItLeaves) {
  Bag::addItem("31101", 12);
  int64_t chosen = 0;
  // The cell reports just the change. The sum is kept by its owner, who writes it back into the
  // cell.
  auto& icon = scene->add<IconEquipItem>(IconEquipItem::Settings{
      .id = "31101",
      .numCallFunc = [&](IconEquipItem& cell, int64_t delta) { cell.setSelectNum(chosen += delta); }});
  icon.setPosition(600, 300);
  icon.selectType = 2;
  icon.isSelected = true;
  icon.setSelected(true);
  const Vec2 plus = find("btn_plus")->worldBox().center();
  tap(plus);
  EXPECT_EQ(chosen, 1);
  touch(Phase::Began, plus);
  // A tap has made it 1. Holding for 0.55 seconds adds six more, and the wait after letting go
  // shows that the counting has stopped.
  run(0.55);
  touch(Phase::Ended, plus);
  EXPECT_EQ(chosen, 7);
  run(0.5);
  EXPECT_EQ(chosen, 7);
  touch(Phase::Began, plus);
  // The finger slides off while still down. The press has counted once, 7 to 8, and must not go on
  // counting.
  for (float way : {80.f, 90.f, 100.f}) touch(Phase::Moved, plus + Vec2{way, 0});
  touch(Phase::Ended, plus + Vec2{100, 0});
  run(0.5);
  EXPECT_EQ(chosen, 8) << "it slid off once";
  touch(Phase::Began, plus);
  // A cancelled touch ends the counting just as a lifted finger does, with the one from the press
  // kept: 8 to 9. Of twelve stones nine are chosen, so the cell isn't full yet.
  touch(Phase::Cancelled, plus);
  run(0.5);
  EXPECT_EQ(chosen, 9) << "a list took the finger";
  EXPECT_FALSE(icon.isFull);
  icon.selectAll();
  EXPECT_TRUE(icon.isFull);
}

TEST_F(ItemsTest, ALongBagMakesOnlyTheCellsInView) {
  Knapsack& grid = scene->add<Knapsack>(Knapsack::Settings{});
  // The first and the last id differ from the rest, so each end of the list can be asked for by
  // its cell.
  std::vector<ItemId> ids(500, "31102");
  ids.front() = "31101", ids.back() = "31103";
  grid.setItems(ids);
  run(0.1);
  EXPECT_TRUE(grid.cell("31101"));
  // Down to the very end. The cells of the beginning must be given up on the way, which keeps
  // their number small whatever the length of the bag.
  grid.jumpTo(0, 100);
  run(0.1);
  EXPECT_TRUE(grid.cell("31103"));
  EXPECT_FALSE(grid.cell("31101"));
  EXPECT_LE(all<IconEquipItem>().size(), 40u);
}

TEST_F(ItemsTest, BuffsTellTheirTimeAndGoWhenItIsOver) {
  CfgMgr::install("buff.txt",
                  R"({"3028":{"name":"短","desc":"省力","res":"icons/93000.png","totalTime":60},
                      "3038":{"name":"长","desc":"多得","res":"icons/94000.png","totalTime":3700}})");
  RoleBuffBar& row = scene->add<RoleBuffBar>();
  row.setPosition(0, 600);
  run(0.1);
  // Added after the row was made, so the row has to notice them by itself.
  for (const char* id : {"3028", "3038"}) PlayerBuffManager::addBuff(id);
  run(0.1);
  const Node *brief = find("buff_3028"), *lasting = find("buff_3038");
  ASSERT_TRUE(brief && lasting) << "the row follows by itself";
  EXPECT_LT(lasting->x(), brief->x());

  // Looks through the labels that exist at the moment of asking, so it also tells when a text has
  // gone.
  const auto seen = [&](std::string_view text) {
    return std::ranges::any_of(all<Label>(), [&](const Label* label) { return label->text() == text; });
  };
  // A little more than four seconds have passed since the buffs began. Of 3700 seconds 3695 whole
  // ones are left: 3600 + 60 + 35, so one hour, one minute and 35 seconds.
  run(4);
  tap(*lasting);
  EXPECT_TRUE(seen("长") && seen("1小时1分35秒") && seen("多得"));
  const auto tips = all<ItemTip>();
  ASSERT_EQ(tips.size(), 1u);
  // The first child is the visible box, and it is this box that must fit. One unit is allowed for
  // rounding against the screen's edge and against the row at 600.
  const Rect box = tips[0]->children()[0]->worldBox();
  EXPECT_GE(box.left(), -1);
  EXPECT_LE(box.top(), 601) << "it hides the row";
  EXPECT_LE(messageBox().top(), box.bottom()) << "one hides the other";

  // More than 61 seconds in all, so the buff of 60 is over and the long one runs on. The record
  // has to lose it as well as the row.
  run(57);
  EXPECT_FALSE(find("buff_3028"));
  EXPECT_TRUE(find("buff_3038"));
  EXPECT_TRUE(all<ItemTip>().empty());
  EXPECT_EQ(record().playerBuffData.size(), 1u);
}

TEST_F(ItemsTest, ATipTakesTheTapThatHidesItUnlessThatFallsBesideIt) {
  int pressed = 0;
  // Covers the whole screen beneath the tip, so it counts whatever tap the tip lets through.
  Widget& below = scene->add<Widget>();
  below.setSize(kScreen);
  below.onClick([&] { ++pressed; });
  for (const bool isBeside : {false, true}) {
    auto made = Node::make<ItemTip>(Vec2{640, 300});
    made->addItem(Node::make<Label>("月落江湖", 26.f));
    made->doLayout();
    ItemTip& tip = scene->addChild(std::move(made), depth::kDetail);
    run(0.4);
    const Rect box = tip.children()[0]->worldBox();
    // Inside is five from the upper right corner, beside is 20 past the right edge. Both taps hide
    // the tip, but just the second goes on to what lies below. The count runs through both rounds:
    // 0 after the first, 1 after the second.
    tap(isBeside ? Vec2{box.right() + 20, box.center().y} : Vec2{box.right() - 5, box.top() - 5});
    EXPECT_TRUE(all<ItemTip>().empty());
    EXPECT_EQ(pressed, isBeside);
  }
}

TEST_F(ItemsTest, ThePopUpOfPrizesClosesInOrder) {
  std::string told;
  ScreenArguments arguments{{"type", 6},
                            {"data", Value::Map{{"rank", 3}, {"rewards", toValue({{"91000", 5}})}}}};
  // Registered in another order than the one they are called in, so the expected text shows the
  // order of the pop-up and not that of this list.
  for (const char* call : {"sureCallback", "onFinished", "callback"})
    arguments.on(call, [&told, call] { told += std::string(call) + " "; });
  for (const bool byKey : {false, true}) {
    told.clear();
    Screens::openOn(*scene, 1, "app.layer.ObtainLayer", arguments);
    run(0.6);
    const Vec2 sure = find("btn_sure")->worldBox().center();
    // Twice, by finger and then by key: the second one must not call anybody again. The button's
    // place was taken before, since the button is gone by then.
    for (int i = 0; i < 2; ++i) byKey ? back() : tap(sure);
    EXPECT_EQ(told, "callback onFinished sureCallback ");
    EXPECT_FALSE(find("btn_sure"));
  }

  UIUtil::showObtains(Rewards(9, {"91000", 2}));
  run(0.1);
  EXPECT_EQ(all<SquareIcon>().size(), 8u);
  UIUtil::toast("兑换成功!");  // it comes with them
  EXPECT_GE(messageBox().bottom(), find("title_bg")->worldBox().top());
}

TEST_F(ItemsTest, WhatFallsStaysOnTheField) {
  // The field makes the things and is told when one may be taken. Noting their places at that
  // moment shows both when and where they came down.
  struct Field : BattleThings {
    Node* addPickUp(Node& parent, const Reward&, Vec2 at) override {
      Node& thing = parent.add<Node>();
      thing.setPosition(at);
      return &thing;
    }
    void setCanTake(Node& thing) override { landed.push_back(thing.position()); }
    std::optional<Bounds> bounds() override { return Bounds{800, 250}; }
    std::vector<Vec2> landed;
  } field;
  UIUtil::bindBattleThings(&field);
  UIUtil::scatter(Rewards(6, {"91000", 1}), {30, 20}, *scene);
  // After 0.3 seconds all still fly, and after 0.8 they have landed.
  run(0.3);
  EXPECT_TRUE(field.landed.empty()) << "nobody takes what still flies";
  run(0.5);
  // The field is a local object, so the binding to it has to end before the test does.
  UIUtil::bindBattleThings(nullptr);
  // Thrown from (30, 20), they come down around that place and within the bounds. The last two
  // share one spot.
  EXPECT_EQ(field.landed, (std::vector<Vec2>{{5, 10}, {80, 10}, {5, 30}, {130, 30}, {50, 40}, {50, 40}}));
}

TEST_F(ItemsTest, NewsOfLevelsComeOneByOne) {
  std::vector<std::string> shown;
  std::function<void()> close;
  for (const char* name : {"app.layer.lvlupInfoDlg", "app.layer.lvlupJNDlg"})
    Screens::add(name, [&](const ScreenArguments& arguments) {
      shown.push_back(arguments["data"].write());
      close = arguments.callback("callback");
      return Node::make<Node>();
    });
  // With nothing waiting this must do nothing at all.
  UIUtil::popLvlupDlg();
  UIUtil::pushLvlUpDialog(1001, Value::Map{{"lvend", 2}});
  UIUtil::pushLvlUpDialog(1001, Value::Map{{"lvend", 3}});
  for (const char* skill : {"a", "b"}) UIUtil::pushLvlUpDialog(1003, skill);
  UIUtil::pushLvlUpDialog(1004, "chapter");
  // Only news of this kind may be shown now. The others stay in the queue, and b waits until a is
  // closed.
  UIUtil::popLvlupDlg(nullptr, {1003});
  EXPECT_EQ(shown, (std::vector<std::string>{"\"a\""}));
  // Two different calls: closing a brings b, whose maker puts its own call into close.
  close(), close();
  UIUtil::popLvlupDlg();
  close();
  // Two news of a new level had been waiting, and just the later one is shown, as it includes the
  // first.
  EXPECT_EQ(shown, (std::vector<std::string>{"\"a\"", "\"b\"", "{\"lvend\":3}"}));
}

TEST_F(ItemsTest, AnOddProfileShowsDefaults) {
  // Nearly every field has the wrong kind of value or one out of range, as a profile from
  // elsewhere might. The dialog has to open all the same and fall back to a plain value for each.
  const Value stored = Value::Map{{"nickName", 7.5},
                                  {"curWeapons", "nothing"},
                                  {"curDecors", Value::List{"99", Value(), 3}},
                                  {"fight", "many"},
                                  {"useSkills1", Value::Map{{"1", "x"}}},
                                  {"stage", Value::Map{{"newest", "Z"}}},
                                  {"asset", Value::Map{{"10001", -4}}},
                                  {"curFlagLevel", 1e9}};
  Screens::openOn(*scene, 1, "app.layer.ShowUserInfoDlg", {{"userdata", stored}});
  run(1);
  const auto text = [&](const char* name) { return dynamic_cast<Text*>(find(name))->text(); };
  EXPECT_EQ(text("num_right2"), "0");
  EXPECT_TRUE(text("num_right3").starts_with("1/"));
  // A stage that can't be read is shown as the very first one.
  EXPECT_EQ(text("num_right5"), "1-1");
  EXPECT_EQ(find("compnode1")->find<LoadingBar>("rankcompbg")->percent(), 50);
}

}  // namespace
}  // namespace game
