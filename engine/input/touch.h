// Fingers and keys. Each finger is a touch of its own; the left mouse button is one. Points are in the 1280 x
// 720 picture. Who gets a touch is decided when it begins, from the node drawn topmost downwards, and does
// not change.
#pragma once
#include <functional>
#include <string>

#include "engine/base/geometry.h"

namespace engine {

struct Touch {
  int finger = 0;
  Vec2 start, previous, point;
};

enum class Phase { Began, Moved, Ended, Cancelled };

struct TouchHandler {
  // Answers whether it claims the touch; only claimers get the rest. Without it every touch inside is
  // claimed.
  std::function<bool(const Touch&)> began = {};
  // Cancelled comes instead of ended when the window loses the focus, the scene changes or a scroll view
  // takes the touch over. A control that is held lets go there too; one that is tapped does nothing.
  std::function<void(const Touch&)> moved = {}, ended = {}, cancelled = {};
  bool swallows = true;  // a claimed touch goes to nobody below; read at each begin anew
  bool enabled = true;
  bool anywhere = false;  // asked for touches outside the node's size too
  bool stays = false;     // keeps its finger below windows that come and go, and from scene to scene
};

// Each key once pressed and once released, however long it is held. Names as in a play: "a", "space",
// "escape", "left", "return". Escape is the back key and acts on release.
struct KeyHandler {
  std::function<void(const std::string&key)> pressed = {}, released = {};
};

// What a field does with the keyboard while it has it.
struct TextInput {
  std::function<void(const std::string& text)> insert = {};
  std::function<void()> deleteBack = {}, ended = {};
};

}  // namespace engine
