/*
 * Both nodes wrap Node::drawTree in a matched pair of canvas calls, and return before the first
 * one when hidden, so the stacks stay balanced.
 */
#include "engine/draw/clip.h"

#include "engine/draw/canvas.h"

namespace engine {

void ClipRect::drawTree(Canvas& canvas) {
  if (!isVisible()) return;
  canvas.pushClip(canvas.toWorld * toParent(), size());
  Node::drawTree(canvas);
  canvas.popClip();
}

void ClipHoles::init() {
  stencil_ = &add<Node>();
  stencil_->setName("stencil");
  stencil_->setVisible(false);
}

void ClipHoles::drawTree(Canvas& canvas) {
  if (!isVisible()) return;
  const Affine outside = canvas.toWorld;
  const Color tint = canvas.tint;
  canvas.beginHoles(threshold_);
  canvas.toWorld = outside * toParent();
  // Otherwise a faded parent would weaken the stencil's pictures before they meet the threshold.
  canvas.tint = {};
  stencil_->setVisible(true);
  stencil_->drawTree(canvas);
  stencil_->setVisible(false);
  canvas.endHoles();
  canvas.toWorld = outside;
  canvas.tint = tint;
  Node::drawTree(canvas);
  canvas.popHoles();
}

}  // namespace engine
