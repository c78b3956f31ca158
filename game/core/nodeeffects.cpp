/*
 * Puts looks on nodes and builds their movements from the engine's actions. The simple effects
 * pass through show, which skips missing and invisible nodes, and the cascades apply them node by
 * node through onEach. Functions that return an Action start nothing until the caller runs it;
 * those that take a node act on it directly. The box prompt is a pair that shares the node's
 * userData.
 */
#include "game/core/nodeeffects.h"

#include "engine/base/random.h"
#include "engine/draw/clip.h"
#include "engine/scene/director.h"

namespace game::Util {
using namespace engine;
namespace {

void show(Node* node, const Effect& effect) {
  if (node && node->isVisible()) node->setEffect(effect);
}

void show(Node* node, Effect::Kind kind) {
  // Begins with a default Effect, not with the node's present one, so no values of an earlier look
  // are passed on.
  Effect effect;
  effect.kind = kind;
  show(node, effect);
}

void onEach(Node* node, const Filter& filter, const std::function<void(Node&)>& f) {
  if (!node) return;
  node->walk([&](Node& n) {
    // The test for an empty filter must come first, since calling an empty std::function throws.
    if (!filter || !filter(n)) f(n);
  });
}

constexpr int kBoxPrompt = 0x80;  // marks the action, so that others on the node go on

}  // namespace

void graySprite(Node* node) { show(node, Effect::Kind::Grey); }
void bloomEffect(Node* node) { show(node, Effect::Kind::Bloom); }
void frozenShader(Node* node) { show(node, Effect::Kind::Ice); }
void fireShader(Node* node) { show(node, Effect::Kind::Fire); }
void eleShader(Node* node) { show(node, Effect::Kind::Electric); }

void outLight(Node* node, const OutLight& args) {
  Effect effect;
  effect.kind = Effect::Kind::Outline;
  effect.color = args.u_outlineColor;
  effect.threshold = args.u_threshold;
  effect.radius = args.u_radius;
  show(node, effect);
}

void changeSpriteHue(Node* node, const Hue& args) {
  if (!node) return;
  Effect effect;
  effect.kind = Effect::Kind::Hue;
  effect.angle = args.angle;
  effect.alphaFactor = args.alpha;
  effect.mask = args.mask;
  node->setEffect(effect);
}

// 3.3 radians are about 189 degrees, 4.4 about 252. Fire, like any other number, gets 0 and leaves
// the ink red.
float elementHue(int element) { return element == 1 ? 3.3f : element == 3 ? 4.4f : 0; }

void removeShader(Node* node) {
  // A node that is hidden at this moment keeps its effect, in unGrayCascade too.
  if (node && node->isVisible()) node->clearEffect();
}

void grayCascade(Node* node, const Filter& filter) {
  onEach(node, filter, [](Node& n) { graySprite(&n); });
}

void unGrayCascade(Node* node, const Filter& filter) {
  onEach(node, filter, [](Node& n) { removeShader(&n); });
}

void fadeInAll(Node& node, double seconds) { node.run(fadeIn(seconds)); }
void fadeOutAll(Node& node, double seconds) { node.run(fadeOut(seconds)); }

Action fadeInCascade(double seconds) { return fadeDescendants(seconds, 255); }
Action fadeOutCascade(double seconds) { return fadeDescendants(seconds, 0); }

void fadeInCascade1(Node& node, double seconds) {
  node.walk([&](Node& n) { n.run(fadeIn(seconds)); });
}

void fadeOutCascade1(Node& node, double seconds) {
  node.walk([&](Node& n) { n.run(fadeOut(seconds)); });
}

void setColorCascade(Node& node, Color color) {
  node.setColor(color);
  for (Node* child : node.children()) child->setColor(color);
}

New<Node> getBlurSpriteByNodes(const std::vector<Node*>& nodes) {
  // Without nodes the result is null, which the caller has to expect.
  return nodes.empty() ? nullptr : blurredSnapshot(nodes, 3);
}

void blurAction(Node& sprite, double seconds, float from, float to, std::function<void()> onFinished) {
  const Action blur = tween(seconds, [from, to](Node& node, float t) {
    // Starts from the node's present effect, so its other values survive. From 4 to 0, t = 0.5
    // gives 4 + (0 - 4) * 0.5 = 2.
    Effect effect = node.effect();
    effect.kind = Effect::Kind::Blur;
    effect.horizontal = effect.vertical = from + (to - from) * t;
    node.setEffect(effect);
  });
  sprite.run(onFinished ? sequence(blur, call(std::move(onFinished))) : blur);
}

Action toAndFro(Action there, Action back) {
  // back must undo there, or the node drifts a little further with each round.
  return forever(sequence(ease(Ease::SineInOut, std::move(there)), ease(Ease::SineInOut, std::move(back))));
}

Action JumpPrompt() { return forever(sequence(jumpBy(1, {0, 0}, 20, 4), delay(1))); }

void startBoxPrompt(Node* node) {
  // A second start would store a position from the middle of a shake as the place to return to.
  if (!node || node->isRunning(kBoxPrompt)) return;
  constexpr double step = 0.04;
  // Each pair of moves adds up to zero and takes 0.08 s; three pairs, four times, make 0.96 s,
  // then 1.2 s of rest.
  const auto there = [&](float x, float y) { return sequence(moveBy(step, {x, y}), moveBy(step, {-x, -y})); };
  // Takes the place of whatever userData held before.
  node->userData() = node->position();
  node->run(forever(sequence(repeat(4, sequence(there(2, 0), there(2, 2), there(-2, 2))), delay(1.2))),
            kBoxPrompt);
}

void stopBoxPrompt(Node* node) {
  if (!node) return;
  // Asked before the actions stop, as afterwards the answer would be lost. The stored position
  // outlives the shaking, so without this a node moved since then would jump back.
  const bool shook = node->isRunning(kBoxPrompt);
  node->stopActions();
  if (const auto* start = std::any_cast<Vec2>(&node->userData()); start && shook) node->setPosition(*start);
}

void doNextFrame(std::function<void()> f, double delay, Node* target) {
  if (!target) target = director().running();
  // With neither a target nor a running scene, f is dropped.
  if (target) target->after(delay, std::move(f));
}

void bezierFlyTo(Node& node, Vec2 from, Vec2 to, double wait, std::function<void()> callback) {
  const float r = float(dice().real());
  // At right angles to the path, so the curve swings to one side and then the other. From (0, 0)
  // to (100, 0) with r = 0.5 it is (0, 50), and the control points are (0, 50) and (100, -50).
  const Vec2 across{-(to.y - from.y) * r, (to.x - from.x) * r};
  node.run(sequence(delay(wait), bezierTo(0.5, from + across, to - across, to),
                    callback ? call(std::move(callback)) : Action()));
}

}  // namespace game::Util
