/*
 * Exercises nodes, actions, timers, events, input and scene changes through a real director, with
 * time moving only as the tests run frames. Most tests hang nodes into the fixture's scene, let
 * callbacks write words into a trail or raise a counter, and compare that with the exact order
 * expected. Many callbacks remove nodes, stop timers or add listeners while they are being called,
 * as that is where order and lifetime matter. The later touch and window tests depend on short
 * pauses between taps, because a quick second click is treated differently from a new one.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/scene/director.h"
#include "tests/engine/stage.h"

using namespace engine;

namespace {

using Trail = std::vector<std::string>;

class Scenes : public Stage {
 protected:
  Trail trail;  // outlives the scene and its exit hooks
};

class Hooked : public Node {
 public:
  Hooked(std::string name, Trail& trail) : trail_(trail) { setName(std::move(name)); }
  void onEnter() override { trail_.push_back("enter " + name()); }
  void onTransitionFinished() override { trail_.push_back("finished " + name()); }
  void onExit() override { trail_.push_back("exit " + name()); }

 private:
  Trail& trail_;
};

// Also writes down which scene the director calls the running one at the moment of entering, which
// shows whether the change has been made by then.
class HookedScene : public Scene {
 public:
  HookedScene(std::string name, Trail& trail) : trail_(trail) { setName(std::move(name)); }
  void onEnter() override { trail_.push_back("enter " + name() + " in " + director().running()->name()); }
  void onTransitionFinished() override { trail_.push_back("finished " + name()); }
  void onExit() override { trail_.push_back("exit " + name()); }

 private:
  Trail& trail_;
};

// The node is handed over unattached; it belongs to the caller until addChild takes it.
New<Node> area(float x, float y, float width, float height) {
  auto node = Node::make<Node>();
  node->setPosition(x, y);
  node->setSize({width, height});
  return node;
}

}  // namespace

// --- life of a node ---

TEST_F(Scenes, ANodeRemovesItsScreenInItsOwnTouchHandler) {
  int heard = 0;
  bool restRan = false;
  Node& screen = scene->add<Node>();
  Node& button = screen.addChild(area(0, 0, 100, 100));
  Weak<Node> weak(button);
  const Running action = button.run(forever(sequence(delay(0), call([&] { ++heard; }))));
  // An interval of 0 means once a frame, so these would count at the very next frame if the
  // removal missed one of them.
  const Timer timer = button.every(0, [&] { ++heard; });
  const Timer later = screen.after(0.01, [&] { ++heard; });
  button.onFrame([&](double) { ++heard; });
  button.listen("ping", [&](const Event&) { ++heard; });
  button.atExit([&] { heard += 100; });
  auto guardedCall = guarded(Owner(button), [&] { ++heard; });
  button.listenTouch({.began =
                          [&](const Touch&) {
                            // The count starts anew here, so it holds only what happens from the
                            // removal on.
                            heard = 0;
                            screen.removeFromParent();
                            events().send("ping");
                            button.setPosition(5, 5);  // the rest runs on living objects
                            // The button is already out of the scene, so this action must never
                            // get its turn.
                            button.run(call([&] { ++heard; }));
                            // A second removal, now from its own parent, must not run the exit
                            // hook again; the count would be 200.
                            button.removeFromParent();
                            restRan = button.x() == 5;
                            return true;
                          },
                      .ended = [&](const Touch&) { ++heard; }});
  tap({50, 50});
  run(0.2);
  guardedCall();
  EXPECT_TRUE(restRan);
  EXPECT_EQ(heard, 100);  // the exit alone, once
  EXPECT_FALSE(weak);
  EXPECT_FALSE(action.isRunning() || timer.isRunning() || later.isRunning());
  // Only the scene itself is left.
  EXPECT_EQ(director().nodes(), 1);
}

TEST_F(Scenes, HooksComeOnceAndInOrder) {
  auto screen = Node::make<Hooked>("screen", trail);
  // add() returns the new child, so a1 goes into a and not beside it.
  screen->add<Hooked>("a", trail).add<Hooked>("a1", trail);
  screen->add<Hooked>("b", trail);
  // Dropped at once: a node that was never in a scene neither enters nor exits.
  Node::make<Hooked>("never added", trail);
  Node& added = scene->addChild(std::move(screen));
  // Entering goes from the children up to the parent, so a parent finds its children ready.
  // Leaving goes the other way.
  EXPECT_EQ(trail, (Trail{"enter a1", "enter a", "enter b", "enter screen", "finished a1", "finished a",
                          "finished b", "finished screen"}));
  trail.clear();
  added.child("b")->moveTo(*added.child("a"));
  // Moving within the running tree is neither an exit nor an entry.
  EXPECT_EQ(trail, Trail{});
  added.removeFromParent();
  // b comes last because it now lies in a, after a1.
  EXPECT_EQ(trail, (Trail{"exit screen", "exit a", "exit a1", "exit b"}));
}

TEST_F(Scenes, WhatWasStartedOutsideWaitsAndAPauseStopsIt) {
  auto made = Node::make<Node>();
  made->after(0.1, [&] { trail.push_back("after"); });
  made->run(moveBy(1, {60, 0}));
  // The node is in no scene yet, so this second counts neither for its timer nor for its move.
  run(1);
  EXPECT_EQ(made->x(), 0);
  Node& node = scene->addChild(std::move(made));
  run(0.5);
  EXPECT_EQ(trail, Trail{"after"});
  EXPECT_NEAR(node.x(), 30, 0.01);
  // Half of the move is done; the pause must keep the remaining half second, not let it run out.
  scene->pauseBelow();
  run(1);
  EXPECT_NEAR(node.x(), 30, 0.01);
  scene->resumeBelow();
  run(0.5);
  EXPECT_EQ(node.x(), 60);
}

TEST_F(Scenes, APauseHoldsTheRestOfItsSequence) {
  const auto pause = call([](Node& node) { node.pause(); });
  const auto note = [&](const char* text) { return call([this, text] { trail.push_back(text); }); };
  Node& node = scene->add<Node>();
  // Two pauses follow on each other's heels within one frame otherwise, so each has to stop the
  // steps behind it, also inside a repeat.
  node.run(sequence(pause, note("a"), repeat(2, sequence(pause, note("b")))));
  // Each resume lets exactly one note through: none before the first, then a, b and b.
  for (const size_t heard : {0, 1, 2, 3}) {
    run(0.1);
    EXPECT_EQ(trail.size(), heard);
    node.resume();
  }
}

// --- place and look ---

TEST_F(Scenes, PlacesMirrorsAndTurns) {
  Node& view = scene->addChild(area(100, 50, 40, 20));
  view.setAnchor(0.5f, 0.5f);
  // With the anchor in the middle, the lower left corner lies at 100 - 20 and 50 - 10.
  EXPECT_EQ(view.toWorld({0, 0}), (Vec2{80, 40}));
  view.setScale(-2, 1);  // children are mirrored with it
  // Local x = 40 is 20 to the right of the anchor; times -2 this gives -40, so 100 - 40 = 60.
  EXPECT_EQ(view.toWorld({40, 0}), (Vec2{60, 40}));
  EXPECT_EQ(view.toLocal({60, 40}), (Vec2{40, 0}));
  view.setScale(1);
  view.setRotation(90);  // clockwise: the upper end points right
  // The middle of the upper edge is 10 above the anchor, and after the turn 10 to its right.
  EXPECT_EQ(view.toWorld({20, 20}), (Vec2{110, 50}));
  const Rect box = view.worldBox();
  EXPECT_EQ(box.width, 20);
  EXPECT_EQ(box.height, 40);
  // A layer's position names its lower left corner, and it still turns about its centre.
  Layer& layer = scene->add<Layer>();
  layer.setPosition(10, 0);
  EXPECT_EQ(layer.toWorld({0, 0}), (Vec2{10, 0}));
  layer.setScale(0.5f);
  // This point stays in place when the layer shrinks, so only the shift of 10 is added.
  EXPECT_EQ(layer.toWorld({640, 360}), (Vec2{650, 360}));
}

TEST_F(Scenes, NumbersAreCutAndClamped) {
  Node& n = scene->add<Node>();
  // Fractions are cut off, what lies outside goes to the nearer end of 0 to 255, and NaN becomes
  // 0.
  const std::pair<double, int> opacities[] = {{76.5, 76}, {-3, 0}, {300, 255}, {NAN, 0}};
  for (const auto& [given, kept] : opacities) {
    n.setOpacity(given);
    EXPECT_EQ(n.opacity(), kept) << given;
  }
  // Here the fraction goes down, not towards zero: -0.5 becomes -1. 1000001000 has to arrive
  // unchanged, which a float couldn't hold, and what is too large stops at the largest int.
  const std::pair<double, int> orders[] = {
      {928.7, 928}, {-0.5, -1}, {1000001000, 1000001000}, {1e12, INT32_MAX}};
  for (const auto& [given, kept] : orders) {
    n.setZ(given);
    EXPECT_EQ(n.z(), kept) << given;
  }
}

// --- actions ---

TEST_F(Scenes, OverlappingMovesAndShakesEndWhereTheyShould) {
  for (const double interval : {1.0 / 60, 1.0 / 20, 1.0 / 30}) {
    director().setInterval(interval);
    Node& node = scene->add<Node>();
    node.setPosition(100.3f, 7);
    node.run(moveBy(1, {100, 0}));
    node.run(sequence(delay(0.3), moveBy(0.5, {0, 50})));
    node.run(jumpBy(0.7, {10, 0}, 80, 3));
    node.run(shake(0.5, 8, 8));
    const Running endless = node.run(forever(shake(0.2, 5, 5)));
    run(1.1);
    // An endless shake is cut off in the middle and has to take its present offset back.
    endless.stop();
    // The moves add up as if each ran alone: 100.3 + 100 + 10 across and 7 + 50 upwards. The jump
    // comes back down and the shakes leave nothing.
    EXPECT_NEAR(node.x(), 210.3, 0.001);
    EXPECT_NEAR(node.y(), 57, 0.001);

    // Shaking alone leaves no trace, not even of rounding; nor does it bend an absolute move.
    const Vec2 place = node.position();
    node.run(shake(0.3, 8, 8));
    node.run(shake(0.4, 3, 9));
    run(0.1);
    // Makes sure that there was a shake at all, or the next comparison would prove nothing.
    EXPECT_FALSE(node.position() == place);
    run(0.5);
    EXPECT_EQ(node.position(), place);
    node.run(shake(0.5, 8, 8));
    // The move ends at 0.3 s while the shake goes on to 0.5 s, so the goal must hold although the
    // node is still being shaken.
    node.run(moveTo(0.3, {1, 2}));
    run(0.7);
    EXPECT_EQ(node.position(), (Vec2{1, 2}));
    node.removeFromParent();
  }
}

TEST_F(Scenes, SequencesKeepTime) {
  for (const double interval : {1.0 / 60, 1.0 / 30, 0.05}) {
    director().setInterval(interval);
    int steps = 0, rounds = 0, idle = 0;
    double ended = 0;
    const uint64_t start = director().frames();
    Node& node = scene->add<Node>();
    // At 30 frames a second two of these delays fit in one frame. The time a step leaves over must
    // go to the next one, or 30 steps would take a second instead of half of one.
    node.run(sequence(repeat(30, sequence(delay(1.0 / 60), call([&] { ++steps; }))),
                      call([&] { ended = double(director().frames() - start) * interval; })));
    node.run(forever(sequence(delay(0.1), call([&] { ++rounds; }))));
    node.run(forever(call([&] { ++idle; })));
    run(3);
    EXPECT_EQ(steps, 30);
    EXPECT_NEAR(ended, 0.5, 1e-6);
    EXPECT_EQ(rounds, 30);
    // 180, 90 and 60 times for the three intervals.
    EXPECT_EQ(idle, int(std::lround(3 / interval)));  // what takes no time runs once a frame
    node.removeFromParent();
  }
}

// Sixty times 1/60 need not add up to exactly 1. A tick that waited for a full second could slip
// by a frame, and the third would fall outside the 3 s.
TEST_F(Scenes, TicksAreNotLostToRounding) {
  for (const double interval : {1.0 / 60, 1.0 / 30, 0.05, 1.0 / 15}) {
    director().setInterval(interval);
    int ofNode = 0, ofAll = 0;
    double told = 0;
    Node& node = scene->add<Node>();
    node.every(1, [&] { ++ofNode; });
    // This callback is told how much time has passed since its last call; the sum has to match the
    // time that was run.
    Timer global = schedule(node, 1, [&](double since) { ++ofAll, told += since; });
    run(3);
    EXPECT_EQ(ofNode, 3) << interval;
    EXPECT_EQ(ofAll, 3) << interval;
    EXPECT_NEAR(told, 3, 0.01) << interval;
    global.stop();
    node.removeFromParent();
  }
}

TEST_F(Scenes, AStoppedSequenceRunsNoLaterStep) {
  const auto note = [&](const char* text) { return call([this, text] { trail.push_back(text); }); };
  // Declared before the action, as the call inside refers to it; it is assigned by the time the
  // first step runs, because run() starts nothing at once.
  Running own;
  // Counts the copies held by the action's functions: once the stopped action is gone, only this
  // one remains.
  const auto held = std::make_shared<int>(1);
  own = scene->run(sequence(note("first"), call([&own, held] { own.stop(); }), note("never")));
  // The 7 is a tag by which isRunning() and stopActions() find the action again. It is stopped
  // after 0.05 s, before its delay of 0.1 s is over.
  scene->run(sequence(delay(0.1), note("tagged")), 7);
  EXPECT_TRUE(scene->isRunning(7));
  EXPECT_EQ(trail, Trail{});  // nothing within the starting call
  run(0.05);
  scene->stopActions(7);
  run(0.3);
  EXPECT_EQ(trail, Trail{"first"});
  EXPECT_FALSE(own.isRunning() || scene->isRunning(7));
  EXPECT_EQ(held.use_count(), 1);  // what its functions held is free
  // Empty actions in a sequence are passed over.
  scene->run(sequence({Action(), note("gaps"), Action()}));
  run(0.05);
  EXPECT_EQ(trail.back(), "gaps");
}

TEST_F(Scenes, EveryActionSetsItsEndExactly) {
  struct Case {
    const char* name;
    Action action;
    std::function<bool(const Node&)> holds;
  };
  // All start from (10, 20), hence (60, 80) for moveBy. 0.37 s is no whole number of frames at 60
  // a second, so the last frame goes past the end and the goal has to be set itself, not a value
  // near it.
  const Case cases[] = {
      {"moveTo", moveTo(0.37, {3.3f, 4.4f}),
       [](const Node& n) {
         return n.position() == Vec2{3.3f, 4.4f};
       }},
      {"at once", moveTo(0, {3.3f, 4.4f}),
       [](const Node& n) {
         return n.position() == Vec2{3.3f, 4.4f};
       }},
      {"moveBy", moveBy(0.37, {50, 60}),
       [](const Node& n) {
         return n.position() == Vec2{60, 80};
       }},
      {"jumpBy", jumpBy(0.37, {50, 0}, 90, 2),
       [](const Node& n) {
         return n.position() == Vec2{60, 20};
       }},
      {"bezierTo", bezierTo(0.37, {0, 9}, {9, 0}, {7, 7}),
       [](const Node& n) {
         return n.position() == Vec2{7, 7};
       }},
      {"scaleTo", scaleTo(0.37, 0.3f, -0.7f),
       [](const Node& n) { return n.scaleX() == 0.3f && n.scaleY() == -0.7f; }},
      {"rotateTo", rotateTo(0.37, 33), [](const Node& n) { return n.rotation() == 33; }},
      {"rotateBy", rotateBy(0.37, 33), [](const Node& n) { return n.rotation() == 33; }},
      {"fadeOut", fadeOut(0.37), [](const Node& n) { return n.opacity() == 0; }},
      {"tintTo", tintTo(0.37, {1, 2, 3}),
       [](const Node& n) {
         return n.color() == Color{1, 2, 3};
       }},
      {"blink", blink(0.37, 3), [](const Node& n) { return n.isVisible(); }},
      {"hide", hide(), [](const Node& n) { return !n.isVisible(); }},
  };
  for (const Case& c : cases)
    for (const bool withEase : {false, true}) {
      // BackOut goes beyond the goal on its way, so the eased round also shows that it comes back
      // exactly.
      Node& node = scene->add<Node>();
      node.setPosition(10, 20);
      node.run(withEase ? ease(Ease::BackOut, c.action) : c.action);
      run(0.5);
      EXPECT_TRUE(c.holds(node)) << c.name << (withEase ? " eased" : "");
      node.removeFromParent();
    }
}

TEST_F(Scenes, WhatSpinsForDaysTurnsAsEvenlyAsAtFirst) {
  Node& wheel = scene->add<Node>();
  wheel.run(forever(rotateBy(2, 360)));
  // Three days in 72 frames make 46656000 degrees. A float of that size moves in steps of 4
  // degrees, so the turns must not simply be added up in it.
  director().setInterval(3600);
  for (int hour = 0; hour < 72; ++hour) director().frame();
  director().setInterval(0.05);
  for (int i = 0; i < 100; ++i) {
    const float before = wheel.rotation();
    director().frame();
    // 360 degrees in 2 s are 9 in 0.05 s. The remainder keeps the passage from 359 to 0 from
    // looking like a jump back.
    EXPECT_NEAR(std::remainder(wheel.rotation() - before, 360.0f), 9, 0.01);
  }
}

TEST(Ease, BeginsAndEndsExactly) {
  for (const Ease e : {Ease::In, Ease::Out, Ease::InOut, Ease::SineIn, Ease::SineOut, Ease::SineInOut,
                       Ease::ExpoOut, Ease::BackOut, Ease::BounceOut}) {
    EXPECT_EQ(eased(e, 0), 0);
    EXPECT_EQ(eased(e, 1), 1);
    for (float t = 0; t < 1; t += 0.01f)  // without jumps
      EXPECT_LT(std::abs(eased(e, t + 0.01f) - eased(e, t)), 0.08f) << int(e) << " at " << t;
  }
  EXPECT_FLOAT_EQ(eased(Ease::In, 0.5f), 0.25f);
  EXPECT_FLOAT_EQ(eased(Ease::Out, 0.5f), 0.75f);
  // BackOut is meant to pass its goal before it settles there.
  EXPECT_GT(eased(Ease::BackOut, 0.7f), 1);
}

// --- timers ---

TEST_F(Scenes, DelaysOfNothingMeanTheNextFrame) {
  const uint64_t start = director().frames();
  std::vector<uint64_t> at;
  scene->after(0, [&] {
    // The outer call comes in frame 1. The timer it starts waits for frame 2 and does not run
    // within the same frame, which could otherwise go on without end.
    at.push_back(director().frames() - start);
    scene->after(0, [&] { at.push_back(director().frames() - start); });
  });
  run(0.1);
  EXPECT_EQ(at, (std::vector<uint64_t>{1, 2}));
}

TEST_F(Scenes, CallbacksMayChangeEverySchedule) {
  int own = 0, other = 0, old = 0, fresh = 0;
  Timer second;
  // The timer stops itself and the one whose turn comes next in this frame, so the second is never
  // called.
  Timer first = scene->every(0, [&] { ++own, first.stop(), second.stop(); });
  second = scene->every(0, [&] { ++other; });
  scene->onFrame([&](double) {
    ++old;
    // A node has one frame callback, and this replaces it while it runs. The new one begins with
    // the following frame: of three frames, the first is old and two are fresh.
    scene->onFrame([&](double) { ++fresh; });
  });
  run(0.05);
  EXPECT_EQ(own, 1);
  EXPECT_EQ(other, 0);
  EXPECT_EQ(old, 1);
  EXPECT_EQ(fresh, 2);
}

TEST_F(Scenes, ACountdownMayStartAnewAtItsEnd) {
  std::vector<int> told;
  const std::function<void(double)> hear = [&](double left) {
    told.push_back(int(std::lround(left)));
    // At the first 0 three values have been told, so the countdown starts again; at the second
    // there are five, and it ends.
    if (left > 0 || told.size() > 4) return;
    countdowns().start("forge", 2, 1);
    countdowns().listen("forge", *scene, hear);
  };
  countdowns().listen("forge", *scene, hear);
  countdowns().start("forge", 3, 1);
  // Must change nothing: had it started anew, the first value told would be 98.
  countdowns().start("forge", 99, 1);  // runs already
  run(8);
  EXPECT_EQ(told, (std::vector<int>{2, 1, 0, 1, 0}));
  EXPECT_FALSE(countdowns().isRunning("forge"));
}

TEST_F(Scenes, EachCountdownBeginsWithAWholeSecond) {
  countdowns().start("early", 9);
  run(0.5);
  countdowns().start("late", 1);
  // The first countdown is half a second ahead. If both shared its seconds, "late" would end after
  // 0.5 s; it has to be there at 0.9 s and gone at 1.1 s.
  run(0.9);
  EXPECT_TRUE(countdowns().isRunning("late"));
  run(0.2);
  EXPECT_FALSE(countdowns().isRunning("late"));
  countdowns().remove("early");
}

TEST_F(Scenes, TheTimeScaleIsForEverythingAndEndsWithTheScene) {
  Node& node = scene->add<Node>();
  node.run(moveBy(1, {100, 0}));
  int ticks = 0;
  node.every(0.1, [&] { ++ticks; });
  setTimeScale(0.5);
  run(1);
  // One second at half speed: half of the move, and five ticks of 0.1 s.
  EXPECT_NEAR(node.x(), 50, 0.01);
  EXPECT_EQ(ticks, 5);
  director().replace(Node::make<Scene>());
  director().frame();
  // The scene that slowed time down is gone, so the next one runs at normal speed.
  EXPECT_EQ(timeScale(), 1);
}

// --- events ---

TEST_F(Scenes, ListenersMayChangeDuringDelivery) {
  Node& a = scene->add<Node>();
  Node& b = scene->add<Node>();
  auto outside = Node::make<Node>();
  // This node never enters the scene, so it must not hear anything.
  outside->listen("go", [&](const Event&) { trail.push_back("outside"); });
  a.listen("go", [&](const Event& e) {
    trail.push_back("a" + std::to_string(*e.get<int>()));
    // b is still to be told at this moment; its removal has to count at once. The listener added
    // next is too late for the event on its way.
    b.removeFromParent();
    a.listen("go", [&](const Event&) { trail.push_back("late"); });
  });
  b.listen("go", [&](const Event&) { trail.push_back("b"); });
  events().send("go", 5);
  EXPECT_EQ(trail, Trail{"a5"});
  events().send("nobody hears this");

  Dispatcher dispatcher;
  // Set after the first listener is added, which reads it only when the event is sent.
  Dispatcher::Handle second = 0;
  trail.clear();
  dispatcher.add("Hurt", [&](const Event&) { trail.push_back("first"), dispatcher.remove(second); });
  // Three spellings of one name: letters are compared without regard to case.
  second = dispatcher.add("HURT", [&](const Event&) { trail.push_back("second"); });
  dispatcher.send("hurt");
  events().send("hurt");  // another post office
  EXPECT_EQ(trail, Trail{"first"});
}

TEST_F(Scenes, AnErrorInACallbackEndsNothing) {
  std::string reported;
  int after = 0;
  director().onError = [&](const std::string& text) { reported = text; };
  scene->onFrame([&](double) { throw std::runtime_error("broken"); });
  // Runs in the same frames as the callback that throws, and has to get all three of them.
  scene->every(0, [&] { ++after; });
  run(0.05);
  // The handler refers to a local string, so it must not stay behind in the director.
  director().onError = nullptr;
  // The first line holds the error's own text, and the way to it follows.
  EXPECT_EQ(reported.substr(0, reported.find('\n')), "broken");
  EXPECT_NE(reported.find("main"), std::string::npos) << "the way to it: " << reported;
  EXPECT_EQ(after, 3);
}

// --- touches and keys ---

TEST_F(Scenes, OneTapClosesThePopupAndPicksWhatLiesBelow) {
  Node& icons = scene->addChild(area(0, 0, 400, 400));
  icons.listenTouch({.ended = [&](const Touch&) { trail.push_back("icon"); }, .swallows = false});
  Node& popup = scene->addChild(area(0, 0, 200, 200), 5);
  popup.listenTouch({.ended =
                         [&](const Touch&) {
                           trail.push_back("popup");
                           popup.removeFromParent();
                           // The dialog comes to lie over the finger while the touch is being
                           // ended. It wasn't there at the beginning, so it must not hear this
                           // tap.
                           scene->addChild(area(0, 0, 400, 400), 9).listenTouch({.ended = [&](const Touch&) {
                             trail.push_back("dialog");
                           }});
                         },
                     .swallows = false});
  tap({100, 100});
  EXPECT_EQ(trail, (Trail{"popup", "icon"}));
  trail.clear();
  // Long enough for the next tap to count as a new one; a quick second click would not press what
  // has just appeared.
  run(0.2);
  tap({100, 100});
  // The dialog keeps touches to itself, as is usual, so the icons hear nothing this time.
  EXPECT_EQ(trail, Trail{"dialog"});
}

TEST_F(Scenes, WhoIsAskedForATouch) {
  class Window : public Node {
   public:
    bool clips() const override { return true; }
  };
  const auto button = [&](Node& parent, const char* name, float x, int z = 0) -> Node& {
    Node& n = parent.addChild(area(x, 0, 100, 100), z);
    n.listenTouch({.ended = [this, name](const Touch&) { trail.push_back(name); }});
    return n;
  };
  button(*scene, "low", 0, -1);
  button(*scene, "hidden", 0, 8).setVisible(false);
  button(*scene, "disabled", 0, 7).touch()->enabled = false;
  button(*scene, "clear", 0, 3).setOpacity(0);
  button(*scene, "shrunk", 0, 9).setScale(0);
  Window& window = scene->add<Window>();
  window.setPosition(200, 0);
  window.setSize({50, 100});
  button(window, "clipped", 0);
  Node& mirrored = button(*scene, "mirrored", 500);
  mirrored.setScaleX(-1);
  Node& paused = button(*scene, "paused", 600);
  paused.pause();
  // At 50, what is hidden, disabled or shrunk to nothing is passed over and "clear" takes the tap
  // even at opacity 0. 220 lies inside the window, while 270 meets only the part it cuts off. The
  // mirrored button covers 400 to 500, so 450 hits and 550 doesn't. A pause does not keep touches
  // away.
  for (const float x : {50.0f, 220.0f, 270.0f, 450.0f, 550.0f, 650.0f}) tap({x, 50});
  EXPECT_EQ(trail, (Trail{"clear", "clipped", "mirrored", "paused"}));
}

TEST_F(Scenes, AScrollingViewTakesTheTouchOver) {
  class View : public Node {
   public:
    bool takesTouch(const Touch& t) override { return std::abs(t.point.y - t.start.y) > 15; }
  };
  const auto note = [&](std::string text) { return [this, text](const Touch&) { trail.push_back(text); }; };
  View& view = scene->add<View>();
  view.setSize({300, 300});
  view.listenTouch({.moved = note("view moved"), .ended = note("view ended")});
  view.addChild(area(0, 0, 300, 300))
      .listenTouch(
          {.moved = note("row moved"), .ended = note("row ended"), .cancelled = note("row cancelled")});
  director().touch(Phase::Began, 0, {50, 50});
  // Ten units from the start is not more than 15, so the row keeps the touch. The next move makes
  // it 20, and the view takes over: the row is cancelled and the same move already goes to the
  // view.
  director().touch(Phase::Moved, 0, {50, 60});
  director().touch(Phase::Moved, 0, {50, 70});
  director().touch(Phase::Ended, 0, {50, 70});
  director().frame();
  EXPECT_EQ(trail, (Trail{"row moved", "row cancelled", "view moved", "view ended"}));
}

TEST_F(Scenes, HeldTouchesAndKeysEndWithTheScene) {
  Node& stick = scene->addChild(area(0, 0, 100, 100));
  stick.listenTouch({.ended = [&](const Touch&) { trail.push_back("tapped"); },
                     .cancelled = [&](const Touch&) { trail.push_back("released"); }});
  scene->listenKeys({.pressed = [&](const std::string& k) { trail.push_back(k + " down"); },
                     .released = [&](const std::string& k) { trail.push_back(k + " up"); }});
  director().touch(Phase::Began, 1, {50, 50});
  director().key("d", true);
  director().key("d", true);  // no repeat
  director().frame();
  director().replace(Node::make<Scene>());
  director().key("a", true);  // for the next one
  director().frame();
  // The touch is cancelled before the keys are let go. The old scene hears the release of "a"
  // although it was not told of the press.
  EXPECT_EQ(trail, (Trail{"d down", "released", "d up", "a up"}));
}

// The next scene may ask for the keys while the last one still fades, so it hears who lets go.
TEST_F(Scenes, KeysCountFromOneSceneToTheNext) {
  director().key("d", true);
  director().key("w", true);
  director().frame();
  // Fades for a second, so the old scene is still there while the new one is already the running
  // one.
  director().replace(Node::make<Scene>(), 1);
  director().frame();
  director().running()->listenKeys({.released = [&](const std::string& k) { trail.push_back(k + " up"); }});
  director().key("w", false);
  director().key("a", true);
  director().frame();
  EXPECT_EQ(director().keysDown(), (Trail{"d", "a"}));
  // The press of w was before this scene's time, but its release still arrives. cancelInput() then
  // lets go of what is still down, in the order of pressing.
  EXPECT_EQ(trail, (Trail{"w up"}));
  director().cancelInput();
  director().frame();
  EXPECT_EQ(trail, (Trail{"w up", "d up", "a up"}));
}

TEST_F(Scenes, WhileAFieldHasTheKeyboardNobodyElseHearsIt) {
  scene->listenKeys({.pressed = [&](const std::string& k) { trail.push_back(k + " down"); },
                     .released = [&](const std::string& k) { trail.push_back(k + " up"); }});
  Node& field = scene->addChild(area(0, 0, 100, 100));
  director().key("d", true);
  director().frame();
  director().takeKeyboard(field, {.insert = [&](const std::string& t) { trail.push_back("typed " + t); },
                                  .deleteBack = [&] { trail.push_back("deleted"); },
                                  .ended = [&] { trail.push_back("ended"); }});
  director().key("d", false);
  director().key("j", true);
  // Text comes by type(), not by the keys: j was pressed and adds nothing to the trail, and
  // backspace goes to its own callback.
  director().type("剑");
  director().key("j", false);
  director().key("backspace", true);
  director().key("backspace", false);
  // A tap on the field itself keeps the keyboard, while one beside it gives it up.
  tap({50, 50});
  EXPECT_EQ(director().typing(), &field);
  tap({500, 50});
  EXPECT_EQ(director().typing(), nullptr);
  // "d up" comes once: the key that was held is let go for the other listeners, and nothing typed
  // after that reaches them.
  EXPECT_EQ(trail, (Trail{"d down", "d up", "typed 剑", "deleted", "ended"}));
}

// --- windows ---

TEST_F(Scenes, TheBackKeyGoesToTheTopmostWindowAlone) {
  // Presses and releases the key the given number of times before a single frame, so later presses
  // meet the windows as the earlier ones left them.
  const auto back = [&](int times = 1) {
    trail.clear();
    for (int i = 0; i < times; ++i) director().key("escape", true), director().key("escape", false);
    director().frame();
    return trail;
  };
  const auto open = [&](Node& on, const char* name, int z) -> Node& {
    Node& n = on.addChild(area(0, 0, 100, 100), z);
    n.listenBack([&, name] {
      trail.push_back(name);
      n.fadeAway(0.1);
    });
    return n;
  };
  back();  // nobody hears it
  scene->listenBack([&] { trail.push_back("scene"); });
  Node& dialog = open(*scene, "dialog", 1);
  open(dialog, "question", 0);
  open(dialog, "behind", -1);
  open(*scene, "hidden", 9).setVisible(false);
  Node& cover = scene->addChild(area(0, 0, 100, 100), 5);
  // An empty handler still makes this a window: it takes the key and does nothing with it.
  cover.listenBack({});
  EXPECT_EQ(back(2), Trail{});
  cover.removeFromParent();
  // The question lies on top of the dialog. "behind", at -1, lies under its own parent, and
  // "hidden" can't be seen, so neither is asked.
  EXPECT_EQ(back(), Trail{"question"});
  EXPECT_EQ(back(2), (Trail{"dialog", "scene"})) << "what fades is no window any more";

  trail.clear();
  director().key("escape", true), director().frame();
  // The window appears between press and release. Nor does the scene get the key, which would
  // otherwise act behind the new window.
  open(*scene, "news", 1);
  director().key("escape", false), director().frame();
  EXPECT_EQ(trail, Trail{}) << "it came up since the key was pressed";
  EXPECT_EQ(back(), Trail{"news"});
}

TEST_F(Scenes, AFingerPressesNothingBelowANewWindow) {
  const auto note = [&](const char* text) { return [&, text](const Touch&) { trail.push_back(text); }; };
  Node& stick = scene->addChild(area(0, 0, 100, 100));
  stick.listenTouch({.ended = note("pressed"), .cancelled = note("let go")});
  Node* question = nullptr;
  // Puts a finger on the stick, presses the back key while it is held and then lifts it. The trail
  // tells whether the stick was pressed or cancelled.
  const auto holdOverBack = [&] {
    trail.clear();
    touch(Phase::Began, {50, 50});
    for (const bool down : {true, false}) director().key("escape", down);
    touch(Phase::Ended, {50, 50});
    return trail;
  };
  scene->listenBack({});
  EXPECT_EQ(holdOverBack(), Trail{"pressed"}) << "a key that does nothing disturbs nobody";
  scene->listenBack([&] {
    // The question lies beside the stick and not over it: a new window anywhere cancels what is
    // held below.
    question = &scene->addChild(area(200, 0, 100, 100));
    question->listenBack({});
  });
  EXPECT_EQ(holdOverBack(), Trail{"let go"});
  ASSERT_TRUE(question);

  trail.clear();
  question->removeFromParent();
  scene->addChild(area(200, 0, 100, 100)).listenTouch({.ended = [&](const Touch&) { scene->onBack(); }});
  touch(Phase::Began, {50, 50});
  // The second finger, number 1, taps the button that opens the window, while the first still
  // rests on the stick.
  for (const Phase phase : {Phase::Began, Phase::Ended}) director().touch(phase, 1, {250, 50});
  touch(Phase::Ended, {50, 50});
  EXPECT_EQ(trail, Trail{"let go"}) << "another finger has opened it";

  question->removeFromParent();
  // An exception set by the node itself, for controls that are held down for long.
  stick.touch()->stays = true;
  EXPECT_EQ(holdOverBack(), Trail{"pressed"}) << "a stick keeps its finger";

  question->removeFromParent();
  stick.touch()->began = [&](const Touch&) { return trail.push_back("taken up"), true; };
  trail.clear();
  // No beginning is sent here, so the stick first meets the finger in the middle of its way and
  // has to take it up.
  for (const Phase phase : {Phase::Moved, Phase::Ended}) touch(phase, {50, 50});
  EXPECT_EQ(trail, (Trail{"taken up", "pressed"})) << "also one that came down in the scene before";

  Node& talk = scene->addChild(area(0, 0, 100, 100), 1);
  talk.listenTouch({});
  trail.clear();
  touch(Phase::Began, {50, 50});
  talk.removeFromParent();
  // The finger lies still on a node that is gone; the stick below gets it only now.
  director().frame();  // it rests
  touch(Phase::Ended, {50, 50});
  EXPECT_EQ(trail, (Trail{"taken up", "pressed"})) << "or on a window that is gone";
}

TEST_F(Scenes, ASecondClickPressesNothingWhereTheFirstHasOpenedOrClosedAWindow) {
  int paid = 0;
  Node* window = nullptr;
  // Lies on top of everything but lets touches through, so it must not be taken for the thing that
  // was clicked.
  scene->addChild(area(0, 0, 100, 100), 9).listenTouch({.swallows = false});  // only watches
  scene->listenBack({});
  scene->addChild(area(0, 0, 100, 100)).listenTouch({.ended = [&](const Touch&) {
    window = &scene->addChild(area(0, 0, 100, 100));
    window->listenBack({});
    window->listenTouch({.ended = [&](const Touch&) { ++paid, window->removeFromParent(); }});
  }});
  tap({50, 50});
  ASSERT_TRUE(window);
  run(0.1);
  // 0.1 s after the tap that opened the window this still counts as its second click, and nothing
  // is paid. After another 0.3 s it does.
  tap({50, 50});
  EXPECT_EQ(paid, 0);
  run(0.3);
  tap({50, 50});
  EXPECT_EQ(paid, 1);
  tap({50, 50});
  // The window has just closed under the finger. A quick tap in the same place must not reach the
  // button below and open it again.
  EXPECT_EQ(scene->topWindow(), scene);
  // Far enough from the last tap to be no second click, and the button was there all along.
  tap({95, 95});
  EXPECT_NE(scene->topWindow(), scene) << "what was there before answers at once elsewhere";

  // Replaces the handler that closed the window, so the tap below leaves it open and the test
  // itself removes it.
  window->listenTouch({});
  run(0.3);
  tap({50, 50});
  window->removeFromParent();
  tap({50, 50});
  EXPECT_NE(scene->topWindow(), scene) << "no tap has closed that one";

  window->removeFromParent();
  director().setInterval(1.0 / 30);
  Node& choice = scene->addChild(area(0, 0, 100, 100));
  choice.listenBack({});
  // Closes on the press and not on the release, so the rest of the first tap already finds the
  // window gone.
  choice.listenTouch({.began = [&](const Touch&) { return choice.removeFromParent(), true; }});
  run(0.4);
  tap({50, 50});
  run(0.13);
  tap({50, 50});
  EXPECT_EQ(scene->topWindow(), scene) << "nor where it closes as soon as it is pressed";
}

TEST_F(Scenes, ASecondClickPressesNothingThatCameToLieWhereTheFirstFell) {
  int thrown = 0;
  Node* letter = nullptr;
  const std::function<void()> layNext = [&] {
    if (letter) letter->removeFromParent();
    letter = &scene->addChild(area(0, 0, 100, 100));
    letter->listenTouch({.ended = [&](const Touch&) { ++thrown, layNext(); }});
  };
  layNext();
  // Two double taps. In each, the second tap falls on a letter that has only just been laid there,
  // so two are thrown and not four.
  for (int i = 0; i < 2; ++i) tap({50, 50}), tap({50, 50}), run(0.3);
  EXPECT_EQ(thrown, 2);
}

TEST_F(Scenes, ASecondClickGoesOnWithWhatTheFirstHasReachedBelowAWindow) {
  int more = 0;
  scene->listenBack({});
  scene->addChild(area(0, 0, 100, 100)).listenTouch({.ended = [&](const Touch&) { ++more; }});
  Node& scroll = scene->addChild(area(0, 0, 100, 100));
  scroll.listenBack({});
  // Lets the touch through: the first tap closes the window and is also heard by the node below.
  // That node was reached by it, so the second tap may go on there.
  scroll.listenTouch({.ended = [&](const Touch&) { scroll.removeFromParent(); }, .swallows = false});
  run(0.4);
  tap({50, 50});
  tap({50, 50});
  EXPECT_EQ(more, 2);
}

TEST_F(Scenes, ASecondClickPaysNothingMore) {
  int paid = 0;
  scene->addChild(area(0, 0, 200, 100)).listenTouch({.ended = [&](const Touch&) {
    ++paid;
    director().skipSecondClick();
  }});
  tap({50, 50});
  run(0.1);
  // Ten units aside and 0.1 s later is still the same click for the player.
  tap({60, 50});
  EXPECT_EQ(paid, 1);
  tap({150, 50});
  EXPECT_EQ(paid, 2) << "another place";
  run(0.2);
  // Called outside of any press, so there is no click whose second one could be skipped.
  director().skipSecondClick();
  tap({150, 50});
  EXPECT_EQ(paid, 3) << "no press has paid meanwhile";

  run(0.2);
  for (int i = 0; i < 4; ++i) {  // a second
    touch(Phase::Began, {50, 50});
    run(0.1);
    touch(Phase::Ended, {50, 50});
    // A press every 0.25 s: 0.1 s held and 0.15 s free, less the two frames that the touches
    // themselves take.
    run(0.15 - 2 * director().interval());
  }
  EXPECT_EQ(paid, 7) << "who taps steadily loses nothing";

  run(0.3);
  // Fewer frames a second make each tap last longer; the second must still be known as one and not
  // be paid.
  director().setInterval(1.0 / 30);
  for (int i = 0; i < 2; ++i) {
    touch(Phase::Began, {50, 50});
    touch(Phase::Ended, {50, 50});
    run(0.1);
  }
  EXPECT_EQ(paid, 8) << "nor does a second click pay where there are fewer pictures a second";
}

TEST_F(Scenes, WhatANewWindowLeavesFreeAnswersAtOnce) {
  int chosen = 0;
  scene->listenBack({});
  const auto choose = [&](const Touch&) {
    ++chosen;
    Node& told = scene->addChild(area(0, 0, 500, 100));
    told.listenBack({});
    // The window covers the whole button but lets touches through, except where its own child at
    // 300 to 400 keeps them.
    told.listenTouch({.swallows = false});
    told.addChild(area(300, 0, 100, 100)).listenTouch({});
  };
  scene->addChild(area(0, 0, 500, 100)).listenTouch({.ended = choose});
  tap({50, 50});
  // Right after the first tap, but in another place, and through a part of the window that holds
  // nothing back.
  tap({150, 50});
  EXPECT_EQ(chosen, 2);
  tap({160, 50});
  EXPECT_EQ(chosen, 2) << "a second click";
  // Here the new window's child lies over the old button. The tap was aimed at the button, so
  // neither the button nor anything else is chosen.
  tap({350, 50});
  EXPECT_EQ(chosen, 2) << "meant for what it covers";
}

// --- scenes ---

TEST_F(Scenes, ScenesChangeInOrder) {
  director().replace(Node::make<HookedScene>("one", trail));
  director().frame();
  director().replace(Node::make<HookedScene>("two", trail));
  const int complaints = logComplaints();
  // One change is already waiting, so a further one is turned down with a complaint instead of
  // taking its place.
  director().replace(Node::make<HookedScene>("refused", trail));
  EXPECT_EQ(logComplaints(), complaints + 1);
  // replace() only notes the wish; the change itself comes with the next frame.
  EXPECT_EQ(director().running()->name(), "one");
  director().frame();
  // Without a fade, the old scene leaves before the new one enters.
  EXPECT_EQ(trail,
            (Trail{"enter one in one", "finished one", "exit one", "enter two in two", "finished two"}));

  trail.clear();
  director().running()->after(0.2, [&] { trail.push_back("two runs on"); });
  director().replace(Node::make<HookedScene>("three", trail), 0.5);
  run(0.4);
  EXPECT_TRUE(director().isChanging());
  run(0.2);
  EXPECT_FALSE(director().isChanging());
  // With a fade the new scene enters first, and the old one's timers still run. It exits when the
  // fade is over, and only then is the new one finished.
  EXPECT_EQ(trail, (Trail{"enter three in three", "two runs on", "exit two", "finished three"}));
}

TEST_F(Scenes, TheGameFinishesWhatItHasToBeforeTheEnd) {
  // A game that may end does so at once. One that may not gets time to finish, still running at
  // 2.9 s and over at 3.1 s, unless end() is called a second time.
  const struct {
    bool mayEnd;
    int calls;       // of end()
    double seconds;  // that pass then
    bool ended;
  } cases[] = {{true, 1, 0, true},
               {false, 1, 0, false},
               {false, 1, 2.9, false},
               {false, 1, 3.1, true},
               {false, 2, 0, true}};
  // With the clock in the test's hand, the seconds pass without frames and without waiting.
  engine::clock().setByHand(engine::clock().now());
  for (const auto& c : cases) {
    int asked = 0;
    director().mayEnd = [&] { return ++asked, c.mayEnd; };
    for (int i = 0; i < c.calls; ++i) director().end();
    engine::clock().advance(c.seconds);
    EXPECT_EQ(director().hasEnded(), c.ended) << c.mayEnd << c.calls << c.seconds;
    // Even a second call of end() does not ask again.
    EXPECT_EQ(asked, 1);
    director().clear();
  }
  // The function refers to variables of the loop and must not be called after it.
  director().mayEnd = nullptr;
}

TEST_F(Scenes, AnswersFromOutsideComeBetweenFrames) {
  director().post([&] {
    trail.push_back("first");
    // Posted while the waiting calls are being worked off, so it has to wait for the next frame;
    // otherwise a call that posts itself again would never let one come.
    director().post([&] { trail.push_back("second"); });
  });
  EXPECT_EQ(trail, Trail{});
  director().frame();
  EXPECT_EQ(trail, Trail{"first"});
  director().frame();
  EXPECT_EQ(trail, (Trail{"first", "second"}));
}
