/*
 * Builds artificial loads for single parts of the engine, times them and lists them with the
 * game's own works in one table. Most of them set up a Bench, which owns a renderer, a temporary
 * folder and an empty running scene, fill that scene and pass one frame to median(). The director,
 * the files and the physics world are shared by the whole process, so a work that fills the world
 * clears it before its bodies' owner goes. Checks that a load really did something print to the
 * error output and leave the result alone.
 */
#include "tests/bench/works.h"

#include <GLES3/gl3.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <functional>

#include "engine/draw/canvas.h"
#include "engine/draw/label.h"
#include "engine/draw/pixels.h"
#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "engine/physics/world.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "engine/widget/layout.h"

using namespace engine;

using Watch = std::chrono::steady_clock;

// Returns the middle time and not the mean, so a few rounds held up by the system don't shift it.
// The times must be at least 1, and for an even count the upper of the two middle values is taken:
// index 300 of 600.
double median(const std::function<void()>& work, int warmUp, int times) {
  for (int i = 0; i < warmUp; ++i) work();
  std::vector<double> all;
  for (int i = 0; i < times; ++i) {
    const auto start = Watch::now();
    work();
    all.push_back(std::chrono::duration<double, std::milli>(Watch::now() - start).count());
  }
  // Puts only the wanted element in its sorted place, which is all that is read.
  std::nth_element(all.begin(), all.begin() + times / 2, all.end());
  return all[size_t(times / 2)];
}

namespace {

// A folder of its own with the same data every time, whatever the game's content is.
class Bench {
 public:
  // The order matters: the folder must exist before it is put on the search path, the scene gets a
  // frame before it is asked for as the running one, and sheet() comes last because it writes to
  // the folder and loads from it.
  explicit Bench(RenderMode mode = RenderMode::Memory) : renderer_(makeRenderer(mode)) {
    // mkdtemp replaces the X letters in place, so it needs a string that can be written to.
    std::string name = (std::filesystem::temp_directory_path() / "bench-XXXXXX").string();
    folder_ = mkdtemp(name.data());
    files().setSearchPath({folder_, "build/res"});
    files().setWritable(folder_ + "/own");
    director().setInterval(1.0 / 60);
    director().replace(Node::make<Scene>());
    director().frame();
    scene_ = director().running();
    sheet();
  }
  ~Bench() {
    // The scene goes while the renderer still lives, since members are destroyed only after this
    // body.
    director().clear();
    std::filesystem::remove_all(folder_);
  }

  Scene& scene() { return *scene_; }
  void write(const std::string& name, const std::string& text) {
    std::ofstream(folder_ + "/" + name) << text;
  }
  void draw(bool finish = false) {
    Canvas& canvas = renderer_->begin();
    director().draw(canvas);
    renderer_->end();
    // Only then does a round include the work of the graphics library; without it, just the
    // engine's share is timed.
    if (finish) glFinish();
  }
  // A work that doesn't show what it should is no measure.
  void expect(int quads, int mostBatches) const {
    // These are the figures of the last frame drawn, so call it after draw().
    const DrawStatistics s = renderer_->statistics();
    if (s.quads < quads || s.batches > mostBatches)
      std::fprintf(stderr, "drawn: %d pictures in %d batches\n", s.quads, s.batches);
  }

 private:
  // 64 frames of 16 x 16 in one picture.
  void sheet() {
    Pixels image(128, 128);
    // Every fourth byte is 255, which makes the picture opaque. The others run through i * 7 and
    // wrap at 256: byte 40 gets 280 - 256 = 24.
    for (size_t i = 0; i < image.pixels.size(); ++i) image.pixels[i] = i % 4 == 3 ? 255 : uint8_t(i * 7);
    writePng(folder_ + "/s.png", image);
    std::string frames;
    // Eight frames a row: frame 10 is in column 2 of row 1, at 32, 16.
    for (int i = 0; i < 64; ++i)
      frames += (i ? "," : "") + std::string("\"f") + std::to_string(i) + "\":{\"at\":[" +
                std::to_string(i % 8 * 16) + "," + std::to_string(i / 8 * 16) + ",16,16]}";
    write("s.plist", "{\"picture\":\"s.png\",\"frames\":{" + frames + "}}");
    // The same frames under a second name, which the figures ask for as their atlas.
    write("s.atlas", "{\"picture\":\"s.png\",\"frames\":{" + frames + "}}");
    pictures().loadSheet("s.plist");
  }

  std::unique_ptr<Renderer> renderer_;
  std::string folder_;
  Scene* scene_ = nullptr;
};

// Any count can be drawn from the 64 frames, as the numbers wrap: 70 gives "#f6".
std::string frameName(int i) { return "#f" + std::to_string(i % 64); }

// --- the works ---

double sprites(bool finish) {
  Bench bench;
  std::vector<Sprite*> all;
  // All ten thousand use one sheet, which is why they are expected in a single batch below.
  for (int i = 0; i < 10000; ++i) all.push_back(&bench.scene().add<Sprite>(frameName(i)));
  float t = 0;
  bench.scene().onFrame([&](double seconds) {
    t += float(seconds);
    // There are 80 rows of 125. The row comes from a whole division: sprite 130 is in column 5 of
    // row 1, around 60, 18.7. Each one is moved in every frame, so no earlier position can be
    // kept.
    for (size_t i = 0; i < all.size(); ++i)
      all[i]->setPosition(float(i % 125) * 10 + 10 + 10 * std::sin(t),
                          float(i / 125) * 8.7f + 10 + 5 * std::cos(t));
  });
  const double result = median([&] { director().frame(), bench.draw(finish); }, 60, 300);
  bench.expect(10000, 1);
  return result;
}

double tweens() {
  Bench bench(RenderMode::Blind);
  // The moves last 10000 seconds, while the 720 rounds are 12 seconds of game time, so none ends
  // during the measurement.
  for (int i = 0; i < 2000; ++i) bench.scene().add<Node>().run(moveBy(10000, {float(i), 100}));
  return median([] { director().frame(); });
}

// A chain of 20 bones with a picture each, all of them keyed.
void figures(Bench& bench, int count, Node& parent) {
  std::string bones, slots, tracks;
  for (int i = 0; i < 20; ++i) {
    const std::string n = std::to_string(i), comma = i ? "," : "";
    // Bone 0 has no parent. Bones 4, 8, 12 and 16 hang on bone 0 and each other bone on the one
    // before it, so 7 follows 6, 5, 4 and 0.
    bones += comma + "[\"b" + n + "\"," +
             std::to_string(i % 4 ? i - 1
                            : i   ? 0
                                  : -1) +
             "," + std::to_string(i) + ",12,0]";
    slots += comma + "[\"s" + n + "\"," + n + ",\"f" + n + "\"]";
    std::string keys;
    // 31 keys at a rate of 30 fill the one second. The step is about a thirtieth of a full circle,
    // so key 30 meets key 0 and the loop has no jump; adding i shifts each bone's wave.
    for (int k = 0; k <= 30; ++k)
      keys += (k ? "," : "") + std::to_string(int(300 * std::sin(double(k) * 0.2094 + i)));
    tracks += comma + "\"b" + n + "\":{\"r\":[" + keys + "],\"x\":[" + keys + "],\"y\":[" + keys + "]}";
  }
  bench.write("figure.json", "{\"bones\":[" + bones + "],\"slots\":[" + slots +
                                 "],\"animations\":{\"go\":{\"length\":1,\"rate\":30,\"tracks\":{" + tracks +
                                 "}}}}");
  for (int i = 0; i < count; ++i) {
    Figure& f = parent.add<Figure>("figure.json", std::vector<std::string>{"s.atlas"});
    // Twenty figures a row: figure 25 stands at 340, 260.
    f.setPosition(float(i % 20) * 60 + 40, float(i / 20) * 200 + 60);
    if (!f.setAnimation("go", true)) std::fprintf(stderr, "the figure does not move\n");
    // Speeds from 0.8 upwards keep the figures from all being at the same moment of the animation.
    f.setTimeScale(0.8 + i * 0.01);
  }
}

double figuresAlone() {
  Bench bench(RenderMode::Blind);
  figures(bench, 60, bench.scene());
  return median([] { director().frame(); });
}

// Upright boxes side by side on a ground, and areas that pass through them.
struct Crowd {
  std::vector<BodyRef> bodies, areas;
  int told = 0;
  double time = 0;
  // The handlers keep a pointer to this object, so it must not be copied or moved, and the world
  // has to be cleared before it goes.
  explicit Crowd(int boxes, int sensors) {
    bodies.push_back(world().ground({{0, 20}, {4000, 20}}));
    ContactHandler count;
    count.begin = count.end = [this](Contact&, Body*) { ++told; };
    for (int i = 0; i < boxes; ++i) {
      // The boxes are 40 wide and 40 apart, so neighbours touch. With a height of 100 round 70
      // they stand right on the ground at 20.
      bodies.push_back(world().role({60 + float(i) * 40, 70}, {40, 100}));
      bodies.back()->setHandler(count);
    }
    FixtureOptions area;
    area.sensor = true;
    for (int i = 0; i < sensors; ++i) {
      areas.push_back(world().box({float(i) * 12, 70}, {30, 30}, area));
      // A sensor isn't held up by the ground, so with gravity it would fall out of the crowd.
      areas.back()->setGravityScale(0);
    }
  }
  void step() {
    time += 1.0 / 60;
    // Each area swings up to 60 to either side, with a phase of its own, so contacts begin and end
    // all the time. They are moved before the step, which then finds the new contacts.
    for (size_t i = 0; i < areas.size(); ++i)
      areas[i]->setPosition({float(i) * 12 + 60 * float(std::sin(time * 2 + double(i))), 70});
    world().step(1.0 / 60);
  }
};

double physics() {
  Bench bench(RenderMode::Blind);
  Crowd crowd(60, 200);
  const double result = median([&] { crowd.step(); });
  if (!crowd.told) std::fprintf(stderr, "nobody touched anybody\n");
  world().clear();
  return result;
}

double battle() {
  Bench bench;
  Node& stage = bench.scene().add<Layer>();
  figures(bench, 60, stage);
  for (int i = 0; i < 300; ++i) {
    Sprite& s = stage.add<Sprite>(frameName(i));
    s.setPosition(float(i % 40) * 32, float(i / 40) * 80);
    // The two moves cancel out, so the first 200 pictures return to their places each second
    // instead of drifting away. The other 100 stand still.
    if (i < 200) s.run(forever(sequence(moveBy(0.5, {20, 10}), moveBy(0.5, {-20, -10}))));
  }
  for (int i = 0; i < 50; ++i)
    stage.add<Label>("伤害 " + std::to_string(i * 37), 20.0f)
        .setPosition(float(i % 10) * 120, float(i / 10) * 140);
  Crowd crowd(60, 0);
  // The physics runs inside the director's frame, so the one timing covers figures, moves, bodies
  // and drawing.
  bench.scene().onFrame([&](double) { crowd.step(); });
  const double result = median([&] { director().frame(), bench.draw(); });
  // That is 1200 bone pictures, 300 sprites and 200 for the signs of the labels: 1700 in at most
  // 60 batches.
  bench.expect(60 * 20 + 300 + 50 * 4, 60);
  world().clear();
  return result;
}

double layout() {
  Bench bench(RenderMode::Blind);
  std::string nodes = "{\"name\":\"root\",\"type\":\"panel\",\"size\":[1280,720]}";
  for (int i = 1; i < 100; ++i) {
    const std::string place =
        ",\"in\":\"root\",\"at\":[" + std::to_string(i * 12) + "," + std::to_string(i * 7) + "]";
    const std::string name = ",\n{\"name\":\"n" + std::to_string(i) + "\"";
    const char* kinds[] = {R"(,"type":"button","picture":"#f1","pressed":"#f2","text":"确定","font":22)",
                           R"(,"type":"image","picture":"#f3")",
                           R"(,"type":"text","text":"江湖夜雨十年灯","font":20)",
                           R"(,"type":"panel","size":[200,80])"};
    // The kinds take turns after the root: 1 is an image, 2 a text, 3 a panel, 4 a button.
    nodes += name + place + kinds[i % 4] + "}";
  }
  bench.write("l.json", "{\"nodes\":[" + nodes + "]}");
  // Loaded once before the clock runs to see that it works, as the measured rounds ignore the
  // result.
  if (!loadLayout("l.json")) std::fprintf(stderr, "no layout\n");
  return median([] { loadLayout("l.json"); });
}

// What a player waits for: a picture and a text on the screen. Time and memory are taken from outside.
double firstPicture() {
  Bench bench;
  bench.scene().add<Sprite>("map/bg-sky.png").setPosition(640, 360);
  bench.scene().add<Label>("江湖", 60.0f).setPosition(640, 360);
  director().frame();
  // It must finish the drawing, because main() stops its clock when the answer arrives and that
  // answer should mean a visible picture.
  bench.draw(true);
  // The number only tells that the work succeeded; main() puts the time or the peak memory in its
  // place.
  return 0;
}

}  // namespace

const std::vector<Work>& works() {
  // The child finds its work here by name, so names must be unique. main() also treats "start" and
  // "memory" by name, and renaming either would print the 0 of firstPicture().
  static const std::vector<Work> all = {
      {"sprites", "ms", 0.5, "0.98", false, [] { return sprites(false); }},
      {"sprites-drawn", "ms", 7, "8.6", true, [] { return sprites(true); }},
      {"tweens", "ms", 0.08, "0.024 bare loop, 0.48 as nodes", false, tweens},
      {"figures", "ms", 0.12, "0.16", false, figuresAlone},
      {"physics", "ms", 0.5, "0.55", false, physics},
      {"battle", "ms", 1, "-", false, battle},
      {"fighters", "ms", 0.5, "-", false, fighters},
      {"stage", "ms", 1, "-", false, stageLogic},
      {"stage-drawn", "ms", 9, "-", true, stageDrawn},
      {"layout", "ms", 0.2, "-", false, layout},
      {"bag", "ms", 10, "-", true, bagOpens},
      {"bag-scrolls", "ms", 8, "-", true, bagScrolls},
      {"ranking", "ms", 20, "-", false, ranking},
      {"start", "ms", 250, "284", true, firstPicture},
      {"memory", "MB", 120, "132", true, firstPicture},
  };
  return all;
}
