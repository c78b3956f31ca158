// Nodes that show only a part of what lies below them.
#pragma once
#include "engine/scene/node.h"

namespace engine {

// Cuts to its own rectangle; nested ones to the common part. Touches outside are not begun.
class ClipRect : public Node {
 public:
  bool clips() const override { return true; }
  void drawTree(Canvas& canvas) override;
};

// Draws everything below it except where the stencil's pictures are more opaque than the threshold.
class ClipHoles : public Layer {
 public:
  Node& stencil() { return *stencil_; }  // add the holes here; their actions run like all others
  void setThreshold(float alpha) { threshold_ = alpha; }
  void drawTree(Canvas& canvas) override;
  void init() override;

 private:
  Node* stencil_ = nullptr;  // a hidden child, seen only while the holes are cut
  float threshold_ = 0.6f;
};

// A picture of some living nodes, blurred; taken once.
New<Node> blurredSnapshot(const std::vector<Node*>& nodes, float strength = 4);

}  // namespace engine
