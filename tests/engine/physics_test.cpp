/*
 * Drives small physics worlds frame by frame and checks who hears of which contact, what handlers
 * may do in the middle of a step, which shapes and filters let bodies meet, and that equal input
 * gives equal results. Most tests use sensors, which report an overlap without pushing, and count
 * or write down the calls. Each test has a world of its own. Bodies are held by BodyRef, which can
 * still be asked after the body has been destroyed.
 */
#include <gtest/gtest.h>

#include <string>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/physics/world.h"

namespace engine {
namespace {

constexpr double kFrame = 1.0 / 60;

// A sensor that hangs in the air and says what it hears.
struct Listener {
  World& world;
  std::string name;
  std::string* heard;
  BodyRef body;

  void build(Vec2 at) {
    FixtureOptions o;
    o.sensor = true;
    body = world.box(at, {20, 20}, o);
    body->setGravityScale(0);
    // The other side's handler reads its name through this pointer, so a Listener has to stay at
    // its address while its body may still be met.
    body->user = this;
    listen();
  }
  void listen() {
    // Makes a handler that appends its own name, the sign and the other's name, for example "a+b
    // ". A dash stands for a body that is null or has no user.
    const auto note = [this](const char* what) {
      return [this, what](Contact&, Body* other) {
        *heard +=
            name + what + (other && other->user ? static_cast<Listener*>(other->user)->name : "-") + " ";
      };
    };
    body->setHandler({note("+"), note("/"), {}});
  }
};

TEST(Physics, HandlersMayDestroyBuildAndMove) {
  World world;
  std::string heard;
  Listener a{world, "a", &heard, {}}, b{world, "b", &heard, {}};
  a.build({100, 100});
  b.build({105, 100});
  // Replaces the handler from build() for this body alone; the new one built inside gets the usual
  // handler again through listen().
  a.body->setHandler({[&](Contact&, Body* other) {
                        heard += "a+";
                        a.body->destroy();
                        a.build({400, 100});
                        other->setPosition({395, 100});
                      },
                      {},
                      {}});
  world.step(kFrame);
  // Reads as "a+", then "b/- " for the end, which comes out first, then "b+a " for the begin that
  // was still waiting.
  EXPECT_EQ(heard, "a+b/- b+a ");  // b hears of the one that has just gone, too
  heard.clear();
  // The boxes are 20 wide and now stand at 400 and 395, so they overlap. Either may be told first.
  world.step(0);  // two sensors that were set on one another meet, also while time stands still
  EXPECT_TRUE(heard == "a+b b+a " || heard == "b+a a+b ") << heard;
  EXPECT_EQ(world.bodies(), 2);
}

TEST(Physics, WaitingContactsOfGoneBodiesAreDropped) {
  World world;
  std::string heard;
  Listener a{world, "a", &heard, {}}, b{world, "b", &heard, {}}, c{world, "c", &heard, {}};
  for (Listener* l : {&a, &b, &c}) l->build({100, 100});
  // Whoever is first takes all others away.
  int calls = 0;
  for (Listener* l : {&a, &b, &c}) {
    l->body->setHandler({[&, l](Contact&, Body*) {
                           ++calls;
                           for (Listener* o : {&a, &b, &c}) {
                             if (o != l) o->body->destroy();
                           }
                         },
                         {},
                         {}});
  }
  // Three bodies in one place make three pairs. The first call destroys two of them, so the calls
  // still waiting have nobody left to tell.
  world.step(kFrame);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(world.bodies(), 1);
  world.clear();
  EXPECT_FALSE(a.body->exists());
  a.body->setPosition({1, 1});  // harmless
  a.body->destroy();
}

TEST(Physics, NobodyHearsTheEndOfWhatHasNotBegun) {
  World world;
  FixtureOptions sensor;
  sensor.sensor = true;
  const BodyRef wide = world.box({0, 0}, {400, 20}, sensor);
  const BodyRef left = world.box({-100, 0}, {20, 20}, sensor), right = world.box({100, 0}, {20, 20}, sensor);
  int touching = 0;
  wide->setHandler({[&](Contact&, Body* other) {
                      // The wide sensor reaches from -200 to 200 and touches both boxes in the
                      // same step. Destroying the one not yet reported must not call the end
                      // handler, or the count would fall back to 0.
                      ++touching;
                      (other == left.get() ? right : left)->destroy();
                    },
                    [&](Contact&, Body*) { --touching; },
                    {}});
  world.step(kFrame);
  EXPECT_EQ(touching, 1);
}

TEST(Physics, BodiesOfNodesThatWereNeverAddedGoWithThem) {
  World world;
  auto node = Node::make<Node>();
  const BodyRef body = world.box({0, 0}, {20, 20});
  body->setNode(node.get());
  world.step(kFrame);
  EXPECT_TRUE(body->exists());
  // The node was in no scene, so its body has to notice by itself that the node is gone; this
  // happens in the next step.
  node.reset();
  world.step(kFrame);
  EXPECT_FALSE(body->exists());
}

TEST(Physics, BoxesLeaveWallsAndNeverTurn) {
  World world;
  world.setGravity({0, 0});
  world.centredBox({200, 100}, {100, 100});  // a wall from 100 to 300
  // A box 40 wide at x = 90 reaches to 110, ten units into the wall. The half width of 20 is added
  // below to get its right edge.
  const BodyRef box = world.role({90, 50}, {40, 80});
  for (int i = 0; i < 2; ++i) world.step(kFrame);
  EXPECT_LT(box->position().x + 20, 101);
  box->setPosition({90, 130});  // at the wall's upper corner
  for (int i = 0; i < 20; ++i) world.step(kFrame);
  EXPECT_EQ(box->angle(), 0);
}

TEST(Physics, PreSolveLetsPassAndPutsWorkOff) {
  World world;
  std::string order;
  world.ground({{0, 0}, {0, 0}, {400, 0}, {400, 0}});  // repeated points are normal
  // A role's position is at its feet, so this one starts half a unit above the ground.
  const BodyRef box = world.role({200, 0.5f}, {40, 80});
  bool open = false;
  const int complaints = logComplaints();
  box->setHandler({[&](Contact&, Body*) { order += "begin "; },
                   {},
                   [&](Contact& c, Body*) {
                     // Set before the early return, because every call decides anew whether this
                     // contact holds the box up.
                     c.enabled = !open;
                     if (!order.empty()) return;
                     order += "solve ";
                     EXPECT_FALSE(world.circle({0, 0}, 5)->exists());  // refused inside the step
                     world.afterStep([&] { order += "after "; });
                   }});
  for (int i = 0; i < 30; ++i) world.step(kFrame);
  // The solve handler runs within the step before the begin is told, and what was put off comes
  // last. "begin" appears once, as the box stays on the ground.
  EXPECT_EQ(order, "solve begin after ");
  // The one new complaint is for the circle; the repeated ground points cause none.
  EXPECT_EQ(logComplaints(), complaints + 1);
  EXPECT_NEAR(box->position().y, 0, 1);
  open = true;
  for (int i = 0; i < 30; ++i) world.step(kFrame);
  EXPECT_LT(box->position().y, -20);
}

TEST(Physics, FiltersByGroupThenMask) {
  // An equal group other than 0 decides alone: positive meets even with masks of 0, negative never
  // does. In the other cases both masks must contain the other's category, as 2 & 2 and 1 & 1 do
  // in the first row.
  const struct {
    int groupA, groupB;
    uint16_t maskA, maskB;
    bool meet;
  } cases[] = {{0, 0, 2, 1, true}, {0, 0, 2, 0, false},   {0, 0, 0, 1, false},
               {1, 1, 0, 0, true}, {-1, -1, 2, 1, false}, {1, 2, 2, 1, true}};
  for (const auto& c : cases) {
    World world;
    int met = 0;
    FixtureOptions a, b;
    a.sensor = b.sensor = true;
    a.group = c.groupA, a.category = 1, a.mask = c.maskA;
    b.group = c.groupB, b.category = 2, b.mask = c.maskB;
    world.box({0, 0}, {10, 10}, a)->setHandler({[&](Contact&, Body*) { ++met; }, {}, {}});
    world.box({5, 0}, {10, 10}, b);
    world.step(kFrame);
    EXPECT_EQ(met, int(c.meet)) << c.groupA << ' ' << c.groupB << ' ' << c.maskA << ' ' << c.maskB;
  }
}

TEST(Physics, OddPolygonsAreSkipped) {
  // Both directions of turning and a repeated last corner are accepted. The bad ones are, in
  // order, two points, three on a line, a crossing outline, a dent, the star and one of nine
  // corners.
  const struct {
    std::vector<Vec2> corners;
    bool good;
  } cases[] = {{{{0, 0}, {50, 0}, {50, 50}}, true},
               {{{0, 0}, {0, 50}, {50, 50}, {50, 0}, {0, 0}}, true},
               {{{0, 0}, {50, 0}}, false},
               {{{0, 0}, {50, 0}, {100, 0}}, false},
               {{{0, 0}, {50, 50}, {50, 0}, {0, 50}}, false},
               {{{0, 0}, {60, 0}, {30, 10}, {30, 60}}, false},
               {{{0, 100}, {59, -81}, {-95, 31}, {95, 31}, {-59, -81}}, false},  // a star
               {{{0, 0}, {1, 0}, {2, 1}, {3, 3}, {3, 4}, {2, 5}, {1, 6}, {0, 6}, {-1, 3}}, false}};
  for (const auto& c : cases) {
    World world;
    FixtureOptions sensor;
    sensor.sensor = true;
    int met = 0;
    world.polygon(c.corners, sensor);
    // The circle is large enough to overlap each of the outlines, so no contact means that the
    // polygon was not built.
    world.circle({30, 20}, 60, sensor)->setHandler({[&](Contact&, Body*) { ++met; }, {}, {}});
    world.step(kFrame);
    EXPECT_EQ(met, int(c.good)) << c.corners.size();
  }
}

TEST(Physics, SameRunSameHash) {
  // World and random numbers are made afresh from the seed, so nothing can pass from one run to
  // the next.
  const auto run = [](uint64_t seed) {
    World world;
    Random random(seed);
    world.ground({{0, 0}, {300, 20}, {600, 0}, {1200, 0}});
    std::vector<BodyRef> boxes;
    for (int i = 0; i < 40; ++i) {
      boxes.push_back(world.role({float(random.whole(0, 1200)), float(random.whole(10, 400))}, {40, 80}));
    }
    for (int frame = 0; frame < 300; ++frame) {
      world.step(kFrame);
      boxes[size_t(random.whole(0, 39))]->setVelocity({float(random.whole(-9, 9)), 5});
    }
    return world.hash();
  };
  EXPECT_EQ(run(7), run(7));
  // Without this, a hash that ignored the bodies would pass as well.
  EXPECT_NE(run(7), run(8));
}

}  // namespace
}  // namespace engine
