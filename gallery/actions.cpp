// Everything that moves by itself: one action a row, and all easings side by side.
#include <cmath>

#include "engine/draw/sprite.h"
#include "gallery/gallery.h"

namespace gallery {
using namespace engine;
namespace {

// Sets the size after the picture, so pictures of different sizes come out as equal squares.
Sprite& seal(Node& parent, Vec2 at, const char* picture = "icons/12001.png", float size = 64) {
  Sprite& s = parent.add<Sprite>(picture);
  s.setSize({size, size});
  s.setPosition(at);
  return s;
}

// Twelve actions in a grid, each repeated for ever from the same start.
New<Node> all() {
  struct Row {
    const char* name;
    Action there, back;
  };
  // The way back has to undo the way there, or the sprite would drift a little with every round.
  // Where the first action already ends where it began, as a full turn or a shake, the second is
  // just a pause.
  const Row rows[] = {
      {"moveBy", moveBy(1, {110, 0}), moveBy(1, {-110, 0})},
      {"jumpBy", jumpBy(1.2, {110, 0}, 50, 3), jumpBy(1.2, {-110, 0}, 50, 3)},
      {"scaleTo", scaleTo(0.8, 1.5f), scaleTo(0.8, 1)},
      {"scaleTo, mirrored", scaleTo(0.8, -1, 1), scaleTo(0.8, 1, 1)},
      {"rotateBy", rotateBy(1.5, 360), delay(0.5)},
      {"fadeOut, fadeIn", fadeOut(0.8), fadeIn(0.8)},
      {"tintTo", tintTo(0.8, Color::hex(0x3f7399)), tintTo(0.8, {})},
      {"blink", blink(1, 4), delay(0.8)},
      {"shake", shake(0.8, 8, 8), delay(0.8)},
      {"shake while moving", together(moveBy(1.5, {110, 0}), shake(1.2, 6, 6)), moveBy(0.8, {-110, 0})},
      {"two moves at once",
       together(moveBy(1.2, {110, 0}), sequence(moveBy(0.6, {0, 30}), moveBy(0.6, {0, -30}))),
       moveBy(0.8, {-110, 0})},
      {"progress", progress(1.6, 0, 100), delay(0.6)},
  };
  auto root = Node::make<Node>();
  int i = 0;
  for (const Row& row : rows) {
    // Four to a row; the division of whole numbers gives the row. Number 5 stands in column 1 of
    // row 1, at x = 20 + 230 = 250 and y = 440 - 185 = 255.
    const float x = 20 + float(i % 4) * 230, y = 440 - float(i / 4) * 185;
    caption(*root, row.name, {x + 95, y - 52}, 17);
    Sprite* s;
    // This action needs a sprite that can be drawn in part, so its row gets another class than the
    // rest.
    if (std::string(row.name) == "progress") {
      s = &root->add<ProgressSprite>("#act-skill.png");
      s->setSize({64, 64});
      s->setPosition(x + 95, y + 10);
    } else {
      s = &seal(*root, {x + 40, y + 10});
    }
    s->run(forever(sequence(row.there, delay(0.3), row.back, delay(0.3))));
    ++i;
  }
  return root;
}

New<Node> easings() {
  // The number beside each kind is the rate handed to the easing; "In" appears with 2 and 4 to
  // compare them.
  const std::pair<const char*, std::pair<Ease, double>> kinds[] = {
      {"In", {Ease::In, 2}},
      {"Out", {Ease::Out, 2}},
      {"InOut", {Ease::InOut, 2}},
      {"In, rate 4", {Ease::In, 4}},
      {"SineIn", {Ease::SineIn, 2}},
      {"SineOut", {Ease::SineOut, 2}},
      {"SineInOut", {Ease::SineInOut, 2}},
      {"ExpoOut", {Ease::ExpoOut, 2}},
      {"BackOut", {Ease::BackOut, 2}},
      {"BounceOut", {Ease::BounceOut, 2}},
  };
  auto root = Node::make<Node>();
  int i = 0;
  for (const auto& [name, ease_] : kinds) {
    const float y = 530 - float(i++) * 54;
    Label& label = caption(*root, name, {20, y}, 18);
    label.setAnchor(0, 0.5f);
    // 41 dots at steps of 1/40, 3 apart, make a curve 120 wide. A value of 0 lies 18 below the
    // middle of the row and 1 lies 18 above; a kind that swings over rises higher still.
    for (int dot = 0; dot <= 40; ++dot) {  // the curve itself
      Sprite& d =
          seal(*root, {170 + float(dot) * 3, y - 18 + 36 * eased(ease_.first, float(dot) / 40, ease_.second)},
               "#dot-red.png", 5);
      d.setOpacity(160);
    }
    Sprite& rule = root->add<Sprite>("#rule.png");
    rule.setSize({500, 4});
    rule.setPosition(590, y - 22);
    Sprite& runner = seal(*root, {340, y}, "icons/12001.png", 44);
    // Only the way to the right is eased. The move back takes no time, so the runner jumps the 500
    // to its start and every round begins at the same place.
    runner.run(forever(sequence(ease(ease_.first, moveBy(1.4, {500, 0}), ease_.second), delay(0.5),
                                moveBy(0, {-500, 0}), delay(0.3))));
  }
  return root;
}

// Lines of children that wait for one another: what a screen's entrance is made of.
New<Node> sequences() {
  auto root = Node::make<Node>();
  const char* icons[] = {"icons/1002.png",  "icons/1004.png",  "icons/12006.png", "icons/12009.png",
                         "icons/14001.png", "icons/14006.png", "icons/15001.png"};
  for (int row = 0; row < 4; ++row)
    for (int i = 0; i < 7; ++i) {
      Sprite& s = seal(*root, {135 + float(i) * 110, 470 - float(row) * 120},
                       ("#frame-" + std::to_string(i + 1) + ".png").c_str(), 92);
      Sprite& face = seal(s, {46, 47}, icons[i], 70);
      face.setPart(true);  // fades with its frame
      // The loop ends faded out at scale 0.3, so it has to begin that way too, or the first round
      // would differ from the others.
      s.setOpacity(0);
      s.setScale(0.3f);
      // Each column starts 0.07 later and each row 0.14 later. The last cell has 0.07 * (6 + 6) =
      // 0.84, which keeps the delays below above zero.
      const double turn = 0.07 * (i + row * 2);
      // What a cell waits at the start is taken off a later delay: turn + (2 - turn) and turn / 2
      // + (1.2 - turn / 2) add up to the same for all. So every round takes equally long and the
      // wave never falls apart. The cells vanish at half the spacing at which they appear.
      s.run(forever(sequence(delay(turn), together(ease(Ease::BackOut, scaleTo(0.35, 1)), fadeIn(0.2)),
                             delay(2 - turn), delay(turn / 2), together(scaleTo(0.2, 0.3f), fadeOut(0.2)),
                             delay(1.2 - turn / 2))));
    }
  return root;
}

}  // namespace

Shows actions() {
  return {
      {"All actions", "Each returns to its place exactly, also when several move it at once.", all},
      {"Easing", "The same move in the same time; the curve at the left tells how.", easings},
      {"Entrances", "Sequences with delays, a swing over the end, and fades.", sequences},
  };
}

}  // namespace gallery
