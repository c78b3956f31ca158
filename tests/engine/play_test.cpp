/*
 * Runs play scripts against a small scene and compares what they report with the expected words,
 * then checks that a busy scene gives the same result with and without drawing and does not keep
 * growing in memory. For a script, the fixture writes the text to a file, lets Play take a step
 * and the director a frame by turns, and returns the message of failure or nothing. The second
 * half leaves the fixture aside and drives a scene of falling, shaking nodes whose state is summed
 * up in one hash.
 */
#include "engine/app/play.h"

#include <gtest/gtest.h>
#include <malloc.h>

#include <bit>
#include <filesystem>
#include <fstream>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/draw/canvas.h"
#include "engine/physics/world.h"
#include "engine/scene/director.h"
#include "engine/widget/widget.h"

using namespace engine;

namespace {

class Screen : public Scene {
 public:
  void init() override {
    setName("hub");
    widget("btn_ok", 100).onClick([this] { ++clicks; });
    widget("btn_off", 300).setEnabled(false);
    widget("btn_hidden", 500).setVisible(false);
    widget("btn_under", 700);
    // Same place as btn_under but higher, so a tap meant for the button would land on the lid.
    widget("lid", 700).setZ(1);
    widget("btn_far", 5000);
    // A press adds the key's name and a release adds a dot, so pressing j and then d leaves
    // "j.d.".
    listenKeys({.pressed = [this](const std::string& k) { keys += k; },
                .released = [this](const std::string&) { keys += "."; }});
  }
  Panel& widget(const char* name, float x) {
    Panel& p = add<Panel>();
    p.setName(name);
    p.setPosition(x, 100);
    p.setSize({100, 50});
    p.setTouchable(true);
    return p;
  }
  int clicks = 0;
  std::string keys;
};

class Plays : public testing::Test {
 protected:
  void SetUp() override {
    director().setInterval(1.0 / 60);
    director().replace(Node::make<Screen>());
    // The scene asked for takes over within a frame; before that, screen() would have none to
    // return.
    director().frame();
    // A fixed save in which asset.91000 is 40; the scripts' expectations compare with it.
    Play::addReader("save", [](const std::string& path) {
      return Value::parse(R"({"asset":{"91000":40}})")->path(path);
    });
  }
  void TearDown() override {
    director().clear();
    std::filesystem::remove(file_);
  }
  Screen& screen() { return static_cast<Screen&>(*director().running()); }

  // Empty when the play was met.
  std::string play(const std::string& text) {
    // The stream is a temporary that closes at the end of this statement, so the text is on disk
    // before Play reads it.
    std::ofstream(file_, std::ios::binary) << text;
    // A script refused on reading has already failed here, so the loop does not run a single step.
    Play play(file_, *renderer_, "");
    while (!play.failed() && play.step(director().interval())) director().frame();
    return play.failed() ? play.message() : "";
  }
  // The random part keeps test runs at the same time from writing to one another's file.
  const std::string file_ = std::filesystem::temp_directory_path() / ("a" + secureHex(8) + ".play");
  std::unique_ptr<Renderer> renderer_ = makeRenderer(RenderMode::Blind);
};

}  // namespace

TEST_F(Plays, TellsWhatWasThereInstead) {
  // "limit 9 1" gives the whole play 9 s and a single step 1 s, hence the "after 1 s" in the
  // messages. "limit 2" with a wait of 3 runs into the limit of the whole.
  const std::pair<const char*, const char*> cases[] = {
      {"wait 0.1\nexpect save.asset.91000 = 100", ":2: expected save.asset.91000 = 100, it was 40"},
      {"expect sav.asset = 1", ":1: nobody knows sav (did you mean save?)"},
      {"limit 9 1\ntap btn_okk", ":2: btn_okk isn't there (did you mean btn_ok?) after 1 s"},
      {"limit 9 1\ntap btn_off", "btn_off is disabled after 1 s"},
      {"limit 9 1\ntap btn_hidden", "btn_hidden is hidden after 1 s"},
      {"limit 9 1\ntap btn_under", "btn_under is covered by lid after 1 s"},
      {"limit 9 1\ntap btn_far", "btn_far lies outside of what can be seen after 1 s"},
      {"limit 9 1\nwait scene battle", "the scene was hub, not battle after 1 s"},
      {"limit 2\nwait 3", "the play took longer than 2 s"},
      {"expect btn_ok hidden", "expected btn_ok hidden, it can be seen"},
      {"do pay.fail", "the game offers no pay.fail"},
  };
  for (const auto& [text, message] : cases) {
    const std::string said = play(text);
    // Only a part is looked for, as the message may begin with the changing name of the file.
    EXPECT_NE(said.find(message), said.npos) << text << "\n  said: " << said;
  }
}

TEST_F(Plays, RefusesRubbishBeforeItBegins) {
  // The text with a zero inside is given with its length of 7; as a plain literal it would end at
  // the zero.
  const std::pair<std::string, const char*> cases[] = {
      {"tpa btn_ok", ":1: \"tpa\" is no step (did you mean tap?)"},
      {"wait 1\n\ntap \"确", ":3: the text \"确 has no closing quote"},
      {"press attack", "\"attack\" is no key"},
      {"hold btn_ok long", "\"long\" is no number"},
      {"date 2026-13-01", "is no date"},
      {"expect btn_ok", "expect VALUE = WHAT"},
      {"expect save.asset == 3", "\"==\" compares nothing (did you mean =?)"},
      {"include nowhere.play", ":1: can't read"},
      {"", "has no steps"},
      {std::string("tap \0 x", 7), "is no text"},
      {"tap \xff\xfe", "is no text"},
  };
  for (const auto& [text, message] : cases) {
    const std::string said = play(text);
    EXPECT_NE(said.find(message), said.npos) << text << "\n  said: " << said;
    EXPECT_EQ(screen().clicks, 0);
  }
  // The bare file name is enough, since an include is looked for beside the file that asks for it.
  std::ofstream(file_) << "include " << std::filesystem::path(file_).filename().string();
  EXPECT_NE(Play(file_, *renderer_, "").message().find("includes itself"), std::string::npos);
}

TEST_F(Plays, PlaysInTheWordsOfAPlayer) {
  EXPECT_EQ(play("seed 7\ndate 2026-03-01 08:00\n"
                 "wait scene hub  # a remark\n"
                 "tap btn_ok\ndouble 150 120\nhold hub/btn_ok 0.5\n"
                 "drag btn_ok by 0 300\n"  // let go outside
                 "press j\ndown d\nwait 0.2\nup d\n"
                 "expect btn_ok visible\nexpect btn_hidden hidden\nexpect btn_off disabled\n"
                 "expect save.asset has 91000\nuntil save.asset.91000 >= 40"),
            "");
  // One from the tap, two from the double tap and one from the hold. The drag ends outside the
  // button and counts for nothing.
  EXPECT_EQ(screen().clicks, 4);
  EXPECT_EQ(screen().keys, "j.d.");
  // The date step has set the engine's clock, which has moved on by only a few seconds since.
  EXPECT_EQ(localDate(engine::clock().now()).hour, 8);
}

// --- the same game everywhere, for ever ---

namespace {

// Nodes that come and go, fall, shake and throw dice.
class Turmoil : public Scene {
 public:
  void init() override {
    ground_ = world().ground({{0, 20}, {1280, 20}});
    setUpdates(true);
  }
  void update(double seconds) override {
    world().step(seconds);
    // A new node comes every tenth frame, that is six a second.
    if (++frame_ % 10) return;
    Node& n = add<Node>();
    n.setName("a node with a long name " + std::to_string(frame_));
    n.setPosition(float(dice().whole(0, 1280)), 300);
    n.setZ(double(dice().whole(-5, 5)));
    const BodyRef body = world().role(n.position(), {30, 60});
    body->setNode(&n);
    body->follow = Body::Follow::NodeFollowsBody;
    n.listen("roar", [&n](const Event&) { n.setRotation(n.rotation() + 1); });
    // Each node's timer makes all living nodes turn by a degree, so a change in who lives at which
    // moment shows in the hash.
    n.every(0.25, [] { events().send("roar"); });
    n.run(forever(shake(0.3, 5, 5)));
    // A node lives 1.5 s, or 90 frames, so about nine are there at a time and memory should level
    // off.
    n.run(sequence(delay(1), scaleTo(0.5, 2), removeSelf()));
  }
  uint64_t hash() {
    uint64_t h = world().hash() ^ dice().state();
    // Multiplying before each addition makes the order of children count, and the bits of the
    // floats are taken so that the smallest difference shows.
    for (const Node* n : children())
      for (const float v : {n->x(), n->y(), n->rotation(), n->scaleX()})
        h = h * 1099511628211u + std::bit_cast<uint32_t>(v);
    return h;
  }

 private:
  BodyRef ground_;
  int frame_ = 0;
};

uint64_t hashAfter(int frames, RenderMode mode) {
  const auto renderer = makeRenderer(mode);
  // The dice are shared by the whole program and have to be set back before the scene draws its
  // first number.
  dice().reseed(5);
  director().setInterval(1.0 / 60);
  director().replace(Node::make<Turmoil>());
  for (int i = 0; i < frames; ++i) {
    director().frame();
    director().draw(renderer->begin());
    renderer->end();
  }
  // Taken before clear(), which ends the scene and empties the state that is being measured.
  const uint64_t hash = static_cast<Turmoil*>(director().running())->hash();
  director().clear();
  world().clear();
  return hash;
}

}  // namespace

TEST(Run, IsTheSameWithAndWithoutDrawing) {
  const uint64_t blind = hashAfter(300, RenderMode::Blind);
  EXPECT_EQ(hashAfter(300, RenderMode::Blind), blind);
  EXPECT_EQ(hashAfter(300, RenderMode::Memory), blind);
  // One frame less must change the hash, which proves that it follows the scene at all.
  EXPECT_NE(hashAfter(299, RenderMode::Blind), blind);
}

#ifdef __SANITIZE_ADDRESS__  // takes memory from a store of its own
extern "C" size_t __sanitizer_get_current_allocated_bytes();
size_t usedMemory() { return __sanitizer_get_current_allocated_bytes(); }
#else
size_t usedMemory() { return mallinfo2().uordblks; }
#endif

TEST(Run, NeedsNoMoreMemoryAfterManyFrames) {
  director().setInterval(1.0 / 60);
  director().replace(Node::make<Turmoil>());
  const auto used = [](int frames) {
    while (frames--) director().frame();
    return usedMemory();
  };
  used(5000);
  // The 5000 frames before let stores and tables reach their usual size. Another 5000 give the
  // measure, and 90000 more, 25 minutes of play, may add a twentieth at most.
  const size_t before = used(5000), after = used(90000);
  EXPECT_LE(after, before + before / 20);
  director().clear();
  world().clear();
}
