// A short line of text in a balloon whose tail points down to whoever speaks.
#pragma once
#include <string_view>

#include "engine/scene/node.h"

namespace game {

class TalkFrame : public engine::Node {
 public:
  // An explanation is a light text on dark ground, without a tail.
  explicit TalkFrame(std::string_view text, bool right = true, bool isexplain = false);
  void setRight(bool right);  // which way the speaker looks

 private:
  engine::Node* mTalkHandler = nullptr;  // the tail
};

}  // namespace game
