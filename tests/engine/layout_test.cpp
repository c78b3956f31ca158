/*
 * Turns JSON texts into widget trees and checks the nodes that come out, the answer to damaged
 * input and the playing of timelines. The fixture writes each text to x.csb in a folder of its
 * own, makes that folder the search path and reads the file back through loadLayout. A loaded
 * layout belongs to the test until it is moved into the scene; from then on run() drives it and
 * the expectations look at its nodes.
 */
#include "engine/widget/layout.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/system/files.h"
#include "engine/widget/scroll.h"
#include "engine/widget/widget.h"
#include "tests/engine/stage.h"
#include "tests/ownfolder.h"

using namespace engine;

namespace {

class Layouts : public Stage {
 protected:
  void SetUp() override {
    Stage::SetUp();
    files().setSearchPath({folder.string()});
  }
  // Layouts and search path go back to empty before the stage is taken down, so that the next test
  // starts without them.
  void TearDown() override {
    dropLayouts();
    files().setSearchPath({});
    Stage::TearDown();
  }
  // Since each text goes under the same name, layouts kept from the last call are dropped first;
  // otherwise the old tree could come back. The result is empty when the text can't be used.
  New<LayoutNode> load(const std::string& text) {
    dropLayouts();
    std::filesystem::remove(folder / "x.csb");  // writing over a file waits for the disk
    std::ofstream(folder / "x.csb") << text;
    return loadLayout("x.csb");
  }
  OwnFolder folder;
};

}  // namespace

TEST_F(Layouts, MakeTheTreeAsStored) {
  auto made = load(R"({"size": [1280, 720], "nodes": [
    {"name": "root", "type": "panel", "size": [1280, 720], "fill": "#00000080"},
    {"in": "root", "name": "btn", "type": "button", "at": [640, 100], "size": [220, 64], "text": "确定", "tag": 7, "z": 3},
    {"in": "root", "name": "list", "type": "list", "at": [10, 20], "size": [300, 200], "margin": 5},
    {"in": "root/list", "name": "row", "type": "panel", "size": [300, 150]},
    {"in": "root/list", "name": "row", "type": "panel", "size": [300, 150]},
    {"in": "root/list/row", "name": "inner", "type": "text", "at": [5, 6], "visible": false, "opacity": 99}]})");
  ASSERT_TRUE(made);
  // child() looks among the direct children alone, and btn lies one level deeper, below root.
  EXPECT_EQ(made->child("btn"), nullptr);
  auto* button = made->find<Button>("root/btn");
  ASSERT_TRUE(button);
  // "at" names the button's centre: 640 - 220 / 2 = 530.
  EXPECT_EQ(button->box().x, 530);
  EXPECT_EQ(button->tag(), 7);
  EXPECT_EQ(button->title().text(), "确定");
  auto* list = made->find<ListView>("root/list");
  ASSERT_TRUE(list);
  // Two rows of 150 with one margin of 5 between them make 305.
  EXPECT_EQ(list->innerSize().height, 305);
  const Node* text = list->item(1)->child("inner");  // a repeated name means the last one so far
  ASSERT_TRUE(text);
  EXPECT_EQ(text->opacity(), 99);
  EXPECT_FALSE(text->isVisible());

  int clicks = 0;
  // The plain name is enough to find a button deeper in the tree, and a name without a button must
  // do no harm.
  bindButtons(*made, {{"btn", [&] { ++clicks; }}, {"nobody", [] {}}});
  button->click();
  EXPECT_EQ(clicks, 1);
}

TEST_F(Layouts, BrokenOnesGiveNothingAndAreComplainedAboutOnce) {
  EXPECT_FALSE(loadLayout("missing.csb"));
  // Counted after the first failure, so only a repeated complaint would change it.
  const int before = logComplaints();
  EXPECT_FALSE(loadLayout("missing.csb"));
  EXPECT_EQ(logComplaints(), before);
  EXPECT_EQ(playLayout("missing.csb", *scene, {0, 0}), nullptr);
  for (const char* broken : {"", "{", "[]", "{\"nodes\": 5}", "\xff\xfe"})
    EXPECT_FALSE(load(broken)) << broken;
  // Odd values are taken as well as they can be.
  auto odd = load(
      R"({"nodes": [5, {"type": "dragon", "in": "nowhere", "name": {}}, {"type": "include", "file": "x.csb"},
    {"type": "panel", "inner": 3, "size": "big", "z": 1e300, "tag": -1e300, "at": [1e300], "color": "#12", "cat": 1}],
    "timeline": {"rate": 0, "tracks": {"nobody": {"at": [[0, 1]], "taste": []}}}})");
  ASSERT_TRUE(odd);
  // By now the text has survived a wrong type, an unknown parent, an include of its own file and a
  // rate of 0. Playing it shows that the rest can run, too.
  odd->play(true);
  scene->addChild(std::move(odd));
  run(0.1);
}

TEST_F(Layouts, DamageNeverEndsTheGame) {
  const std::string good = R"({"size": [1280, 720], "nodes": [
    {"name": "root", "type": "panel", "size": [99, 720], "fill": "#00000080", "clip": true},
    {"in": "root", "name": "b", "type": "button", "at": [640, 100], "size": [220, 64], "text": "确定", "outline": [2, "#112233"]},
    {"in": "root", "name": "list", "type": "list", "at": [10, 20], "size": [300, 200], "margin": 5, "inner": [300, 900]},
    {"in": "root/list", "name": "bar", "type": "bar", "size": [300, 150], "percent": 55, "fromRight": true},
    {"in": "root", "name": "s", "type": "slider", "size": [100, 10], "percent": 3},
    {"in": "root", "name": "f", "type": "field", "most": 7, "password": true, "placeholder": "abc"}],
    "timeline": {"rate": 60, "length": 30, "tracks": {"root/b": {"opacity": [[0, 0], [12, 255]], "color": [[3, "#ffffff"]]}}}})";
  Random chance(5);
  int made = 0;
  testing::internal::CaptureStderr();  // thousands of complaints
  for (int round = 0; round < 2000; ++round) {
    std::string text = good;
    // One to four damages a round. Each erases nine characters at most, so the text can't become
    // empty and the index below stays valid.
    for (int64_t n = chance.whole(1, 4); n > 0; --n) {
      const size_t at = size_t(chance.whole(0, int64_t(text.size()) - 1));
      // The literal has 24 characters, so index 24 picks its closing zero and puts a NUL into the
      // text.
      if (chance.real() < 0.5)
        text[at] = "0123456789-e.\"{}[],:txsa"[chance.whole(0, 24)];
      else
        text.erase(at, size_t(chance.whole(1, 9)));
    }
    auto layout = load(text);
    if (!layout) continue;
    ++made;
    LayoutNode& node = scene->addChild(std::move(layout));
    node.play(true, 3);
    run(2 / 60.0);
    // The undamaged button is centred here, so a tap often reaches a handler as well as the
    // drawing and the timeline.
    tap({640, 100});
    node.removeFromParent();
  }
  testing::internal::GetCapturedStderr();
  // If nearly all texts were refused, the loop would test little more than the parser.
  EXPECT_GT(made, 100);
}

TEST_F(Layouts, TimelinesWriteOnlyWhatHasKeys) {
  auto made = load(R"({"nodes": [{"name": "a", "at": [5, 5]}],
    "timeline": {"rate": 60, "length": 30, "tracks": {"a": {"opacity": [[0, 0], [20, 200]], "scale": [[0, [1, 2]], [30, 4]],
      "visible": [[0, true], [29, false]]}}}})");
  ASSERT_TRUE(made && made->hasTimeline());
  LayoutNode& node = scene->addChild(std::move(made));
  Node& a = *node.child("a");
  int ends = 0;
  node.play(false, 1, [&] { ++ends; });
  EXPECT_EQ(a.opacity(), 0);
  a.run(moveBy(0.5, {60, 0}));
  // Frame 10 of the timeline: opacity is halfway from 0 to 200 at frame 20, and scale x is 1 + (4
  // - 1) * 10 / 30 = 2.
  run(10 / 60.0);
  EXPECT_EQ(a.opacity(), 100);
  EXPECT_NEAR(a.scaleX(), 2, 0.01);
  a.pause();  // the layout plays, not the node that it moves
  run(10 / 60.0);
  EXPECT_EQ(a.opacity(), 200);
  a.resume();
  node.pause();
  // The timeline rests at frame 20 for this second, before the key at 29 that hides the node.
  run(1);
  EXPECT_TRUE(a.isVisible());
  node.resume();
  run(1);
  EXPECT_FALSE(a.isVisible());  // stays on its last frame
  // The track has no keys for the place, so the node's own move is left alone: 5 + 60.
  EXPECT_EQ(a.position().x, 65);
  EXPECT_EQ(a.scaleY(), 4);
  EXPECT_EQ(ends, 1);
}
