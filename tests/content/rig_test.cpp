// How figures move: the real sources, simulated as the build does it.
#include <gtest/gtest.h>

#include <cmath>
#include <fstream>
#include <sstream>

#include "tools/content/rig/bake.h"
#include "tools/content/rig/wardrobe.h"

namespace content::rig {
namespace {

// The path is relative, so the tests must run from the directory that holds content/. A file that
// doesn't parse marks the test as failed but doesn't stop it; an empty Value goes on in its place.
Value readFile(const std::string& name) {
  std::ifstream in("content/rigs/" + name);
  std::stringstream text;
  text << in.rdbuf();
  const auto value = Value::parse(text.str());
  EXPECT_TRUE(value) << name;
  return value.value_or(Value());
}

// One figure to try: the books of moves in the order in which they are read, so that a later one
// can build on an earlier, and the proportions of its body as JSON.
struct Cast {
  const char* name;
  std::vector<const char*> books;
  const char* build;
};
const Cast kCast[] = {{"sword", {"common", "sword"}, "{}"},
                      {"blades", {"common", "doubleblade"}, "{}"},
                      {"spear", {"common", "spear"}, "{}"},
                      {"bow", {"common", "bow"}, "{}"},
                      {"giant", {"common", "heavy"}, R"({"scale": 1.32, "shoulders": 1.3, "legs": 1.1})"}};

class Figures : public testing::TestWithParam<Cast> {
 protected:
  Figures() {
    for (const char* book : GetParam().books)
      books_.push_back(readFile(std::string("moves/") + book + ".json"));
    // Only once all the books are in: a push_back may move the elements of books_ and leave
    // earlier pointers dangling.
    for (const Value& book : books_) pointers_.push_back(&book);
    body_ = readBody(readFile("body.json"), *Value::parse(GetParam().build));
  }
  std::vector<Value> books_;
  std::vector<const Value*> pointers_;
  Body body_;
};

// Feet that the keys leave on the ground neither slide nor sink, whatever the body does above them.
TEST_P(Figures, PlantedFeetStay) {
  Moves moves(pointers_);
  // The blade comes from the books, so the moves are read first, and the body gets it before the
  // studio films anything.
  body_.blade = moves.blade();
  Studio studio(body_, moves);
  // Ties the bone that is measured in the film to the channels by which the keys steer that foot.
  const struct {
    const char* bone;
    Channel x, up, tip;
  } feet[] = {{"foot-near", kNearFootX, kNearFootUp, kNearFootTip},
              {"foot-far", kFarFootX, kFarFootUp, kFarFootTip}};
  int planted = 0;
  for (const std::string& name : moves.names()) {
    const Film& film = studio.film(name);
    for (const auto& foot : feet) {
      Point before;
      bool stood = false;
      for (size_t i = 0; i < film.frames.size(); i++) {
        // Frame i lies at i / (frames - 1) of the move's length; the factor keeps the last one
        // just short of the end. With 31 frames and a length of 1, frame 15 is at 0.49995.
        const Pose now = film.move->at(double(i) / (film.frames.size() - 1) * film.move->length * 0.9999);
        // Held at 1, so the last frame is compared with itself instead of with a time past the
        // end.
        const Pose next =
            film.move->at(std::min(1.0, (i + 1.0) / (film.frames.size() - 1)) * film.move->length * 0.9999);
        // Asks the keys, not the film, whether the foot should stand: low, flat, the body neither
        // rolling nor lying, and no step or tilt begun by the next frame. What the film made of it
        // is measured below.
        const bool stands = now[foot.up] < 0.5 && now[kRoll] == 0 && now[kLie] == 0 && now[foot.tip] == 0 &&
                            std::abs(now[foot.x] - next[foot.x]) < 0.01 && next[foot.tip] == 0;
        const Point at = place(body_, film.frames[i]).at[size_t(body_.find(foot.bone))];
        // Two standing frames in a row are needed, as a foot that has just landed has no earlier
        // place to be held against.
        if (stands && stood) {
          planted++;
          EXPECT_NEAR(at.x, before.x, 3) << name << " slides at frame " << i;
          EXPECT_NEAR(at.y, -kSole, 4) << name << " leaves the ground at frame " << i;
        }
        before = at;
        stood = stands;
      }
    }
  }
  // Without this the test would also pass if no foot ever counted as standing.
  EXPECT_GT(planted, 200);
}

// Legs, trunk and cloth go from frame to frame without a jump, also where a loop closes.
TEST_P(Figures, NothingJumps) {
  Moves moves(pointers_);
  body_.blade = moves.blade();
  Studio studio(body_, moves);
  for (const std::string& name : moves.names()) {
    const Film& film = studio.film(name);
    std::vector<double> before;
    for (size_t i = 0; i < film.frames.size(); i++) {
      const std::vector<double> now = place(body_, film.frames[i]).angle;
      for (size_t b = 0; b < now.size() && i > 0; b++) {
        const std::string& bone = body_.bones[b].name;
        // Most names are matched by their beginning, "shou" anywhere. "hiddenweapon" needs its own
        // test, since "weapon" isn't at its start. Bones with a rest angle other than 0 are left
        // out too.
        if (bone.find("weapon") == 0 || bone.find("fore") == 0 || bone.find("arm") == 0 ||
            bone.find("hand") == 0 || body_.bones[b].rest != 0 || bone.find("shou") != std::string::npos ||
            bone == "hiddenweapon")
          continue;  // what strikes may be as quick as it likes
        const bool leg = bone.find("shin") == 0 || bone.find("thigh") == 0 || bone.find("foot") == 0;
        // The shortest way round: from 179 to -179 degrees is a turn of 2, not of 358.
        const double turn = std::remainder(now[b] - before[b], 360);
        EXPECT_TRUE(std::isfinite(turn) && std::abs(turn) < (leg ? 100 : 65))
            << name << ": " << bone << " turns by " << turn << " at frame " << i;
      }
      before = now;
    }
    for (const auto& [time, event] : film.move->events)
      EXPECT_LE(time, film.length + 1e-6) << name << " sends " << event << " after its end";
  }
}

// The cast's name becomes part of the test's name, so it must be unique and made only of letters,
// digits and underscores.
INSTANTIATE_TEST_SUITE_P(All, Figures, testing::ValuesIn(kCast),
                         [](const auto& info) { return info.param.name; });

// Whoever sees a master's weapon go up has time to step aside; then he strikes as fast as ever.
TEST(Masters, TakeTimeBeforeAndAfterAnArt) {
  const Value common = readFile("moves/common.json"), heavy = readFile("moves/heavy.json");
  // Two equal sets from the same books: only drawnOut is changed, and plain stays as the measure.
  Moves plain({&common, &heavy}), drawnOut({&common, &heavy});
  for (const char* art : {"jineng_1", "jineng_3"}) {  // he rushes first; he strikes where he stands
    // Half a second more before the art and a whole one after it, hence 1.5 in the length, while
    // the events move by 0.5 only.
    drawnOut.announce(art, 0.5, 1);
    const Move &a = plain[art], &b = drawnOut[art];
    const double rush = a.events.front().first, blow = a.events.back().first;
    EXPECT_NEAR(b.events.front().first, rush + 0.5, 1e-9);
    EXPECT_NEAR(b.events.back().first, blow + 0.5, 1e-9);
    EXPECT_NEAR(b.length, a.length + 1.5, 1e-9);
    for (int channel = 0; channel < kChannels; channel++) {
      // From 0.18 before the first event up to the last, each pose must return exactly 0.5 later.
      // So the added time may lie only outside this stretch, and the blow itself isn't slowed.
      for (double t = rush - 0.18; t < blow; t += 0.02)
        EXPECT_NEAR(b.at(t + 0.5)[size_t(channel)], a.at(t)[size_t(channel)], 1e-6) << art << " " << t;
      EXPECT_NEAR(b.at(b.length)[size_t(channel)], a.at(a.length)[size_t(channel)], 1e-6);
    }
  }
}

// Reading a book is enough to find its faults: the constructor throws, before any move is asked
// for. Only a part of the message is compared, so the wording around it may change.
TEST(Books, SayWhatIsWrong) {
  const struct {
    const char* book;
    const char* told;
  } cases[] = {
      {R"({"moves": {"a": {"keys": [[0, "nobody"]]}}})", "neither a pose nor a way"},
      {R"({"moves": {"a": {"like": "b"}}})", "like b, which is nowhere"},
      {R"({"moves": {"a": {"like": "b"}, "b": {"like": "a"}}})", "round in a circle"},
      {R"({"moves": {"a": {"keys": [[0.5, {"lean": 1}], [0.2, {"lean": 2}]]}}})", "out of order"},
      {R"({"moves": {"a": {"length": 1, "loop": true, "keys": [[0, {"lean": 1}], [1, {"lean": 1}]]}}})",
       "a loop ends where it begins"},
      {R"({"moves": {"a": {"keys": [[0, {"tail": 1}]]}}})", "a pose has no \"tail\""},
      {R"({"poses": {"p": {"like": "p"}}, "moves": {"a": {"keys": [[0, "p"]]}}})", "circle"}};
  for (const auto& c : cases) {
    const Value book = *Value::parse(c.book);
    try {
      Moves moves({&book});
      ADD_FAILURE() << c.book;
    } catch (const std::runtime_error& e) {
      EXPECT_NE(std::string(e.what()).find(c.told), std::string::npos) << e.what();
    }
  }
}

// A later book changes what it names, and keeps the rest of the movement that it starts from.
TEST(Books, BuildOnOneAnother) {
  const Value first = *Value::parse(
      R"({"moves": {"run": {"length": 1, "loop": true, "keys": [[0, {"lean": 10, "head": 5}], [0.5, {"lean": 20}]], "events": [[0.5, "step"]]}}})");
  const Value second =
      *Value::parse(R"({"moves": {"run": {"like": "run", "speed": 2, "more": [[0, {"head": 30}]]}}})");
  // "run" that is like "run" means the one in the earlier book, so this is no circle. Speed 2
  // halves all times: the length 1 becomes 0.5, and the key and the step at 0.5 come at 0.25.
  // "more" replaces the head at 0 and leaves the lean there; with no other key for the head, it is
  // 30 throughout.
  Moves moves({&first, &second});
  const Move& run = moves["run"];
  EXPECT_DOUBLE_EQ(run.length, 0.5);
  EXPECT_DOUBLE_EQ(run.at(0.25)[kLean], 20);
  EXPECT_DOUBLE_EQ(run.at(0.25)[kHead], 30);
  EXPECT_DOUBLE_EQ(run.events.at(0).first, 0.25);
}

// A cut scarf, laid out straight, is the scarf.
TEST(Cuts, CoverTheWhole) {
  Drawing drawing{"scarf", Picture(40, 120), {20, 10}, {}, 1};
  for (int y = 0; y < 120; y++)
    for (int x = 8; x < 32; x++)
      for (int c = 0; c < 4; c++) drawing.picture.at(x, y)[c] = 255;
  // Cuts at 40 and 80 below the pivot make three pieces, numbered from 1 in their names.
  const auto pieces = cutUp({{"scarf", {40, 80}}}, drawing);
  ASSERT_EQ(pieces.size(), 3u);
  EXPECT_EQ(pieces[2].name, "scarf-3");
  const double joints[] = {0, 40, 80};
  for (int y = 0; y < 120; y++)
    for (int x = 0; x < 40; x++) {
      // Pieces may overlap at a joint, so the strongest alpha of the three is what counts.
      int most = 0;
      for (size_t i = 0; i < 3; i++) {
        // From a row of the whole to a row of the piece: take off the pivot and the joint, then
        // add the piece's own pivot. Row 60 is 60 - 10 - 40 = 10 below the pivot of the second
        // piece.
        const int row = int(std::lround(y - drawing.pivot[1] - joints[i] + pieces[i].pivot[1]));
        if (row >= 0 && row < pieces[i].picture.height)
          most = std::max(most, int(pieces[i].picture.at(x, row)[3]));
      }
      EXPECT_EQ(most, int(drawing.picture.at(x, y)[3])) << x << ", " << y;
    }
}

}  // namespace
}  // namespace content::rig
