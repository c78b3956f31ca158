// Finds what a player means by a name, a path or a text on the screen, and tells why it can't be pressed.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/node.h"

namespace engine {

struct Found {
  Node* node = nullptr;
  Vec2 point;       // the middle of what can be seen of it
  std::string why;  // empty: it can be pressed
  bool isThere() const { return node; }
};

// "btn_ok", "dialog/btn_ok" (somewhere below dialog), "btn_buy#2" (the second of that name). Of several the
// first that can be pressed.
Found findByName(Node& root, const std::string& name);
Found findByText(Node& root, const std::string& text);
std::vector<std::string> names(Node& root);  // of all that can be seen
std::string textOn(Node& node);              // a label's, or that of the first label below it

}  // namespace engine
