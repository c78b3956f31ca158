/*
 * Draws small scenes into memory and checks single pixels, and also tests how pictures, sheets,
 * labels and particles load, measure and bear damaged input. The fixture writes a picture and its
 * sheet into a folder of its own, and the tests reach them by name through the shared pictures()
 * store. Pixel tests send a node tree through shoot(), which renders it, saves it and reads it
 * back, and then ask colorAt() for the colour at a scene position. As the store outlives a test,
 * TearDown() drops what was loaded.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <sstream>
#include <thread>

#include "engine/base/random.h"
#include "engine/draw/canvas.h"
#include "engine/draw/clip.h"
#include "engine/draw/label.h"
#include "engine/draw/particles.h"
#include "engine/draw/pixels.h"
#include "engine/draw/sprite.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "tests/ownfolder.h"

using namespace engine;

namespace {

// A folder with pictures made here: a sheet of four coloured fields, the left half of each opaque and the
// right half half transparent.
class Draw : public testing::Test {
 protected:
  void SetUp() override {
    files().setSearchPath({folder.string()});
    Pixels image(32, 8);
    // Eight columns for each colour: red from x 0, green from 8, blue from 16, white from 24. Byte
    // 0 of a pixel takes the lowest byte of the number and byte 2 the highest, the order in which
    // colorAt() puts them together again.
    const uint32_t colors[] = {0xff0000, 0x00ff00, 0x0000ff, 0xffffff};
    for (int y = 0; y < 8; ++y)
      for (int x = 0; x < 32; ++x)
        for (int part = 0; part < 3; ++part)
          image.row(y)[x * 4 + part] = uint8_t(colors[x / 8] >> (8 * part));
    writePng(folder / "fields.png", image);
    // "turned" starts at x 4 and so takes half red, half green, which shows which way it is
    // turned. "trimmed" is the blue field, set 16 from the left and 0 from the top in a whole of
    // 24 by 24. "outside" would end at x 38 in a picture 32 wide.
    write("fields.plist", R"({"picture": "fields.png", "frames": {
      "red.png": {"at": [0, 0, 8, 8]}, "green.png": {"at": [8, 0, 8, 8]},
      "turned.png": {"at": [4, 0, 8, 8], "turned": true},
      "trimmed.png": {"at": [16, 0, 8, 8], "whole": [24, 24, 16, 0]},
      "outside.png": {"at": [30, 0, 8, 8]}}})");
  }
  // Each test writes its files under the same names again, so a picture kept from the last test
  // would hide the new one.
  void TearDown() override {
    pictures().dropSheet("fields.plist");
    pictures().dropPicture("fields.png");
    pictures().dropUnused();
  }
  void write(const std::string& name, std::string_view text) {
    std::ofstream(folder / name, std::ios::binary) << text;
  }
  std::string read(const std::string& name) {
    std::stringstream text;
    text << std::ifstream(folder / name, std::ios::binary).rdbuf();
    return text.str();
  }
  Pixels shoot(Renderer& renderer, Node& node) {
    node.drawTree(renderer.begin());
    renderer.end();
    EXPECT_TRUE(renderer.savePicture(folder / "shot.png"));
    return readPng(read("shot.png"));
  }
  OwnFolder folder;
};

// Two rectangles that overlap, half seen as one.
class Faded : public Node {
 public:
  void draw(Canvas& canvas) override {
    canvas.beginGroup();
    canvas.fill({0, 0, 100, 50}, Color::hex(0xff0000));
    canvas.fill({50, 0, 100, 50}, Color::hex(0x0000ff));
    canvas.endGroup(128);
  }
};

// Scene positions count y from the bottom, rows count from the top: in a picture 720 high, y 700
// is row 19. The position must lie within the picture, as nothing is checked here.
uint32_t colorAt(const Pixels& image, Vec2 p) {
  const uint8_t* pixel = image.row(image.height - 1 - int(p.y)) + int(p.x) * 4;
  return uint32_t(pixel[2]) << 16 | uint32_t(pixel[1]) << 8 | pixel[0];
}

}  // namespace

TEST_F(Draw, Pixels) {
  const auto renderer = makeRenderer(RenderMode::Memory);
  ASSERT_EQ(renderer->mode(), RenderMode::Memory);
  ASSERT_TRUE(pictures().loadSheet("fields.plist"));

  const auto scene = Node::make<ColorLayer>(Color::hex(0x204060));
  const auto sprite = [&](Node& parent, const char* name, Vec2 at, float scale = 8) -> Sprite& {
    auto& made = parent.add<Sprite>(name);
    made.setPosition(at);
    made.setScale(scale);
    return made;
  };
  struct Case {
    const char* what;
    Vec2 at;
    uint32_t color;
  };
  std::vector<Case> cases = {{"ground", {640, 700}, 0x204060}};

  sprite(*scene, "#red.png", {100, 600});
  cases.push_back({"a frame has nothing of its neighbour", {100, 600}, 0xff0000});
  // Half red over the ground 0x204060: red (32 + 255) / 2 is about 0x90, green falls from 0x40 to
  // 0x20, blue from 0x60 to 0x30.
  sprite(*scene, "#red.png", {200, 600}).setOpacity(127.9);
  cases.push_back({"opacity", {200, 600}, 0x902030});
  // Adding green to the ground's 0x40 goes past the top and stays at 0xff; the red and blue of the
  // ground remain.
  sprite(*scene, "#green.png", {300, 600}).setBlend(Blend::Additive);
  cases.push_back({"added", {300, 600}, 0x20ff60});
  sprite(*scene, "#turned.png", {400, 600});  // packed a quarter clockwise: its bottom lies at the left
  cases.push_back({"turned, bottom", {400, 580}, 0xff0000});
  cases.push_back({"turned, top", {400, 620}, 0x00ff00});
  // At scale 4 the whole is 96 wide and spans 452 to 548, so the upper right ninth has its middle
  // at 500 + 32, 600 + 32. Flipped both ways, it lies 32 to the lower left instead.
  sprite(*scene, "#trimmed.png", {500, 600}, 4);  // the upper right ninth of the whole
  cases.push_back({"trimmed, middle", {500, 600}, 0x204060});
  cases.push_back({"trimmed, corner", {532, 632}, 0x0000ff});
  sprite(*scene, "#trimmed.png", {600, 600}, 4).setFlip(true, true);
  cases.push_back({"flipped", {568, 568}, 0x0000ff});

  auto& clip = scene->add<ClipRect>();
  clip.setSize({50, 50});
  clip.setPosition(100, 400);
  // The sprite is 80 wide and reaches from x 110 to 190, but the clip ends at 150: both sample
  // points lie on the sprite, and only the clip tells them apart.
  sprite(clip, "#red.png", {50, 25}, 10);
  cases.push_back({"in the clip", {140, 425}, 0xff0000});
  cases.push_back({"outside the clip", {160, 425}, 0x204060});
  auto& tilted = scene->add<ClipRect>();
  tilted.setSize({60, 60});
  tilted.setRotation(45);
  tilted.setPosition(300, 400);
  // The square turns about its lower left corner, so its middle comes to x 300 + 42. The point
  // (305, 435) is covered by the sprite and lies in the upright box round the turned clip, but not
  // in the clip itself; clipping by that box would paint it red.
  sprite(tilted, "#red.png", {30, 30}, 20);
  cases.push_back({"in a turned clip", {342, 400}, 0xff0000});
  cases.push_back({"at the corner of a turned clip", {305, 435}, 0x204060});

  auto& holes = scene->add<ClipHoles>();
  auto& dark = holes.add<ColorLayer>(Color::hex(0x000000));
  dark.setSize({200, 100});
  dark.setPosition(500, 400);
  sprite(holes.stencil(), "#red.png", {550, 450}, 5);
  sprite(holes.stencil(), "#red.png", {650, 450}, 5).setOpacity(100);  // below the threshold
  cases.push_back({"round the hole", {510, 410}, 0x000000});
  cases.push_back({"in the hole", {550, 450}, 0x204060});
  cases.push_back({"no hole", {650, 450}, 0x000000});

  // Red covers x 800 to 900 and blue 850 to 950. At 875 the half-seen group must give blue over
  // ground, 0x1020b0; fading each rectangle by itself would let red through there.
  scene->add<Faded>().setPosition(800, 400);
  cases.push_back({"a group's lower part", {825, 425}, 0x902030});
  cases.push_back({"doesn't show through the upper", {875, 425}, 0x1020b0});
  cases.push_back({"beside a group", {960, 425}, 0x204060});

  auto& first = sprite(*scene, "#red.png", {100, 200});
  auto& second = sprite(*scene, "#red.png", {200, 200});
  // A third of a turn takes red to green, and a third the other way takes it to blue. Two
  // neighbours with the same frame must each keep their own effect.
  first.setEffect(Effect::hue(float(2 * M_PI / 3)));
  second.setEffect(Effect::hue(float(-2 * M_PI / 3)));
  cases.push_back({"one hue", {100, 200}, 0x00ff00});
  cases.push_back({"another hue", {200, 200}, 0x0000ff});

  const Pixels image = shoot(*renderer, *scene);
  for (const Case& c : cases) {
    const uint32_t color = colorAt(image, c.at);
    // Each colour part is compared by itself, with 3 steps of 255 allowed for rounding.
    for (const int shift : {0, 8, 16})
      EXPECT_NEAR(color >> shift & 255, c.color >> shift & 255, 3) << c.what << std::hex << " " << color;
  }
}

TEST_F(Draw, OnlyAPictureStaysOfWhatFadesAway) {
  const auto renderer = makeRenderer(RenderMode::Memory);
  director().setInterval(1.0 / 60);
  director().replace(Node::make<Scene>());
  director().frame();
  Scene& scene = *director().running();
  const auto field = [&](Node& parent, uint32_t color, Vec2 at) -> Node& {
    auto& made = parent.add<ColorLayer>(Color::hex(color));
    made.setSize({100, 100});
    made.setPosition(at);
    return made;
  };
  field(scene, 0x0000ff, {100, 100});
  Node& window = field(scene, 0xff0000, {100, 100});
  field(window, 0x00ff00, {0, 0}).setSize({50, 100});
  int heard = 0;
  // No frame runs between this line and fadeAway(), so any call counted later would come from a
  // window that should be gone.
  window.every(0, [&] { ++heard; });
  const Weak<Node> weak(window);
  field(scene, 0xffffff, {150, 150});  // lies above it, and goes on to
  const auto seen = [&](Vec2 at) { return colorAt(shoot(*renderer, scene), at); };
  // The node itself goes at once, which the weak reference shows; what fades from here on is a
  // picture of it and its children, in its old place below the white field.
  window.fadeAway(0.2);
  EXPECT_FALSE(weak);
  EXPECT_EQ(seen({110, 110}), 0x00ff00u);
  EXPECT_EQ(seen({190, 190}), 0xffffffu);
  // Three frames are 0.05 s of the 0.2, so the green has lost about a quarter and some blue shows.
  // Red would appear here if window and child faded separately.
  for (int i = 0; i < 3; ++i) director().frame();
  const uint32_t half = seen({110, 110});
  EXPECT_EQ(half >> 16, 0u) << "no red below the green";
  EXPECT_GT(half & 255, 20u);
  EXPECT_LT(half & 255, 235u);
  // Fifteen frames in all make 0.25 s, past the end of the fade.
  for (int i = 0; i < 12; ++i) director().frame();
  EXPECT_EQ(seen({110, 110}), 0x0000ffu);
  EXPECT_EQ(heard, 0);
  director().clear();
  EXPECT_EQ(director().nodes(), 0);
}

// Frame, opacity and blending change from sprite to sprite, but all are cut from fields.png; none
// of these changes may start a new batch.
TEST_F(Draw, NeighboursOfOneSheetAreOneBatch) {
  const auto renderer = makeRenderer(RenderMode::Memory);
  pictures().loadSheet("fields.plist");
  const auto scene = Node::make<Layer>();
  for (int i = 0; i < 10000; ++i) {
    auto& sprite = scene->add<Sprite>(i % 2 ? "#red.png" : "#green.png");
    sprite.setPosition(float(i % 1280), float(i / 20));
    sprite.setOpacity(i % 256);
    if (i % 3 == 0) sprite.setBlend(Blend::Additive);
  }
  shoot(*renderer, *scene);
  EXPECT_EQ(renderer->statistics().batches, 1);
}

TEST_F(Draw, MissingPicturesLeaveWhatIsThere) {
  ASSERT_TRUE(pictures().loadSheet("fields.plist"));
  Sprite sprite("#red.png");
  EXPECT_FALSE(sprite.setPicture("#nothing.png"));
  EXPECT_FALSE(sprite.setPicture("nothing.png"));
  EXPECT_FALSE(sprite.setPicture("#outside.png"));
  EXPECT_EQ(sprite.size(), (Size{8, 8}));
  EXPECT_TRUE(sprite.setPicture("fields.jpg"));  // the .png of the same name stands in
  EXPECT_EQ(sprite.size(), (Size{32, 8}));
  // The sprite still shows this picture, and dropping it from the store must not take its frame
  // away.
  pictures().dropPicture("fields.png");
  EXPECT_TRUE(sprite.frame());
}

TEST_F(Draw, EachLoadReportsOnce) {
  write("broken.png", "no picture");
  write("broken.plist", "{\"picture\": \"fields.png\", \"frames\": {");
  const std::vector<std::pair<std::string, bool>> list = {{"fields.png", true},   {"missing.png", false},
                                                          {"broken.png", false},  {"fields.png", true},
                                                          {"fields.plist", true}, {"broken.plist", false}};
  std::map<std::string, int> reports;
  int all = 0, wrong = 0, unheard = 0;
  for (int round = 0; round < 2; ++round) {  // the second finds some of them there already
    for (const auto& [name, good] : list)
      pictures().load(name, kForever, [&, good = good](const std::string& told, bool found) {
        ++all, ++reports[told];
        if (found != good) ++wrong;
      });
    // The owner goes before a frame has run, so this load must never be heard, though the same
    // picture is reported to the others.
    auto gone = std::make_unique<Token>();
    pictures().load("fields.png", *gone, [&](const std::string&, bool) { ++unheard; });
    gone.reset();
    // No report may come from inside load() itself, not even in the second round, when a picture
    // may be there already.
    EXPECT_EQ(all, round * 6);
    for (int i = 0; i < 500 && all < (round + 1) * 6; ++i) {
      director().frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    // One more frame gives a surplus report the chance to show up in the counts.
    director().frame();
  }
  EXPECT_EQ(all, 12);
  EXPECT_EQ(reports["fields.png"], 4);
  EXPECT_EQ(wrong, 0);
  EXPECT_EQ(unheard, 0);
}

TEST_F(Draw, LabelsKnowTheirSizeAtOnce) {
  const float line = Label("江", 20).height();
  struct Case {
    const char* text;
    float width;
    int lines;
  };
  // At size 20 each of these characters is 20 wide, so four need 80 and break into two lines at
  // 40. A box of 5 still gets one character a line, an empty text counts as one line, and the lone
  // byte at the end of one text is a character cut short, which must not add a line.
  for (const Case& c : {Case{"江湖夜雨", 0, 1}, Case{"江湖夜雨", 40, 2}, Case{"江湖夜雨", 20, 4},
                        Case{"江湖夜雨", 5, 4}, Case{"江\n湖", 0, 2}, Case{"江湖夜雨\xe5", 0, 1},
                        Case{"江湖夜。雨", 60, 2}, Case{"", 0, 1}, Case{"mmmm", 10, 4}}) {
    Label label(c.text, 20);
    label.setBox(c.width);
    EXPECT_EQ(label.lineCount(), c.lines) << c.text << c.width;
    EXPECT_FLOAT_EQ(label.height(), line * float(c.lines)) << c.text;
    if (c.width > 0) {
      EXPECT_EQ(label.width(), c.width);
    }
  }
  Label label("江湖夜雨", 20);
  EXPECT_EQ(label.width(), 80);
  // Spacing counts between characters only: three gaps of -3 take 80 to 71. The outline adds
  // nothing to the width.
  label.setSpacing(-3);
  EXPECT_EQ(label.width(), 71);
  label.setOutline(5);
  EXPECT_EQ(label.width(), 71);
  label.setSpacing(0);
  // The limit is above the natural 80, so it must not widen the label.
  label.setMaxWidth(200);
  EXPECT_EQ(label.width(), 80);
  // With a height given as well, the text stays on one line, though a width of 40 alone would
  // break it in two.
  label.setBox(40, label.height());
  EXPECT_EQ(label.lineCount(), 1);
  EXPECT_EQ(label.naturalSize().width, 80);
}

// Damaged files are found out or draw something odd; they never end the program.
TEST_F(Draw, DamagedFiles) {
  const auto renderer = makeRenderer(RenderMode::Memory);
  write("dust.plist",
        R"({"picture": "fields.png", "rate": 500, "life": 0.2, "startColor": "#ff8800", "spin": 90})");
  write("digits.fnt",
        "common lineHeight=20 base=16\npage id=0 file=\"fields.png\"\nchar id=49 x=0 y=0 width=8 height=8 "
        "xoffset=1 yoffset=2 xadvance=9 page=0\nkerning first=49 second=49 amount=-2\n");
  const std::vector<std::string> names = {"fields.png", "fields.plist", "dust.plist", "digits.fnt"};
  std::map<std::string, std::string> good;
  for (const auto& name : names) good[name] = read(name);
  // A fixed seed makes the same damage on each run.
  Random chance(7);
  for (int round = 0; round < 300; ++round) {
    const std::string& name = names[size_t(round) % names.size()];
    std::string bad = good[name];
    // Changes one to six bytes; three times in ten the file is then also cut, possibly down to
    // nothing.
    for (int64_t i = chance.whole(1, 6); i > 0; --i)
      bad[size_t(chance.whole(0, int64_t(bad.size()) - 1))] = char(chance.bits());
    if (chance.real() < 0.3) bad.resize(size_t(chance.whole(0, int64_t(bad.size()))));
    write(name, bad);
    const std::string font = "digits" + std::to_string(round) + ".fnt";  // fonts are kept by name
    write(font, read("digits.fnt"));
    const auto scene = Node::make<Layer>();
    pictures().loadSheet("fields.plist");
    for (const char* picture : {"#red.png", "#turned.png", "#trimmed.png", "fields.png"})
      scene->add<Sprite>(picture);
    scene->add<BitmapLabel>("111", font);
    auto& dust = scene->add<Particles>("dust.plist");
    // Half a second in steps of 0.1, longer than the life of 0.2, so that particles end as well as
    // begin.
    for (int i = 0; i < 5; ++i) dust.motion(0.1);
    scene->drawTree(renderer->begin());
    renderer->end();
    // Restored, so that only one of the four files is damaged in a round; the drops below make the
    // next round read from disk again.
    write(name, good[name]);
    pictures().dropSheet("fields.plist");
    pictures().dropPicture("fields.png");
  }
}
