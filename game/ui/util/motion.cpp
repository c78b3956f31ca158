/*
 * Animates nodes over time: labels and bars count in whole steps, windows grow, and things fly
 * along a curve. The counting and the flight run under tags, so that a new one on the same node
 * replaces the one still under way.
 */
#include "game/ui/util/motion.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/base/random.h"
#include "engine/base/value.h"

namespace game::UIUtil {
using namespace engine;
namespace {

constexpr int kRollTag = 0x726f;

// Whole numbers on the way from here to there, the last one exactly the target.
template <class F>
Action count(double from, double target, double duration, F show) {
  return tween(std::max(duration, 1e-3), [=](Node& node, float t) {
    // Adding 0.5 before the floor rounds to the nearest step: from 10 to 20 at t = 0.26, 2.6
    // becomes 3 and 13 is shown.
    show(node, from + std::floor((target - from) * double(t) + 0.5));
  });
}

double sign(Random& luck) { return luck.whole(0, 1) ? 1 : -1; }

}  // namespace

void rollLabel(Label* label, int64_t target, double duration) {
  if (!label) return;
  label->stopActions(kRollTag);
  // The old roll is stopped first, so this one starts from the number on show and no two write to
  // the label in turn. Text that doesn't begin with a number counts from 0.
  label->run(count(std::atof(label->text().c_str()), double(target), duration,
                   [](Node& node, double now) { static_cast<Label&>(node).setText(numberText(now)); }),
             kRollTag);
}

void progressTo(LoadingBar* bar, double duration, double target) {
  if (!bar) return;
  bar->stopActions(kRollTag);
  bar->run(count(bar->percent(), std::clamp(target, 0.0, 100.0), duration,
                 [](Node& node, double now) { static_cast<LoadingBar&>(node).setPercent(now); }),
           kRollTag);
}

void dlgPopupAnimation(Node& node) {
  node.setAnchor(0.5f, 0.5f);
  node.setPosition(kScreen.width / 2, kScreen.height / 2);
  node.setScale(0);
  node.run(ease(Ease::SineOut, scaleTo(0.3, 1)));
}

void follow(Node& node, Node& destination, double duration, std::function<void()> done, Vec2 beside) {
  constexpr int kFollowTag = 0x666f;
  // Its own: what is only seen must not move the game's dice. The first flight stays in the picture: every new
  // player sees it, from the herb by the first road.
  static Random luck(5);
  node.stopActions(kFollowTag);
  const Vec2 start = node.position();
  const Vec2 first = start + Vec2{float(sign(luck) * double(luck.whole(400, 1000))),
                                  float(sign(luck) * double(luck.whole(500, 1000)))};
  const Vec2 second = start + Vec2{float(sign(luck) * double(luck.whole(600, 1000))),
                                   float(sign(luck) * double(luck.whole(500, 1000)))};
  // The lambda keeps `end` between frames: when the destination goes, the flight ends where it was
  // last seen.
  const auto fly = [=, target = Weak<Node>(destination), end = start](Node& flying, float t) mutable {
    if (target && flying.parent()) end = flying.parent()->toLocal(target->worldBox().center()) + beside;
    const float u = 1 - t;
    // A cubic Bézier curve: halfway, start and end weigh 1/8 each, the two points between 3/8
    // each.
    const Vec2 at =
        start * (u * u * u) + first * (3 * u * u * t) + second * (3 * u * t * t) + end * (t * t * t);
    const Vec2 way = at - flying.position();
    // A step straight down has the angle -90 and gives a rotation of 0, so an unturned picture has
    // to point down. Without a step there is no direction, and the old rotation stays.
    if (way.length() > 0) flying.setRotation(float(-std::atan2(way.y, way.x) * 180 / M_PI) - 90);
    flying.setPosition(at);
  };
  node.run(sequence(tween(std::max(duration, 1e-3), fly), call(std::move(done))), kFollowTag);
}

}  // namespace game::UIUtil
