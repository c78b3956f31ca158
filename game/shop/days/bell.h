// One of the seven chime bells: it hangs from its node, glows while it can be struck for a prize, and rings
// whenever it is touched.
#pragma once
#include <functional>

#include "engine/widget/widget.h"

namespace game {

class Bell : public engine::Node {
 public:
  Bell(int number, std::function<void(Bell&)> struck);  // 1 the smallest to 7
  void setGlowing(bool on);
  // The hammer swings, the bell tilts and rings out, light and sound spread.
  void ring(bool golden);
  engine::Vec2 middle() const;  // of its body, in the parent's parent

  const int number;

 private:
  void swingHammer(bool golden);
  void spread();
  engine::Node* body_ = nullptr;
  engine::Sprite* glow_ = nullptr;
  float size_;
};

}  // namespace game
