// Fighters that move by their skeletons, what they tell while they do, and what can be changed on them in
// play.
#include <algorithm>

#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "engine/widget/widget.h"
#include "gallery/gallery.h"

namespace gallery {
using namespace engine;
namespace {

// Breathes, and does once whatever is asked; the last lines of what it tells stand beside it.
New<Node> fighter() {
  auto root = Node::make<Node>();
  Figure& figure = hero(*root, "sword", {380, 170}, 1.6f);
  figure.setFade("", "", 0.08);
  // The ink that the blade leaves is a figure of its own, which is told the same.
  Figure& ink = root->add<Figure>("spine/ink/sword", 1.6f);
  ink.setPosition(figure.position());
  Label& told = caption(*root, "", {800, 380}, 16);
  const auto tell = [&told, lines = std::make_shared<std::vector<std::string>>()](const std::string& line) {
    lines->push_back(line);
    if (lines->size() > 12) lines->erase(lines->begin());
    std::string text;
    for (const std::string& l : *lines) text += l + "\n";
    told.setText(text);
  };
  figure.onStart([tell](const std::string& name) { tell("start " + name); });
  figure.onEvent(
      [tell](const std::string& event, const std::string& name) { tell("    " + event + " of " + name); });
  figure.onComplete([tell](const std::string& name) {
    if (name != "stand") tell("complete " + name);
  });
  int i = 0;
  for (const char* name : {"stand", "run", "gongji_1", "gongji_2", "gongji_3", "gongji_4", "jineng_1",
                           "jineng_2", "jineng_4", "hurt", "dizzy", "victory"}) {
    if (!figure.hasAnimation(name)) continue;
    const bool loop = std::string(name) == "run" || std::string(name) == "dizzy";
    button(*root, name, {float(80 + i % 6 * 138), float(100 - i / 6 * 46)}, [&figure, &ink, name, loop] {
      ink.setToSetupPose();
      for (Figure* each : {&figure, &ink}) {
        each->setAnimation(name, loop);
        if (!loop) each->queueAnimation("stand", true);
      }
    });
    ++i;
  }
  return root;
}

// The four schools side by side, each with one picture of another atlas from time to time.
New<Node> schools() {
  auto root = Node::make<Node>();
  float x = 130;
  for (const char* school : {"sword", "doubleblade", "spear", "bowarrow"}) {
    Figure& figure = hero(*root, school, {x, 150}, 1.2f);
    figure.onComplete([&figure, next = 0](const std::string& name) mutable {
      if (name != "stand") return;
      figure.setAnimation("gongji_" + std::to_string(1 + next++ % 4), false);
      figure.queueAnimation("stand", true);
    });
    Figure* mirrored = &hero(*root, school, {x + 60, 350}, 0.8f);
    mirrored->setScaleX(-1);
    mirrored->setAnimation("run", true);
    caption(*root, school, {x, 110}, 18);
    x += 220;
  }
  return root;
}

// A picture that hangs on a hand, one that keeps upright, and a weapon that is put away.
New<Node> hangers() {
  auto root = Node::make<Node>();
  Figure& figure = hero(*root, "sword", {465, 150}, 2);
  figure.setAnimation("gongji_4", true);
  figure.setTimeScale(0.3);
  if (Node* hit = figure.follow("hit")) {
    Sprite& upright = hit->add<Sprite>("#seal.png");
    upright.setScale(0.6f);
  }
  if (Node* hand = figure.slotNode("hand-far")) {
    Sprite& turning = hand->add<Sprite>("#seal.png");
    turning.setScale(0.4f);
  }
  button(*root, "weapon", {300, 60}, [&figure, seen = true]() mutable {
    seen = !seen;
    figure.setSlotVisible("changjian", seen);
  });
  button(*root, "freeze", {465, 60}, [&figure] { figure.setTimeScale(figure.timeScale() > 0 ? 0 : 0.3); });
  button(*root, "grey", {630, 60}, [&figure] {
    Effect grey;
    if (figure.effect().kind == Effect::Kind::None) grey.kind = Effect::Kind::Grey;
    figure.setEffect(grey);
  });
  return root;
}

}  // namespace

Shows figures() {
  return {
      {"Fighter", "What the animation tells stands at the right.", fighter},
      {"Schools", "One body, four weapons; the small ones are mirrored.", schools},
      {"Hangers", "One seal turns with the hand, one stays upright on the chest.", hangers},
  };
}

}  // namespace gallery
