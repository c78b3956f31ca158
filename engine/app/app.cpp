/*
 * Sets up a game from its options and runs it until the director or a play ends it. The
 * constructor prepares clock, dice, files and renderer; run() then chooses between a loop paced by
 * real time, which draws, and one that steps without a pause or a drawing. Both go through
 * Impl::step(), where the play acts first, then clock, sound and director move on by one interval.
 * Faults in options or script are kept until run(), which prints them and gives 1.
 */
#include "engine/app/app.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <thread>

#include "engine/app/play.h"
#include "engine/app/window.h"
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/draw/label.h"
#include "engine/scene/director.h"
#include "engine/sound/audio.h"
#include "engine/system/files.h"
#include "engine/system/store.h"

namespace engine {
namespace {

constexpr int kMostSteps = 6;     // logic frames before a drawing; what is due beyond is dropped
constexpr double kEarly = 0.002;  // the screen's beat is never quite even
constexpr size_t kLongestReport = 64 << 10;

std::string dataFolder(const std::string& program) {
  const char* data = std::getenv("XDG_DATA_HOME");
  const char* home = std::getenv("HOME");
  const std::string all = data && *data ? data : std::string(home ? home : ".") + "/.local/share";
  return all + "/" + program;
}

// Rewrites the whole log to add one line and keeps its last 64 KiB. The cut goes by bytes, so the
// oldest line may lack its beginning.
void reportError(const std::string& text) {
  std::string all = files().readWritable("errors.log") + numberText(clock().now()) + " " + text + "\n";
  if (all.size() > kLongestReport) all.erase(0, all.size() - kLongestReport);
  files().write("errors.log", all);
}

}  // namespace

AppOptions AppOptions::parse(int argc, char** argv, std::vector<std::string>& rest) {
  AppOptions o;
  bool told = false;
  const std::pair<const char*, RenderMode> modes[] = {
      {"--window", RenderMode::Window}, {"--memory", RenderMode::Memory}, {"--blind", RenderMode::Blind}};
  std::string seed;
  const std::pair<const char*, std::string*> values[] = {{"--script", &o.script},
                                                         {"--seed", &seed},
                                                         {"--data", &o.writable},
                                                         {"--res", &o.resources},
                                                         {"--shots", &o.pictures}};
  for (int i = 1; i < argc; ++i) {
    const std::string word = argv[i];
    const auto named = [&](const auto& entry) { return word == entry.first; };
    if (const auto mode = std::find_if(std::begin(modes), std::end(modes), named); mode != std::end(modes)) {
      o.mode = mode->second, told = true;
    } else if (const auto value = std::find_if(std::begin(values), std::end(values), named);
               value != std::end(values)) {
      if (i + 1 == argc)
        o.fault = word + " needs a value";
      else
        *value->second = argv[++i];
    } else if (word == "--stats") {
      o.statistics = true;
    } else {
      rest.push_back(word);
    }
  }
  // Read after the loop, so the last --seed counts. strtoull stops at the first character that is
  // no digit: 12x leaves end at x, which is a fault.
  if (!seed.empty()) {
    char* end = nullptr;
    o.seed = std::strtoull(seed.c_str(), &end, 10);
    if (*end) o.fault = "--seed needs a number";
  }
  // Decided after all words are read, so --window wins whether it comes before or after --script.
  if (!o.script.empty() && !told) o.mode = RenderMode::Memory;
  return o;
}

struct App::Impl {
  AppOptions options;
  std::unique_ptr<Renderer> renderer;
  std::unique_ptr<Window> window;
  std::unique_ptr<Play> play;
  New<Label> statistics;
  std::string ownFolder;
  int drawn = 0;
  double drawnSince = 0;

  bool isScripted() const { return !options.script.empty(); }

  // One logic frame. False when a play is over.
  bool step() {
    const double interval = director().interval();
    // The play goes before the director, so its touches and keys are there for this very frame.
    if (play && !play->step(interval)) return false;
    clock().advance(interval);  // in scripted runs; otherwise time goes by itself
    audio().update(interval);
    director().frame();
    return true;
  }

  void draw() {
    Canvas& canvas = renderer->begin();
    director().draw(canvas);
    if (statistics) {
      // Drawing the scene may leave a transform, tint or effect behind, which would move or colour
      // the label.
      canvas.toWorld = {};
      canvas.tint = {};
      canvas.effect = nullptr;
      statistics->drawTree(canvas);
    }
    renderer->end();
    if (!options.statistics) return;
    ++drawn;
    const double now = clock().monotonic();
    if (now - drawnSince < 0.5) return;
    const DrawStatistics s = renderer->statistics();
    char text[80];
    std::snprintf(text, sizeof text, "%.0f fps  %d batches  %d nodes", drawn / (now - drawnSince), s.batches,
                  director().nodes());
    if (!statistics) statistics = Node::make<Label>("", 18.0f);
    statistics->setAnchor(0, 0);
    statistics->setPosition(8, 8);
    statistics->setText(text);
    drawn = 0, drawnSince = now;
  }

  // As time goes by: in a window, or where somebody looks at the pictures.
  void runEvenly() {
    // The game's own clock may be set by hand, and a machine that slept has no frames to catch up with.
    using Watch = std::chrono::steady_clock;
    auto last = Watch::now();
    double due = 0;
    while (!director().hasEnded()) {
      if (window) window->poll();
      const auto now = Watch::now();
      due += std::chrono::duration<double>(now - last).count();
      last = now;
      int steps = 0;
      // With an interval of 0.0167 s a beat after 0.0160 s is enough, as the threshold is 0.0147.
      // That leaves due at -0.0007, so the time taken early is paid back by the next frame.
      for (; steps < kMostSteps && due >= director().interval() - kEarly && !director().hasEnded(); ++steps) {
        due -= director().interval();
        if (!step()) return;
      }
      // After a halt of one second six steps run and the rest is dropped. A negative rest stays,
      // as it is time already used.
      if (steps == kMostSteps) due = std::min(due, 0.0);
      // Without a step there is nothing new to draw. With 0.004 s due of 0.0167 the sleep lasts
      // 0.0107 s, up to the moment the next step is allowed.
      if (steps && !(window && window->isMinimised()))
        draw();
      else
        std::this_thread::sleep_for(std::chrono::duration<double>(director().interval() - kEarly - due));
    }
  }
};

App::App(AppOptions given) : impl_(std::make_unique<Impl>()) {
  Impl& app = *impl_;
  app.options = std::move(given);
  AppOptions& o = app.options;
  if (app.isScripted()) {
    clock().setByHand(localTime({2026, 1, 1, 10}));
    if (o.writable.empty()) {
      std::string folder = (std::filesystem::temp_directory_path() / "play-XXXXXX").string();
      // mkdtemp replaces the six X in place. If it fails, ownFolder stays empty and the user's
      // data folder is taken below.
      if (mkdtemp(folder.data())) o.writable = app.ownFolder = folder;
    }
  }
  if (o.writable.empty()) o.writable = dataFolder(o.name);
  uint64_t seed = o.seed ? o.seed : 1;
  if (!o.seed && !app.isScripted()) std::memcpy(&seed, secureBytes(sizeof seed).data(), sizeof seed);
  dice().reseed(seed);
  files().setSearchPath({o.resources});
  files().setWritable(o.writable);
  director().onError = reportError;

  app.renderer = makeRenderer(o.mode, o.title);
  // Asks the renderer for its mode, not the options, since the two can differ; run() reports a
  // window that was wanted and isn't there.
  if (app.renderer->mode() == RenderMode::Window)
    app.window = std::make_unique<Window>(*app.renderer, o.icon);
  // Comes after clock and dice are set, because the play's constructor may set both again from the
  // lines at its start.
  if (app.isScripted()) app.play = std::make_unique<Play>(o.script, *app.renderer, o.pictures);
}

App::~App() {
  // Scene and label go while the renderer still exists: impl_ is destroyed only after this body.
  director().clear();
  impl_->statistics.reset();
  audio().stopAll();
  std::error_code error;
  if (!impl_->ownFolder.empty()) std::filesystem::remove_all(impl_->ownFolder, error);
}

Renderer& App::renderer() { return *impl_->renderer; }
const AppOptions& App::options() const { return impl_->options; }

int App::run() {
  Impl& app = *impl_;
  if (!app.options.fault.empty()) {
    std::fprintf(stderr, "%s\n", app.options.fault.c_str());
    return 1;
  }
  if (app.options.mode == RenderMode::Window && !app.window) {
    std::fprintf(stderr,
                 "No window can be opened here. Without a display only plays can run: --script FILE\n");
    return 1;
  }
  if (app.play && app.play->failed()) {
    std::fprintf(stderr, "%s\n", app.play->message().c_str());
    return 1;
  }
  // A play without a window takes the other loop, even in memory: its pictures are drawn by the
  // play itself.
  if (app.window || (!app.play && app.options.mode == RenderMode::Memory))
    app.runEvenly();
  else
    while (!director().hasEnded() && app.step()) {
    }

  // Before the flush, so that what the handler changes in the store is written too.
  if (director().onEnd) director().guarded(director().onEnd);
  store().flush();
  if (!app.play) return 0;
  // Steps left over when the game ends count as a failure, which stopped() notes before the
  // message is printed.
  if (!app.play->isOver() && !app.play->failed()) app.play->stopped();
  std::fprintf(app.play->failed() ? stderr : stdout, "%s\n", app.play->message().c_str());
  return app.play->failed();
}

}  // namespace engine
