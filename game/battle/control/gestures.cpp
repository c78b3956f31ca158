/*
 * Shows strokes for the finger to copy and afterwards opens a window in which the finger strikes
 * enemies by passing over them. The trial matches each finished stroke against the one shown last,
 * and every success adds a second to the window. The window hangs under the running scene by its
 * name, so a later call finds it and adds enemies to it. It ends by its timer or as soon as the
 * fight is over.
 */
#include "game/battle/control/gestures.h"

#include <cmath>

#include "engine/base/random.h"
#include "engine/draw/label.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "game/ui/colors.h"

namespace game {
using namespace engine;
namespace {

constexpr int kAbove = 100000;
constexpr const char* kWindow = "gesture";
constexpr double kEach = 2, kPass = 0.8, kSlash = 3;
constexpr int kRounds = 3;

}  // namespace

// --- the window

void GestureDetectorLayer::init() {
  setName(kWindow);
  streak_ = &add<Streak>(0.5f, 10.f, 40.f, Color{}, "qte_dot.png");
  // Lifting the finger forgets whom it was on, so a new touch on the same enemy counts as an entry
  // again.
  const auto away = [this](const Touch&) {
    for (Target& target : enemys) target.containsPoint = false;
  };
  listenTouch({.moved = [this](const Touch& touch) { moved(toLocal(touch.point)); },
               .ended = away,
               .cancelled = away});
  setUpdates(true);
}

void GestureDetectorLayer::update(double) {
  if (field().isGameOver()) removeFromParent();
}

void GestureDetectorLayer::moved(Vec2 at) {
  streak_->addPoint(at);
  // The index stays good when the vector grows and moves its elements during a blow; an iterator
  // or a reference would not.
  for (size_t i = 0; i < enemys.size(); ++i) {  // a fall may bring new ones
    CharacterBase* enemy = enemys[i].enemy.get();
    const bool inside = enemy && enemy->getWorldRect().contains(at);
    // The new state is stored before the blow, and only the change from outside to inside strikes.
    // Inside, inside, outside, inside gives two blows.
    if (!std::exchange(enemys[i].containsPoint, inside) && inside) {
      field().combo(0);
      enemy->damage.quickHurt();
    }
  }
}

void addGesture(CharacterBase* enemy, double seconds) {
  Scene* scene = director().running();
  if (!scene) return;
  auto* window = dynamic_cast<GestureDetectorLayer*>(scene->child(kWindow));
  if (!window) {
    window = &scene->addChild(Node::make<GestureDetectorLayer>(), kAbove);
    window->after(seconds, [window] { window->removeFromParent(); });
  }
  if (enemy) return window->addEnemy(*enemy);
  for (CharacterBase* one : enemysOfField())
    if (field().isOnScreen(one->getPosition())) window->addEnemy(*one);
}

// --- the trial

void GestureRecognizer::init() {
  add<ColorLayer>(kJade, 100.0);
  const Value stored = Value::parse(files().read("ges/gesture")).value_or(Value());
  for (const auto& [name, stroke] : stored.entries()) {
    std::vector<Vec2>& line = temp[name];
    for (const Value& point : stroke.items())
      line.push_back({float(point["x"].number()), float(point["y"].number())});
    strokes_.add(name, line);
  }
  listenTouch({.began = [this](const Touch&) { return points.clear(), true; },
               .moved =
                   [this](const Touch& touch) {
                     const Vec2 at = toLocal(touch.point);
                     points.push_back({std::round(at.x), std::round(at.y)});
                     dot(points.back(), delay(0.5));
                   },
               .ended = [this](const Touch&) { judge(); }});
}

void GestureRecognizer::onEnter() {
  keys = getKey();
  // Without a readable stroke file there are no keys, and the trial goes without opening the
  // window.
  if (keys.empty()) return run(removeSelf()), void();  // nothing to copy
  showNext();
  // Strokes appear at 0, 2 and 4 seconds, and the trial ends at 6. With two successes the window
  // then lasts 3 + 2 = 5 seconds.
  run(sequence(repeat(kRounds - 1, sequence(delay(kEach), call([this] { showNext(); }))), delay(kEach),
               call([this] {
                 addGesture(nullptr, kSlash + success);
                 removeFromParent();
               })));
}

// Three that follow each other, from a place that chance gives.
std::vector<std::string> GestureRecognizer::getKey() const {
  std::vector<std::string> names, chosen;
  for (const auto& [name, stroke] : temp) names.push_back(name);
  if (names.empty()) return names;
  const size_t first = size_t(dice().whole(0, int64_t(names.size()) - 1));
  // The remainder wraps round the end: of five names, starting at index 4, it takes 4, 0 and 1.
  // With fewer than three names some repeat.
  for (size_t i = 0; i < kRounds; ++i) chosen.push_back(names[(first + i) % names.size()]);
  return chosen;
}

// It draws itself, in the order in which it is to be drawn.
void GestureRecognizer::showNext() {
  double wait = 0;
  // The index moves on at once, which is why judge() looks one back. Dots start 0.01 seconds
  // apart, so the fiftieth begins to appear after half a second; until its turn each is
  // transparent.
  for (const Vec2 at : temp.at(keys[currentKeyIndex++]))
    dot(at, sequence(delay(wait += 0.01), fadeIn(0.1), delay(1))).setOpacity(0);
}

Sprite& GestureRecognizer::dot(Vec2 at, Action life) {
  Sprite& made = add<Sprite>("qte_dot.png");
  made.setPosition(at);
  made.setScale(0.5f);
  made.run(sequence(std::move(life), removeSelf()));
  return made;
}

void GestureRecognizer::judge() {
  // Nothing has been shown yet, and the index below would run under zero.
  if (currentKeyIndex == 0) return;
  const auto [name, score] = strokes_.match(points);
  const bool right = name == keys[currentKeyIndex - 1] && score > kPass;
  if (right) ++success;
  bossQTEPrompt(right ? "success" : "fail");
}

void GestureRecognizer::bossQTEPrompt(std::string_view text) {
  Label& label = addChild(make<Label>(text, 100.f, "fonts/zur-zhongwen-max.ttf"), 1);
  label.setPosition(width() / 2, height() / 2);
  label.setOutline(5, {0, 0, 0, 178});
  label.setSpacing(-10);
  label.setScale(2);
  label.run(sequence(moveBy(0.3, {0, 100}), delay(1), removeSelf()));
}

}  // namespace game
