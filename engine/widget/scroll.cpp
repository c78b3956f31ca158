/*
 * Moves an inner node behind a clipping view, by finger, by its own momentum or by a timed glide.
 * Positions are the content's lower left corner in the view: they run from lowest(), which is zero
 * or negative, up to 0, so the top of the content shows at the lowest y. takesTouch() turns a
 * press into a drag, update() samples the speed meanwhile, and after release settle() rolls on
 * with it or springs back. A new motion or jump calls rest() first, so that nothing left of the
 * old one acts on it.
 */
#include "engine/widget/scroll.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float kTakeOver = 15;   // pixels of finger before a press becomes a scroll
constexpr double kSlowing = 2.8;  // a second: how fast the content loses speed
constexpr double kSpring = 13;    // a second: how fast it comes back from beyond the edge
constexpr float kStill = 12;      // pixels a second that nobody sees any more
constexpr float kCatches = 60;    // faster than this, a touch stops the content and taps nothing
constexpr float kFastest = 6000;
constexpr float kRunOver = 30, kRunOverSpeed = 1200;  // what is left of it when the content meets its edge
constexpr float kGive = 0.5f;                         // how willingly the content leaves the edge

// Beyond the edge the content follows the finger less and less, and never further than the view is wide.
float stretched(float beyond, float view) {
  // In a view of 400, a finger 100 beyond the edge shows 400 * (1 - 1 / 1.125), about 44 pixels.
  return view > 0 ? std::copysign((1 - 1 / (std::abs(beyond) * kGive / view + 1)) * view, beyond) : 0;
}
float unstretched(float shown, float view) {
  const float share = std::min(std::abs(shown) / std::max(view, 1.f), 0.99f);
  return std::copysign((1 / (1 - share) - 1) * view / kGive, shown);
}

}  // namespace

ScrollView::ScrollView(Way way) : way_(way) {
  setClips(true);
  inner_ = &add<Node>();
  inner_->setName("inner");
  setTouchable(true);
}

// Content 1000 high in a view of 400 gives -600; content that fits gives 0.
Vec2 ScrollView::lowest() const {
  const Size s = inner_->size();
  return {std::min(0.f, size_.width - s.width), std::min(0.f, size_.height - s.height)};
}

// Axis 0 is x and 1 is y. Half a pixel of excess, as rounding can leave, does not count as
// scrollable.
bool ScrollView::rolls(int axis) const {
  if (way_ == (axis ? Way::Horizontal : Way::Vertical)) return false;
  const Vec2 low = lowest();
  return (axis ? low.y : low.x) < -0.5f;
}

// --- size and place ---

void ScrollView::resizeInner(Size s) {
  const Size before = inner_->size();
  // Kept as asked for, because the size below is raised to the view's; setSize() starts from it
  // again, so content stretched by a large view can shrink back.
  wanted_ = s;
  s = {std::max(s.width, size_.width), std::max(s.height, size_.height)};
  // Growing from 400 to 1000 at y 0 moves the content to -600.
  const float top = inner_->y() + before.height - s.height;  // what stood at the top stays there
  inner_->setSize(s);
  place({inner_->x(), top});
}

void ScrollView::setInnerSize(Size s) {
  measure();
  resizeInner(s);
}

void ScrollView::setSize(Size s) {
  // Taken before the size changes. The content is shifted by the same amount, so its top keeps its
  // distance from the view's top.
  const float higher = s.height - size_.height;
  Panel::setSize(s);
  inner_->setY(inner_->y() + higher);
  resizeInner(wanted_);
}

void ScrollView::place(Vec2 p) {
  const Vec2 low = lowest();
  // An axis that is dragged or has speed may stand beyond its edge; clamping it would cut off the
  // bounce.
  if (!dragging_ && !axes_[0].speed) p.x = std::clamp(p.x, low.x, 0.f);
  if (!dragging_ && !axes_[1].speed) p.y = std::clamp(p.y, low.y, 0.f);
  inner_->setPosition(p);
  moved();
}

void ScrollView::setInnerPosition(Vec2 p) {
  measure();
  // Comes before place(), which does not clamp while a drag or speed remains.
  rest();
  place(p);
}

Vec2 ScrollView::at(double percentX, double percentY) {
  measure();
  const Vec2 low = lowest();
  const auto share = [](double percent) { return float(std::clamp(percent, 0.0, 100.0) / 100); };
  // Vertical percent counts from the top, where y is lowest: with low.y at -600, 25 percent is
  // -450. The axis the view does not scroll keeps its place.
  return {way_ == Way::Vertical ? inner_->x() : low.x * share(percentX),
          way_ == Way::Horizontal ? inner_->y() : low.y * (1 - share(percentY))};
}

void ScrollView::jumpTo(double percentX, double percentY) { setInnerPosition(at(percentX, percentY)); }

void ScrollView::scrollTo(double percentX, double percentY, double seconds, bool slowsDown) {
  const Vec2 to = at(percentX, percentY);
  // Written this way, NaN also jumps at once, and update() never divides by a zero length.
  if (!(seconds > 0)) return setInnerPosition(to);
  rest();
  glide_ = Glide{inner_->position(), to, seconds, 0, slowsDown};
  setUpdates(true);
}

void ScrollView::setBar(std::string_view picture) {
  if (!bar_) {
    bar_ = &add<Sprite>();
    bar_->setZ(1);
    bar_->setPart(true);
    bar_->setOpacity(0);
  }
  bar_->setPicture(picture);
}

// --- the finger ---

bool ScrollView::isMoving() const { return dragging_ || glide_ || axes_[0].speed || axes_[1].speed; }

bool ScrollView::takesTouch(const Touch& touch) {
  if (!isTouchable() || !isEnabled()) return false;
  // All three points are equal when the touch begins; the question is then only whether the
  // content moves fast enough to be caught.
  if (touch.point == touch.start && touch.previous == touch.start)
    return dragging_ || std::abs(axes_[0].speed) > kCatches || std::abs(axes_[1].speed) > kCatches;
  const Vec2 way = toLocal(touch.point) - toLocal(touch.start);
  const bool far = (rolls(0) && std::abs(way.x) > kTakeOver) || (rolls(1) && std::abs(way.y) > kTakeOver);
  if (!far || dragging_) return dragging_;
  adopt(touch);
  rest();
  // Set after rest(), which clears dragging_.
  dragging_ = fresh_ = true;
  const Vec2 low = lowest(), p = inner_->position();
  // The content can be caught beyond its edge. Its shown place is turned back into the finger's,
  // or it would jump at the first drag.
  const auto finger = [](float place, float lowest, float view) {
    if (place > 0) return unstretched(place, view);
    return place < lowest ? lowest + unstretched(place - lowest, view) : place;
  };
  axes_[0].finger = finger(p.x, low.x, size_.width), axes_[0].last = p.x;
  axes_[1].finger = finger(p.y, low.y, size_.height), axes_[1].last = p.y;
  setUpdates(true);
  return true;
}

void ScrollView::touched(Phase phase, const Touch& touch) {
  if (phase == Phase::Began) return rest();
  if (phase == Phase::Moved) {
    if (dragging_ || takesTouch(touch)) drag(toLocal(touch.point) - toLocal(touch.previous));
    return;
  }
  dragging_ = false;
  setUpdates(true);  // goes on by itself, or comes back from beyond the edge
}

void ScrollView::drag(Vec2 by) {
  const Vec2 low = lowest();
  Vec2 p = inner_->position();
  const auto follow = [this](Axis& axis, float by, float lowest, float view) {
    axis.finger += by;
    const float edge = std::clamp(axis.finger, lowest, 0.f);
    // Without bounce the finger's place is clamped as well, so turning back moves the content at
    // once instead of first using up the way beyond the edge.
    if (!bounce_) return axis.finger = edge;
    return edge + stretched(axis.finger - edge, view);
  };
  if (rolls(0)) p.x = follow(axes_[0], by.x, low.x, size_.width);
  if (rolls(1)) p.y = follow(axes_[1], by.y, low.y, size_.height);
  place(p);
}

void ScrollView::rest() {
  dragging_ = false;
  axes_[0].speed = axes_[1].speed = 0;
  glide_.reset();
}

void ScrollView::onExit() {
  Panel::onExit();
  rest();
}

// --- by itself ---

// One frame of rolling on, or of the spring that brings the content back; both by closed forms, so that they
// feel the same at every frame rate.
void ScrollView::settle(Axis& axis, float& place, float low, double seconds) {
  // Inside the limits the content rolls, beyond them the spring takes over.
  const float edge = std::clamp(place, low, 0.f), beyond = place - edge;
  if (beyond == 0) {
    const double left = std::exp(-kSlowing * seconds);
    // The way covered while the speed decays: 560 pixels a second would coast 560 / 2.8 = 200
    // pixels in all.
    place += float(axis.speed * (1 - left) / kSlowing);
    axis.speed = float(axis.speed * left);
    if (std::abs(axis.speed) < kStill) axis.speed = 0;
    if (place >= low && place <= 0) return;
    // One long frame could carry the content far out, so overshoot and speed are limited before
    // the spring starts with the next frame.
    if (bounce_) {
      place = std::clamp(place, low - kRunOver, kRunOver);
      axis.speed = std::clamp(axis.speed, -kRunOverSpeed, kRunOverSpeed);
    } else {
      place = std::clamp(place, low, 0.f), axis.speed = 0;
    }
    return;
  }
  // A critically damped spring: the distance follows (beyond + push * t) * exp(-kSpring * t), and
  // the speed below is its derivative.
  const double left = std::exp(-kSpring * seconds), push = axis.speed + kSpring * beyond;
  const double now = (beyond + push * seconds) * left;
  axis.speed = float((push - kSpring * (beyond + push * seconds)) * left);
  place = edge + float(now);
  // The curve only approaches the edge. Snapping to it brings the speed to exactly zero, which
  // isMoving() needs to report rest.
  if (std::abs(now) < 0.5 && std::abs(axis.speed) < kStill) place = edge, axis.speed = 0;
}

void ScrollView::update(double seconds) {
  measure();
  const Vec2 low = lowest();
  Vec2 p = inner_->position();
  if (bar_) {
    const bool upright = way_ != Way::Horizontal;
    const Size s = inner_->size();
    const float view = upright ? size_.height : size_.width,
                all = std::max(upright ? s.height : s.width, 1.f);
    // The mark is to the view as the view is to the content: 400 of 1000 gives 160 pixels, but
    // never less than 24.
    const float length = std::max(24.f, view * view / all), way = upright ? low.y : low.x;
    // 1 at the top or right end, 0 at the bottom or left.
    const float share = way < 0 ? std::clamp((upright ? p.y : p.x) / way, 0.f, 1.f) : 0;
    const float middle = length / 2 + share * (view - length);
    const float thick = bar_->frame() ? std::min(bar_->frame()->size.width, bar_->frame()->size.height) : 6;
    bar_->setSize(upright ? Size{thick, length} : Size{length, thick});
    bar_->setPosition(upright ? Vec2{size_.width - thick, middle} : Vec2{middle, thick});
    const double wanted = isMoving() && way < 0 ? 200 : 0;
    // Opacity a second: it appears within 200 / 1600 = 0.125 seconds and fades in 0.4.
    const double step = seconds * (wanted > 0 ? 1600 : 500);
    bar_->setOpacity(wanted > bar_->opacity() ? std::min(wanted, bar_->opacity() + step)
                                              : std::max(wanted, bar_->opacity() - step));
  }
  if (dragging_) {  // the finger's speed, smoothed over some frames
    // The first frame of a drag takes its speed whole, as there is nothing yet to smooth with;
    // later, at 60 frames a second, about a third of the difference is taken.
    const double share = fresh_ ? 1 : 1 - std::exp(-seconds / 0.04);
    const float places[] = {p.x, p.y};
    for (int i = 0; i < 2; ++i) {
      const float now = seconds > 0 ? float((places[i] - axes_[i].last) / seconds) : 0;
      axes_[i].speed =
          std::clamp(axes_[i].speed + (now - axes_[i].speed) * float(share), -kFastest, kFastest);
      axes_[i].last = places[i];
    }
    fresh_ = false;
    return;
  }
  // Updates stay on, so a glide or spring goes on after the release.
  if (isPressed()) return;  // held still
  if (glide_) {
    Glide& g = *glide_;
    // Capped, so that t ends at exactly 1 however long the last frame is.
    g.passed = std::min(g.passed + seconds, g.length);
    const float t = float(g.passed / g.length);
    p = g.from + (g.to - g.from) * (g.slowsDown ? eased(Ease::Out, t, 3) : t);
    if (g.passed >= g.length) p = g.to, glide_.reset();
  } else {
    settle(axes_[0], p.x, low.x, seconds);
    settle(axes_[1], p.y, low.y, seconds);
  }
  inner_->setPosition(p);
  const bool faded = !bar_ || bar_->opacity() == 0;
  // The bar still has to fade after the content has stopped, so updates last until it is
  // invisible.
  if (!isMoving() && faded) setUpdates(false);
  moved();
}

}  // namespace engine
