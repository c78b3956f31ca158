// A short line of text in a balloon whose tail points down to whoever speaks. It is read whole at the
// picture's edges, too.
#pragma once
#include <string_view>

#include "engine/scene/node.h"

namespace game {

// By who sees no window over him, no talk and no lesson.
bool isHeard(const engine::Node& speaker);

class TalkFrame : public engine::Node {
 public:
  // An explanation is a light text on dark ground, without a tail.
  explicit TalkFrame(std::string_view text, bool right = true, bool isexplain = false);
  void setRight(bool right);  // which way the speaker looks
  void endUnheard();          // fades as soon as nobody hears the speaker any more

 private:
  void stayInSight();
  engine::Node *mTalkHandler = nullptr, *balloon_ = nullptr;  // the tail, and what it hangs on
  float reach_ = 0;                                           // of the balloon to either side
};

}  // namespace game
