// Picture sequences: a node's picture changes at an even pace.
#include <algorithm>
#include <cstdio>

#include "engine/draw/sprite.h"
#include "engine/scene/action.h"

namespace engine {
namespace {

std::string padded(int number, int digits) {
  char text[24];
  // The width is a minimum: 7 with two digits gives 07, while 123 stays whole.
  std::snprintf(text, sizeof text, "%0*d", digits, number);
  return text;
}

}  // namespace

Frames Frames::numbered(const std::string& pattern, int first, int count, double secondsEach) {
  // "%d", "%02d" and the like; a plain prefix takes two digits and the ending.
  std::string before = pattern, after = ".png";
  int digits = 2;
  if (const size_t at = pattern.find('%'); at != pattern.npos) {
    // Without a d after the percent sign, end falls on the last character and nothing follows the
    // number.
    const size_t end = std::min(pattern.find('d', at), pattern.size() - 1);
    before = pattern.substr(0, at);
    after = pattern.substr(end + 1);
    // Only a form like %02d, with d three places after the percent sign, sets the digits; others
    // get no padding.
    digits = end - at == 3 ? std::clamp(pattern[at + 2] - '0', 1, 9) : 1;
  }
  Frames frames;
  frames.secondsEach = secondsEach;
  for (int i = 0; i < count; ++i) frames.names.push_back(before + padded(first + i, digits) + after);
  return frames;
}

Frames Frames::reversed() const {
  Frames back = *this;
  std::reverse(back.names.begin(), back.names.end());
  return back;
}

Action animate(Frames frames) {
  std::vector<FrameRef> found;
  for (const std::string& name : frames.names)
    if (FrameRef frame = pictures().frame(name)) found.push_back(std::move(frame));
  if (found.empty()) return {};
  // Counts only the pictures found, so missing ones shorten the animation.
  const double seconds = frames.secondsEach * double(found.size());
  return tween(seconds, [found = std::move(found)](Node& node, float t) {
    auto* sprite = dynamic_cast<Sprite*>(&node);
    if (!sprite) return;
    // With 4 pictures, t = 0.5 shows index 2. The small addition makes up for products just below
    // a whole number, and the minimum keeps t = 1 on the last picture.
    const size_t at = std::min(size_t(t * float(found.size()) + 0.001f), found.size() - 1);
    if (sprite->frame() != found[at]) sprite->setFrame(found[at]);
  });
}

}  // namespace engine
