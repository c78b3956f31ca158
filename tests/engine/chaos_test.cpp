/*
 * Seeded random acts change the running scene, both between frames and from inside the callbacks
 * of its own nodes. Chaos::act() picks a node and does one thing to it. The nodes it grows carry
 * actions, timers and listeners that call act() again, so the tree changes while the engine is
 * still walking it. The test alternates frames and acts, then expects a cleared director to hold
 * no nodes.
 */
#include <gtest/gtest.h>

#include "engine/base/random.h"
#include "engine/scene/director.h"

using namespace engine;

namespace {

// A tree whose callbacks do whatever a careless screen may do: remove, move, pause and start things anywhere
// in it.
class Chaos {
 public:
  explicit Chaos(uint64_t seed) : random_(seed) {}

  void act() {
    if (++acts_ % 4096 == 0) director().replace(Node::make<Scene>(), random_.real() < 0.5 ? 0 : 0.05);
    Node* node = any();
    if (!node) return;
    if (!node->parent()) return grow(*node);  // or soon nothing would be left
    switch (random_.whole(0, 17)) {
      case 0:
      case 1:
      case 2:
      case 3:
        return grow(*node);
      case 4:
        return node->removeFromParent();
      case 5:
        return node->removeChildren();
      case 6:
        if (Node* other = any()) node->moveTo(*other);
        return;
      case 7:
        // What is detached no longer hangs below the running scene, so any() can't return it or a
        // node beneath it, and no loop can arise.
        if (auto out = node->detach())
          if (Node* other = any()) other->addChild(std::move(out));
        return;
      case 8:
        return node->stopActions();
      case 9:
        return node->pauseBelow();
      case 10:
        return node->resumeBelow();
      case 11:
        return events().send("chaos");
      case 12:
        return node->onFrame([this](double) { act(); });
      case 13:
        return node->setZ(double(random_.whole(-3, 3)));
      case 14:
        return director().touch(Phase(random_.whole(0, 3)), int(random_.whole(0, 2)), point());
      case 15:
        return node->fadeAway(0.1);
      case 16:
        return director().key("escape", random_.real() < 0.5);
      default:
        return director().key("d", random_.real() < 0.5);
    }
  }

  int64_t acts() const { return acts_; }

 private:
  class Thing : public Node {
   public:
    explicit Thing(Chaos& chaos) : chaos_(chaos) { setSize({400, 300}); }
    void onEnter() override { chaos_.sometimes(); }
    void onTransitionFinished() override { chaos_.sometimes(); }
    void onExit() override { chaos_.sometimes(); }

   private:
    Chaos& chaos_;
  };

  Vec2 point() { return {float(random_.whole(0, 1280)), float(random_.whole(0, 720))}; }
  void sometimes() {
    // An act may add or remove a Thing, whose onEnter() or onExit() comes back here; deep_ ends
    // such a chain at three.
    if (deep_ < 3 && random_.real() < 0.2) {
      ++deep_;
      act();
      --deep_;
    }
  }
  // A node some way down the running scene.
  Node* any() {
    Node* node = director().running();
    while (node && !node->children().empty() && random_.real() < 0.8)
      node = node->children()[size_t(random_.whole(0, int64_t(node->children().size()) - 1))];
    return node;
  }
  void grow(Node& parent) {
    // Bounds the tree: above 300 nodes, growing prunes the parent instead.
    if (director().nodes() > 300) return parent.removeChildren();
    auto made = Node::make<Thing>(*this);
    Thing& n = *made;
    n.setPosition(point());
    const auto act = [this] { this->act(); };
    n.run(forever(sequence(delay(random_.real() * 0.2), call(act), shake(0.05, 3, 3))));
    n.run(together(blink(0.3, 3), sequence(moveBy(0.1, {5, 5}), call(act), removeSelf())), 3);
    n.after(random_.real() * 0.1, act);
    n.every(0.07, act);
    n.listen("chaos", [this](const Event&) { sometimes(); });
    n.atExit([this] { sometimes(); });
    const auto touched = [this](const Touch&) { this->act(); };
    // act() may remove the very node being touched, yet the lambda reads its captured this once
    // more afterwards, so a handler has to stay alive until it returns.
    n.listenTouch({.began = [this](const Touch&) { return this->act(), random_.real() < 0.7; },
                   .moved = touched,
                   .ended = touched,
                   .swallows = random_.real() < 0.3});
    n.listenKeys({.pressed = [this](const std::string&) { this->act(); }});
    n.listenBack(act);
    parent.addChild(std::move(made));
  }

  Random random_;
  int64_t acts_ = 0;
  int deep_ = 0;
};

}  // namespace

TEST(Chaos, NoCallbackCanBreakTheTree) {
  for (uint64_t seed = 1; seed <= 4; ++seed) {
    Chaos chaos(seed);
    director().setInterval(1.0 / 60);
    director().replace(Node::make<Scene>());
    for (int i = 0; i < 1500; ++i) {
      director().frame();
      for (int k = 0; k < 5; ++k) chaos.act();
    }
    // The loop itself makes only 1500 * 5 = 7500 acts, so the rest must come from callbacks.
    EXPECT_GT(chaos.acts(), 50000);  // it was busy
    // The handlers point to chaos, so the tree has to go while chaos still lives.
    director().clear();
    EXPECT_EQ(director().nodes(), 0) << "seed " << seed;
  }
}
