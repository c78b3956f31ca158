/*
 * Builds the descriptions that actions are made of; no node is touched here. Each function fills
 * an ActionSpec and hands it out as a shared pointer to const, so one description can be played
 * many times. An Action without a spec means nothing to do, and the composing functions leave it
 * out or give it back. Lengths are worked out while composing, and ease() picks its method by
 * them; eased() is the curve the player asks for in each frame.
 */
#include "engine/scene/action.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

#include "engine/scene/spec.h"

namespace engine {
namespace {

using Kind = ActionSpec::Kind;

// A negative or NaN length becomes 0, as neither is greater than 0. The values go to the front of
// v in the order given, without a check, so a list must not be longer than v.
Action timed(Kind kind, double seconds, std::initializer_list<float> values = {}) {
  auto spec = std::make_shared<ActionSpec>();
  spec->kind = kind;
  spec->seconds = seconds > 0 ? seconds : 0;
  std::copy(values.begin(), values.end(), spec->v);
  return Action(std::move(spec));
}

Action made(ActionSpec spec) { return Action(std::make_shared<const ActionSpec>(std::move(spec))); }

Action made(Kind kind) {
  ActionSpec spec;
  spec.kind = kind;
  return made(std::move(spec));
}

}  // namespace

double Action::length() const { return spec_ ? spec_->seconds : 0; }

Action moveTo(double seconds, Vec2 to) { return timed(Kind::MoveTo, seconds, {to.x, to.y}); }
Action moveBy(double seconds, Vec2 by) { return timed(Kind::MoveBy, seconds, {by.x, by.y}); }
Action scaleTo(double seconds, float to) { return scaleTo(seconds, to, to); }
Action scaleTo(double seconds, float toX, float toY) { return timed(Kind::ScaleTo, seconds, {toX, toY}); }
Action rotateTo(double seconds, float degrees) { return timed(Kind::RotateTo, seconds, {degrees}); }
Action rotateBy(double seconds, float degrees) { return timed(Kind::RotateBy, seconds, {degrees}); }
Action fadeTo(double seconds, double opacity) { return timed(Kind::FadeTo, seconds, {float(opacity)}); }
Action fadeIn(double seconds) { return fadeTo(seconds, 255); }
Action fadeOut(double seconds) { return fadeTo(seconds, 0); }
Action tintTo(double seconds, Color to) {
  return timed(Kind::TintTo, seconds, {float(to.r), float(to.g), float(to.b)});
}
Action jumpBy(double seconds, Vec2 by, float height, int hops) {
  return timed(Kind::JumpBy, seconds, {by.x, by.y, height, float(std::max(hops, 1))});
}
Action bezierTo(double seconds, Vec2 c1, Vec2 c2, Vec2 end) {
  return timed(Kind::BezierTo, seconds, {c1.x, c1.y, c2.x, c2.y, end.x, end.y});
}
Action blink(double seconds, int times) { return timed(Kind::Blink, seconds, {float(std::max(times, 1))}); }
Action progress(double seconds, float from, float to) { return timed(Kind::Progress, seconds, {from, to}); }
Action delay(double seconds) { return timed(Kind::Delay, seconds); }
// Each frame draws an offset between -x and x, so a sign would carry no meaning.
Action shake(double seconds, float x, float y) {
  return timed(Kind::Shake, seconds, {std::abs(x), std::abs(y)});
}

Action tween(double seconds, std::function<void(Node&, float)> step) {
  ActionSpec spec;
  spec.kind = Kind::Tween;
  spec.seconds = seconds > 0 ? seconds : 0;
  spec.step = std::move(step);
  return made(std::move(spec));
}

Action call(std::function<void()> f) {
  // An empty function gives the empty action, because the player calls s.call without asking
  // first.
  if (!f) return {};
  ActionSpec spec;
  spec.kind = Kind::Call;
  spec.call = std::move(f);
  return made(std::move(spec));
}

Action call(std::function<void(Node&)> f) {
  if (!f) return {};
  ActionSpec spec;
  spec.kind = Kind::CallNode;
  spec.callNode = std::move(f);
  return made(std::move(spec));
}

Action show() { return made(Kind::Show); }
Action hide() { return made(Kind::Hide); }
Action removeSelf() { return made(Kind::RemoveSelf); }

// The length goes to the inner fade alone, so a sequence moves on to its next step at once; to
// wait for the fades, add a delay of the same length.
Action fadeDescendants(double seconds, double opacity) {
  ActionSpec spec;
  spec.kind = Kind::FadeDescendants;
  spec.parts = {fadeTo(seconds, opacity)};
  return made(std::move(spec));
}

Action sequence(std::vector<Action> steps) {
  ActionSpec spec;
  spec.kind = Kind::Sequence;
  // Empty actions go first, because the player follows the spec pointer of each part without a
  // check. If none is left, the sequence still has a spec and ends at once.
  std::erase_if(steps, [](const Action& a) { return !a.spec(); });
  for (const Action& a : steps) spec.seconds += a.length();
  spec.parts = std::move(steps);
  return made(std::move(spec));
}

Action together(std::vector<Action> parts) {
  ActionSpec spec;
  spec.kind = Kind::Together;
  std::erase_if(parts, [](const Action& a) { return !a.spec(); });
  for (const Action& a : parts) spec.seconds = std::max(spec.seconds, a.length());
  spec.parts = std::move(parts);
  return made(std::move(spec));
}

Action repeat(int times, Action what) {
  // Zero or fewer rounds must stop here, because a negative count means endless to the player.
  if (!what.spec() || times <= 0) return {};
  ActionSpec spec;
  spec.kind = Kind::Repeat;
  spec.times = times;
  spec.seconds = what.length() * times;
  spec.parts = {std::move(what)};
  return made(std::move(spec));
}

Action forever(Action what) {
  if (!what.spec()) return {};
  ActionSpec spec;
  spec.kind = Kind::Repeat;
  spec.times = -1;
  spec.seconds = std::numeric_limits<double>::infinity();
  spec.parts = {std::move(what)};
  return made(std::move(spec));
}

// A single timed action is eased itself. Parts of one length that run side by side are eased each, so that
// they may swing over their ends; everything else has its time bent.
Action ease(Ease kind, Action what, double rate) {
  const ActionSpec* inner = what.spec();
  // Endless actions stay as they are, since a share of an infinite length has no meaning.
  if (!inner || !std::isfinite(inner->seconds)) return what;
  // The spec is shared and const, so the curve goes into a copy. An action that already has a
  // curve falls through and gets the second one around it as a Warp.
  if (inner->isTimed() && !inner->eased) {
    ActionSpec spec = *inner;
    spec.eased = true, spec.ease = kind, spec.rate = float(rate);
    return made(std::move(spec));
  }
  // Two parts of 0.5 s are eased one by one; with 0.3 s and 0.5 s the whole becomes one Warp of
  // 0.5 s.
  const auto asLong = [&](const Action& a) { return a.length() == inner->seconds; };
  if (inner->kind == Kind::Together && std::all_of(inner->parts.begin(), inner->parts.end(), asLong)) {
    std::vector<Action> parts;
    for (const Action& a : inner->parts) parts.push_back(ease(kind, a, rate));
    return together(std::move(parts));
  }
  ActionSpec spec;
  spec.kind = Kind::Warp;
  spec.seconds = inner->seconds;
  spec.ease = kind, spec.rate = float(rate);
  spec.parts = {std::move(what)};
  return made(std::move(spec));
}

float eased(Ease kind, float t, double rate) {
  // The ends are exact for each curve; ExpoOut would otherwise stop at about 0.999.
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  constexpr float pi = std::numbers::pi_v<float>;
  const auto power = [rate](float x) { return rate == 2 ? x * x : std::pow(x, float(rate)); };
  switch (kind) {
    case Ease::In:
      return power(t);
    case Ease::Out:
      return 1 - power(1 - t);
    case Ease::InOut:
      // Two mirrored halves: with rate 2, t = 0.25 gives 0.125 and t = 0.75 gives 0.875.
      return t < 0.5f ? power(2 * t) / 2 : 1 - power(2 - 2 * t) / 2;
    case Ease::SineIn:
      return 1 - std::cos(t * pi / 2);
    case Ease::SineOut:
      return std::sin(t * pi / 2);
    case Ease::SineInOut:
      return (1 - std::cos(t * pi)) / 2;
    case Ease::ExpoOut:
      return 1 - std::exp2(-10 * t);
    case Ease::BackOut: {
      constexpr float over = 1.70158f;
      const float u = t - 1;
      // Goes past 1 and comes back: t = 0.5 gives about 1.088.
      return u * u * ((over + 1) * u + over) + 1;
    }
    case Ease::BounceOut: {
      constexpr float k = 7.5625f, part = 2.75f;
      if (t < 1 / part) return k * t * t;
      // Each later bounce is a parabola with its lowest point at t = at / part and height floor: t
      // = 0.5 gives about 0.766.
      const float at = t < 2 / part ? 1.5f : t < 2.5f / part ? 2.25f : 2.625f;
      const float floor = t < 2 / part ? 0.75f : t < 2.5f / part ? 0.9375f : 0.984375f;
      const float u = t - at / part;
      return k * u * u + floor;
    }
  }
  return t;
}

}  // namespace engine
