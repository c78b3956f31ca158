/*
 * Checks single widgets by touching them at fixed points, moving time on and reading scale,
 * opacity, position or text. Most of them are added to the fixture's scene, since touches and
 * animations need one that runs. Several tests interrupt an effect halfway, because the rules
 * worth keeping concern what remains after a cancelled cooldown, a stopped spin or a replaced
 * target. Colours and other settled values are compared exactly, while values read during an
 * animation are only bounded.
 */
#include "engine/widget/widget.h"
#include "game/ui/bossbloodbar.h"
#include "game/ui/circlemenu.h"
#include "game/ui/controlbutton.h"
#include "game/ui/radiomenu.h"
#include "game/ui/richlabel.h"
#include "game/ui/typefont.h"
#include "game/ui/util/items.h"
#include "game/ui/util/motion.h"
#include "game/ui/util/placing.h"
#include "game/ui/vtext.h"
#include "tests/ui/fixture.h"

namespace game {
namespace {
using namespace engine;

class Widgets : public UiTest {
 protected:
  // Overwrites any normal image in the settings and centres the button on kMiddle, so a touch
  // there hits it and one at kAway misses it.
  ControlButton& button(ControlButton::Settings settings) {
    settings.normal = "ui2/top_bar_back.png";
    auto& made = scene->add<ControlButton>(std::move(settings));
    made.setPosition(kMiddle);
    return made;
  }
  static constexpr Vec2 kMiddle{640, 360}, kAway{100, 100};
};

TEST_F(Widgets, ButtonRestsAtItsOwnScaleAfterTheFirstRelease) {
  int pressed = 0, released = 0;
  // Three scales follow each other: 1 before any touch, 1.2 while held and 1.1 after the release.
  // The click callback already runs when the finger comes down.
  ControlButton& b = button({.scale = 1.2f, .originalscale = 1.1f});
  b.onButtonClicked([&] { ++pressed; });
  b.onButtonRelease([&] { ++released; });
  EXPECT_FLOAT_EQ(b.scaleX(), 1);
  touch(Phase::Began, kMiddle);
  EXPECT_FLOAT_EQ(b.scaleX(), 1.2f);
  EXPECT_EQ(pressed, 1);
  touch(Phase::Ended, kMiddle);
  EXPECT_FLOAT_EQ(b.scaleX(), 1.1f);
  EXPECT_EQ(released, 1);
}

TEST_F(Widgets, DragsPressAndReleaseAsTheButtonWants) {
  int pressed = 0, released = 0;
  ControlButton& b = button({.captureMove = true, .outCallback = true});
  b.onButtonPressed([&] { ++pressed; });
  b.onButtonRelease([&] { ++released; });
  touch(Phase::Began, kMiddle);
  // With captureMove a move inside the button presses it again, hence 2. With outCallback leaving
  // it is the release, so lifting the finger outside must not report a second one.
  touch(Phase::Moved, kMiddle + Vec2{3, 0});
  EXPECT_EQ(pressed, 2);
  touch(Phase::Moved, kAway);
  touch(Phase::Ended, kAway);  // has been released on the way
  EXPECT_EQ(released, 1);
}

TEST_F(Widgets, CoolDownRefusesTouchesUntilItIsOver) {
  int casts = 0;
  bool works = false;
  ControlButton& b = button({.scale = 1.1f, .cd = 1, .cdimage = "ui2/top_bar_back.png"});
  // The returned value decides about the cooldown: false leaves the button ready, true starts it.
  // The count rises either way, so a refused tap shows as an unchanged casts.
  b.onButtonPressed([&] { return ++casts, works; });
  tap(kMiddle);
  EXPECT_FALSE(b.isCDing()) << "what did nothing needs no rest";
  works = true;
  tap(kMiddle);
  tap(kMiddle);
  EXPECT_EQ(casts, 2);
  EXPECT_TRUE(b.isCDing() && b.iscding);
  run(1.5);
  EXPECT_FALSE(b.isCDing());
  EXPECT_FLOAT_EQ(b.scaleX(), 1);
  tap(kMiddle);
  EXPECT_EQ(casts, 3);
  // The tap before has started a new cooldown. Stopping it freezes the button in that state
  // instead of freeing it, and reset() is what makes it usable again.
  b.stopCD();
  EXPECT_TRUE(b.isCDing()) << "until it is reset";
  tap(kMiddle);
  EXPECT_EQ(casts, 3);
  b.reset();
  EXPECT_FLOAT_EQ(b.scaleX(), 1);
  EXPECT_TRUE(b.press()) << "as by a key";
}

// What the game says while the button cools holds when it has cooled.
TEST_F(Widgets, WhatIsForbiddenWhileItCoolsStaysForbidden) {
  ControlButton& b = button({.cd = 1, .cdimage = "ui2/top_bar_back.png"});
  b.onButtonPressed([] { return true; });
  // Leaves the button halfway through its cooldown of 1 second. A failed ASSERT in here leaves the
  // lambda, not the test.
  const auto cool = [&] {
    b.reset();
    ASSERT_TRUE(b.press());
    run(0.5);
  };
  cool();
  // The cooldown ends while the button is disabled. Its end must clear iscding without enabling
  // the button.
  b.setEnabled(false);
  run(1);
  EXPECT_FALSE(b.iscding || b.press());
  b.setEnabled(true);
  EXPECT_TRUE(b.press());

  cool();
  b.setSkillEnable(false);
  EXPECT_FALSE(b.getCDSprite()->isVisible()) << "no sweep over what can't be used";
  run(1);
  EXPECT_FALSE(b.press());
  b.setSkillEnable(true);
  EXPECT_TRUE(b.press());

  cool();
  // Ends on true with half the cooldown left. Switching must neither cancel nor restart it: 0.5
  // and 0.6 seconds together pass the full second, whereas a restarted one would still refuse the
  // press.
  for (const bool on : {false, true, false, true}) b.setSkillEnable(on);  // as when blows are taken
  EXPECT_FALSE(b.press()) << "cools on";
  EXPECT_TRUE(b.getCDSprite()->isVisible());
  run(0.6);
  EXPECT_TRUE(b.press());

  b.reset();
  b.onButtonPressed([&] {
    // Disables the button from inside its own press. The cooldown must start all the same, or
    // enabling it again would allow a second cast at once.
    b.setSkillEnable(false);  // the cast took the magic that it costs
    return true;
  });
  ASSERT_TRUE(b.press());
  b.setSkillEnable(true);
  EXPECT_FALSE(b.press()) << "cools all the same";
}

TEST_F(Widgets, BossBarFallsThroughItsColours) {
  auto& bar = scene->add<BossBloodBar>(10000, 1);
  const auto stands = [&](int bars, double percent) {
    EXPECT_EQ(bar.bars(), bars);
    EXPECT_NEAR(bar.percent(), percent, 1e-6);
  };
  // Ten bars of 1000 each: 9600 left is the tenth bar at 60 percent. Losing 2100 leaves 7500,
  // seven full bars and half of the eighth, which is reached by sliding.
  bar.changeHp(-400);
  run(0.1);
  stands(10, 60);
  bar.changeHp(-2100);  // more than a bar at once: slides
  run(0.03);
  EXPECT_EQ(bar.bars(), 10);
  run(2);
  stands(8, 50);
  bar.changeHp(200);
  run(2);
  stands(8, 70);
  // Exactly 7000 left reads as the seventh bar full, not as the eighth at 0.
  bar.changeHp(-700);  // to its very end
  run(0.1);
  stands(7, 100);
  bar.changeHp(-7000);
  run(5);
  stands(0, 0);

  auto& counted = scene->add<BossBloodBar>(10000);
  counted.setNormal(true);
  counted.changeHp(-300);
  run(2);
  EXPECT_EQ(counted.bars(), 10) << "the first colour is filled once more";
  EXPECT_NEAR(counted.percent(), 70, 1e-6);

  auto& endless = scene->add<BossBloodBar>(10000);
  // The loss of 12000 is more than the whole 10000, yet with setNormal(false) the number of bars
  // must not fall.
  endless.setNormal(false);
  endless.changeHp(-12000);
  run(8);
  EXPECT_EQ(endless.bars(), 10) << "nothing counts yet, so he isn't beaten";

  auto& nothing = scene->add<BossBloodBar>(0);
  nothing.changeHp(-5);
  run(1);
  EXPECT_EQ(nothing.percent(), 100) << "no division";
}

TEST_F(Widgets, MarkupGivesOneGlyphACharacter) {
  struct Case {
    const char* markup;
    size_t glyphs;
    const char* first;
    float size;
    Color color;
  };
  const Color white, green = Color::hex(0x00ff00), black = Color::hex(0);
  // Attributes may come in either order, and the closing tag names one of them. An unreadable
  // colour pair counts as 255, so zz00ff gives 255, 0, 255. An unknown tag stays as text, which
  // makes "[a=1]x" six glyphs. In the last case the bare character after the tags gets none.
  for (const Case& c : {Case{"[fontColor=00ff00 fontSize=24]ok[/fontColor]", 2, "o", 24, green},
                        Case{"[fontSize=24 fontColor=000000]ok[/fontSize]", 2, "o", 24, black},
                        Case{"[fontColor=zz00ff]剑[/fontColor]", 1, "剑", 30, Color{255, 0, 255, 255}},
                        Case{"a]b", 3, "a", 30, white}, Case{"[a=1]x", 6, "[", 30, white},
                        Case{"[]", 2, "[", 30, white}, Case{"", 0, "", 0, white},
                        Case{"[fontSize=20]甲[/fontSize][fontSize=20]乙[/fontSize]丙", 2, "甲", 20, white}}) {
    auto& label = scene->add<RichLabel>(RichLabel::Settings{.text = c.markup});
    ASSERT_EQ(label.glyphs().size(), c.glyphs) << c.markup;
    // An empty text has no first glyph to look at.
    if (!c.glyphs) continue;
    const auto& first = dynamic_cast<Label&>(*label.glyphs()[0]);
    EXPECT_EQ(first.text(), c.first) << c.markup;
    EXPECT_EQ(first.fontSize(), c.size) << c.markup;
    EXPECT_EQ(first.color(), c.color) << c.markup;
  }
}

TEST_F(Widgets, MixedTextWrapsAndRevealsItself) {
  // Three glyphs of size 30 take about 90 and fit into 95, a fourth does not. So the glyphs at 0
  // and 2 share a row and the one at 3 starts the next.
  auto& label = scene->add<RichLabel>(RichLabel::Settings{.text = "一二三四五", .dimensions = {95, 0}});
  EXPECT_LE(label.getLabelSize().width, 95);
  EXPECT_EQ(label.glyphs()[0]->y(), label.glyphs()[2]->y());
  EXPECT_LT(label.glyphs()[3]->y(), label.glyphs()[0]->y());
  label.setDimensions({10, 0});  // narrower than any glyph: one a row
  EXPECT_LT(label.glyphs()[1]->y(), label.glyphs()[0]->y());
  label.playFadeInAnim(10);
  run(0.3);
  EXPECT_TRUE(label.isRunningAmim());
  EXPECT_EQ(label.glyphs()[4]->opacity(), 0);
  // Ending early shows every glyph at full opacity at once. Playing again starts anew and has to
  // finish by itself within 0.8 seconds.
  label.playEnded();
  EXPECT_EQ(label.glyphs()[4]->opacity(), 255);
  label.playFadeInAnim(10);
  run(0.8);
  EXPECT_FALSE(label.isRunningAmim());
}

TEST_F(Widgets, TypingNeverShowsHalfACharacter) {
  int done = 0;
  auto& typed =
      scene->add<TypeFont>(TypeFont::Settings{.text = "剑a", .time = 0.1, .callback = [&] { ++done; }});
  std::vector<std::string> seen;
  // Samples the text each frame and keeps the changes. 剑 takes several bytes in UTF-8, so typing
  // by bytes would show up here as an extra, broken step.
  for (int i = 0; i < 40; ++i) {
    run(1.0 / 60);
    if (seen.empty() || seen.back() != typed.label().text()) seen.push_back(typed.label().text());
  }
  EXPECT_EQ(seen, (std::vector<std::string>{"", "剑", "剑a"}));
  EXPECT_EQ(done, 1);
  typed.setString("又一句");
  run(0.05);
  // Stopping shows the whole sentence but does not report an end, so done stays at 1.
  typed.stop();
  run(2);
  EXPECT_EQ(typed.label().text(), "又一句");
  EXPECT_EQ(done, 1);
}

TEST_F(Widgets, ColumnsRunFromTheRight) {
  VText& text = scene->add<VText>(
      VText::Settings{.content = "#ab#cd#", .fontsize = 20, .gap = 30, .direction = VText::RIGHT_TO_LEFT});
  ASSERT_EQ(text.children().size(), 2u);
  // The outer # signs make no empty columns, so there are two. The width is one step of 30 from
  // column to column plus one font size of 20.
  EXPECT_EQ(text.width(), 50);
  EXPECT_GT(text.children()[0]->x(), text.children()[1]->x());
}

TEST_F(Widgets, TabsAreChosenByTheFingerThatComesDown) {
  RadioMenu& menu = scene->add<RadioMenu>();
  std::vector<std::pair<bool, bool>> told;  // whether both tabs were the same
  menu.onSelectedCallback = [&](RadioMenu&, RadioMenu::Tab& now, RadioMenu::Tab& before) {
    told.emplace_back(&now == &before, now.isSelect);
  };
  menu.addTabs({"一", "二", "三"});
  // The first tab is already chosen, so both references are the same tab. A call from code reports
  // even that, while a tap on the chosen tab reports nothing.
  menu.select(1);
  EXPECT_EQ(told, (std::vector<std::pair<bool, bool>>{{true, true}}));
  tap(*menu.getItem(1));
  EXPECT_EQ(told.size(), 1u) << "it is the chosen one";
  touch(Phase::Began, menu.getItem(3)->worldBox().center());
  // The finger is lifted far away from the menu, yet the third tab stays chosen, because coming
  // down on it was enough.
  touch(Phase::Ended, {1000, 600});
  EXPECT_EQ(menu.getCurIndex(), 3);
  EXPECT_FALSE(menu.getItem(1)->isSelect);
  menu.setVisible(false);
  // A hidden menu still changes its index but skips the callback, so told stays at 2.
  menu.select(2);
  EXPECT_EQ(menu.getCurIndex(), 2);
  EXPECT_EQ(told.size(), 2u) << "nobody sees it";
}

TEST_F(Widgets, WheelAlwaysStopsWithSomethingInFocus) {
  std::vector<New<Widget>> items;
  for (int i = 0; i < 5; ++i) items.push_back(Node::make<Image>("ui2/top_bar_back.png"));
  CircleMenu& wheel = scene->addChild(Node::make<CircleMenu>(kMiddle, 150.f, std::move(items)));
  // Focus is at 180 degrees, where the first item starts. The five items are spread around the
  // wheel, so a drag usually ends between two of them.
  EXPECT_EQ(wheel.angle(1), 180);
  int focused = 0;
  wheel.onFocusCallback = [&](Node&, int) { ++focused; };
  for (const float way : {40.f, -75.f, 130.f, -20.f, 200.f}) {
    focused = 0;
    const Vec2 from{470, 360};
    touch(Phase::Began, from);
    for (int i = 1; i <= 5; ++i) touch(Phase::Moved, from + Vec2{0, way * float(i) / 5});
    touch(Phase::Ended, from + Vec2{0, way});
    // Touches the wheel again 0.1 seconds after letting go, while it may still be turning. It must
    // settle on an item even then.
    if (way == 130) run(0.1), touch(Phase::Began, from), touch(Phase::Ended, from);  // stops it
    run(3);
    EXPECT_EQ(focused, 1) << way;
    int resting = 0;
    // Compared exactly, so the wheel has to snap to the angle and not merely come close to it.
    for (int i = 1; i <= 5; ++i) resting += wheel.angle(i) == 180;
    EXPECT_EQ(resting, 1) << way;
  }
  EXPECT_NO_THROW(scene->addChild(Node::make<CircleMenu>(kMiddle, 150.f, std::vector<New<Widget>>())));
}

TEST_F(Widgets, NumbersCountToTheirTarget) {
  Label& label = scene->add<Label>("none");
  UIUtil::rollLabel(&label, 100, 0.5);
  run(0.25);
  const double half = std::atof(label.text().c_str());
  EXPECT_GT(half, 30);
  EXPECT_LT(half, 70);
  // Starts while the first roll is at its middle. If that one went on, it would write over the new
  // value and the text would not end at -5.
  UIUtil::rollLabel(&label, -5, 0.5);  // the newest target wins
  run(0.6);
  EXPECT_EQ(label.text(), "-5");
}

TEST(Placing, IsCentred) {
  EXPECT_EQ(UIUtil::layoutPos(1, 640, 100), std::vector<float>{640});
  // Two places lie half a step to either side of the centre, 640 - 50 and 640 + 50. An odd number
  // puts one on the centre itself.
  EXPECT_EQ(UIUtil::layoutPos(2, 640, 100), (std::vector<float>{590, 690}));
  EXPECT_EQ(UIUtil::layoutPos(3, 640, 100), (std::vector<float>{540, 640, 740}));
  // Attributes that are not set give no row, so two values make two rows.
  const auto rows = UIUtil::parseAttr({.gj = 10, .qx = 50});
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0].name, "伤害");
}

}  // namespace
}  // namespace game
