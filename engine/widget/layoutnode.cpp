/*
 * Runs a layout's timeline: play() binds its tracks to nodes, motion() turns seconds into frames,
 * and show() sets the nodes to that frame.
 */
#include <algorithm>
#include <cmath>

#include "engine/scene/director.h"
#include "engine/widget/layout.h"
#include "engine/widget/timeline.h"

namespace engine {

void LayoutNode::play(bool loop, double speed, std::function<void()> done) {
  if (!timeline_) return;
  targets_.clear();
  // A path that finds no node still takes its slot, since show() pairs targets and tracks by
  // index.
  for (const auto& track : timeline_->tracks) targets_.emplace_back(find(track.path));
  frame_ = 0, speed_ = std::max(0.0, speed);
  loop_ = loop || timeline_->loop;
  done_ = std::move(done);
  playing_ = true;
  setMoves(true);
  show(0);
}

void LayoutNode::stop() {
  playing_ = false;
  done_ = nullptr;
  setMoves(false);
}

void LayoutNode::motion(double seconds) {
  frame_ += seconds * timeline_->rate * speed_;
  const double length = timeline_->length;
  if (frame_ < length) return show(frame_);
  // The remainder carries over: with a length of 60, frame 65 goes on at 5.
  if (loop_ && length > 0) return show(frame_ = std::fmod(frame_, length));
  show(length);
  // Taken out first, because stop() clears done_.
  auto done = std::move(done_);
  stop();
  if (done) director().afterMotion(*this, std::move(done));
}

void LayoutNode::show(double frame) {
  for (size_t i = 0; i < targets_.size(); ++i) {
    Node* node = targets_[i].get();
    for (const auto& curve : timeline_->tracks[i].curves)
      if (node) curve.show(*node, frame);
  }
}

}  // namespace engine
