/*
 * Drives widgets with touches, keys and direct calls in a running scene, and checks what their
 * handlers hear and where scrolled content comes to rest. Most touch tests write what they hear
 * into the shared trail, so one comparison covers both which events came and their order.
 * Coordinates grow upwards: a list begins with its content's top edge at the view's top, which
 * makes the inner position the view height minus the content height. Several handlers remove or
 * move the widget that is calling them, so the order of delivery matters as much as the result.
 */
#include "engine/widget/widget.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "engine/widget/field.h"
#include "engine/widget/scroll.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

using Trail = std::vector<std::string>;

std::string nameOf(Phase phase) {
  return phase == Phase::Began   ? "began"
         : phase == Phase::Moved ? "moved"
         : phase == Phase::Ended ? "ended"
                                 : "cancelled";
}

// Centres the anchor, so middle is the widget's centre: {100, 100} with size {80, 40} covers x 60
// to 140 and y 80 to 120. The parent owns the node, and the reference is good only while the node
// lives.
template <class T, class... A>
T& place(Node& parent, Vec2 middle, Size size, A&&... arguments) {
  T& node = parent.add<T>(std::forward<A>(arguments)...);
  node.setAnchor(0.5f, 0.5f);
  node.setSize(size);
  node.setPosition(middle);
  return node;
}

class Widgets : public Stage {
 protected:
  void listen(Widget& widget, const std::string& name) {
    widget.onTouch(
        [this, name](Widget&, Phase phase, const Touch&) { trail.push_back(name + " " + nameOf(phase)); });
  }
  Trail trail;
};

}  // namespace

TEST_F(Widgets, EndInsideOrAreCancelledOutside) {
  listen(place<Button>(*scene, {100, 100}, {80, 40}), "a");
  tap({100, 100});
  touch(Phase::Began, {100, 100});
  touch(Phase::Moved, {300, 100});
  // The finger lifts at x 300, outside the button's 60 to 140, so the widget hears a cancel in
  // place of an end.
  touch(Phase::Ended, {300, 100});
  EXPECT_EQ(trail, (Trail{"a began", "a ended", "a began", "a moved", "a cancelled"}));
}

TEST_F(Widgets, ThatAreOffLetTouchesThrough) {
  listen(place<Button>(*scene, {100, 100}, {80, 40}), "low");
  auto& high = place<Button>(*scene, {100, 100}, {80, 40});
  listen(high, "high");
  high.setEnabled(false);
  tap({100, 100});
  high.setEnabled(true);
  high.setTouchable(false);
  tap({100, 100});
  high.setTouchable(true);
  tap({100, 100});
  // Without swallowing, the upper button still hears the touch first and then lets the lower one
  // have it.
  high.setSwallows(false);
  touch(Phase::Began, {100, 100});
  EXPECT_EQ(trail, (Trail{"low began", "low ended", "low began", "low ended", "high began", "high ended",
                          "high began", "low began"}));
}

TEST_F(Widgets, MayRemoveTheirScreenInTheirHandler) {
  Node& screen = scene->add<Node>();
  auto& list = place<ListView>(screen, {300, 300}, {200, 200});
  auto row = Node::make<Panel>();
  row->setSize({200, 50});
  auto& button = place<Button>(*row, {100, 25}, {100, 40});
  list.append(std::move(row));
  int clicks = 0, selected = 0;
  button.onTouch([&](Widget&, Phase phase, const Touch&) {
    // Takes away the list, the row and the button while the button's own touch is being delivered.
    // Neither the click nor the list's selection may follow.
    if (phase == Phase::Ended) screen.removeFromParent();
  });
  button.onClick([&] { ++clicks; });
  list.onSelect([&](size_t, bool end) { selected += end; });
  tap({300, 375});
  EXPECT_EQ(scene->children().size(), 0u);
  EXPECT_EQ(clicks, 0);  // the button had gone before its turn came
  EXPECT_EQ(selected, 0);
}

TEST_F(Widgets, GoOnAfterABrokenHandlerAndAMove) {
  Node& elsewhere = scene->add<Node>();
  auto& button = place<Button>(*scene, {100, 100}, {80, 40});
  button.onTouch([&](Widget& self, Phase phase, const Touch&) {
    trail.push_back(nameOf(phase));
    self.moveTo(elsewhere);
    // Thrown after the move, so one call tests both. The end of the touch must still reach the
    // button under its new parent, and a second tap must work as well.
    if (phase == Phase::Began) throw std::runtime_error("broken");
  });
  tap({100, 100});
  tap({100, 100});
  EXPECT_EQ(trail, (Trail{"began", "ended", "began", "ended"}));
}

TEST_F(Widgets, AClosingPopupLeavesTheTapToTheLayerThatClaimedIt) {
  listen(place<Panel>(*scene, {640, 360}, {1280, 720}), "icon");
  auto& popup = place<Panel>(*scene, {640, 360}, {1280, 720});
  popup.setSwallows(false);
  popup.onTouch([&](Widget& self, Phase phase, const Touch&) {
    // The popup goes during the end of the touch, yet the icon below, which took the beginning
    // too, must still get its own end.
    if (phase == Phase::Ended) self.removeFromParent();
  });
  tap({200, 200});
  EXPECT_EQ(trail, (Trail{"icon began", "icon ended"}));
  EXPECT_EQ(scene->children().size(), 1u);
}

TEST_F(Widgets, PressedByCodePassTheSameGates) {
  auto& button = place<Button>(*scene, {100, 100}, {80, 40});
  int clicks = 0;
  button.onClick([&] { ++clicks; });
  button.click();
  EXPECT_EQ(clicks, 1);
  button.press();
  // Released without a click, so the count stays at 1.
  button.release(false);
  button.setEnabled(false);
  button.click();
  // Enabled again first, so that the hidden scene alone stops the next click.
  button.setEnabled(true);
  scene->setVisible(false);
  button.click();
  EXPECT_EQ(clicks, 1);
}

TEST_F(Widgets, TellChangesOnlyWhenTouched) {
  auto& box = place<CheckBox>(*scene, {100, 100}, {50, 50}, "", "");
  auto& slider = place<Slider>(*scene, {400, 100}, {200, 20}, "", "", "");
  slider.onChange([&](double percent) { trail.push_back("slid " + std::to_string(int(percent))); });
  box.onChange([&](bool on) { trail.push_back(on ? "on" : "off"); });
  box.setSelected(true);
  slider.setPercent(30);
  EXPECT_EQ(trail, Trail{});
  tap({100, 100});
  tap({100, 100});
  // The slider covers x 300 to 500. Touching down tells nothing; 450 gives (450 - 300) / 200 = 75
  // percent, and 900 is held at 100.
  touch(Phase::Began, {350, 100});
  touch(Phase::Moved, {450, 100});
  touch(Phase::Moved, {900, 100});
  EXPECT_EQ(trail, (Trail{"off", "on", "slid 75", "slid 100"}));
}

TEST_F(Widgets, BarsTakeAnyNumber) {
  LoadingBar bar;
  // Finite numbers are held between 0 and 100, but infinity becomes 0 like NAN, not 100 like 1e9.
  for (const auto& [given, shown] :
       std::vector<std::pair<double, double>>{{33.3, 33.3}, {-5, 0}, {1e9, 100}, {NAN, 0}, {INFINITY, 0}}) {
    bar.setPercent(given);
    EXPECT_EQ(bar.percent(), shown) << given;
  }
}

// --- scrolling ---

namespace {

// Belongs to the caller until it is appended to a list. It is touchable, so a row can hear a touch
// before its list does.
New<Panel> row(float width, float height) {
  auto panel = Node::make<Panel>();
  panel->setSize({width, height});
  panel->setTouchable(true);
  return panel;
}

}  // namespace

TEST_F(Widgets, AScrollTakesTheTouchOver) {
  auto& list = place<ListView>(*scene, {200, 200}, {200, 200});
  // Ten rows of 60 make 600 in a view of 200, enough to scroll. Row 0 lies at y 240 to 300, under
  // both touches that follow.
  for (int i = 0; i < 10; ++i) listen(list.append(row(200, 60)), "row" + std::to_string(i));
  list.onSelect([&](size_t index, bool end) {
    trail.push_back((end ? "selected " : "touched ") + std::to_string(index));
  });

  touch(Phase::Began, {200, 290});
  touch(Phase::Moved, {200, 300});  // not far enough
  touch(Phase::Ended, {200, 300});
  EXPECT_EQ(trail, (Trail{"row0 began", "touched 0", "row0 moved", "row0 ended", "selected 0"}));
  trail.clear();

  const float before = list.innerPosition().y;
  drag({200, 250}, {200, 290}, 8);
  // The finger moves 40, but the content need not follow all of it, since part goes by before the
  // list takes over.
  EXPECT_GT(list.innerPosition().y, before + 20);
  touch(Phase::Ended, {200, 290});
  ASSERT_GE(trail.size(), 3u);
  // Once the list has taken over, the row gets a cancel and no end, so a scroll does not count as
  // a tap.
  EXPECT_EQ(trail.back(), "row0 cancelled");
  EXPECT_EQ(std::count(trail.begin(), trail.end(), "row0 ended"), 0);

  EXPECT_TRUE(list.isMoving());  // it rolls on; a touch stops it and taps nothing, also where the finger left
  trail.clear();
  tap({200, 290});
  EXPECT_FALSE(list.isMoving());
  EXPECT_EQ(trail, Trail{});
  tap({200, 200});
  EXPECT_FALSE(trail.empty());
}

TEST_F(Widgets, AListMayChangeUnderTheFinger) {
  auto& list = place<ListView>(*scene, {200, 200}, {200, 200});
  const auto fill = [&] {
    list.removeAll();
    // Row 0 is not touchable, so the list itself hears a touch there; the others hear theirs as
    // widgets.
    for (int i = 0; i < 3; ++i) list.append(row(200, 50)).setTouchable(i > 0);
  };
  std::vector<size_t> selected;
  list.onSelect([&](size_t index, bool end) {
    if (end) selected.push_back(index), list.removeAll();
  });
  fill();
  for (const float y : {275.f, 225.f}) {  // one that the list hears of itself, and a widget
    touch(Phase::Began, {200, y});
    // The new rows look the same and lie in the same places, but a touch belongs to the row it
    // began on, not to its index.
    fill();
    touch(Phase::Ended, {200, y});
    EXPECT_TRUE(selected.empty()) << y;  // what was touched has gone
    run(0.3);
  }
  touch(Phase::Began, {200, 175});
  // The touched row moves up from index 2 to 1 and now covers y 200 to 250, so the finger ends on
  // it at 225 and index 1 is told. The handler then empties the list in the middle of the
  // selection.
  list.remove(0);
  touch(Phase::Ended, {200, 225});
  EXPECT_EQ(selected, std::vector<size_t>{1});
  EXPECT_EQ(list.count(), 0u);
}

TEST_F(Widgets, AFingerThatLeavesAnItemSelectsNone) {
  auto& list = place<ListView>(*scene, {200, 200}, {200, 200});
  for (int i = 0; i < 3; ++i) list.append(row(200, 50)).setTouchable(false);  // too few to be scrolled
  int selected = 0;
  list.onSelect([&](size_t, bool end) { selected += end; });
  // From row 0 to row 2. Nothing can scroll here, so it is the change of row that prevents the
  // selection.
  drag({200, 275}, {200, 175}, 4);
  touch(Phase::Ended, {200, 175});
  EXPECT_EQ(selected, 0);
  tap({200, 175});
  EXPECT_EQ(selected, 1);
}

TEST_F(Widgets, ATapSelectsOnceWhoeverHearsIt) {
  auto& list = place<ListView>(*scene, {200, 200}, {200, 200});
  // The touch now reaches both the row and the list behind it, which must not make two selections
  // of it.
  list.append(row(200, 50)).setSwallows(false);
  list.onSelect([&](size_t, bool end) { trail.push_back(end ? "end" : "start"); });
  tap({200, 275});
  EXPECT_EQ(trail, (Trail{"start", "end"}));
}

TEST_F(Widgets, AcrossTheWayARowKeepsItsTouch) {
  auto& list = place<ListView>(*scene, {200, 200}, {200, 200});
  for (int i = 0; i < 10; ++i) listen(list.append(row(200, 60)), "row");
  // Sideways in a vertical list, and still within the row's x 100 to 300, so the row gets a proper
  // end.
  drag({150, 200}, {250, 200}, 4);
  touch(Phase::Ended, {250, 200});
  EXPECT_EQ(trail.back(), "row ended");
}

TEST_F(Widgets, ASliderAndItsListShareTheFinger) {
  auto& list = place<ListView>(*scene, {200, 200}, {200, 200});
  for (int i = 0; i < 10; ++i) list.append(row(200, 60));
  auto& slider = list.item(1)->add<Slider>("", "", "");
  slider.setPosition(100, 30);
  slider.setSize({200, 20});
  const float top = list.innerPosition().y;
  // Mostly sideways, so the slider keeps the finger: it covers x 100 to 300, and 280 gives 90
  // percent. The list must not move with the rise of 30.
  drag({120, 210}, {280, 240}, 8);  // no hand draws it quite level
  touch(Phase::Ended, {280, 240});
  EXPECT_NEAR(slider.percent(), 90, 1);
  EXPECT_EQ(list.innerPosition().y, top);
  // Mostly upwards, so the list takes the finger and the slider stays at 90, although the touch
  // began at its 25 percent mark.
  drag({150, 210}, {152, 270}, 8);
  touch(Phase::Ended, {152, 270});
  EXPECT_NEAR(slider.percent(), 90, 1);
  EXPECT_GT(list.innerPosition().y, top + 20);
}

TEST_F(Widgets, ContentComesBackFromBeyondTheEdge) {
  // The coarse interval checks that the way back does not overshoot when frames are long.
  for (const double interval : {1.0 / 60, 0.05}) {
    director().setInterval(interval);
    for (const bool bounces : {true, false}) {
      auto& view = place<ScrollView>(*scene, {200, 200}, {200, 200});
      view.setInnerSize({200, 600});
      view.setBounce(bounces);
      EXPECT_EQ(view.innerPosition().y, -400);  // begins at the top
      drag({200, 250}, {200, 150}, 6);
      // Pulling down at the top moves the content past its edge only if the view bounces;
      // otherwise it stays at -400.
      EXPECT_EQ(view.innerPosition().y < -400, bounces);
      touch(Phase::Ended, {200, 150});
      run(1.5);
      EXPECT_EQ(view.innerPosition().y, -400);
      EXPECT_FALSE(view.isMoving());
      view.removeFromParent();
    }
  }
}

TEST_F(Widgets, ListsKnowTheirSizeRightAfterFilling) {
  auto& list = place<ListView>(*scene, {200, 200}, {200, 200});
  list.setMargin(10);
  for (const float height : {50.f, 70.f, 150.f}) list.append(row(200, height));
  // 50 + 70 + 150 and two margins of 10, with none outside the first or last row.
  EXPECT_EQ(list.innerSize().height, 290);
  EXPECT_EQ(list.item(0)->box().top(), 290);
  EXPECT_EQ(list.item(2)->box().bottom(), 0);
  EXPECT_EQ(list.innerPosition().y, -90);
  list.jumpTo(0, 100);
  auto& late = list.append(row(200, 10));  // where it is can be asked at once, too
  // The rows in view stay where they were, so the new one lies below the list's lower edge at 100:
  // a margin of 10 and its own height of 10 further down.
  EXPECT_EQ(late.worldBox().bottom(), 80);
  late.removeFromParent();
  list.remove(1);
  EXPECT_EQ(list.count(), 2u);
  EXPECT_EQ(list.innerSize().height, 210);
  list.item(0)->removeFromParent();  // behind the list's back
  EXPECT_EQ(list.count(), 1u);
  list.removeAll();
  // Empty content is still as large as the view.
  EXPECT_EQ(list.innerSize().height, 200);
}

TEST_F(Widgets, LongListsMakeOnlyTheRowsInView) {
  auto& list = place<ListView>(*scene, {200, 200}, {200, 200});
  int made = 0;
  // The first function makes a row and the second fits a row to an index. Rows are used again, so
  // whatever depends on the index has to be set in the second.
  list.setRows(
      500, {200, 50},
      [&](size_t index) {
        ++made;
        auto node = row(200, 50);
        node->setTag(int(index));
        return New<Node>(std::move(node));
      },
      [](Node& node, size_t index) { node.setTag(int(index)); });
  EXPECT_EQ(list.innerSize().height, 25000);
  for (int percent = 0; percent <= 100; percent += 5) {
    list.jumpTo(0, percent);
    // The first row in view: 5 percent of the 24800 that can be scrolled is 1240, and 1240 / 50
    // gives row 24.
    const size_t top = size_t(float(percent) / 100 * (25000 - 200) / 50);
    ASSERT_TRUE(list.item(top)) << percent;
    EXPECT_EQ(list.item(top)->tag(), int(top));
  }
  // Four rows fill the view and a fifth shows when they are cut at the edges, so the count must
  // not grow with the 500.
  EXPECT_LE(made, 6);
  tap({200, 110});
  size_t selected = 0;
  list.onSelect([&](size_t index, bool) { selected = index; });
  // Ten above the lower edge, after the jump to 100 percent, lies the last row.
  tap({200, 110});
  EXPECT_EQ(selected, 499u);
}

TEST_F(Widgets, AViewMadeSmallerHasNothingMoreToScroll) {
  auto& view = place<ScrollView>(*scene, {200, 200}, {300, 300});
  view.setSize({200, 200});
  // The content was only as large as the view, so it shrinks along with it.
  EXPECT_EQ(view.innerSize().height, 200);
  view.setInnerSize({100, 250});
  view.setSize({200, 240});
  EXPECT_EQ(view.innerSize().height, 250);
  // 240 - 250: the top edge stays in place after the change of size.
  EXPECT_EQ(view.innerPosition().y, -10);
}

TEST_F(Widgets, ScrollToEndsWhereItSays) {
  auto& list = place<ListView>(*scene, {640, 200}, {1280, 400}, ScrollView::Way::Horizontal);
  for (int i = 0; i < 10; ++i) list.append(row(382, 400));
  list.setInnerPosition({764 - 382 * 3, 0});
  EXPECT_EQ(list.innerPosition().x, 764 - 382 * 3);
  list.scrollTo(100, 0, 0.2);
  run(0.1);
  EXPECT_TRUE(list.isMoving());
  run(0.15);
  // Exactly the far end, 1280 - 3820 = -2540, although the frames run on past the 0.2 seconds.
  EXPECT_EQ(list.innerPosition().x, 1280 - 3820);
}

// --- typing ---

TEST_F(Widgets, AFieldTakesWholeCharactersAndNothingElse) {
  auto& field = place<TextField>(*scene, {200, 200}, {200, 50});
  field.onEvent([&](TextField::Event event) { trail.push_back(std::to_string(int(event))); });
  tap({200, 200});
  EXPECT_TRUE(field.isAttached());
  // The line break and the unfinished character at the end are dropped. Backspace then removes the
  // third character whole, not one of its bytes.
  director().type("沈青\n舟\xe6\x9d");
  director().key("backspace", true);
  director().key("backspace", false);
  director().frame();
  EXPECT_EQ(field.text(), "沈青");
  tap({600, 600});
  EXPECT_FALSE(field.isAttached());
  // Attached, inserted, deleted and detached; the whole typed text makes one insertion.
  EXPECT_EQ(trail, (Trail{"0", "2", "3", "1"}));
  // Counted in characters: two are there already, so one of the four letters fits.
  field.setMost(3);
  field.insert("abcd");
  EXPECT_EQ(field.text(), "沈青a");
}

TEST_F(Widgets, AFieldMayGoWhileItIsTypedIn) {
  auto& field = place<TextField>(*scene, {200, 200}, {200, 50});
  field.onEvent([&](TextField::Event event) {
    trail.push_back(std::to_string(int(event)));
    // Removing the field also ends the typing, so the second letter finds no field and detaching
    // is the last event told.
    if (event == TextField::Event::Inserted) field.removeFromParent();
  });
  tap({200, 200});
  director().type("a");
  director().type("b");
  director().frame();
  EXPECT_EQ(director().typing(), nullptr);
  EXPECT_EQ(trail, (Trail{"0", "2", "1"}));
}
