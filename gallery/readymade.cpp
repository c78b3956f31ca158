// What the game does to nodes in one call: greying, fading, prompting, flying. Each cell does it again and
// again.
#include "engine/draw/sprite.h"
#include "gallery/gallery.h"
#include "game/core/nodeeffects.h"

namespace gallery {
using namespace engine;
namespace Util = game::Util;
namespace {

constexpr Vec2 kMiddle{105, 90};

// Either pointer may be null, and calls() tests each. They are plain function pointers, so the
// lambdas below can't capture anything.
struct Cell {
  const char* name;
  void (*first)(Node& group);             // once
  void (*turn)(Node& group, bool there);  // every second: there and back
};

// A frame with a picture in it, and one in that: three generations.
Sprite& group(Node& parent) {
  Sprite& frame = parent.add<Sprite>("#frame-3.png");
  frame.setSize({92, 94});
  frame.setPosition(kMiddle);
  Sprite& face = frame.add<Sprite>("icons/12006.png");
  face.setSize({70, 70});
  face.setPosition(46, 47);
  Sprite& star = face.add<Sprite>("#star-on.png");
  star.setSize({26, 26});
  star.setPosition(60, 10);
  return frame;
}

const Cell kCells[] = {
    {"grayCascade", nullptr,
     [](Node& n, bool there) { there ? Util::grayCascade(&n) : Util::unGrayCascade(&n); }},
    {"grayCascade, but the face", nullptr,
     [](Node& n, bool there) {
       // True for the face alone: its parent is the frame, while the star's parent is the face.
       // The way back takes no test.
       const auto face = [&n](Node& each) { return each.parent() == &n; };
       there ? Util::grayCascade(&n, face) : Util::unGrayCascade(&n);
     }},
    {"setColorCascade", nullptr,
     [](Node& n, bool there) { Util::setColorCascade(n, there ? Color::hex(0x3f7399) : Color{}); }},
    {"changeSpriteHue", nullptr,
     [](Node& n, bool there) {
       // The frame's front child is the face, the only one group() adds to it. Both ways must name
       // the same node.
       there ? Util::changeSpriteHue(n.children().front(), {.angle = 3.2f})
             : Util::removeShader(n.children().front());
     }},
    {"fadeOutAll, fadeInAll", nullptr,
     [](Node& n, bool there) { there ? Util::fadeOutAll(n, 0.8) : Util::fadeInAll(n, 0.8); }},
    {"fadeOutCascade: all below", nullptr,
     [](Node& n, bool there) { n.run(there ? Util::fadeOutCascade(0.8) : Util::fadeInCascade(0.8)); }},
    {"fadeOutCascade1: each", nullptr,
     [](Node& n, bool there) { there ? Util::fadeOutCascade1(n, 0.8) : Util::fadeInCascade1(n, 0.8); }},
    {"JumpPrompt", [](Node& n) { n.run(Util::JumpPrompt()); }, nullptr},
    {"startBoxPrompt", [](Node& n) { Util::startBoxPrompt(&n); }, nullptr},
    {"doNextFrame", nullptr,
     [](Node& n, bool there) {
       // This runs after the turn has returned, so there is copied; a reference to it would
       // dangle.
       Util::doNextFrame([&n, there] { n.setRotation(there ? 90.f : 0.f); }, 0.3, &n);
     }},
    {"bezierFlyTo", [](Node& n) { n.setScale(0.5f); },
     [](Node& n, bool there) {
       // The ends are {45, 60} and {165, 120}. They change places with each turn, so a flight
       // starts where the last one ended.
       const Vec2 left = kMiddle - Vec2{60, 30}, right = kMiddle + Vec2{60, 30};
       Util::bezierFlyTo(n, there ? left : right, there ? right : left, 0.2, [&n] { n.run(blink(0.2, 1)); });
     }},
    {"blurAction on a snapshot", nullptr,
     [](Node& n, bool there) {
       Node& cell = *n.parent();
       // Undoes the turn before: its picture goes and the group shows again. On the way back that
       // is all, since no new picture is made.
       if (Node* old = cell.child("blurred")) old->removeFromParent();
       n.setVisible(true);
       New<Node> picture = there ? Util::getBlurSpriteByNodes({&n}) : nullptr;
       if (!picture) return;
       picture->setName("blurred");
       // Subtracting the cell's origin turns a position in the world into one inside the cell,
       // which is about to become the parent. This holds while the cell is only shifted, not
       // turned or scaled.
       picture->setPosition(picture->position() - cell.toWorld({0, 0}));
       Util::blurAction(cell.addChild(std::move(picture)), 0.9, 6, 0);
       n.setVisible(false);
     }},
};

New<Node> calls() {
  auto root = Node::make<Node>();
  int i = 0;
  for (const Cell& cell : kCells) {
    Node& place = root->add<Node>();
    // Four to a row, by whole-number division: cell 5 stands at x = 20 + 230 = 250 and y = 375 -
    // 185 = 190.
    place.setPosition(20 + float(i % 4) * 230, 375 - float(i / 4) * 185);
    caption(place, cell.name, {kMiddle.x, 18}, 17);
    Sprite& made = group(place);
    if (cell.first) cell.first(made);
    // The flag starts false and is flipped before the call, so the first turn is the way there.
    // The lambda is mutable to keep the flag between calls.
    if (cell.turn)
      place.every(1, [turn = cell.turn, &made, there = false]() mutable { turn(made, there = !there); });
    ++i;
  }
  return root;
}

}  // namespace

Shows readymade() {
  return {
      {"Calls on nodes", "A frame, a picture in it and a star in that: see which of them take part.", calls}};
}

}  // namespace gallery
