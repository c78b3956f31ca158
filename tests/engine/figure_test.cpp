/*
 * Plays a small skeleton written to a temporary file and checks what figures do with it: timing,
 * the order of callbacks, bone positions, fades between movements, loading, and damaged data. The
 * fixture sets a frame to 0.05 s, so the expected numbers follow from counting frames. Setting an
 * animation changes the pose at once, while callbacks and attached nodes follow in
 * director().frame(). Since callbacks refer to a test's local variables, the figures are removed
 * in TearDown() before anything else.
 */
#include "engine/figure/figure.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/base/log.h"
#include "engine/figure/skeleton.h"
#include "engine/scene/director.h"

namespace engine {
namespace {

// A bone gives its name, its parent's index, x, y and angle; -1 means no parent. The hand thus
// rests at x 0 + 10 + 0 and y 50 + 0 - 20. In the tracks, moves and angles are in tenths: 400
// lifts the hip by 40 and 900 turns the arm by 90 degrees.
constexpr char kSkeleton[] = R"({
  "bones": [["hip", -1, 0, 50, 0], ["arm", 0, 10, 0, 0], ["hand", 1, 0, -20, 0]],
  "slots": [["arm", 1, "arm"], ["hand", 2, "hand"]],
  "animations": {
    "stand": {"length": 0.5, "rate": 10, "tracks": {"hip": {"y": [0, 400, 400]}}},
    "turn": {"length": 0.25, "rate": 10, "tracks": {"arm": {"r": [900]}}, "events": [[0, "first"], [0.1, "hit"], [0.25, "last"]]}
  }})";

class Figures : public testing::Test {
 protected:
  void SetUp() override {
    // The process id keeps test programs that run side by side from sharing a file.
    file_ = std::filesystem::temp_directory_path() / ("figure_test_" + std::to_string(getpid()) + ".json");
    std::ofstream(file_) << kSkeleton;
    director().replace(Node::make<Scene>());
    director().frame();
    before_ = director().interval();
    director().setInterval(0.05);
  }
  void TearDown() override {
    director().running()->removeChildren();  // their handlers know the test's own variables
    director().setInterval(before_);
    director().replace(Node::make<Scene>());
    director().frame();
    dropSkeletons();
    std::filesystem::remove(file_);
  }
  Figure& add(float scale = 1) {
    return director().running()->add<Figure>(file_.string(), std::vector<std::string>(), scale);
  }
  std::filesystem::path file_;
  double before_ = 0;
};

// A figure that spins shows one side or the other, never its edge.
TEST(Skeletons, MirroringJumps) {
  const auto data = SkeletonData::read(R"({"bones": [["hip", -1, 0, 0, 0]], "slots": [],
    "animations": {"spin": {"length": 0.4, "rate": 10, "tracks": {"hip": {"sx": [100, 40, -40, -100, -40]}}}}})",
                                       "spin");
  ASSERT_TRUE(data);
  const Animation* spin = data->find("spin");
  ASSERT_TRUE(spin);
  // The keys are hundredths and pass from 40 to -40. Plain blending would give values near 0 in
  // between; each row must instead keep a size of about 0.4 or more, with the change of sign as a
  // jump.
  EXPECT_EQ(spin->turning.size(), 1u);
  for (int row = 0; row < spin->rows; ++row)
    EXPECT_GE(std::abs(spin->bones[size_t(row) * Animation::kBone]), 0.39f);
}

TEST_F(Figures, StartAgainFromTheirOwnEndForEver) {
  Figure& figure = add();
  int rounds = 0, events = 0;
  figure.onEvent([&](const std::string& event, const std::string&) { events += event == "hit"; });
  figure.onComplete([&](const std::string& name) {
    ++rounds;
    figure.setAnimation(name, false);
  });
  figure.setAnimation("turn", false);
  // 50000 frames of 0.05 s are 2500 s, which is 10000 rounds of 0.25 s. Time lost or gained at a
  // restart would add up and change the count.
  for (int i = 0; i < 50000; ++i) director().frame();
  EXPECT_EQ(rounds, 10000);
  EXPECT_EQ(events, 10000);
}

TEST_F(Figures, TellNothingOldOnceReplaced) {
  Figure& figure = add();
  std::string told;
  figure.onStart([&](const std::string& name) { told += "S:" + name + " "; });
  figure.onEnd([&](const std::string& name) { told += "E:" + name + " "; });
  figure.onComplete([&](const std::string& name) { told += "C:" + name + " "; });
  figure.onEvent([&](const std::string& event, const std::string&) {
    told += event + " ";
    // Replacing the animation from its own event must silence the rest of it: neither "last" nor
    // the completion of "turn" is told, though this frame covers 0.05 * 20 = 1 s.
    if (event == "hit") figure.setAnimation("stand", true);
  });
  figure.setTimeScale(20);  // a whole round in one frame
  figure.setAnimation("turn", false);
  director().frame();
  EXPECT_EQ(told, "S:turn first hit ");
  told.clear();
  figure.setTimeScale(0.1);
  director().frame();
  // The change made in the event is told in the next frame, the end of the old one before the
  // start of the new.
  EXPECT_EQ(told, "E:turn S:stand ");

  // Neither one that has gone says anything, nor one that stands still.
  told.clear();
  figure.setAnimation("turn", false);
  figure.pause();
  director().frame();
  EXPECT_EQ(told, "");
  figure.resume();
  figure.setTimeScale(20);
  // This replaces the earlier start handler, so no "S:turn" is told. With the figure removed at
  // the start, "first" and "hit" stay untold too. The reference figure must not be used after this
  // frame.
  figure.onStart([&](const std::string&) { figure.removeFromParent(); });
  director().frame();
  EXPECT_EQ(told, "E:stand ");
}

TEST_F(Figures, PlaceBonesAndWhatHangsOnThem) {
  Figure& figure = add(2);
  figure.setPosition(300, 100);
  const auto at = [&](const char* bone) { return figure.bone(bone).value_or(Vec2{-1, -1}); };
  // The rest pose at scale 2: (10, 30) becomes (20, 60), measured from the figure and not from its
  // position in the scene.
  EXPECT_EQ(at("hand"), (Vec2{20, 60}));
  EXPECT_FALSE(figure.bone("tail"));
  EXPECT_EQ(figure.follow("tail"), nullptr);
  Node* hand = figure.follow("hand");
  Node* arm = figure.slotNode("arm");

  figure.setAnimation("turn", true);  // the arm turns clockwise: what hung down points left
  // Turned by 90 degrees, the hand lies at (10 - 20, 50), times 2 is (-20, 100), and mirrored is
  // (20, 100). bone() knows this before a frame has run; the nodes below need the frame.
  figure.setScaleX(-1);
  EXPECT_NEAR(at("hand").x, 20, 1e-3);
  EXPECT_NEAR(at("hand").y, 100, 1e-3);
  director().frame();
  EXPECT_NEAR(hand->x(), -20, 1e-3);  // in the figure's own, unmirrored measure
  // A node that follows a bone takes only its place, while the slot's node also takes turn and
  // scale.
  EXPECT_EQ(hand->rotation(), 0);
  EXPECT_NEAR(arm->rotation(), 90, 1e-3);
  EXPECT_NEAR(arm->scaleX(), 2, 1e-3);

  figure.setAnimation("stand", false);  // what it has no keys for goes back
  figure.setTimeScale(1);
  // From 0.1 s on the hip's key holds at 40, so it stands at (50 + 40) * 2. The arm has no key in
  // "stand" and returns to its rest angle.
  for (int i = 0; i < 3; ++i) director().frame();
  EXPECT_NEAR(at("hip").y, 2 * 90, 1e-3);
  EXPECT_NEAR(at("hand").x, -20, 1e-3);
}

TEST_F(Figures, FlowIntoAMovementFromAnyOther) {
  Figure& figure = add();
  Node* arm = figure.slotNode("arm");
  // The empty name stands for any movement before. One frame is half of the 0.1 s, so the arm is
  // halfway from 90 to 0 degrees.
  figure.setFade("", "stand", 0.1);
  figure.setAnimation("turn", true);
  director().frame();
  figure.setAnimation("stand", true);
  director().frame();
  EXPECT_NEAR(arm->rotation(), 45, 1);
  figure.setAnimation("turn", true);  // has no time of its own
  director().frame();
  EXPECT_NEAR(arm->rotation(), 90, 1e-3);
}

TEST_F(Figures, TakeEveryCallWithoutData) {
  const int complaints = logComplaints();
  Figure& figure =
      director().running()->add<Figure>("nowhere.json", std::vector<std::string>{"", "nowhere.atlas"});
  EXPECT_FALSE(figure.setAnimation("stand", true));
  figure.setToSetupPose(), figure.clearTracks(), figure.setSlotVisible("arm", false), figure.setAtlas(2, "");
  EXPECT_EQ(figure.animation(), "");
  EXPECT_FALSE(figure.setSlotPicture("arm", "x.png"));
  director().frame();
  Figure& good = add();
  EXPECT_FALSE(good.setAnimation("dance", true));
  EXPECT_FALSE(good.setAnimation("dance", true));
  EXPECT_FALSE(good.setAnimation("", true));
  // The total is exact: a complaint repeated with each call would fail here as much as a missing
  // one.
  EXPECT_EQ(logComplaints(), complaints + 3);
}

TEST_F(Figures, LoadsReportOnceAndLater) {
  const std::string good = file_.string();
  std::string told;
  const auto load = [&](const std::string& name, std::vector<std::string> atlases) {
    loadSkeleton(name, std::move(atlases), kForever, [&](const std::string& file, bool ok) {
      told += file == good ? (ok ? "good " : "half ") : (ok ? "?" : "bad ");
    });
  };
  load(good, {});
  load(good, {});
  load("nowhere.json", {""});
  // The skeleton is there but its atlas isn't, which is reported as a failure under the good
  // file's name: "half" below.
  load(good, {"nowhere.atlas"});
  auto gone = std::make_unique<Token>();
  loadSkeleton(good, {}, *gone, [&](const std::string&, bool) { told += "gone"; });
  gone.reset();
  EXPECT_EQ(told, "");
  // The expected text has 19 letters and blanks, so the wait ends as soon as that much is told, or
  // after 1000 tries. The five frames after it let surplus reports show.
  for (int i = 0; i < 1000 && told.size() < 19; ++i) {
    director().frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  for (int i = 0; i < 5; ++i) director().frame();
  EXPECT_EQ(told, "good good bad half ");
}

// Every byte changed in turn: none of it may crash, whatever it gives.
TEST_F(Figures, DamagedFilesGiveNothingOrSomething) {
  for (size_t i = 0; i < sizeof kSkeleton - 1; ++i) {
    for (const char c : {'9', '-', '"', '['}) {
      std::string text(kSkeleton);
      text[i] = c;
      if (const auto data = SkeletonData::read(text, "damaged")) {
        // What could still be read is also looked up by name, to reach damage that only matters
        // there.
        for (const std::string& name : data->names()) data->find(name);
      }
    }
  }
}

}  // namespace
}  // namespace engine
