#include "engine/scene/director.h"

#include <algorithm>
#include <mutex>
#include <optional>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/draw/canvas.h"
#include "engine/input/input.h"
#include "engine/scene/loop.h"
#include "engine/system/store.h"

namespace engine {
namespace {

constexpr double kLongestCover = 4, kLongestEnd = 3;

void shade(Canvas& canvas, float alpha) {
  const uint8_t a = uint8_t(std::clamp(alpha, 0.0f, 1.0f) * 255);
  const float w = kScreen.width, h = kScreen.height;
  const Vertex corners[4] = {
      {0, 0, 0, 0, 0, 0, 0, a}, {w, 0, 0, 0, 0, 0, 0, a}, {0, h, 0, 0, 0, 0, 0, a}, {w, h, 0, 0, 0, 0, 0, a}};
  canvas.toWorld = {};
  canvas.tint = {};
  canvas.blend = Blend::Normal;
  canvas.effect = nullptr;
  canvas.quad(nullptr, corners);
}

void drawRoot(Canvas& canvas, Node& root) {
  canvas.toWorld = {};
  canvas.tint = {};
  canvas.effect = nullptr;
  root.drawTree(canvas);
}

}  // namespace

struct Director::State {
  New<Scene> scene, next;
  // A change that takes its time: the old scene goes on until its end.
  New<Scene> leaving;
  New<Node> cover;
  bool fades = false;
  double elapsed = 0, length = 0, nextFade = 0;
  bool moving = false;

  std::optional<double> endAsked;  // when
  double interval = 0.05;
  bool ended = false;
  bool away = false, behind = false;  // the player; another window
  Input input;

  std::mutex mutex;
  std::vector<std::function<void()>> posted;
  struct Stage {
    std::function<void(double)> step;
    std::function<void()> deliver;
  };
  std::vector<Stage> stages;
  std::vector<std::pair<Owner, std::function<void()>>> afterMotion;

  std::vector<std::function<void()>> takePosted() {
    std::lock_guard lock(mutex);
    return std::exchange(posted, {});
  }

  static void bury(New<Node> root) {
    if (!root) return;
    safely([&] { root->exitTree(); });
    root->bury();
    loop().graveyard.push_back(std::move(root));
  }
};

Director::Director() : state_(std::make_unique<State>()) {}
Director::~Director() = default;

Director& director() {
  static Director* director = new Director;  // outlives whatever a static object may still hold
  return *director;
}

void Director::replace(New<Scene> scene, double fade) {
  if (!scene) return;
  if (isChanging()) {
    logWarning("scene change refused: another one is under way");
    return;
  }
  state_->next = std::move(scene);
  state_->nextFade = fade > 0 ? fade : 0;
  state_->fades = true;
}

void Director::replace(New<Scene> scene, New<Node> cover, double coverSeconds) {
  if (!scene || isChanging()) return replace(std::move(scene));
  replace(std::move(scene), cover ? std::min(coverSeconds, kLongestCover) : 0);
  state_->fades = false;
  state_->cover = std::move(cover);
}

Scene* Director::running() const { return state_->scene.get(); }
bool Director::isChanging() const { return state_->next || state_->moving; }

void Director::end() {
  State& s = *state_;
  if (!s.endAsked && mayEnd) {
    s.endAsked = clock().monotonic();
    bool now = true;
    safely([&] { now = mayEnd(); });
    if (!now) return;
  }
  s.ended = true;
}

bool Director::hasEnded() const {
  const State& s = *state_;
  return s.ended || (s.endAsked && clock().monotonic() - *s.endAsked >= kLongestEnd);
}

double Director::interval() const { return state_->interval; }
void Director::setInterval(double seconds) {
  if (seconds > 0) state_->interval = seconds;
}
uint64_t Director::frames() const { return loop().frame; }
int Director::nodes() const { return loop().nodes; }

// At the end of a frame. Without a fade: old exit, new enter, finished. With one: new enter, both run, old
// exit, finished.
void Director::change() {
  State& s = *state_;
  if (s.next) {
    s.input.leaveScene();
    s.length = s.nextFade;
    s.elapsed = 0;
    if (s.length > 0) {
      s.moving = true;
      if (s.scene) safely([&] { s.scene->onLeaving(); });
      s.leaving = std::move(s.scene);
      s.scene = std::move(s.next);
      safely([&] { s.scene->enterTree(); });
      if (s.cover) safely([&] { s.cover->enterTree(), s.cover->finishTransition(); });
      return;
    }
    if (s.scene) {
      // It stays the running one in its exit hooks.
      safely([&] { s.scene->exitTree(); });
      State::bury(std::move(s.scene));
      setTimeScale(1);
    }
    s.cover.reset();
    s.scene = std::move(s.next);
    safely([&] { s.scene->enterTree(); });
    safely([&] { s.scene->finishTransition(); });
    return;
  }
  if (!s.moving) return;
  s.elapsed += s.interval;
  if (s.elapsed < s.length - kRounding) return;
  if (s.leaving) {
    State::bury(std::move(s.leaving));
    setTimeScale(1);
  }
  State::bury(std::move(s.cover));
  s.moving = false;
  safely([&] { s.scene->finishTransition(); });
}

void Director::frame() {
  State& s = *state_;
  Loop& l = loop();
  l.onError = onError;
  ++l.frame;
  l.actions.join();
  l.timers.join();
  const double seconds = s.interval * timeScale();

  for (const auto& f : s.takePosted()) safely(f);
  s.input.process([this] { return isChanging() ? nullptr : running(); });
  l.actions.tick(seconds, l.frame);
  l.timers.updates(seconds, l.frame, s.scene.get());
  l.timers.tick(seconds, l.frame);

  l.timers.motion(seconds, l.frame);
  for (size_t i = 0; i < s.stages.size(); ++i) safely([&] { s.stages[i].step(seconds); });
  for (size_t i = 0; i < s.stages.size(); ++i)
    if (s.stages[i].deliver) safely([&] { s.stages[i].deliver(); });
  const auto told = std::move(s.afterMotion);
  s.afterMotion.clear();
  for (const auto& [owner, f] : told)
    if (owner.alive()) safely(f);

  change();
  l.free();
  store().flushWhenDue();
}

void Director::draw(Canvas& canvas) {
  State& s = *state_;
  const float t = s.moving ? float(s.elapsed / s.length) : 1;
  Scene* shown = s.moving && t < 0.5f ? s.leaving.get() : s.scene.get();
  if (shown) drawRoot(canvas, *shown);
  if (!s.moving) return;
  if (s.fades) shade(canvas, t < 0.5f ? 2 * t : 2 - 2 * t);
  if (s.cover) drawRoot(canvas, *s.cover);
}

void Director::post(std::function<void()> f) {
  std::lock_guard lock(state_->mutex);
  state_->posted.push_back(std::move(f));
}

void Director::guarded(const std::function<void()>& f) { safely(f); }

void Director::addStage(std::function<void(double)> step, std::function<void()> deliver) {
  state_->stages.push_back({std::move(step), std::move(deliver)});
}

void Director::afterMotion(Owner owner, std::function<void()> f) {
  state_->afterMotion.emplace_back(std::move(owner), std::move(f));
}

void Director::touch(Phase phase, int finger, Vec2 point) {
  point = {std::clamp(point.x, 0.0f, kScreen.width), std::clamp(point.y, 0.0f, kScreen.height)};
  state_->input.touch(phase, finger, point);
}
void Director::key(const std::string& name, bool down) { state_->input.key(name, down); }
const std::vector<std::string>& Director::keysDown() const { return state_->input.keysDown(); }
void Director::type(std::string_view text) { state_->input.type(text); }
void Director::cancelInput() { state_->input.cancel(); }
std::vector<Node*> Director::touched(Vec2 point) const {
  return running() ? Input::under(*running(), point) : std::vector<Node*>();
}
bool Director::takesTouch(Vec2 point) const { return !running() || state_->input.takes(*running(), point); }
void Director::skipSecondClick() { state_->input.skipSecondClick(); }
void Director::takeKeyboard(Node& field, TextInput input) {
  state_->input.takeKeyboard(field, std::move(input));
}
void Director::returnKeyboard() { state_->input.returnKeyboard(); }
Node* Director::typing() const { return state_->input.typing(); }

void Director::background(bool entered) {
  post([this, entered] {
    state_->away = entered;
    events().send(entered ? "APP_ENTER_BACKGROUND_EVENT" : "APP_ENTER_FOREGROUND_EVENT");
  });
}
bool Director::isAway() const { return state_->away; }

void Director::behind(bool entered) {
  post([this, entered] {
    state_->behind = entered;
    if (entered) events().send("APP_LOST_FOCUS_EVENT");
  });
}
bool Director::isWatched() const { return !state_->away && !state_->behind; }

void Director::clear() {
  State& s = *state_;
  s.input = {};
  while (s.next || s.leaving || s.scene || s.cover) {  // an exit hook may ask for another scene
    s.next.reset();
    State::bury(std::move(s.leaving));
    State::bury(std::move(s.scene));
    State::bury(std::move(s.cover));
    loop().free();
  }
  s.moving = s.ended = s.away = s.behind = false;
  s.interval = 0.05;
  s.afterMotion.clear();
  s.endAsked.reset();
  s.takePosted();
  setTimeScale(1);
  loop().free();
  loop().timers.stopGlobals();
  loop().actions.join();
  loop().timers.join();
}

}  // namespace engine
