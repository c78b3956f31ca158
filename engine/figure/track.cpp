/*
 * Moves the time of one animation forward and writes down what happens on the way as notices.
 * advance cuts a step into pieces at the ends of rounds and at the start of what is queued; moveTo
 * walks each piece and fires its beats. set and clear raise run_, which makes older notices stale
 * except for ends.
 */
#include "engine/figure/track.h"

#include <algorithm>
#include <limits>

namespace engine {
namespace {

constexpr double kHair = 1e-9;       // sums of frames miss a round's end by less
constexpr double kShortest = 0.001;  // a round below this is a still picture: it ends once a step

}  // namespace

void Track::set(const Timing& animation, bool loop) {
  next_.clear();
  // The end is told under the old run and survives forgetStale; begin comes after the new number,
  // so its start is valid.
  if (current_) tell(Notice::Kind::End);
  ++run_;
  forgetStale();
  begin(animation, loop);
}

void Track::queue(const Timing& animation, bool loop, double delay) {
  if (!current_) return set(animation, loop);
  next_.push_back({&animation, loop, std::max(0.0, delay)});
  // A finished animation reaches no further end of a round that could start the delay, so it
  // starts now.
  if (next_.size() == 1 && finished_) counting_ = true, delay_ = next_.front().delay;
}

void Track::clear() {
  next_.clear();
  if (current_) tell(Notice::Kind::End);
  ++run_;
  forgetStale();
  current_ = nullptr;
  counting_ = false;
}

void Track::begin(const Timing& animation, bool loop) {
  current_ = &animation;
  loop_ = loop;
  finished_ = counting_ = false;
  position_ = 0;
  beat_ = 0;
  tell(Notice::Kind::Start);
}

void Track::tell(Notice::Kind kind) { notices_.push_back({kind, run_, at_, current_, nullptr}); }

void Track::forgetStale() {
  std::erase_if(notices_, [this](const Notice& n) { return isStale(n); });
}

void Track::moveTo(double position, double scale) {
  const auto& beats = current_->beats;
  for (; beat_ < beats.size() && beats[beat_].time <= position + kHair; ++beat_) {
    // Turns animation time into seconds of the step: at scale 2, a beat 0.4 ahead comes 0.2
    // seconds later.
    const double at = at_ + std::max(0.0, beats[beat_].time - position_) / scale;
    notices_.push_back({Notice::Kind::Event, run_, at, current_, &beats[beat_]});
  }
  at_ += (position - position_) / scale;
  position_ = position;
}

// In its turn, not by order of the game: what the old one had to tell stays good.
void Track::startNext() {
  const Next next = next_.front();
  next_.pop_front();
  tell(Notice::Kind::End);
  begin(*next.animation, next.loop);
}

void Track::advance(double seconds, double scale) {
  double left = seconds * scale;
  if (!current_ || !(left > 0)) return;
  // A finished animation has endless room, so only a queued one can still change anything.
  bool still = finished_;
  while (true) {
    const double room = still ? std::numeric_limits<double>::infinity() : current_->length - position_;
    if (counting_ && delay_ <= left + kHair && delay_ <= room) {
      if (!still) moveTo(position_ + delay_, scale);
      left = std::max(0.0, left - delay_);
      startNext();
      still = false;
      continue;
    }
    if (left < room - kHair) {
      if (!still) moveTo(position_ + left, scale);
      if (counting_) delay_ -= left;
      break;
    }
    left = std::max(0.0, left - room);
    moveTo(current_->length, scale);
    tell(Notice::Kind::Complete);
    if (counting_) {
      delay_ -= room;
    } else if (!next_.empty()) {
      counting_ = true;
      delay_ = next_.front().delay;
    }
    finished_ = !loop_;
    // Without this, a looping animation of length 0 would take no time from the step and the loop
    // would not end.
    still = finished_ || current_->length < kShortest;
    if (loop_) position_ = 0, beat_ = 0;
  }
  at_ = 0;
}

}  // namespace engine
