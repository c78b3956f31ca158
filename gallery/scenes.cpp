// How one scene follows another, and time that runs slower.
#include <cmath>

#include "engine/base/value.h"
#include "engine/draw/sprite.h"
#include "engine/widget/widget.h"
#include "gallery/gallery.h"

namespace gallery {
using namespace engine;
namespace {

New<Node> changes() {
  auto root = Node::make<Node>();
  const std::pair<const char*, double> kinds[] = {
      {"at once", 0}, {"through black, 0.3 s", 0.3}, {"through black, 1 s", 1}};
  float y = 420;
  for (const auto& [name, fade] : kinds) {
    // Each button opens this same show anew, so a change can be tried over and over. The time is
    // copied into the handler, since kinds is gone once this function returns.
    button(
        *root, name, {465, y}, [fade = fade] { director().replace(open("Changes"), fade); }, 240);
    y -= 100;
  }
  button(
      *root, "under a cover", {465, y},
      [] {
        auto cover = Node::make<Layer>();
        Sprite& stroke = cover->add<Sprite>("#stroke.png");
        stroke.setSize({2600, 1500});
        stroke.setPosition(-1400, 360);
        // In, a rest at the middle, and out take 0.5 + 0.2 + 0.5 = 1.2 s, the time given to
        // replace() below; change both together.
        stroke.run(sequence(moveTo(0.5, {640, 360}), delay(0.2), moveTo(0.5, {2700, 360})));
        director().replace(open("Changes"), std::move(cover), 1.2);
      },
      240);
  return root;
}

// A pendulum and a row of ticks under the time scale that the buttons set.
New<Node> times() {
  auto root = Node::make<Node>();
  Label& told = caption(*root, "", {465, 500}, 30);
  // Only the arm turns. The bob is its child, 190 below the pivot, and so swings with it.
  Node& arm = root->add<Node>();
  arm.setPosition(465, 460);
  Sprite& bob = arm.add<Sprite>("#seal.png");
  bob.setPosition(0, -190);
  arm.onFrame([&arm, &told, t = 0.0](double seconds) mutable {
    t += seconds;
    // Swings 40 degrees to either side; there and back takes two thirds of pi, about 2.1 s of the
    // time summed in t.
    arm.setRotation(float(40 * std::sin(t * 3)));
    told.setText(std::to_string(int(t)) + " s of game time");
  });
  float x = 125;
  for (const double scale : {0.0, 0.2, 1.0, 3.0}) {
    button(
        *root, "x " + numberText(scale), {x, 90}, [scale] { setTimeScale(scale); }, 190);
    x += 226;
  }
  return root;
}

}  // namespace

// The buttons in changes() pass the title "Changes" to open(), so a new title here has to be
// carried over there.
Shows scenes() {
  return {
      {"Changes", "The old scene runs on until the new one has taken over.", changes},
      {"Time", "The time scale holds for all that moves, and ends with the scene.", times},
  };
}

}  // namespace gallery
