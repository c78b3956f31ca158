/*
 * Writes the whole seconds left until a moment, looking at the clock four times a second, and
 * stops its timer before it calls back.
 */
#include "game/ui/countdown.h"

#include <algorithm>
#include <cmath>

#include "game/core/gametime.h"

namespace game {
using namespace engine;

Countdown::Countdown(float fontSize) : Label("", fontSize) {}

void Countdown::runTo(double moment, std::string_view before, std::function<void()> done) {
  moment_ = moment;
  before_ = before;
  done_ = std::move(done);
  timer_.stop();
  timer_ = every(0.25, [this] { show(); });  // often enough that no second is seen twice as long
  write(remaining());
}

void Countdown::stop() { timer_.stop(); }

// Rounded up, so that 0.2 seconds still read as 1 and zero appears only when the moment is there.
double Countdown::remaining() const { return std::max(0.0, std::ceil(moment_ - Util::getCurTime())); }

void Countdown::write(double left) { setText(before_ + (format ? format(left) : Util::getTimeFormat(left))); }

void Countdown::show() {
  const double left = remaining();
  write(left);
  if (left > 0) return;
  timer_.stop();
  // Moved out first, so that the callback may start another countdown with runTo().
  if (const auto done = std::move(done_)) done();
}

}  // namespace game
