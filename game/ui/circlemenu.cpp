/*
 * Keeps an angle for each item and turns them all together, so that their distances stay. A drag
 * passes through began(), moved() and ended(); ended() works out where the wheel would stop, picks
 * a resting place near there and adjusts the speed, which roll() then spends tick by tick. Taps,
 * init() and the end of a roll meet in focus(), which turns an item to the left and tells
 * onFocusCallback.
 */
#include "game/ui/circlemenu.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/core/texts.h"

namespace game {
using namespace engine;
namespace {

constexpr double kRest = 180;                     // degrees: the left of the circle
constexpr double kSlowing = 0.9, kStill = 0.001;  // a tick, radians
constexpr double kTick = 1.0 / 60, kFocusSeconds = 0.25;
constexpr float kLeastMove = 3.f / 85, kTapMove = 10;  // pixels

double radians(double degrees) { return degrees * M_PI / 180; }

}  // namespace

CircleMenu::CircleMenu(Vec2 center, float radius, std::vector<New<Widget>> items) : radius_(radius) {
  center_ = &add<Node>();
  center_->setPosition(center);
  const float half = items.empty() ? 0 : items[0]->width() / 2;
  const double step = items.empty() ? 0 : 360.0 / double(items.size());
  for (size_t i = 0; i < items.size(); ++i) {
    Node& holder = center_->add<Node>();
    Widget& item = holder.addChild(std::move(items[i]));
    item.setSwallows(false);  // a drag may begin on it
    item.onClick([this, index = int(i + 1)] {
      if (!touchMoved_) focus(index);
    });
    childs_.push_back({&holder, i ? step * double(i) : 360});
    childRads_.push_back(childs_.back().rads);
  }
  // A drag begins only in a strip at the left: with a radius of 200 and a first item 80 wide, it
  // starts 240 left of the centre and is 110 wide and 480 high.
  touchRect_ = {center.x - radius - half, center.y - radius - half, (radius + half / 2) / 2,
                2 * (radius + half)};
  center_->listenTouch({.began = [this](const Touch& touch) { return began(touch); },
                        .moved = [this](const Touch& touch) { moved(touch); },
                        .ended = [this](const Touch&) { ended(); },
                        .cancelled = [this](const Touch&) { ended(); },
                        .anywhere = true});
  place();
}

void CircleMenu::init() { focus(1, false); }

double CircleMenu::angle(int index) const {
  return index >= 1 && index <= count() ? childs_[size_t(index - 1)].rads : 0;
}

void CircleMenu::setCanTouch(bool on) {
  center_->touch()->enabled = on;
  for (const Holder& holder : childs_)
    for (Node* item : holder.node->children())
      if (auto* widget = dynamic_cast<Widget*>(item)) widget->setTouchable(on);
}

void CircleMenu::place() {
  for (const Holder& h : childs_)
    h.node->setPosition(radius_ * float(std::cos(radians(h.rads))),
                        radius_ * float(std::sin(radians(h.rads))));
}

void CircleMenu::turn(double degrees) {
  // Angles grow counter-clockwise, so a positive turn goes clockwise: 90 brings the item at 270 to
  // 180.
  for (Holder& h : childs_) h.rads = Util::adjustAngle0To360(h.rads - std::fmod(degrees, 360));
  place();
}

// The one at rest stands at a whole degree; the others keep their distance.
void CircleMenu::settle() {
  const double rest = angle(nearest());
  turn(rest - std::round(rest));
}

void CircleMenu::setContentOffset(double degrees, bool animate) {
  turning_.stop();
  if (!animate) return turn(degrees);
  std::vector<double> from;
  // Each frame is worked out from the angles at the start, so no rounding adds up. On the way an
  // angle may leave 0 to 360, as 30 - 90 does; turn() in settle() brings it back.
  for (const Holder& h : childs_) from.push_back(h.rads);
  turning_ = run(sequence(tween(kFocusSeconds,
                                [this, from, degrees](Node&, float t) {
                                  for (size_t i = 0; i < from.size(); ++i)
                                    childs_[i].rads = from[i] - degrees * double(t);
                                  place();
                                }),
                          call([this] { settle(); })));
}

void CircleMenu::focus(int index, bool animate) {
  if (index < 1 || index > count()) return;
  const Holder& h = childs_[size_t(index - 1)];
  setContentOffset(h.rads - kRest, animate);
  // Comes at once, while an animated turn is still under way.
  if (onFocusCallback) onFocusCallback(*h.node->children().front(), index);
}

bool CircleMenu::began(const Touch& touch) {
  // An empty wheel takes no touch, which lets ended() rely on childs_[0].
  if (childs_.empty() || !touchRect_.contains(toLocal(touch.point))) return false;
  touchPoint_ = touch.point;
  dragging_ = true;
  touchMoved_ = false;
  scrollRads_ = 0;
  travelled_ = 0;
  deceleration_.stop();
  turning_.stop();
  return true;
}

void CircleMenu::moved(const Touch& touch) {
  const float dy = touch.point.y - touchPoint_.y;
  // touchPoint_ stays as it was, so slow movements add up until they count.
  if (std::abs(dy) <= kLeastMove) return;
  travelled_ += std::abs(dy);
  touchPoint_ = touch.point;
  if (!touchMoved_ && travelled_ > kTapMove) {
    touchMoved_ = true;
    if (onTouchBeganCallback) onTouchBeganCallback();
  }
  // At most a tenth of the height counts, which is 18 degrees a step. With a height of 480, 12
  // pixels give 12 / 480 * 180 = 4.5 degrees.
  scrollRads_ = std::copysign(std::min(std::abs(dy) / touchRect_.height, 0.1f) * 180, dy);
  turn(scrollRads_);
}

int CircleMenu::nearest() const {
  const auto gap = [](const Holder& h) { return std::abs(h.rads - kRest); };
  return int(std::ranges::min_element(childs_, {}, gap) - childs_.begin()) + 1;
}

// The wheel runs out of speed exactly where one of the items stands at rest: the first step is stretched so
// that all of them together lead there.
void CircleMenu::ended() {
  const bool wasDrag = std::exchange(touchMoved_, false);
  dragging_ = false;
  if (!wasDrag) {  // a tap that trembled or stopped the wheel; the item under it may have taken it
    if (!turning_.isRunning() && angle(nearest()) != kRest) focus(nearest());
    return;
  }
  // Rolls in advance: after a last step of 4.5 degrees the wheel would go on for 42 ticks and
  // about 40 degrees, with factors at about 8.9.
  double step = scrollRads_, sum = 0, factors = 0, factor = 1;
  do {
    step *= kSlowing, factor *= kSlowing;
    sum += step, factors += factor;
  } while (std::abs(radians(step)) > kStill);
  const double end = Util::adjustAngle0To360(std::round(childs_[0].rads - sum));
  const auto gap = [end](double rest) {
    const double d = std::abs(std::fmod(rest, 360) - end);
    return std::min(d, 360 - d);
  };
  const double rest = std::fmod(*std::ranges::min_element(childRads_, {}, gap), 360);
  // From 10 to 315 is -305; for a sum of 50 this becomes 55, the same place reached in the
  // direction of the spin. Divided by factors of about 8.9, it gives a speed of about 6.2.
  double turned = childs_[0].rads - rest;  // how far the first item must go
  while (turned - sum > 180) turned -= 360;
  while (turned - sum < -180) turned += 360;
  scrollRads_ = turned / factors;
  deceleration_ = every(kTick, [this] { roll(); });
}

void CircleMenu::roll() {
  if (dragging_) return deceleration_.stop();
  scrollRads_ *= kSlowing;
  if (std::abs(radians(scrollRads_)) > kStill) return turn(scrollRads_);
  deceleration_.stop();
  // Takes away the fraction that the last steps left. focus() then reports the item, even if
  // nothing is left to turn.
  settle();
  focus(nearest());
}

}  // namespace game
