// Hands on what the window's system reports: fingers, mouse, keys, typed text, focus.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

class Node;
class Renderer;

class Window {
 public:
  Window(Renderer& renderer, const std::string& icon);
  void poll();
  bool isMinimised() const { return minimised_; }

 private:
  int finger(int64_t id, bool ends);  // the system's numbers, made small
  void followTyping();
  Renderer& renderer_;
  bool minimised_ = false, mouseDown_ = false;
  std::vector<int64_t> fingers_;
  Node* typing_ = nullptr;
};

}  // namespace engine
