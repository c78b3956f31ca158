// Picture sequences on sprites.
#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/draw/sprite.h"
#include "engine/scene/action.h"

namespace engine {

// "run" is read as "run%02d.png", so first 1 and count 3 give run01.png to run03.png. A pattern
// with a percent sign but no d after it gives no names.
Frames Frames::numbered(const std::string& pattern, int first, int count, double secondsEach) {
  const std::string form = pattern.find('%') == pattern.npos ? pattern + "%02d.png" : pattern;
  const size_t percent = form.find('%'), end = form.find('d', percent);
  Frames frames;
  frames.secondsEach = secondsEach;
  if (end == form.npos) return frames;
  // At most nine digits of padding, so that any int fits into the 16 bytes below.
  const int digits = std::clamp(std::atoi(form.substr(percent + 1, end - percent - 1).c_str()), 0, 9);
  for (int i = first; i < first + count; ++i) {
    char number[16];
    std::snprintf(number, sizeof number, "%0*d", digits, i);
    frames.names.push_back(form.substr(0, percent) + number + form.substr(end + 1));
  }
  return frames;
}

Frames Frames::reversed() const {
  Frames back = *this;
  std::ranges::reverse(back.names);
  return back;
}

Action animate(Frames frames) {
  std::vector<FrameRef> pictures;
  for (const std::string& name : frames.names)
    if (FrameRef found = engine::pictures().frame(name)) pictures.push_back(std::move(found));
  // Pictures that were not found take no time: three of four at 0.1 seconds run for 0.3. Must be
  // worked out before the list is moved away.
  const double seconds = frames.secondsEach * double(pictures.size());
  if (pictures.empty()) return Action();
  return tween(seconds, [pictures = std::move(pictures)](Node& node, float t) {
    auto* sprite = dynamic_cast<Sprite*>(&node);
    if (!sprite) return;
    // Sums of frames may miss a picture's turn by a hair.
    const size_t at = std::min(size_t(t * float(pictures.size()) + 0.001f), pictures.size() - 1);
    if (sprite->frame() != pictures[at]) sprite->setFrame(pictures[at]);
  });
}

}  // namespace engine
